// Tells the player that the local network is poor, and keeps watch over the link meanwhile.
#pragma once

#include "engine/network/Http.h"
#include "engine/stage/Director.h"
#include "frame/windows/BaseLayout.h"

class WarnLayout_UI : public BaseLayout {
  public:
    // The worst that was measured: milliseconds, and percent of the packets.
    static std::shared_ptr<WarnLayout_UI> create(int latency = 0, int loss = 0) {
        return make<WarnLayout_UI>(latency, loss);
    }
    bool init(int latency, int loss);
    void enterLoginScene() {}

  private:
    void warnWindow(int latency, int loss);
    void testReachability();
    static void onHttpRequestCompleted(const HttpReply& reply);

    HttpRequest _test;
};

class WarnScene : public Scene {
  public:
    static std::shared_ptr<WarnScene> create() { return make<WarnScene>(); }
    static std::shared_ptr<WarnScene> createScene() { return create(); }
    void update(float) override { consumeServerMsg(); }

    // For whoever runs the scene to call once a second.
    static void sentHeartBeatMsg(float);
    void oneSecCount(float);

  protected:
    void onEntered() override;

  private:
    void initTipsLayout();
    static void consumeServerMsg();
};
