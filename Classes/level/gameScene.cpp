#include "level/gameScene.h"

gameScene* gameScene::_instance = nullptr;

void gameScene::enter() {
    if (const auto level = create()) director::replaceScene(level, 0.5f);
}

gameScene::~gameScene() {
    if (_instance == this) _instance = nullptr;
}

bool gameScene::init() {
    if (!Scene::init()) return false;
    setName("gameScene");
    _instance = this;
    return true;
}
