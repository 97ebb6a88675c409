// The game's link to a stand-in server over real sockets, and a stage on which it shows how it stands.
#pragma once

#include <thread>

#include "GameApp.h"
#include "devserver/Server.h"
#include "engine/stage/Event.h"
#include "engine/widgets/Widget.h"
#include "net/ConnectionMgr.h"
#include "net/LinkConfig.h"
#include "net/Message.h"
#include "support/OnStage.h"
#include "support/TemporaryFolder.h"

class LinkedGame : public OnStage {
  protected:
    LinkedGame() {
        GameApp::connectFloors();
        linkConfig().gatePort = linkConfig().gamePort = 0;
        linkConfig().gateKey = "keyOfThisTest016";
        startServer();
        linkConfig().gatePort = server->gatePort();
        linkConfig().gamePort = server->gamePort();
        g_AESKey = createRandStr(16);
        g_userID = "7";
        g_serverID = 1;
        g_token = "secret-token";
        manager.disconnect();
        for (const char* name : {"WsFirtConnectSuccess", "WsFirtConnectFailed"})
            engine::events::listen(name, [this, name](const auto&) { events.emplace_back(name); });
    }
    ~LinkedGame() override {
        if (server) {
            EXPECT_THAT(server->complaints(), testing::IsEmpty());
        }
        manager.disconnect();
        linkConfig() = {};
    }

    // On the same ports as before.
    void startServer() {
        server = std::make_unique<devserver::Server>(devserver::Options{.gatePort = linkConfig().gatePort,
                                                                        .gamePort = linkConfig().gamePort,
                                                                        .players = folder.path + "players",
                                                                        .files = folder.path + "files",
                                                                        .gateKey = linkConfig().gateKey});
    }

    void connect(bool loggedIn = false) {
        manager.firstConnect("127.0.0.1");
        ASSERT_TRUE(until([&] { return manager.canSendHeatBeat(); }));
        if (loggedIn) manager.setStateLogged();
        speak();
    }
    // Whether the server hears the game and the game the server.
    void speak() {
        g_hearBeatCount = 5;
        sendHeartBeatMsgToServer();
        EXPECT_TRUE(until([] { return g_hearBeatCount == 0; }));
    }
    void drop() { server->command("drop"); }

    // Waits for what the sockets do. Game time nearly stands still, or passes by `frame` each millisecond.
    static bool until(const std::function<bool()>& condition, float frame = 0.0001f) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            engine::director::step(frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }

    // "" when nothing is said about the link.
    static std::string window() {
        const engine::Node* const window = scene().child("ReconnectingLayout");
        if (!window) return "";
        return window->find("content/confirmBtn") ? "failed" : "reconnecting";
    }
    static void retry() { scene().find<engine::Widget>("ReconnectingLayout/content/confirmBtn")->click(); }

    TemporaryFolder folder;
    ConnectionMgr& manager = *ConnectionMgr::getInstance();
    std::unique_ptr<devserver::Server> server;
    std::vector<std::string> events;
};
