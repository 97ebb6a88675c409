#include "login/changeLanguageScene.h"

#include "frame/basics/Later.h"
#include "frame/services/Scenes.h"

namespace {

constexpr float BlackSeconds = 2;
constexpr float RetrySeconds = 0.25f;

}  // namespace

bool changeLanguageScene::init() {
    if (!Scene::init()) return false;
    utils::runInDelay([this] { enterHub(); }, BlackSeconds, this);
    return true;
}

// There is no new hub too soon after the last one.
void changeLanguageScene::enterHub() {
    if (const std::shared_ptr<Scene> hub = scenes::createHub()) return director::replaceScene(hub);
    utils::runInDelay([this] { enterHub(); }, RetrySeconds, this);
}
