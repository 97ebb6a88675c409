// When the player touched. SDL says when it took an event off the display's queue, which a slow frame does late, and
// for all that have come meanwhile at once.
#pragma once

union SDL_Event;

void watchEventTimes();  // once SDL is there

// In seconds, for every event in its turn.
double timeOf(const SDL_Event& event);
