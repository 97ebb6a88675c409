/*
 * Puts up a window with the worst measured delay and packet loss, and watches the link while it
 * shows. The window's button sends a test request whose outcome is just logged. Beneath it, the
 * scene handles server messages in each update, while its runner calls oneSecCount() once a
 * second. That call raises two shared counters of silence and opens the reconnect window when one
 * passes its limit or a shared flag asks for it.
 */
#include "login/notices/WarnScene.h"

#include "account/Panels.h"
#include "engine/base/Log.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/services/Pictures.h"
#include "frame/windows/TipsLayout.h"
#include "frame/windows/shieldLayer.h"
#include "net/ConnectionMgr.h"
#include "net/LinkConfig.h"
#include "net/Message.h"
#include "net/ReconnectLayout_UI.h"

namespace {

constexpr int LongestSilence = 15;  // seconds
constexpr const char* ReconnectWindow = "ReconnectLayout_UI";

// Counts one more second of silence.
bool isOverdue(int& seconds) {
    // The test comes before the step: from 0, sixteen calls return false and bring the count to
    // 16, and the seventeenth returns true. The count then stands still until it is reset
    // elsewhere.
    if (seconds > LongestSilence) return true;
    ++seconds;
    return false;
}

}  // namespace

bool WarnLayout_UI::init(int latency, int loss) {
    if (!BaseLayout::init()) return false;
    loadAtlas("WarnLayout_UI_Sprite");
    warnWindow(latency, loss);
    return true;
}

void WarnLayout_UI::warnWindow(int latency, int loss) {
    const Canvas window = Canvas(*this).with({panels::Letters, 15});
    Layout& panel = window.box("warnWindow", {.at = {0.889f, 0.5f}, .height = 0.683f, .width = 1.024f, .z = 9});
    panels::fadeInFromSmaller(panel);
    const Canvas c = window.in(panel);
    const auto line = [&c](const char* name, const std::string& text, float y) {
        c.text(name, text, {.at = {0.22f, y}, .height = 0.035f, .anchor = {0, 0.5f}, .z = 5, .color = Black});
    };
    c.picture("base", "WarnLayout_base.png", {.at = {0.512f, 0.3415f}, .height = 0.683f, .z = 1});
    c.text("titleLabel", panels::warningTitle(), {.at = {0.512f, 0.582f}, .height = 0.052f, .z = 2, .color = Black});
    line("tipLabel", "本地网络环境差，请更换网络环境后重试。", 0.49f);
    line("tipLabel2", "最高延迟：" + std::to_string(latency) + "毫秒", 0.388f);
    line("tipLabel3", "最高丢包率：" + std::to_string(loss) + "%", 0.338f);
    panels::titledButton(
        c, "redBtn1", "WarnLayout_redBtn.png", panels::Understood, {.at = {0.512f, 0.157f}, .height = 0.0965f, .z = 2},
        [this] { testReachability(); }, 0.048f);
}

// The callback is static and works from the reply alone, so it touches no member of the window.
void WarnLayout_UI::testReachability() { _test = httpGet(gateUrl("vusk"), onHttpRequestCompleted, "GET test"); }

void WarnLayout_UI::onHttpRequestCompleted(const HttpReply& reply) {
    log::debug("%s completed", reply.tag);
    log::debug("response code: %d", reply.status);
    if (reply.status == 200) return log::debug("Http Test, dump data: %s", reply.body);
    log::debug("response failed");
    log::debug("error buffer: %s", reply.error);
}

void WarnScene::onEntered() {
    const Canvas c(*this);
    c.put("warnWindow", WarnLayout_UI::create(), {.at = c.middle(), .z = 9});
    scheduleUpdate();
    initTipsLayout();
}

void WarnScene::initTipsLayout() {
    const Canvas c(*this);
    // Lies above the reconnect window (9999999) and its shield (9999998), so tips stay readable
    // over both.
    c.put("TipsLayout", TipsLayout::create("", 0.1f), {.at = c.middle(), .z = 99999999});
}

void WarnScene::consumeServerMsg() {
    for (const std::string& message : g_messageReceived) log::debug("0810 %s", messageId(message));
    takeReplies({{999888, [](const Reply&) {}}});
}

void WarnScene::sentHeartBeatMsg(float) { sendHeartBeatMsgToServer(); }

void WarnScene::oneSecCount(float) {
    // While the window is up, neither counter moves and a new request in g_reconnectShow stays
    // set.
    if (child(ReconnectWindow)) return;
    // Both calls stand outside the condition below, so that both counters advance each second;
    // inside it, a short circuit could skip one.
    const bool gameIsSilent = isOverdue(g_hearBeatCount), loginIsSilent = isOverdue(g_hearBeatCount_Login);
    // The exchange comes first, so the request is used up even when silence alone would open the
    // window.
    if (!std::exchange(g_reconnectShow, false) && !gameIsSilent && !loginIsSilent) return;
    const Canvas c(*this);
    createShieldLayer(this, 9999998, "shieldLayer", visibleSize().center());
    c.put(ReconnectWindow, ReconnectLayout_UI::create(), {.at = c.middle(), .z = 9999999}).createReconnectTipLayout();
}
