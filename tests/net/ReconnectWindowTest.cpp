/*
 * Raises the window for a lost link through ReconnectLayout_UI and taps its buttons, to see that a
 * retry changes its text and a logout ends the game.
 */
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/windows/Popups.h"
#include "net/ReconnectLayout_UI.h"
#include "support/Game.h"

TEST_F(Game, ALostLinkIsShownInFrontOfEverythingAndCanBeTriedAgain) {
    // Touches are blocked beforehand, and the retry button has to work all the same.
    utils::blockTouch(nullptr, 100);
    ReconnectLayout_UI::popupReconnectFailedLayout();
    ReconnectLayout_UI::popupReconnectingLayout();  // one of them is enough
    EXPECT_TRUE(sees(getLanTextByCode("gui_connectFailed")));
    tap("content/confirmBtn");
    EXPECT_TRUE(sees(getStartLanTextByCode("gui_NetworkConnecting")));
    EXPECT_FALSE(sees(getLanTextByCode("gui_connectFailed")));
}

TEST_F(Game, WhenTheChannelLogsThePlayerOutTheGameEnds) {
    ReconnectLayout_UI::popupLayout();
    play(0.1f);
    EXPECT_FALSE(director::ended());
    tap("reconnectTipLayout/yellowBtn");
    EXPECT_TRUE(director::ended());
}
