/*
 * Draws a black page with centred lines of advice. The derived page first builds the plain one,
 * then adds its lines and an action that removes it after 1.5 seconds.
 */
#include "login/notices/GameInfoLayout.h"

#include "account/Panels.h"
#include "engine/stage/Director.h"

namespace {

void line(Node& page, const std::string& text, float y, float size) {
    const Canvas c(page);
    c.text("", text, {.at = {c.middle().x, y}, .z = 999999, .font = {panels::Letters, size}});
}

}  // namespace

bool DebugInfoLayout::init() {
    if (!Layout::init()) return false;
    setContentSize(visibleSize());
    Canvas(*this).fill("mask", Black, {.height = 2, .width = 4, .anchor = {0, 0}});
    line(*this, "健康游戏忠告", 0.8f, 18);
    return true;
}

bool GameInfoLayout::init() {
    if (!DebugInfoLayout::init()) return false;
    // Four lines, 0.1 apart: 0.6, 0.5, 0.4 and 0.3.
    float y = 0.6f;
    for (const char* advice : {"抵制不良游戏，拒绝盗版游戏。", "注意自我保护，谨防受骗上当。",
                               "适度游戏益脑，沉迷游戏伤身。", "合理安排时间，享受健康生活。"}) {
        line(*this, advice, y, 16);
        y -= 0.1f;
    }
    runAction(sequence(delay(1), fadeOut(0.5f), removeSelf()));
    // Returning true claims the touch for this page.
    listenTouch({.began = [](const Touch&) { return true; }});
    return true;
}
