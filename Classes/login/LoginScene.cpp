#include "login/LoginScene.h"

#include "data/LanguageTexts.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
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
    loadAtlas("gameBG1");
    c.picture("background", "shopBG1.png", {.at = c.middle(), .height = std::max(1.f, width() / windowSize().width)});
    c.text("title", "Dorvalune",
           {.at = c.middle() + Vec2{0, 0.22f},
            .height = 0.2f,
            .font = {Fonts::Title, 60},
            .color = Color::hex(0x8A4B2A),
            .outline = {3, White}});
    Label& state = c.text("state", getStartLanTextByCode("gui_NetworkConnecting"),
                          {.at = c.middle() - Vec2{0, 0.38f}, .height = 0.06f, .color = Color::hex(0x8A4B2A)});

    listen(Events::WsFirtConnectSuccess, [this, &state](const EventData&) {
        state.setVisible(false);
        schedule("sentHeartBeatMsg", 1, [](float) { sendHeartBeatMsgToServer(); });
    });
    listen(Events::WsFirtConnectFailed, [](const EventData&) { ReconnectLayout_UI::popupReconnectFailedLayout(); });
    return true;
}

void LoginScene::onEnter() {
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);
    ConnectionMgr::getInstance()->askGameGateForLoginServerIP();
}

void LoginScene::onExit() { ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(true); }
