/*
 * Holds the session's globals and turns requests into enciphered frames for the link. A request
 * sent by sendRequest is first made known to ConnectionMgr and openRequests, while
 * sendLoginRequest passes both by.
 */
#include "net/Message.h"

#include "net/ConnectionMgr.h"
#include "net/LinkConfig.h"
#include "net/OpenRequests.h"

std::string g_AESKey;
// Refers to the setting itself, so a key that is set there later is seen here too.
std::string& g_clientAES = linkConfig().gateKey;
std::string g_userID;
int g_serverID = 0;
std::string g_token;
std::string g_RMID;
std::string g_randKey;
std::string g_gameName = "dorvalune";
int g_age = 0;
bool g_login_success = false;
bool g_aeskeyGot = false;
int g_hearBeatCount = 0;
int g_hearBeatCount_Login = 0;
int g_messageReceivedCount = 0;
std::shared_ptr<MyWebSocket> _gwsClient;

std::string ZuvoLogin_messageSent(int id, const std::string& body) {
    // Request 980 with the body "7:2" is enciphered as "980:", the random string and ":7:2".
    return EncryptionAES(std::to_string(id) + ":" + createRandStr(6) + ":" + body, g_AESKey);
}

std::string messageSent(int id, const std::string& body) {
    ConnectionMgr::getInstance()->onSendMsg(id);
    openRequests::sent(id, body);
    return ZuvoLogin_messageSent(id, body);
}

// A server that doesn't have the key yet would take a request for it.
bool canSendRequest() { return _gwsClient && g_messageReceivedCount > 0; }

void sendRequest(int id, const std::string& body) {
    // Nothing is queued for a later link: unsent() only notes the question if the request asks for
    // a state.
    canSendRequest() ? _gwsClient->send(messageSent(id, body)) : openRequests::unsent(id, body);
}

void sendLoginRequest(int id, const std::string& body) {
    if (canSendRequest()) _gwsClient->send(ZuvoLogin_messageSent(id, body));
}
