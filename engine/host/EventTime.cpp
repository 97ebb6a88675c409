/*
 * Gives a mouse press, under X11, the time at which the display server saw it, and other events
 * the time that SDL gave them. The server's ButtonPress only leaves its time behind; the SDL press
 * that follows takes it and clears it.
 */
#include "engine/host/EventTime.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include <optional>
#include <utility>

void watchEventTimes() { SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE); }

double timeOf(const SDL_Event& event) {
    Uint32 time = event.common.timestamp;  // milliseconds, as all here
#ifdef SDL_VIDEO_DRIVER_X11
    // The display's own event comes just before what SDL makes of it.
    static std::optional<Uint32> clocksApart, pressed;
    if (event.type == SDL_SYSWMEVENT && event.syswm.msg->subsystem == SDL_SYSWM_X11) {
        const XEvent& original = event.syswm.msg->msg.x11.event;
        if (original.type == ButtonPress) {
            const auto at = Uint32(original.xbutton.time);
            // The first press fixes the distance between the two clocks. If SDL said 5000 for a
            // server time of 905000, a press at 907000 becomes 7000, however late SDL took it.
            // Unsigned arithmetic carries this over a wrap of either clock.
            if (!clocksApart) clocksApart = time - at;
            pressed = at + *clocksApart;
        }
    }
    if (event.type == SDL_MOUSEBUTTONDOWN) time = std::exchange(pressed, std::nullopt).value_or(time);
#endif
    return double(time) / 1000;
}
