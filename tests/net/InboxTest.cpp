/*
 * Checks how takeReplies matches the strings in g_messageReceived to handlers by their leading
 * number, and how Reply reads the colon-separated fields. The inbox is a global that handlers may
 * change while it is being read, so the fixture empties it before each test.
 */
#include "net/Inbox.h"

using testing::ElementsAre;

struct Inbox : testing::Test {
    void SetUp() override { g_messageReceived.clear(); }
};

TEST_F(Inbox, AScreenTakesItsOwnRepliesAndLeavesTheRestInOrder) {
    // The whole number must match, so 30110 stays although it begins with 3011. "7:1" has two
    // fields where its handler asks for five: it is removed without a call.
    g_messageReceived = {"2001:1:u:1:5", "3011:1:u:1:first", "30110:1", "3011:0:u:1:second", "7:1"};
    std::vector<std::string> taken;
    takeReplies({{3011, [&](const Reply& r) { taken.push_back(r.text(4) + (r.ok() ? "+" : "-")); }},
                 {7, [&](const Reply&) { taken.push_back("never: too short"); }, 5}});
    EXPECT_THAT(taken, ElementsAre("first+", "second-"));
    EXPECT_THAT(g_messageReceived, ElementsAre("2001:1:u:1:5", "30110:1"));
}

TEST_F(Inbox, AHandlerMayChangeTheInbox) {
    g_messageReceived = {"11:a", "11:b", "11:c"};
    int handled = 0;
    takeReplies({{11, [&](const Reply&) {
                      ++handled;
                      g_messageReceived.push_back("11:again");
                      if (handled == 2) g_messageReceived.clear();
                  }}});
    EXPECT_EQ(handled, 2);
    EXPECT_TRUE(g_messageReceived.empty());

    g_messageReceived = {"11:a"};
    takeReplies({{11, [&](const Reply&) { g_messageReceived.push_back("11:next frame"); }}});
    EXPECT_THAT(g_messageReceived, ElementsAre("11:next frame"));
}

TEST_F(Inbox, FieldsThatAreMissingOrUnreadableAreTheDefault) {
    // The closing colon adds no seventh field. Field 5 doesn't fit an int, so it counts as
    // unreadable.
    const Reply reply("3011:1::12abc:x:99999999999:");
    EXPECT_EQ(reply.size(), 6u);
    EXPECT_EQ(reply.integer(2, -1), -1);
    EXPECT_EQ(reply.integer(3), 12);
    EXPECT_EQ(reply.integer(4, 5), 5);
    EXPECT_EQ(reply.integer(5, 5), 5);
    EXPECT_EQ(reply.text(40), "");
    EXPECT_EQ(Reply("").id(), 0);
}
