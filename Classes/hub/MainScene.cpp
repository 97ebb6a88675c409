#include "hub/MainScene.h"

namespace {

constexpr double SecondsBetweenHubs = 3;

}  // namespace

double MainScene::lastTimeCreate = -SecondsBetweenHubs;

bool MainScene::init() {
    const double since = director::time() - lastTimeCreate;
    if (since >= 0 && since < SecondsBetweenHubs) return false;
    lastTimeCreate = director::time();
    if (!Scene::init()) return false;
    setName("MainScene");
    if (Scene* const leaving = runningScene()) leaving->unscheduleAll();
    return true;
}
