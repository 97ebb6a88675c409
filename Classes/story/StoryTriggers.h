// When a story task that the server has open may begin.
#pragma once

#include "data/StoryTasks.h"

// Kinds of `StoryTaskGeneralInfo::triggerCondition`, with the detail that each reads.
namespace Trigger {
inline constexpr const char* LevelPassed = "5";  // shop-level
inline constexpr const char* OnScreen = "6";     // screen, or screen-shop-level
inline constexpr const char* Stars = "8";        // how many
inline constexpr const char* HardMode = "11";
inline constexpr const char* FirstShop = "20";  // at once
}  // namespace Trigger

RefList<StoryTaskGeneralInfo> dueStoryTasks();  // in the order of `g_storyTaskList`
