// Covers the hub while it asks for the player's state: one request after the other, and a bar that fills with juice.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"
#include "hub/loading/StartupRequests.h"

class LoadLayout_UI : public Layout {
  public:
    // Sends `Events::LoadingFinish` when all are answered, and goes.
    static std::shared_ptr<LoadLayout_UI> create(std::vector<serverMsgSentCls> requests) {
        return make<LoadLayout_UI>(std::move(requests));
    }
    bool init(std::vector<serverMsgSentCls> requests);
    void update(float seconds) override;

  protected:
    void onEnter() override;
    void onEntered() override;
    void onExit() override;

  private:
    void createMainLayout();
    void createLoadingBarLayout();
    void showPercent(int percent);
    void moveBackground(float seconds);

    void passAnswered();
    void sequencePointerAdd();
    void finish();

    std::vector<serverMsgSentCls> _requests;
    size_t _awaited = 0;
    bool _sendNext = false;
    float _sinceSent = 0;
    std::vector<Node*> _background;
};
