/*
 * Two nodes of a running scene listen for one event, and a shared list of what they heard tells
 * which were reached, in what order and with what data. The second dispatch comes after shop's
 * listeners have gone.
 */
#include "frame/globals/CustomEvents.h"

#include "engine/stage/Director.h"

TEST(CustomEvents, ReachTheWindowsThatListen) {
    director::reset();
    const auto scene = Scene::create();
    director::replaceScene(scene);
    director::step(0);
    Node* const shop = scene->addChild(Node::create());
    Node* const hub = scene->addChild(Node::create());

    std::vector<std::string> heard;
    addEventListener(Events::ItemChange, shop, [&](const EventData& data) { heard.push_back("shop" + data.text()); });
    addEventListener(Events::ItemChange, hub,
                     [&](const EventData& data) { heard.push_back("hub" + std::to_string(data.texts().size())); });

    dispatchEvent("ItemChange");  // not the event's name
    dispatchEvent(Events::ItemChange);
    removeEventListeners(shop);
    dispatchEvent(Events::ItemChange, std::vector<std::string>{"a", "b"});
    // Without data, hub counts 0 texts and shop's text is empty. hub is heard before shop, though
    // shop began to listen first.
    EXPECT_EQ(heard, (std::vector<std::string>{"hub0", "shop", "hub2"}));
    director::reset();
}
