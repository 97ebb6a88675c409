// For the leak checker of a build with sanitizers.
#pragma once

namespace engine {

// Keeps every library that is loaded now until the end, so that the checker can tell whose a leak is.
void keepLibraries();

}  // namespace engine
