// A test in the veteran's town, with words for its tiles.
#pragma once

#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "map/MapLayout.h"
#include "net/ConnectionMgr.h"
#include "net/Inbox.h"
#include "support/Fingers.h"
#include "support/Hub.h"
#include "support/RecordingRenderer.h"

class BeforeTown : public BeforeHub {
  protected:
    // The player's town is then just these tiles.
    void arriveIn(const std::string& tiles, const std::string& stock = "0") {
        if (MainScene::running()) director::replaceScene(Scene::create()), play(1);  // which keeps the town that it had
        g_mapInfo.clear();
        server().player().set("map0", "0|0|" + tiles + "|0");
        server().player().set("tiles", stock);
        arrive();
    }

    static MapLayout& map() { return *hub().mapLayer(); }
    static MapLayout::Tile tile(int id) { return findBy(map().placedTiles(), &mapTileClass::tileId, id); }
    static bool isGrey(int id) {
        Sprite& sprite = *tile(id)->sprite;
        RecordingRenderer renderer;
        sprite.visit(renderer, {.world = {.tx = -sprite.position().x, .ty = -sprite.position().y}});
        return renderer.quads().at(0).paint.program == Program::Grey;
    }

    // Brings it into the middle of the screen first.
    static void tapTile(int id) {
        const Sprite& sprite = *tile(id)->sprite;
        map().setPosition(map().position() + visibleSize().center() - sprite.worldBox().center());
        fingers::tap(sprite);
        play(0.1f);
    }

    // The link holds touches back until the server says anything at all. These tests are about what happens then.
    static void withoutTheLinksWait() { ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false); }

    int asked(int request) {
        const std::string front = std::to_string(request) + ":";
        return int(std::ranges::count_if(server().requests(), [&](const auto& one) { return one.starts_with(front); }));
    }
    std::string savedTown() { return server().player().text("map0"); }
};
