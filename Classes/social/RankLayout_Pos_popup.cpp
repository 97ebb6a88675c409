// The popups that tell the arriving player of a place.
#include "engine/system/Settings.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/basics/Touches.h"
#include "frame/globals/Social.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/shieldLayer.h"
#include "net/Message.h"
#include "social/RankLayout_Pos.h"
#include "social/SocialWindow.h"

namespace {

// Places up to the tenth show a medal figure, later ones their digits. Only the first four have a
// sound on opening and closing.
constexpr int LastMedalPlace = 10, LastFanfarePlace = 4;
constexpr float TapRest = 2;
constexpr Vec2 PlaceSpot{0.889f, 0.202f};

// Kept for each player. The value is the day on which the popups were silenced, so the silence
// lapses by itself when the date changes.
std::string silencedKey() { return g_userID + "_rankWindowDisappearData"; }

const char* togglePicture(bool on) { return on ? "RankLayout_tipsBtnChoose22.png" : "RankLayout_tipsBtn22.png"; }

void fadeInAfter(Node& node, float wait, float seconds) {
    node.setOpacity(0);
    node.runAction(sequence(delay(wait), fadeIn(seconds)));
}

void createPanel(const Canvas& c, Ranking ranking) {
    Sprite& panel =
        c.picture("baseSpr", "RankLayout_rankWindowBase22.png", {.at = c.middle(), .height = 0.438f, .opacity = 0});
    // Read before the height is set to 0, as both steps of the opening work from the full size.
    // The panel overshoots to 1.1 times its height and then settles.
    const float full = panel.scale();
    panel.setScaleY(0);
    panel.runAction(spawn(
        fadeIn(0.2f), sequence(easeSineInOut(scaleTo(0.2f, full, 1.1f * full)), easeSineInOut(scaleTo(0.2f, full)))));

    Sprite& plate = c.picture("titleBase", "RankLayout_rankWindowTitleBase22.png",
                              {.at = {0.889f, 0.43f}, .height = 0.135f, .hidden = true});
    const float scale = plate.scale();
    // The plate stays hidden for 1/6 second, appears at half size, overshoots and settles at half
    // a second, just as the title word has finished fading in.
    plate.runAction(sequence(delay(1 / 6.f), show(), scaleTo(0, scale / 2), scaleTo(0.2f, 1.3f * scale, 1.1f * scale),
                             scaleTo(2 / 15.f, scale)));
    const std::string title = languagePicture("RankLayout_rankWindowTitleWord" + std::to_string(int(ranking)) + "Lan");
    fadeInAfter(c.picture("titleWord", title, {.at = {0.889f, 0.444f}, .height = 0.09f}), 1 / 3.f, 1 / 6.f);
    fadeInAfter(c.text("backLabel", getLanTextByCode("gui_Entry_Rank_Welcome_Back"),
                       {.at = {0.889f, 0.058f}, .height = 0.048f, .font = Fonts::Title, .color = SocialInk}),
                5 / 6.f, 1 / 6.f);
}

void createDigits(const Canvas& c, int place) {
    constexpr float Digit = 0.058f;
    fadeInAfter(c.picture("rankNumBase", "RankLayout_rankNumBase.png", {.at = PlaceSpot, .height = 0.23f}), 0.5f, 0.5f);
    const std::string digits = std::to_string(place);
    for (size_t i = 0; i < digits.size(); ++i) {
        // Centres the digits on the spot: 42 puts them 0.029 to either side, and three digits lie
        // at -0.058, 0 and 0.058.
        const Vec2 at = PlaceSpot + Vec2{(float(i) - float(digits.size() - 1) / 2) * Digit, 0};
        // closePopup fades these pictures by name and knows numbers 1 to 3, so a longer number
        // would need its list extended.
        fadeInAfter(c.picture("rankNumSpr" + std::to_string(i + 1), "RankLayout_rankNum" + digits.substr(i, 1) + ".png",
                              {.at = at, .height = 0.1f}),
                    0.5f, 0.5f);
    }
}

void wakeMedal(Skeleton* medal, const std::string& entrance) {
    if (!medal) return;
    // The medal is made with opacity 0 and shown in the same step that starts its entrance, so it
    // is not seen standing still beforehand.
    utils::runInDelay([=] { medal->setOpacity(255), medal->setAnimation(1, entrance, false); }, 0.2f, medal);
    utils::runInDelay([=] { medal->setAnimation(1, entrance + "-0", true); }, 3.1667f, medal);
}

}  // namespace

// Goes through the rankings in order, calling itself for the next one while the player has no
// place. It stops at the first place found, and closePopup carries on from there. The town score
// ends the chain.
void RankLayout_Pos::rankWindow(int kind) {
    const Ranking ranking = Ranking(kind);
    if (g_rankWindowAppear) return removeShieldBeside(*this), leaveUnseen();

    const bool noData = rankingText(ranking) == "0",
               silenced = settings::getText(silencedKey(), "0") == utils::getShortDate();
    // Once set, the next call turns back at the top. A silence chosen in one popup therefore still
    // lets the next ranking show, but not the one after it.
    if (noData || silenced || ranking == Ranking::TownScore) g_rankWindowAppear = true;
    if (noData) return leaveUnseen();
    // Only a silence found at the first ranking, so one chosen before this round, ends everything
    // without a popup.
    if (silenced && ranking == Ranking::Likes) return removeShieldBeside(*this), leaveUnseen();

    const std::vector<rankInfo> entries = readRanking(ranking);
    if (const rankInfo* const own = ownEntry(entries)) return createPopup(ranking, own->place);
    if (ranking != Ranking::TownScore) return rankWindow(kind + 1);
    removeShieldBeside(*this);
    leaveUnseen();
}

// The window vanishes at once but leaves 0.3 seconds later.
void RankLayout_Pos::leaveUnseen() {
    setVisible(false);
    utils::runInDelay([this] { leave(); }, 0.3f, this);
}

void RankLayout_Pos::createPopup(Ranking ranking, int place) {
    loadAssets();
    removeChild("RankLayout");
    // Each popup of the chain has the same name, so the one before has to go first.
    removeChild("rankWindow");
    if (place <= LastFanfarePlace) AudioMgr::playEffect("se_rankListAnima_showRank_tolvane.mp3");

    Layout& popup =
        Canvas(*this).box("rankWindow", {.at = {0.889f, 0.558f}, .height = 0.438f, .width = 1.778f, .z = 9});
    const Canvas c(popup);
    createShieldLayer(&popup, -1, "shieldLayer", c.point(c.middle() - Vec2{0, 0.058f}));
    limitClick(&c.panel("touchLayout", {.at = c.middle(), .height = 1.5f, .width = 2, .rest = TapRest},
                        [this, ranking, place] { closePopup(ranking, place); }),
               TapRest);
    // Has no handler and lies over the middle of the closing layer made before it. The toggle is
    // made later still.
    c.panel("blockBaseSpr", {.at = c.middle(), .height = 0.438f, .width = 0.9f});
    createPanel(c, ranking);
    createRemindToggle(c);
    if (place <= LastMedalPlace)
        wakeMedal(c.figure("medal", MedalFigure, "", {.at = PlaceSpot, .opacity = 0, .scale = 0.0005f}),
                  medalAnimation(place, ranking));
    else
        createDigits(c, place);
    // The canvas and the place are copied into the callback, which runs after this method has
    // returned. The delay is given to the popup, whose child the burst becomes.
    utils::runInDelay(
        [c, place] { c.particles("particle", medalParticles(place), {.at = PlaceSpot, .z = 9, .scale = 0.0005f}); },
        5 / 6.f, &popup);
}

void RankLayout_Pos::createRemindToggle(const Canvas& c) {
    // The state lives in the window and not in the popup, so the next popup of the chain opens
    // with the choice just made.
    Button& toggle = c.button("tipsBtn", togglePicture(_silenceToday), {.at = {0.76f, -0.06f}, .height = 0.06f}, {});
    toggle.onClick([this, &toggle] {
        // Chosen before the state flips, so a true value here means the silence is being taken
        // back.
        AudioMgr::playEffect(_silenceToday ? "se_normalButton_giveSometing_tolvane.mp3"
                                           : "se_normalButton_getSometing_tolvane.mp3");
        _silenceToday = !_silenceToday;
        toggle.setPictures(togglePicture(_silenceToday));
        // Saved with each tap, without waiting for the popup to close. "0" is also what rankWindow
        // reads when nothing has been stored.
        settings::setText(silencedKey(), _silenceToday ? utils::getShortDate() : "0");
    });
    fadeInAfter(toggle, 1 / 3.f, 1 / 6.f);
    fadeInAfter(c.text("tipsLabel", getLanTextByCode("gui_Entry_Rank_Pop_Up"),
                       {.at = {0.8f, -0.06f}, .height = 0.04f, .anchor = {0, 0.5f}}),
                1 / 3.f, 1 / 6.f);
}

void RankLayout_Pos::closePopup(Ranking ranking, int place) {
    Node& popup = *child("rankWindow");
    for (const char* name : {"rankNumBase", "rankNumSpr1", "rankNumSpr2", "rankNumSpr3", "medal", "titleBase",
                             "titleWord", "backLabel", "tipsLabel", "tipsBtn"}) {
        // A popup has either the medal or the digits, so some of these names find nothing.
        if (Node* const part = popup.child(name)) part->runAction(fadeOut(7 / 30.f));
    }
    Node& panel = *popup.child("baseSpr");
    // The panel stretches for 0.2 seconds, then folds to no height while it fades. The wait of 0.4
    // seconds below matches this.
    panel.runAction(spawn(sequence(scaleBy(0.2f, 1, 1.1f), scaleTo(0.2f, panel.scaleX(), 0)),
                          sequence(delay(0.2f), easeSineInOut(fadeOut(0.2f)))));

    utils::runInDelay(
        [this, ranking, place] {
            if (place <= LastFanfarePlace) AudioMgr::playEffect("se_rankListAnima_hideRank_tolvane.mp3");
            // The next popup removes the one this callback was given to, so nothing here may use
            // the old popup after the call.
            if (ranking != Ranking::TownScore) return rankWindow(int(ranking) + 1);
            removeShieldBeside(*this);
            leave();
        },
        0.4f, &popup);
}
