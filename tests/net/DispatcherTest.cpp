/*
 * Hands messages straight to gotoConsumeGeneralServerMsg and looks at the globals they leave
 * behind, while a scripted server records what the game sends. A message is an id followed by
 * fields parted by colons. Some are dealt with at once, through a flag, a list or a mark in
 * g_severMsgStatus; others are put in g_messageReceived for a screen to fetch. The last test feeds
 * random and altered input through decryption into the same function.
 */
#include "net/Dispatcher.h"

#include <random>

#include "GameApp.h"
#include "data/StoryTasks.h"
#include "engine/base/Log.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "net/EventTracking.h"
#include "net/Inbox.h"
#include "support/OnStage.h"
#include "support/ScriptedServer.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Dispatcher : OnStage {
    // The 9 and the 5 are markers: they let a test tell a list left alone from one replaced, and a
    // count set to 0 from one untouched. As a member, server is connected before this body runs.
    Dispatcher() {
        GameApp::connectFloors();
        g_severMsgStatus.clear();
        g_dailySignRewardStr.clear();
        g_playerUnlockTaskList = {"9"};
        g_hearBeatCount = 5;
        g_repeatLogining = g_deleteAccountCB = false;
    }
    ~Dispatcher() override { _gwsClient = nullptr; }

    static std::vector<int> answered() {
        std::vector<int> ids;
        for (const auto& mark : g_severMsgStatus) ids.push_back(mark->msgId);
        return ids;
    }

    std::shared_ptr<ScriptedServer> server = ScriptedServer::connect();
};

TEST_F(Dispatcher, WhatNoScreenWaitsForIsDoneAtOnceAndTheRestIsLeftToThem) {
    // Of these twelve only 7002 stays for a screen. The mark left by 3111 has the id 311, without
    // the last digit, and the last four, which have no usable id, leave nothing behind.
    for (const char* message : {"7002:1:u:1", "999881", "3111:1:u:1", "1000000", "99999900", "2501:1", "3001:1",
                                "4221:1", "0:x", "no number", "", "-5:1"})
        gotoConsumeGeneralServerMsg(message);
    EXPECT_THAT(g_messageReceived, ElementsAre("7002:1:u:1"));
    EXPECT_EQ(g_hearBeatCount, 0);
    EXPECT_THAT(answered(), ElementsAre(311));
    EXPECT_TRUE(g_repeatLogining);
    EXPECT_TRUE(g_deleteAccountCB);
}

TEST_F(Dispatcher, AFullInboxLosesItsOldest) {
    for (int i = 0; i < 5000; ++i) gotoConsumeGeneralServerMsg("7771:" + std::to_string(i));
    EXPECT_EQ(g_messageReceived.size(), 1000u);
    EXPECT_EQ(g_messageReceived.back(), "7771:4999");
}

TEST_F(Dispatcher, SignInRewardsAreThoseOfSevenDays) {
    // Six rewards are too few and change nothing, yet the message still counts as answered, hence
    // 922 twice.
    gotoConsumeGeneralServerMsg("9221:1:u:1:a:b:c:d:e:f");
    EXPECT_THAT(g_dailySignRewardStr, IsEmpty());
    gotoConsumeGeneralServerMsg("9221:1:u:1:a:b:c:d:e:f:g");
    EXPECT_THAT(g_dailySignRewardStr, ElementsAre("a", "b", "c", "d", "e", "f", "g"));
    EXPECT_THAT(answered(), ElementsAre(922, 922));
}

TEST_F(Dispatcher, TheListOfStoryTasksIsKeptAndHandedToTheirOpenWindow) {
    gotoConsumeGeneralServerMsg("6611:1:u:1:1001:3:");
    EXPECT_THAT(g_playerUnlockTaskList, ElementsAre("9"));  // too short

    // The last two fields are joined into one list: 3 and then 4,5 give 3, 4, 5. With an empty
    // last field, as above, nothing is taken over.
    gotoConsumeGeneralServerMsg("6611:1:u:1:1001,1002:3:4,5");
    EXPECT_EQ(g_storyTaskList, "1001,1002");
    EXPECT_THAT(g_playerUnlockTaskList, ElementsAre("3", "4", "5"));
    EXPECT_THAT(g_messageReceived, IsEmpty());

    scene().addChild(engine::Node::create(), 0, "DailyAndMainTaskLayout_UI");
    gotoConsumeGeneralServerMsg("6611:1:u:1:1001:3:4");
    EXPECT_THAT(g_messageReceived, ElementsAre("6611:1:u:1:1001:3:4"));
}

TEST_F(Dispatcher, StoryProgressIsReported) {
    gotoConsumeGeneralServerMsg("6621:0:u:1:1001:3");
    gotoConsumeGeneralServerMsg("6621:1:u:1:1001");
    EXPECT_THAT(server->requests, IsEmpty());

    gotoConsumeGeneralServerMsg("6621:1:u:1:1001:0");
    EXPECT_TRUE(g_mainScene_LayoutShow);
    EXPECT_THAT(g_playerUnlockTaskList, ElementsAre("9"));
    // The last number of the list goes into the report: 3,7,12 gives story:12,2. The single 0
    // before it was reported too but left the list alone.
    gotoConsumeGeneralServerMsg("6621:1:u:1:1001:3,7,12");
    EXPECT_THAT(g_playerUnlockTaskList, ElementsAre("3", "7", "12"));
    EXPECT_THAT(server->requests, ElementsAre("999997:story:0,2", "999997:story:12,2"));
}

TEST_F(Dispatcher, EventsCarryTheirParameters) {
    EventTracking("login", {});
    EventTracking("item_use", {"a", "b", "c"});
    EventTrackingGoldVary(EResRaryType::Spend, 120, 880, EGoldVaryAction::MachineUpgrade);
    EXPECT_THAT(server->requests,
                ElementsAre("999997:login", "999997:item_use:a;b;c", "999997:gold_variation:2;120;880;2"));
    EXPECT_FALSE(scene().child("WaitingMsgLayout"));
}

// Whatever a hostile server sends: nothing crashes, and what isn't a message changes nothing.
TEST_F(Dispatcher, HostileFramesDoNoHarm) {
    engine::log::setSink([](auto...) {});
    // The fixed seed gives each run the same input, so a failure can be repeated.
    std::mt19937 random(7);
    const auto anyBytes = [&](size_t size) {
        std::string bytes(size, '\0');
        for (char& byte : bytes) byte = char(random());
        return bytes;
    };
    const std::vector<std::string> messages{"2770:1:eyJuYW1lIjoxfQ==:x",
                                            "10241:1",
                                            "3111",
                                            "6611:1:u:1:1001,99999999999999:3,\xE4\xBD:4",
                                            "6621:1:u:1:1001:3,7,-",
                                            "8008:1:Hello",
                                            "9221:1:u:1:a:b:c:d:e:f:g",
                                            "999881",
                                            "1000000",
                                            "99999900",
                                            "2001:1:u:1:" + std::string(20000, '9')};
    for (int round = 0; round < 1000; ++round) {
        // The sizes are 0, 16, 32 or 48, with or without one byte more, so some frames are whole
        // AES blocks and others can't be.
        std::string frame = base64_encode(anyBytes(random() % 4 * 16 + random() % 2));
        EXPECT_EQ(DecryptionAES(anyBytes(random() % 100), g_AESKey), "");
        gotoConsumeGeneralServerMsg(DecryptionAES(frame, g_AESKey));

        std::string message = messages[random() % messages.size()];
        // The end itself is a valid place for insert and erase; anything past it would throw.
        const size_t at = random() % (message.size() + 1);
        switch (random() % 4) {
            case 0:
                message.resize(at);
                break;
            case 1:
                message.insert(at, anyBytes(random() % 9));
                break;
            case 2:
                message.insert(at, ":");
                break;
            case 3:
                message.erase(at, random() % 9);
                break;
        }
        // Encrypted with the right key, the altered message gets through decryption, so it is the
        // dispatcher that has to cope with it.
        gotoConsumeGeneralServerMsg(DecryptionAES(EncryptionAES(message, g_AESKey), g_AESKey));
        g_messageReceived.clear();
        if (round % 100 == 0) play(0.1f);
    }
    engine::log::setSink({});
}

}  // namespace
