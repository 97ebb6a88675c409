// The poster that advertises the player's town, and sharing a picture of it.
#include "data/Table.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "events/meet/MeetInTown.h"
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Social.h"
#include "frame/services/ShareManager.h"
#include "net/OpenRequests.h"

namespace {

// One below the largest int, so the page drawn at this z stands above practically all else in the
// scene.
constexpr int PageZ = 2147483646;
constexpr double ShareRest = 3;
// The index is the target number that share() receives and passes to ShareManager::targetName, so
// the order here must agree with that numbering. The words themselves only pick the button
// pictures.
constexpr const char* targetWords[] = {"WechatMoment", "Wechat"};
constexpr Color Rust{210, 109, 77};

// Lays the icons out in one centred row or in two. An icon's offset is counted from the middle of
// its row: with three in a row the factors are -1, 0 and 1, with two they are -0.5 and 0.5.
void createShopIcons(const Canvas& poster, const std::vector<std::string>& shops) {
    // Icon heights by shop number, since the pictures differ in shape. A number that isn't listed,
    // such as 2, gets the 0.14 given to lookUp.
    static const std::map<int, float> heights{{1, 0.112f}, {3, 0.128f}, {4, 0.142f}, {5, 0.104f}, {6, 0.11f},
                                              {7, 0.13f},  {8, 0.129f}, {9, 0.092f}, {10, 0.151f}};
    constexpr float Spacing = 0.13f;
    constexpr int MostShown = 9;
    const Canvas c(poster.panel("iconLayout", {.at = {1.248f, 0.535f}, .height = 0.32f, .width = 0.576f}));
    const auto row = [&](int first, int count, float y) {
        for (int i = 0; i < count; ++i) {
            const std::string& shop = shops[first + i];
            c.item("shopicon1", "shopicon" + shop + ".png",
                   {.at = {0.294f + (i - (count - 1) / 2.f) * Spacing, y},
                    .height = lookUp(heights, table::toInt(shop), 0.14f)});
        }
    };
    // With an odd number the lower row takes the extra icon: seven shops give three above and four
    // below, nine give four and five. One or two shops stay in a single row at a height between
    // those of the two rows.
    const int shown = std::min(int(shops.size()), MostShown), upper = shown / 2;
    if (shown <= 2) return row(0, shown, 0.155f);
    row(0, upper, 0.232f);
    row(upper, shown - upper, 0.232f - Spacing);
}

}  // namespace

// Opens the page without its event content and puts the poster in its place. The caller gets a
// plain pointer and owns nothing.
MeetInTown* MeetInTown::opneShareLayout(ShareSource source) {
    const std::shared_ptr<MeetInTown> page = runningScene() ? create() : nullptr;
    if (!page) return nullptr;
    // Read later, on a tap: closePoster() decides by it how much to take away, and share() reports
    // it to the server.
    page->_shareSource = source;
    page->openLayout("settingLayout", PageZ);
    page->removeChild("content");
    page->createShareLayout();
    return page.get();
}

// Can be called again at any time, because it first removes the poster that stands. share() relies
// on this to bring back what it hid for the picture.
void MeetInTown::createShareLayout() {
    removeChild("shareLayout");
    const std::vector<std::string> shops = SplitString(g_player_shopOpened, ",");
    const Canvas c(Canvas(*this).panel("shareLayout", {.z = 999}));
    c.picture("bg1", "MeetInTown_BG1.png", {.at = {0.273f, 0.5f}, .height = 1});
    c.picture("bg2", "MeetInTown_BG2.png", {.at = {1.467f, 0.5f}, .height = 1});
    c.picture("contentBg", "MeetInTown_contentBG.png", {.at = {1.09f, 0.517f}, .height = 0.803f});
    c.picture("contentBox", "MeetInTown_share_contentBox.png", {.at = {1.248f, 0.533f}, .height = 0.537f});
    c.picture("kanban", "MeetInTown_kanBan.png", {.at = {0.463f, 0.469f}, .height = 0.938f});
    c.button("closeBtn", "MeetInTown_closeBtn.png", {.at = {1.677f, 0.914f}, .height = 0.113f},
             [this] { closePoster(); });
    c.picture("subTitle", languagePicture("MeetInTown_subTitle_Lan"), {.at = {0.472f, 0.313f}, .height = 0.154f});
    c.picture("date", languagePicture("MeetInTown_date_Lan"), {.at = {0.377f, 0.217f}, .height = 0.045f});
    c.picture("frontBar1", "MeetInTown_frontBar3.png", {.at = {0.441f, 0.153f}, .height = 0.309f});
    c.picture("frontBar2", "MeetInTown_frontBar4.png", {.at = {1.437f, 0.153f}, .height = 0.309f});
    // Hidden on screen; share() shows it just for the captured picture.
    c.picture("QRCode", "MeetInTown_QRCode.png", {.at = {0.239f, 0.09f}, .height = 0.166f, .hidden = true});
    c.picture("logo", languagePicture("MeetInTown_gemeLogo_Lan"), {.at = {0.914f, 0.856f}, .height = 0.248f});
    c.text("txt1", getLanTextByCode("gui_Activity_6_Label_Shop"),
           {.at = {1.133f, 0.728f}, .height = 0.055f, .color = Rust, .outline = {2, White}});
    // Counts all opened shops, also those beyond the nine that createShopIcons draws.
    c.text("txt2", std::to_string(shops.size()),
           {.at = {1.37f, 0.725f}, .height = 0.062f, .z = 2, .outline = {2, {196, 66, 61}}});
    c.picture("shopTxt", languagePicture("MeetInTown_share_txt_Lan"), {.at = {1.479f, 0.727f}, .height = 0.05f});
    // The first line alone serves as the sample, so the height of 0.052 applies to one line and
    // not to the two together. It needs a name of its own because the sample is a bare pointer
    // into it, which must stay valid during the call.
    const std::string call = getLanTextByCode("gui_Activity_6_Label_Incite2");
    c.text("txt5", call + "\n" + getLanTextByCode("gui_Activity_6_Label_Incite3"),
           {.at = {1.256f, 0.328f},
            .height = 0.052f,
            .color = Rust,
            .outline = {2, White},
            .align = Align::Center,
            .sample = call.c_str()});
    c.text("inviteCode", getLanTextByCode("gui_Activity_6_Label_Invite") + ":" + g_friend_inviteCode,
           {.at = {1.53f, 0.092f}, .height = 0.048f, .outline = {1, Rust}});
    c.text("uid", "UID:" + g_userID, {.at = {1.534f, 0.044f}, .height = 0.048f, .outline = {1, Rust}});
    // Anchored at its right edge, so a longer translation grows to the left, away from the
    // buttons.
    c.text("shareTo", getLanTextByCode("gui_Share_Label_Share_To"),
           {.at = {0.765f, 0.078f}, .height = 0.072f, .anchor = {1, 0.5f}, .outline = {1, Rust}});
    for (int i = 0; i < int(std::size(targetWords)); ++i) {
        c.button(numbered("shareBtn", i), std::string("SettingLayout_share") + targetWords[i] + ".png",
                 {.at = {0.899f + 0.139f * i, 0.071f}, .height = 0.106f}, [this, i] { share(i); });
    }
    createShopIcons(c, shops);
}

// Begun from the event, the poster lies over the event page, which must stay. From elsewhere the
// page was opened for the poster alone and goes with it.
void MeetInTown::closePoster() {
    if (_shareSource == ShareSource::Event) return removeChild("shareLayout");
    removeFromParent();
}

// Turns the poster into a clean picture, captures it one scheduler turn later, and then builds it
// anew. Taps before _nextShareTime are dropped, which also keeps a double tap from scheduling a
// second capture.
void MeetInTown::share(int target) {
    if (wallclock::now() < _nextShareTime) return;
    _nextShareTime = wallclock::now() + ShareRest;
    // The shared pointer is captured below and keeps the poster alive until the picture is taken.
    const std::shared_ptr<Node> poster = child("shareLayout")->shared();
    // These names must match those given in createShareLayout(), including one shareBtn for each
    // entry of targetWords, as the children are used without a null check.
    for (const char* name : {"closeBtn", "shareTo", "shareBtn0", "shareBtn1"}) poster->child(name)->setVisible(false);
    poster->child("QRCode")->setVisible(true);

    // The member target and the poster travel in the lambda, since the capture runs after share()
    // has returned.
    scheduleOnce("capture", 0, [this, poster, target](float) {
        const std::string path = files::writablePath() + "MeetIntown_share.png";
        if (!capture(*poster, path))
            log::debug("the poster could not be saved");
        else
            ShareManager::getInstance()->shareImage(path, ShareManager::targetName(target),
                                                    [source = int(_shareSource)] {
                                                        // The source was copied as a number, so this
                                                        // callback doesn't touch the page, which may be
                                                        // closed by the time sharing ends.
                                                        requestFor(runningScene(), 807, source);
                                                        g_share_isGotWeeklyReward = true;
                                                    });
        // Runs whether or not the picture could be saved; otherwise the buttons would stay hidden.
        createShareLayout();
    });
}
