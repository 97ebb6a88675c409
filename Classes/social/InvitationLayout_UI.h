// Shows the player's invitation code, and what invitations have brought.
#pragma once

#include "social/SocialWindow.h"

class InvitationLayout_UI : public SocialWindow {
  public:
    static std::shared_ptr<InvitationLayout_UI> create() { return make<InvitationLayout_UI>(); }
    bool init() override;

  private:
    void close() override;
};
