// Tells the player something grave about the account. Whoever makes it places it, and calls one of its builders.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

class AntiAddictionLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<AntiAddictionLayout_UI> create() { return make<AntiAddictionLayout_UI>(); }
    bool init() override;

    // The link is closed for good when these two are shown, so their buttons lead back to the start screen.
    void createRepeatLoginLayout();
    void deleteAccountSuccessCB();

    void createAntiAddictionLayout();  // for players of 12 to 17
    void createTipsWindowLayout();     // for younger ones: its button ends the game

  private:
    std::optional<Canvas> createPanel(const std::string& name, const std::string& title, bool large);
    void createFarewell(const std::string& name, const std::string& text);
};
