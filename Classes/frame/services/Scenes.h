// The ways from one scene to another. Each scene leads to the others, so none of them knows another's class: the
// application object, which knows all, says how they are made.
//
//     if (const auto hub = scenes::createHub()) director::replaceScene(hub, 0.3f);
#pragma once

#include "engine/stage/Director.h"
#include "frame/Prelude.h"

namespace scenes {

inline std::shared_ptr<Scene> (*createHub)() = nullptr;    // gives null too soon after the last one
inline std::shared_ptr<Scene> (*createLevel)() = nullptr;  // the chosen one; gives null when it can't be built
inline void (*reStart)() = nullptr;                        // drops the link and starts again at the login

}  // namespace scenes
