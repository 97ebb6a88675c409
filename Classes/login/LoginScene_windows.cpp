/*
 * Builds the login scene's message windows, plain notices and age banner. The windows share one
 * frame from the helper window, which returns a canvas for their content and gives the button its
 * action. What a press leads to differs: a restart, a return to the login, a forced update or the
 * end of the game. Notices without a button are labels drawn straight onto the scene.
 */
#include "account/Panels.h"
#include "frame/basics/Later.h"
#include "frame/services/GameHelper.h"
#include "frame/services/Scenes.h"
#include "frame/windows/Popups.h"
#include "login/LoginScene.h"
#include "login/notices/FitAgeTips.h"

namespace {

// Higher than the banner's 710065407 and the notices' 999999, so a window covers both.
constexpr int WindowZ = 1410065407;
constexpr float Middle = 0.5635f;
constexpr const char* ContactGroup = "000000000";
constexpr const char* FullLine = "一二三四五六七八九十一二三四五六七八九十一二三四五六七八";
constexpr float WidestLine = 1;
constexpr Color Earth{124, 93, 73};

// The frame of the scene's windows; without a caption it has no button.
Canvas window(Node& scene, std::string name, const std::string& title, const std::string& caption,
              std::function<void(Node& window)> onConfirm) {
    const Canvas stage(scene);
    Layout& window =
        stage.panel(std::move(name), {.at = stage.middle(), .height = 0.752f, .width = 1.127f, .z = WindowZ});
    const Canvas c = stage.in(window);
    c.picture("bg", "popupWindowBg.png", {.at = c.middle(), .height = 0.752f});
    c.text("title", title, {.at = {Middle, 0.645f}, .height = 0.08f, .color = Black});
    if (caption.empty()) return c;
    // The button lies inside the panel that it captures by reference, so the reference holds for
    // as long as the button can be pressed.
    c.button("confirmBtn", "popupWindowBtn.png", {.at = {Middle, 0.125f}, .height = 0.097f},
             [&window, onConfirm] { onConfirm(window); });
    c.text("confirm", caption, {.at = {Middle, 0.13f}, .height = 0.067f, .shrink = 0.28f});
    return c;
}

Label& line(const Canvas& c, std::string name, const std::string& text, float y, Color color = Black) {
    return c.text(std::move(name), text, {.at = {Middle, y}, .height = 0.053f, .color = color, .shrink = WidestLine});
}

void receiveLabel(const Canvas& c, const std::string& text, float height) {
    // The height is a share of the canvas: 0.07 makes the text 7 percent as high as the room.
    c.text("receiveLabel", text,
           {.at = c.middle(),
            .height = height * c.room().height,
            .z = 999999,
            .font = {panels::Letters, 12},
            .outline = {1, Earth},
            .align = Align::Center});
}

}  // namespace

void LoginScene::popupCommonTipsWindow(const std::string& message, const std::string& title,
                                       const std::string& buttonText, std::function<void()> callback) {
    // An empty callback means a restart of the scene. The panel is not removed here, so a callback
    // that lets the game go on has to see to that.
    const Canvas c = window(*this, "tipsLayout", title, buttonText,
                            [callback](Node&) { callback ? callback() : scenes::reStart(); });
    Label& label =
        c.text("msg", FullLine, {.at = {Middle, 0.385f}, .height = 0.053f, .color = Black, .align = Align::Center});
    // The label is first filled with 28 sample characters to measure how wide a line may get, and
    // only then receives the message. The limit is divided by the scale because the label wraps
    // before it is scaled: with a unit of 600 and a scale of 0.5, 1200 in the label is 600 on the
    // stage.
    label.setMaxLineWidth(std::min(label.width(), WidestLine * c.unit() / label.scale()));
    label.setText(message);
}

void LoginScene::fail(const std::string& message) {
    // No callback is passed, so confirming an error restarts.
    popupCommonTipsWindow(message, panels::warningTitle(), panels::okText(), {});
}

void LoginScene::popupInQueueWindow(int position) {
    constexpr int CaptionLetters = 5;
    // A new position replaces the window instead of stacking a second one on it.
    removeChild("inQueueLayout");
    const Canvas c = window(*this, "inQueueLayout", "登录排队", "退出排队", [this](Node& window) {
        window.removeFromParent();
        backToLogin();
    });
    line(c, "msg1", "当前服务器人数过多，您已进入排队队列 队列", 0.48f);
    Label& place = line(c, "msg2", "队列位置:" + std::to_string(position), 0.385f, White);
    // Colours the number alone. The caption before it has five letters, so for position 120 the
    // text has eight and the range runs from 5 to 8; a changed caption needs a changed
    // CaptionLetters.
    panels::stress(place, {{CaptionLetters, place.letterCount()}}, {232, 72, 77}, CaptionLetters);
    line(c, "msg3", "中途退出会重置排队进度，请耐心等候……", 0.29f);
}

void LoginScene::popupMaxRegisterWindow() {
    const Canvas c = window(*this, "maxRegisterLayout", panels::warningTitle(), panels::okText(), [this](Node& window) {
        window.removeFromParent();
        backToLogin();
    });
    const auto paragraph = [&c](const char* name, const std::string& text, float y) {
        // Anchored at the top left, so a paragraph grows downwards from its y; the line breaks are
        // written into the texts.
        c.text(name, text, {.at = {0.14f, y}, .height = 0.04f, .anchor = {0, 1}, .color = Black, .sample = "行"});
    };
    paragraph("msg1", "亲爱的玩家:", 0.53f);
    paragraph("msg2",
              "        由于游戏处于测试阶段，今日注册名额已达上限，为确\n保每位玩家的体验，暂时关闭新的账号注册。",
              0.46f);
    paragraph("msg3",
              std::string("        我们将于次日上午10 : 00开放新的注册名额，具体信息\n可留意官方联系QQ群: ") +
                  ContactGroup + "，感谢您的支持和理解！",
              0.35f);
}

void LoginScene::popupQueueFullWindow() {
    const Canvas c =
        window(*this, "serverOverLoadLayout", panels::warningTitle(), panels::okText(), [](Node&) { director::end(); });
    line(c, "msg", " 当前服务器等待队列已满，请几分钟后再试。", 0.385f);
}

void LoginScene::showVersionCodeNotMatched(const std::string& text) {
    // An old client would fail the same way after a restart, so the button gets forceUpdate in
    // place of the default.
    popupCommonTipsWindow(text, panels::warningTitle(), panels::okText(), GameHelper::forceUpdate);
    receiveLabel(Canvas(*this), "客户端需要更新\n版本号与服务器不一致\n" + text, 0.07f);
}

void LoginScene::showOutOfServerInfo() { showServiceInfo("服务器开放时间\n9:00-18:00"); }
void LoginScene::showNoConnectionInfo() { showServiceInfo("当前未检测到网络链接"); }

void LoginScene::showServiceInfo(const std::string& text) {
    const Canvas c(*this);
    receiveLabel(c, text, 0.15f);
    c.text("otherlabel", "如有特殊需求,请联系商务负责人加入白名单",
           {.at = {c.middle().x, c.room().height * 0.3f},
            .height = c.room().height * 0.05f,
            .z = 999999,
            .font = {panels::Letters, 12},
            .color = Earth});
}

void LoginScene::showAgeBanner() {
    const Canvas c(*this);
    Button& banner = c.button(
        "agreeBanner", "Zuvo_age12.png",
        {.at = {c.middle().x + 0.792f, 0.5f}, .width = 0.135f, .anchor = {0.5f, 0}, .z = 710065407, .hidden = true},
        [this] {
            // While the tips are open, another press does nothing.
            if (!child("fitAgeTipsWindow")) utils::popupLayout(FitAgeTips::create(), "fitAgeTipsWindow");
        });
    banner.runAction(sequence(delay(3), show()));
}
