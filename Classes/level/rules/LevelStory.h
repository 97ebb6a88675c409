// Which of the player's open story tasks a level starts, and what the running step asks of it.
#pragma once

#include <optional>
#include <string>

// "0" asks for the task that was interrupted, or else for one that is bound to this level; any other trigger for a task
// with that condition. Of several the last in the player's list counts.
std::optional<int> storyTaskFor(const std::string& trigger);

// Copies what the current step of the current task says into the story's globals.
void renewStoryTaskBasicInfoToGlobalVal();
