// Tells the player that the link to the server is broken: that the game is trying, that it gave up and may be asked
// to try again, or that there is nothing left but to end it.
#pragma once

#include "frame/windows/CommonLoadingLayout.h"

class ReconnectLayout_UI : public CommonLoadingLayout {
  public:
    static std::shared_ptr<ReconnectLayout_UI> create() { return make<ReconnectLayout_UI>(); }
    bool init() override;

    void createReconnectingLayout();
    void createReconnectFailedLayout();
    void createReconnectTipLayout();

    // On the running scene, in front of everything. The first two share one place.
    static void popupReconnectingLayout();
    static void popupReconnectFailedLayout();
    static void removeReconnectingLayout();
    static void popupLayout();  // the end of the game

  private:
    void retry();
    void closeBtnTouch();
};
