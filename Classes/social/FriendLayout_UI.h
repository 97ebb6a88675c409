// The player's friends; a tap on one shows their profile, from which their town can be visited. More are
// invited with the share poster.
#pragma once

#include "social/SocialWindow.h"

class Reply;

class FriendLayout_UI : public SocialWindow {
  public:
    static std::shared_ptr<FriendLayout_UI> create() { return make<FriendLayout_UI>(); }
    bool init() override;
    void update(float) override;

  private:
    void createCard(const Canvas& c, const struct FriendLayout_UI_friendInfoClass& info, Vec2 at);
    void createInvitation(const Canvas& c);
    void lookAt(const std::string& userId);
    void receiveProfile(const Reply& reply);

    std::string _awaitedId;  // whose profile was asked for last
};
