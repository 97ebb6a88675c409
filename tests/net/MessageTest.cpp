/*
 * Sends requests through a scripted server and checks the text that arrives, the length of the
 * encrypted form, and that a null _gwsClient sends nothing.
 */
#include "support/ScriptedServer.h"

TEST(Message, ARequestCarriesThePlayerAndTheArguments) {
    const auto server = ScriptedServer::connect();
    request(116, 7, "two", 1);
    request(200);
    EXPECT_THAT(server->requests, testing::ElementsAre("116:7:two:1", "200"));

    const std::string plain = DecryptionAES(messageSent(5, ""), g_AESKey);
    EXPECT_EQ(plain.size(), std::string("5:......:").size());

    _gwsClient = nullptr;
    request(200);  // no link: nothing happens
    EXPECT_EQ(server->requests.size(), 2u);
}
