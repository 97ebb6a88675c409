// Meet in town: tasks let the player assist, assists buy presents and open gifts for the whole server. Its poster is
// also the game's page for sharing.
#pragma once

#include "events/EventWindow.h"
#include "events/meet/MeetState.h"

class Reply;

// Where a share was begun, as the server is told. The championship counts with the friends.
enum class ShareSource { Settings = 1, Event, Friends, Book };

class MeetInTown : public EventWindow {
  public:
    static std::shared_ptr<MeetInTown> create() { return make<MeetInTown>(); }
    static MeetInTown* opneShareLayout(ShareSource source);  // the poster alone, above all; null without a scene
    MeetInTown();
    bool init() override;
    void update(float) override;

  protected:
    void stateRenewed() override;

  private:
    void createContent();
    void createRewardLayout(const Canvas& panel);
    void createOneTaskLayout(const Canvas& list, int index);
    void createFrontLayout(const Canvas& content);
    void playEntryAnimation();
    void createGiftLayout(const Canvas& track, int index);
    void pressGift(Node& gift, int index, Press step);
    void popupRewardWindow(Vec2 at, int index);

    bool sendAssistCmd(int index);  // false: it can't be done now
    void sendClaimRewardCmd(int index);
    void sendClaimMyRewardCmd();
    void receiveAssist(const Reply& reply);
    void receiveClaim(const Reply& reply);
    void refreshMeetInTownGlobalInfo() const;  // others renew and read it too

    void createShareLayout();
    void closePoster();
    void share(int target);

    MeetState _state;
    double _touchDownTime = 0;
    ShareSource _shareSource = ShareSource::Event;
    double _nextShareTime = 0;
};
