#include "login/LoginScene.h"

#include "engine/Shapes.h"
#include "frame/Canvas.h"
#include "frame/Texts.h"

int LoginScene::openingType = 0;

std::shared_ptr<LoginScene> LoginScene::createScene(int type) {
    openingType = type;
    return make<LoginScene>();
}

bool LoginScene::init() {
    if (!Scene::init()) return false;
    const Canvas c(*this);
    addChild(ColorLayer::create(Color::hex(0xF7D9A8), contentSize()));
    c.text("title", "Dorvalune", {.at = c.middle() + Vec2{0, 0.1f}, .height = 0.2f, .font = Fonts::Title, .fontSize = 60,
                                  .color = Color::hex(0x8A4B2A), .outline = 3, .outlineColor = White});
    return true;
}
