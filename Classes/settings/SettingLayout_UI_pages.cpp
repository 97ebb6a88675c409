// What opens over the panel: the two documents, the gift code and the share page.
#include "engine/stage/Director.h"
#include "engine/widgets/WebView.h"
#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/LiveEvents.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/GameHelper.h"
#include "frame/services/ShareManager.h"
#include "frame/windows/shieldLayer.h"
#include "net/OpenRequests.h"
#include "settings/Movements.h"
#include "settings/SettingLayout_UI.h"

namespace {

// Seconds of rest for a confirm button after a tap, shared by the document pages and the gift
// code.
constexpr float ConfirmRest = 2;
// Measured with size(), which counts bytes, so a text of a single plain letter is too short to be
// sent.
constexpr size_t ShortestCode = 2;
constexpr int GiftCode = 1013;

// What differs between the two pages. The file is given without its language and ending, which
// showDocument() adds.
struct Document {
    const char* node;
    const char* titleKey;
    const char* file;
    const char* confirmSound;
};

void showDocument(Node& window, const Document& document) {
    // A page that is already open stays as it is, so tapping the link twice doesn't stack a second
    // one.
    if (window.child(document.node)) return;
    Layout& page =
        Canvas(window).box(document.node, {.at = {0.888f, 0.5f}, .height = 0.752f, .width = 1.127f, .z = 9999999});
    // The shield belongs to the page and sits at its centre, so it goes when the page goes and
    // needs no removal of its own.
    createShieldLayer(&page, 0, "shieldLayer", page.contentSize().center());
    LayoutAppear(page);

    const Canvas c = Canvas(page).with("江城圆体 600W.ttf");
    c.picture("base", "SettingLayout_PrivicyLayout_base1.png", {.at = {0.564f, 0.376f}, .height = 0.752f, .z = 1});
    c.text("titleLabel", getStartLanTextByCode(document.titleKey),
           {.at = {0.564f, 0.668f}, .height = 0.04f, .z = 2, .color = Black});
    c.button("closeBtn", "SettingLayout_PrivicyLayout_closeBtn.png",
             {.at = {1.029f, 0.654f}, .height = 0.044f, .anchor = {}, .z = 2, .sound = Sounds::HideWindow},
             [&page] { LayoutDisappear(page); });
    c.picture("frame", "SettingLayout_PrivicyLayout_textFrame.png", {.at = {0.563f, 0.428f}, .height = 0.364f, .z = 3});
    // inLanguage() picks the name for the current language first and the ending is added after it,
    // so a new language needs its own HTML file for each document.
    c.put("scrollview_agreement", WebView::create(), {.at = {0.563f, 0.428f}, .height = 0.36f, .width = 1.022f, .z = 5})
        .loadFile(inLanguage(document.file) + ".html");
    Button& confirm = c.button(
        "confirmBtnBtn", "SettingLayout_PrivicyLayout_normalBtn.png",
        {.at = {0.564f, 0.114f}, .height = 0.096f, .z = 2, .sound = document.confirmSound, .rest = ConfirmRest},
        [&page] {
            // The web view is taken out at once, and the rest of the page then leaves through
            // LayoutDisappear().
            page.removeChild("scrollview_agreement");
            LayoutDisappear(page);
        });
    // The grey picture is for the time in which the button can't be pressed, such as its rest
    // after a tap.
    confirm.setDisabledPicture("SettingLayout_PrivicyLayout_greyBtn.png");
    c.title(confirm, getLanTextByCode("gui_Mail_Btn_Sure"), {.height = 0.047f});
}

// Draws one text twice at the same place. The layer behind has the wider outline, 3 against 2, so
// its white shows as a rim around the cream outline in front.
void shareSlogan(const Canvas& c, std::string name, const char* key, Vec2 at, float height) {
    constexpr Color Brown{116, 75, 54};
    // Half of the box's height of 0.075, which together with the anchor centres the text
    // vertically.
    constexpr Vec2 left{0, 0.0375f}, anchor{0, 0.5f};
    c.layeredText(std::move(name), getLanTextByCode(key),
                  {.at = at, .height = 0.075f, .width = 0.08f, .z = 2, .font = Fonts::Title, .shrink = 0.1f}, height,
                  {{"createLabel1",
                    {.at = left,
                     .anchor = anchor,
                     .z = 3,
                     .color = Brown,
                     .outline = {2, {255, 249, 230}},
                     .shadow = {{193, 179, 175}, 0.007f}}},
                   {"createbaseLabel1",
                    {.at = left,
                     .anchor = anchor,
                     .z = 1,
                     .color = Brown,
                     .outline = {3, White},
                     .shadow = {White, 0.007f},
                     .letters = Brown}}});
}

void shareIntroduction(const Canvas& page) {
    constexpr Color Red{124, 15, 0};
    const Canvas c =
        page.in(page.box("labelLayout2", {.at = {0.904f, 0.724f}, .height = 0.185f, .width = 0.908f, .z = 9}))
            .with({Fonts::Title, 30});
    // Each entry holds the number in the text key, the height, and the depths of front and back.
    // The second line uses 7 and 6 against 3 and 1, so both of its layers lie over the whole first
    // line where they touch.
    for (const auto& [n, y, frontZ, backZ] : {std::tuple{std::string("1"), 0.136f, 3, 1}, {"2", 0.043f, 7, 6}}) {
        const std::string text = getLanTextByCode("gui_Share_Label_Intro_Splicing_" + n);
        c.text("createLabel" + n, text,
               {.at = {0.025f, y},
                .height = 0.065f,
                .anchor = {0, 0.5f},
                .z = frontZ,
                .outline = {3, Red},
                .shadow = {Red, 0.004f}});
        // The same text behind the first, with an outline of 4 against 3, which leaves a white
        // edge around the red one.
        c.text("createbaseLabel" + n, text,
               {.at = {0.025f, y},
                .height = 0.065f,
                .anchor = {0, 0.5f},
                .z = backZ,
                .color = White.withAlpha(0),
                .outline = {4, White},
                .shadow = {White, 0.005f},
                .letters = Color{255, 243, 209}});
    }
}

}  // namespace

void SettingLayout_UI::createReadAgreementLayout() {
    showDocument(*this, {"readAgreementLayout", "gui_Login_Title_Zuvo_Agreement", "AgreementLan", Sounds::ShowWindow});
}

void SettingLayout_UI::createReadSecretLayout() {
    showDocument(*this,
                 {"readSecretLayout", "gui_Login_Title_Zuvo_Agreement2", "PrivacyPolicyLan", Sounds::HideWindow});
}

// The hub takes the answer, and shows the rewards or the server's words.
void SettingLayout_UI::popupRedeemCodeLayout() {
    constexpr Color Brown{164, 80, 25}, Dark{143, 43, 0};
    constexpr Vec2 input{0.883f, 0.479f};
    // Unlike a document page, an open popup is replaced, so each opening starts with a fresh
    // field.
    detectAndRemoveChild(this, "popupRedeemCodeLayout");
    Layout& popup = Canvas(*this).panel("popupRedeemCodeLayout", {.z = 9999});
    const Canvas c = Canvas(popup).with(Fonts::Round);
    c.shade(128);
    c.picture("bg", "SettingLayout_redeemCodeLayout_Bg.png", {.at = {0.882f, 0.5f}, .height = 0.603f});
    c.text("title", getLanTextByCode("gui_redeemCode"),
           {.at = {0.889f, 0.756f}, .height = 0.084f, .outline = {2, Brown}});
    c.button("closeBtn", "SettingLayout_redeemCodeLayout_closeBtn.png", {.at = {1.297f, 0.749f}, .height = 0.092f},
             [&popup] { popup.removeFromParent(); });
    c.text("tips", getLanTextByCode("gui_pleaseInputRedeemCode"),
           {.at = {0.883f, 0.579f}, .height = 0.046f, .outline = {2, Brown}});
    TextField& code = c.field("textfield2", " ",
                              {.at = input,
                               .height = 0.06f,
                               .width = 0.465f,
                               .z = 3,
                               .font = {Fonts::Plain, 14},
                               .color = Dark,
                               .align = Align::Center});
    // The visible frame is a button a little higher than the field, 0.076 against 0.06, so a tap
    // on its edge also opens the keyboard. It is made after the field because its click refers to
    // it.
    c.button("inputBg", "SettingLayout_redeemCodeLayout_inputBg.png", {.at = input, .height = 0.076f},
             [&code] { code.openKeyboard(); });
    // Made with an empty click, because the real one needs a reference to the button itself and
    // can be set only when the button exists.
    Button& confirm = c.button("confirmBtn", "SettingLayout_redeemCodeLayout_confirmBtn.png",
                               {.at = {0.883f, 0.325f}, .height = 0.087f}, {});
    confirm.onClick([&code, &confirm] {
        // Too short a code is ignored without a message. So is a tap while an earlier gift code
        // still waits for its answer, which keeps the same code from being sent twice in a row.
        if (code.text().size() < ShortestCode || isAnswerOwed(nullptr, GiftCode)) return;
        // Asked in the name of the running scene and not of the popup, since the player may close
        // the popup before the answer comes.
        requestFor(runningScene(), GiftCode, GameHelper::getChannelId(), code.text());  // which shows what it brings
        // Reached only after a request was sent, so a tap that was turned away above can be
        // repeated at once.
        limitClick(&confirm, ConfirmRest);
    });
    c.text("confirmTxt", getLanTextByCode("gui_Select_exchangeLabel2"),
           {.at = {0.89f, 0.332f}, .height = 0.067f, .outline = {1, Dark}, .shrink = 0.22f});
}

void SettingLayout_UI::createShareLayout() {
    // The order matters: a logo's position is the number that shareGame() hands to
    // ShareManager::targetName(). A logo that is added or moved here must agree with the numbers
    // there.
    constexpr const char* Logos[] = {"WechatMoment", "Wechat", "QQ"};
    // Opening the page again replaces the old one.
    removeChild("ShareLayout");
    const Canvas c(Canvas(*this).panel("ShareLayout", {.z = 3}));
    c.picture("baseSpr", "Temp_SettingLayout_shareBackground.png", {.at = {0.889f, 0.5f}, .height = 1, .z = 1});
    c.button("closeBtn", "SettingLayout_redCloseBtn.png",
             {.at = {1.644f, 0.9095f}, .height = 0.0945f, .z = 8, .zoom = true},
             [this] { removeChild("ShareLayout"); });
    c.picture("titleSpr", "SettingLayout_shareToBase.png", {.at = {1.129f, 0.0855f}, .height = 0.15f, .z = 2});
    c.text("shareToLabel", getLanTextByCode("gui_Share_Label_Share_To"),
           {.at = {0.864f, 0.0855f},
            .height = 0.0425f,
            .z = 2,
            .font = {Fonts::Title, 16},
            .color = {84, 46, 29},
            .outline = {1, {241, 224, 201}}});
    for (int i = 0; i < int(std::size(Logos)); ++i) {
        // For i = 2 this makes logoBtn2 with the picture SettingLayout_shareQQ.png at x = 1.203 +
        // 0.296 = 1.499.
        c.button("logoBtn" + std::to_string(i), std::string("SettingLayout_share") + Logos[i] + ".png",
                 {.at = {1.203f + 0.148f * float(i), 0.0855f}, .height = 0.0945f, .z = 3, .zoom = true},
                 [i] { shareGame(i); });
    }
    shareSlogan(c, "shareLabel", "gui_Share_Label_Share_Splicing_1", {1.658f, 0.135f}, 0.0725f);
    shareSlogan(c, "shareLabel2", "gui_Share_Label_Share_Splicing_2", {1.71f, 0.077f}, 0.061f);
    shareIntroduction(c);
}

void SettingLayout_UI::shareGame(int target) {
    ShareManager::getInstance()->shareImage("Common_Share_1.png", ShareManager::targetName(target),
                                            [] { g_share_isGotWeeklyReward = true; });
}
