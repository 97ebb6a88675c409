// Takes a developer through the start screen without a tap or a wait: logs in as the channel offers it, and begins.
#pragma once

void startQuickLogin();  // once, on the first login scene
