#include "account/AntiAddictionLayout_UI.h"

#include "account/Panels.h"
#include "data/StartupTables.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/services/Scenes.h"

namespace {

constexpr const char* MinorsTitle = "未成年防沉迷提示";
constexpr const char* SmallButton = "AntiAddictionLayout_redBtn2.png";
constexpr float ButtonY = 0.135f, ButtonHeight = 0.096f;

void tipLabel(const Canvas& c, const std::string& text) {
    c.text(
        "tipLabel", text,
        {.at = {c.middle().x, 0.36f}, .height = 0.035f, .z = 5, .color = Black, .align = Align::Center, .wrap = 0.66f});
}

}  // namespace

bool AntiAddictionLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    loadAtlas("AntiAddictionLayout_Base");
    Canvas(*this).shade(0);
    return true;
}

// Nothing when it is there already.
std::optional<Canvas> AntiAddictionLayout_UI::createPanel(const std::string& name, const std::string& title,
                                                          bool large) {
    if (child(name)) return std::nullopt;
    const Size size = large ? Size{1.128f, 0.752f} : Size{1.014f, 0.684f};
    const Canvas holder = Canvas(*this).with({panels::Letters, 10});
    Layout& panel = holder.box(name, {.at = holder.middle(), .height = size.height, .width = size.width, .z = 9});
    panels::fadeInFromSmaller(panel);
    const Canvas c = holder.in(panel);
    c.picture("base", large ? "AntiAddictionLayout_windowBase.png" : "AntiAddictionLayout_windowBase2.png",
              {.at = c.middle(), .height = size.height, .z = 1});
    c.text("titleLabel", title,
           {.at = {c.middle().x, size.height - 0.1f}, .height = large ? 0.052f : 0.05f, .z = 2, .color = Black});
    return c;
}

void AntiAddictionLayout_UI::createRepeatLoginLayout() {
    createFarewell("repeatLoginLayout", getStartLanTextByCode("gui_Repeat_Entry_Tip"));
}

void AntiAddictionLayout_UI::deleteAccountSuccessCB() {
    createFarewell("deleteAccountSuccessCB", "账号数据已经删除成功");
}

void AntiAddictionLayout_UI::createFarewell(const std::string& name, const std::string& text) {
    const std::optional<Canvas> c = createPanel(name, panels::warningTitle(), false);
    if (!c) return;
    const auto leave = [this] {
        utils::blockTouch(this, -1);
        panels::fadeAway(*this, [] { scenes::reStart(); });
    };
    tipLabel(*c, text);
    panels::titledButton(*c, "redBtn1", SmallButton, getStartLanTextByCode("gui_Repeat_Entry_Cancel"),
                         {.at = {0.3f, ButtonY}, .height = ButtonHeight, .z = 2}, leave);
    panels::titledButton(*c, "redBtn2", SmallButton, panels::okText(),
                         {.at = {0.714f, ButtonY}, .height = ButtonHeight, .z = 2}, leave);
}

void AntiAddictionLayout_UI::createAntiAddictionLayout() {
    AudioMgr::playEffect(Sounds::ShowWindow);
    const std::optional<Canvas> c = createPanel("AntiaddicionLayout", MinorsTitle, true);
    if (!c) return;
    Label& text = panels::longText(*c, firstWord(readAntiAddictionJson(languageFile("AntiAddictionInfo"))),
                                   {.at = {0.564f, 0.39f}, .height = 0.36f, .width = 1.022f, .z = 4}, true);
    panels::stress(text, {{86, 241}, {260, 403}}, panels::BrightRed, 403);
    panels::titledButton(*c, "redBtn", "AntiAddictionLayout_redBtn.png", panels::Understood,
                         {.at = {0.564f, 0.12f}, .height = ButtonHeight, .z = 2, .sound = Sounds::Click},
                         [this] { removeFromParent(); });
}

void AntiAddictionLayout_UI::createTipsWindowLayout() {
    AudioMgr::playEffect(Sounds::ShowWindow);
    const std::optional<Canvas> c = createPanel("tipsWindowLayout", MinorsTitle, false);
    if (!c) return;
    tipLabel(*c,
             "本游戏仅适用于12周岁以上的用户。根据您填写的防沉迷与实名验证信息，该账号已被纳入防沉迷系统，"
             "将会受到防沉迷保护，因此无法进入该游戏，请退出。");
    panels::titledButton(*c, "redBtn2", SmallButton, panels::Understood,
                         {.at = {c->middle().x, ButtonY}, .height = ButtonHeight, .z = 2, .sound = Sounds::Click},
                         director::end);
}
