#include "GameApp.h"

#include <random>

#include "engine/base/Luck.h"
#include "engine/base/Number.h"
#include "engine/nodes/Label.h"
#include "engine/render/Texture.h"
#include "engine/system/Files.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Scenes.h"
#include "frame/windows/NotificationLayer.h"
#include "hub/MainScene.h"
#include "hub/replies/StateReplies.h"
#include "hub/windows/BroadcastLayout.h"
#include "level/gameScene.h"
#include "login/LoginScene.h"
#include "map/rules/TownOnServer.h"
#include "net/ConnectionMgr.h"
#include "net/LinkConfig.h"
#include "net/LinkHooks.h"
#include "net/Message.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr Size Design{480, 270};
constexpr int KeyLength = 16;

// Pictures are drawn for screens of three heights; a sprite measures what it does at the design's size.
float contentScaleFor(float frameHeight) {
    const auto scale = [](Size resource) {
        return std::min(resource.width / Design.width, resource.height / Design.height);
    };
    if (frameHeight > 768) return scale({2048, 1536});
    if (frameHeight > 320) return scale({1024, 768});
    return scale({480, 320});
}

// Simplified Chinese texts keep the font that they name.
const char* fontOfLanguage(int code) { return code == 4 ? "KBIZgo L.ttf" : "未来圆SC-Bold.ttf"; }

}  // namespace

GameApp* GameApp::instance = nullptr;

bool GameApp::option(const std::string& name, const std::string& value) {
    LinkConfig& link = linkConfig();
    const auto takePort = [&value](int& port) { return (port = numberIn<uint16_t>(value).value_or(0)) != 0; };
    if (name == "gate-host") return link.gateHost = value, true;
    if (name == "gate-port") return takePort(link.gatePort);
    if (name == "game-port") return takePort(link.gamePort);
    if (name == "files-port") return takePort(link.filesPort);
    if (name != "atlas-key") return false;
    return std::sscanf(value.c_str(), "%x,%x,%x,%x", &_atlasKey[0], &_atlasKey[1], &_atlasKey[2], &_atlasKey[3]) == 4;
}

bool GameApp::launch() {
    luck::seed(std::random_device{}());  // or every launch would bring the same guests with the same orders
    prepare();
    AudioMgr::init();  // before the first scene, which has music
    if (const std::shared_ptr<Scene> scene = firstScene()) {
        director::replaceScene(scene);
        NotificationLayer::getInstance()->init(scene.get());
    }
    return true;
}

void GameApp::prepare() {
    g_AESKey = createRandStr(KeyLength);
    director::setInterval(1.0 / 60);
    const Size frame = director::frameSize();
    // A wide screen is filled from side to side. Whatever its window becomes later, all of the stage stays in it.
    director::setDesign({std::max(Design.width, Design.height * frame.width / frame.height), Design.height});
    director::setContentScale(contentScaleFor(frame.height));
    textures::setAtlasKey(_atlasKey[0], _atlasKey[1], _atlasKey[2], _atlasKey[3]);
    // Downloads once lay in the writable folder itself, and are still found there.
    files::setSearchPaths({"temp", AssetsMgr::downloadFolder(), files::writablePath(), "fonts", "assets", ""});

    instance = this;
    connectFloors();
    g_languageCode = AssetsMgr::getInstance()->_usingLanCode;
    beforeStart();
}

void GameApp::connectFloors() {
    scenes::createHub = []() -> std::shared_ptr<Scene> { return MainScene::create(); };
    scenes::createLevel = []() -> std::shared_ptr<Scene> { return gameScene::create(); };
    scenes::reStart = [] { instance->reStart(); };
    linkHooks = {
        .isGuideRunning = [] { return StoryTaskMgr::getInstance()->isGuideRuning(); },
        .takeStoryTasks = updateStoryTasks,
        .broadcast = BroadcastLayout::pushMsg,
        .readState = [](const Reply& reply) { readStateReply(reply); },
        .loadedTown = [] { return g_mapInfo.empty() ? g_map_currentID : townOnServer.map; },
    };
}

std::shared_ptr<Scene> GameApp::firstScene() { return LoginScene::createScene(0); }

void GameApp::enterBackground() { director::stopAnimation(); }
void GameApp::enterForeground() { director::startAnimation(); }

void GameApp::beforeStart() {
    fontHook = [](Font& font) {
        if (g_languageCode != 0) font.file = fontOfLanguage(g_languageCode);
    };
}

void GameApp::reStart() {
    ConnectionMgr::getInstance()->disconnect();
    director::replaceScene(LoginScene::createScene(0));
}
