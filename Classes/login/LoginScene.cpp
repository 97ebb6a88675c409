#include "login/LoginScene.h"

#include "data/LanguageTexts.h"
#include "engine/Shapes.h"
#include "frame/Canvas.h"
#include "frame/CustomEvents.h"
#include "net/ConnectionMgr.h"
#include "net/ReconnectLayout_UI.h"

int LoginScene::openingType = 0;

std::shared_ptr<LoginScene> LoginScene::createScene(int type) {
    openingType = type;
    return make<LoginScene>();
}

bool LoginScene::init() {
    if (!Scene::init()) return false;
    reloadLanguageTables();
    const Canvas c(*this);
    addChild(ColorLayer::create(Color::hex(0xF7D9A8), contentSize()));
    c.text("title", "Dorvalune",
           {.at = c.middle() + Vec2{0, 0.1f},
            .height = 0.2f,
            .font = {Fonts::Title, 60},
            .color = Color::hex(0x8A4B2A),
            .outline = {3, White}});

    listen(Events::WsFirtConnectSuccess,
           [this](const EventData&) { schedule("sentHeartBeatMsg", 1, [](float) { sendHeartBeatMsgToServer(); }); });
    listen(Events::WsFirtConnectFailed, [](const EventData&) { ReconnectLayout_UI::popupReconnectFailedLayout(); });
    return true;
}

void LoginScene::onEnter() {
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);
    ConnectionMgr::getInstance()->askGameGateForLoginServerIP();
}

void LoginScene::onExit() { ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(true); }
