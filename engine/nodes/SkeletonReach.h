// How far a figure can stretch, so that one beside the screen is known to be out of sight without being posed.
#pragma once

#include "engine/nodes/SkeletonData.h"

namespace engine {

// From the origin, in any skin and any mix of its animations. It errs on the far side.
float reachOf(const SkeletonData& data);

}  // namespace engine
