#include "account/ZuvoLogin_LoginScreenLayout_UI.h"

#include "account/AccountLook.h"
#include "account/StoredAccounts.h"
#include "account/ZuvoLogin_TipsLayout.h"
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/Channel.h"
#include "frame/services/GameHelper.h"
#include "frame/services/Pictures.h"
#include "net/Message.h"

using namespace account;
using panels::FadeSeconds;

namespace {

constexpr float KeepAliveSeconds = 10;
constexpr int RequestGateFrames = 300;
constexpr float ChannelRest = 2;  // seconds between two taps that start a platform's login

bool isOneOf(const std::string& channel, std::initializer_list<const char*> channels) {
    return std::ranges::count(channels, channel) > 0;
}

// Where the first icon of a row stands, and how far the next.
std::pair<float, float> iconRow(size_t count) {
    if (count == 4) return {0.367f, 0.131f};
    if (count == 3) return {0.364f, 0.2f};
    if (count == 2) return {0.413f, 0.301f};
    return {Middle, 0};
}

}  // namespace

bool ZuvoLogin_LoginScreenLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    loadFixedResources();
    schedule("sentToServerZero", KeepAliveSeconds, [this](float) { sentToServerZero(); });
    return true;
}

void ZuvoLogin_LoginScreenLayout_UI::loadFixedResources() {
    for (const char* atlas : {"LoginScreenLayout_Base", "LoginScreenLayout_Btn", "LoginScreenLayout_Btn0",
                              "LoginScreenLayout_Sprite", "LoginScreenLayout_newBtn"})
        loadAtlas(atlas);
    loadAtlas(inLanguage("LoginScreenLayout_logo_Lan"));
    _storedAccounts = storedAccounts();
}

void ZuvoLogin_LoginScreenLayout_UI::sentToServerZero() { sendLoginRequest(KeepAlive, ""); }

void ZuvoLogin_LoginScreenLayout_UI::update(float) {
    if (std::exchange(g_aeskeyGot, false)) loginWithRMID();
    consumeServerMsg();
    dropTypingShield();
    getTextFieldInfo();
    getLabelStr();
    if (_requestAllowed || ++_requestGateFrames >= RequestGateFrames) {
        _requestAllowed = true;
        _requestGateFrames = 0;
    }
}

bool ZuvoLogin_LoginScreenLayout_UI::takeRequestGate() { return std::exchange(_requestAllowed, false); }

// --- What all windows share ---------------------------------------------------------------------------------------

Canvas ZuvoLogin_LoginScreenLayout_UI::canvas() { return Canvas(*this).with({panels::Letters, 10}); }

Canvas ZuvoLogin_LoginScreenLayout_UI::openWindow(const Frame& look) {
    Layout& window = canvas().panel(
        look.name, {.at = {0.888f, 0.5f}, .height = look.size.height, .width = look.size.width, .z = look.z});
    layoutAppear(window);
    const Canvas c = canvas().in(window);
    if (look.modal) c.shade(0);
    c.picture("base", frame(look.background), {.at = c.middle(), .height = look.size.height, .z = 1});
    return c;
}

Canvas ZuvoLogin_LoginScreenLayout_UI::openForm(const Frame& look) {
    unschedule(Unanswered);
    removeChild(look.name);
    _currentWindow = look.name;
    return openWindow(look);
}

void ZuvoLogin_LoginScreenLayout_UI::logo(const Canvas& c) {
    c.picture("logo", frame(inLanguage("zuvoIconNew_Lan")), {.at = {Middle, 0.634f}, .height = 0.151f, .z = 2});
}

Button& ZuvoLogin_LoginScreenLayout_UI::confirmButton(const Canvas& c, const std::string& title, float y,
                                                      Widget::Click click, float rest) {
    return panels::titledButton(c, "confirmBtnBtn", frame("normalBtn"), title,
                                {.at = {Middle, y}, .height = 0.096f, .z = 2, .rest = rest}, std::move(click));
}

void ZuvoLogin_LoginScreenLayout_UI::cornerButton(const Canvas& c, std::string name, const char* key, float x,
                                                  Widget::Click click) {
    panels::titledButton(c, std::move(name), frame("codeLoginBtn"), getStartLanTextByCode(key),
                         {.at = {x, 0.682f}, .height = 0.07f, .z = 2}, std::move(click), TextHeight);
}

Node& ZuvoLogin_LoginScreenLayout_UI::createShieldLayout(int n) {
    return canvas().panel(shieldName(n), {.at = {0.889f, 0.5f}, .height = 1, .width = 2, .z = 99});
}

// Shields and blocks go by themselves: a window may be removed before it has come to rest.
void ZuvoLogin_LoginScreenLayout_UI::layoutAppear(Node& window) {
    utils::blockTouch(nullptr, FadeSeconds);
    createShieldLayout(1).runAction(sequence(delay(FadeSeconds), removeSelf()));
    panels::fadeInFromSmaller(window);
}

void ZuvoLogin_LoginScreenLayout_UI::layoutDisappear(Node* window) {
    if (!window) return;
    createShieldLayout(2).runAction(sequence(delay(FadeSeconds), removeSelf()));
    _currentWindow.clear();
    panels::fadeAway(*window);
}

void ZuvoLogin_LoginScreenLayout_UI::closeLayoutTouch(const std::string& name) {
    layoutDisappear(child(name));
    removeChild(DropDown);
    _requestAllowed = true;
}

void ZuvoLogin_LoginScreenLayout_UI::TipsLayer(const std::string& text) {
    canvas().put("mainUILayout", ZuvoLogin_TipsLayout::create(text), {.at = canvas().middle(), .z = TipZ});
}

void ZuvoLogin_LoginScreenLayout_UI::tip(const char* key) { TipsLayer(getStartLanTextByCode(key)); }

void ZuvoLogin_LoginScreenLayout_UI::serverErrorTips(int code) {
    if (code == ClientOutdated) TipsLayer("客户端过期，请重新从平台下载");
}

// --- The ways to log in -------------------------------------------------------------------------------------------

std::vector<ThirdPartyLoginType> ZuvoLogin_LoginScreenLayout_UI::getLoginIconByPhone() {
    return loginIconsOfChannel(GameHelper::getChannelId());
}

void ZuvoLogin_LoginScreenLayout_UI::createMainLayout() {
    removeChild(Chooser);
    const Canvas c = openWindow({Chooser});
    logo(c);

    const auto accountButton = [&c](float rest, Widget::Click click) {
        panels::titledButton(c, "accountBtn", frame("normalBtn"), getStartLanTextByCode("gui_Login_Btn_Account_Login"),
                             {.at = {Middle, 0.453f}, .height = 0.096f, .z = 2, .rest = rest}, std::move(click));
    };
    const std::string channel = GameHelper::getChannelId();
    const std::vector<ThirdPartyLoginType> icons = getLoginIconByPhone();
    if (isOneOf(channel, {Channel::Oppo, Channel::Vivo}))
        return accountButton(ChannelRest, [this, id = icons.front().platformId] { outWayLoginEventTouch(id); });
    if (isOneOf(channel, {Channel::Zuvo, Channel::Ios, Channel::Woxlet, Channel::GoodGame})) {
        accountButton(0, [this] {
            closeLayoutTouch(Chooser);
            createCodeLoginLayout();
        });
    }

    auto [x, step] = iconRow(icons.size());
    for (const ThirdPartyLoginType& icon : icons) {
        utils::addSimpleClickAction(&c.button("touristBtn", icon.icon + ".png",
                                              {.at = {x, 0.157f}, .height = 0.102f, .z = 2, .rest = ChannelRest},
                                              [this, id = icon.platformId] { outWayLoginEventTouch(id); }));
        if (icon.label != "0")
            c.text("touristlabel", icon.label, {.at = {x, 0.072f}, .height = 0.028f, .z = 2, .color = Black});
        x += step;
    }
}
