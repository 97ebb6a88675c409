/*
 * Shows the ranking as a scrolling list, with a bar for the player's own place, a countdown and
 * bubbles for the gifts. init() reads the tiers and the ranking into members, and createContent()
 * builds the nodes from them and then starts the animation of the change of place. Rows and bar
 * share showGift(), which looks a place up in the tiers. A row is found again by its name, "No"
 * and the place less one, so the ranking has to be in order of place and without gaps.
 */
#include "events/championship/Championship.h"

#include "data/Table.h"
#include "engine/base/Log.h"
#include "events/RewardFloat.h"
#include "events/meet/MeetInTown.h"
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Social.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/services/Visits.h"
#include "net/Message.h"

namespace {

using Tier = activity_championshipClass;

constexpr int Podium = 3, RowsInSight = 8;
constexpr Color PlaceBlue{122, 215, 254}, OwnBlue{37, 87, 198};

const EventFrame frame{
    .atlasGroup = "Championship",
    .languageAtlas = "Championship_Sprite_Lan",
    .task = "ActivityRank",
    .rules = {.board = "Championship_descWindow_bg.png",
              .line = "Championship_descWindow_dashLine.png",
              .closeBtn = "Championship_confirmWindow_closeBtn.png",
              .titleKey = "gui_Activtiy_4_Title_Explanation",
              .paragraphs = {std::vector{"gui_Activity_5_Label_Explanation_1", "gui_Activity_5_Label_Explanation_2"},
                             {"gui_Activity_5_Label_Explanation_3"}},
              .titleFont = Fonts::Title},
    .shieldFades = true,
};

const Table<Tier> readActivityChampionshipInfo{
    ReadLog::tagged, {{"rank", &Tier::rank}, {"item", &Tier::item}}, [](Tier& tier) { return tier.rank > 0; }};

// An entry counts if its first field is "5" and it has at least four fields; the fourth is the
// end. Of several such entries the last one wins, and with none the built-in end stays.
std::int64_t endTime() {
    std::string end = "2025-10-23-23-59";
    for (const std::string& entry : g_serverActivityInfo) {
        const std::vector<std::string> fields = SplitString(entry, ".");
        if (fields.size() >= 4 && fields[0] == "5") end = fields[3];
    }
    return utils::strToTimeStamp(end);
}

// "S-3600" becomes "*60" with the word for minutes, and a rest below a full minute is dropped.
// "1001-2" becomes item1001.png with "*2". An entry that doesn't split into exactly two parts
// gives an empty row.
RewardRow rewardRow(const std::string& entry) {
    const std::vector<std::string> parts = SplitString(entry, "-");
    if (parts.size() != 2) return {};
    const int amount = table::toInt(parts[1]);
    if (parts[0] == "S")  // seconds
        return {"Championship_stamina.png",
                numbered("*", amount / 60) + getLanTextByCode("gui_Main_Interface_Label_Minute")};
    return {parts[0] == "G"   ? "Championship_gold.png"
            : parts[0] == "D" ? "Championship_diamond.png"
                              : "item" + parts[0] + ".png",
            numbered("*", amount)};
}

}  // namespace

Championship::Championship() : EventWindow(frame) {}

bool Championship::init() {
    if (!EventWindow::init()) return false;
    // The order matters from here on: the rows need the tiers for their gift buttons, the own bar
    // needs _selfRank, and timeOut() needs both _endTime and the label that createContent() makes.
    _rewardTiers = readActivityChampionshipInfo("championshipInfo.json");
    _rankRows = readRanking(g_hardStarRankInfo);
    for (const RankRow& row : _rankRows) {
        if (row.userID == g_userID) _selfRank = row.place;
    }
    _endTime = endTime();
    createContent();
    timeOut();
    schedule("timeOut", 1, [this](float) { timeOut(); });
    return true;
}

void Championship::timeOut() {
    // Clamped while still 64 bits wide, so that a far end can't overflow the int; once the end has
    // passed, the label stays at zero.
    _timeLeft->setText(translateIntSecsToStr2(int(std::clamp<std::int64_t>(_endTime - utils::getNow(), 0, INT32_MAX))));
}

void Championship::createContent() {
    const Canvas c = newContent();
    c.picture("bg", "Championship_bg.png", {.at = c.middle(), .height = 0.977f});
    createTitle(c);
    c.picture("bubble", "Championship_shareBubble.png",
              {.at = {0.641f, 0.963f}, .height = 0.075f, .hidden = g_share_isGotWeeklyReward});
    c.button("shareIcon", "Championship_shareIcon.png", {.at = {0.632f, 0.887f}, .height = 0.079f},
             [] { MeetInTown::opneShareLayout(ShareSource::Friends); });
    c.button("closeBtn", "Championship_closeBtn.png", {.at = {1.416f, 0.851f}, .height = 0.113f, .z = 9},
             [this] { disAppearAction(); });

    _list = &c.scroll("sv", {.at = c.middle() - Vec2{0, 0.082f}, .height = 0.727f, .width = 1.2f, .z = 1});
    for (int i = 0; i < rowCount(); ++i) {
        // Heights count from the bottom. With 10 rows the first lies at 9.5 row heights and the
        // last at 0.5. A list of 3 is placed as if it had 8, with its first row at 7.5, so that it
        // begins at the top of the view and not at its foot.
        createAListItem(numbered("No", i), RowHeight * (std::max(rowCount(), RowsInSight) - i - 0.5f), _rankRows[i]);
        log::debug("finish rank %i", i);
    }
    _list->setInnerSize(c.size(1.2f, RowHeight * rowCount()));
    // The own bar must exist before the change of place is shown, since that hides it, moves it or
    // lets it follow the scrolling.
    createSelfRank(c);
    showRankChange();
}

void Championship::createTitle(const Canvas& content) {
    const Canvas c(
        content.box("titleLayout", {.at = {content.middle().x, 0.91f}, .height = 0.16f, .width = 0.55f, .z = 1}));
    c.picture("titleBg", "Championship_titleBg.png", {.at = {0.218f, 0.104f}, .height = 0.1005f});
    c.picture("timeBg", "Championship_timeBg.png", {.at = {0.398f, 0.114f}, .height = 0.035f});
    _timeLeft = &c.text("time", "00:00:00", {.at = {0.398f, 0.117f}, .height = 0.022f, .z = 1, .font = Fonts::Title});
    c.picture("title", languagePicture("Championship_title_Lan"),
              {.at = c.middle() - Vec2{0, 0.019f}, .height = 0.104f, .z = 1});
    c.button("descBtn", "Championship_descBtn.png", {.at = {0.516f, 0.065f}, .height = 0.049f, .z = 1},
             [this] { popupDescWindow(); });
}

// Needs a place of at least 1, as place - 1 picks the rim: places 1 to 3 have one each, and from 4
// on they share the last. The background is numbered by place on the podium and 0 for the player's
// own row below it; other rows take the plain picture. The item is returned because a row that
// leaves the list is also made here and then flown.
Layout& Championship::createAListItem(std::string name, float y, const RankRow& row) {
    constexpr Color rims[] = {{122, 17, 17}, {100, 28, 105}, {33, 70, 120}, {14, 66, 183}};
    const int place = row.place;
    const bool own = row.userID == g_userID, top = place <= Podium;
    Layout& item = Canvas(*_list).box(std::move(name), {.at = {RowX, y}, .height = RowHeight, .width = 0.805f, .z = 1});
    const Canvas c(item);
    c.picture("bg", top || own ? numberedPicture("Championship_itemBgA", top ? place : 0) : "Championship_itemBgA.png",
              {.at = c.middle(), .height = 0.085f});
    if (top)
        c.picture("badge", numberedPicture("Championship_badge", place),
                  {.at = {0.0618f, 0.092f}, .height = 0.081f, .anchor = {0.5f, 1}});
    c.text("no", std::to_string(place),
           {.at = {0.0624f, 0.053f},
            .height = 0.056f,
            .z = 1,
            .font = {Fonts::Plain, 30},
            .color = top ? White : PlaceBlue,
            .outline = {2, rims[std::min(place - 1, Podium)]}});
    c.text("nickName", row.name,
           {.at = {0.25f, 0.0472f},
            .height = 0.038f,
            .z = 1,
            .color = top   ? White
                     : own ? OwnBlue
                           : Color{74, 90, 106},
            .shrink = 0.29f});
    c.picture("star", "Championship_star_purple.png", {.at = {0.496f, 0.045f}, .height = 0.046f});
    c.text("starNum", row.stars,
           {.at = {0.531f, 0.046f},
            .height = 0.036f,
            .anchor = {0, 0.5f},
            .z = 1,
            .color = own ? OwnBlue : Color{49, 59, 77}});
    // The player's own row gets no button for a visit. The others hold a copy of their row, so a
    // tap doesn't depend on the reference passed in.
    if (!own)
        c.button("home", "Championship_home.png", {.at = {0.68f, 0.05f}, .height = 0.043f},
                 [this, row] { visitTown(row); });
    c.picture("grayline", "Championship_grayline.png",
              {.at = {0.718f, 0.046f}, .height = 0.06f, .tint = own ? Color{148, 231, 255} : White});
    if (findBy(_rewardTiers, &Tier::rank, place)) {
        // The button is looked up at the tap, so the bubble points to where the row has been
        // scrolled to by then.
        c.button("gift", top ? numberedPicture("Championship_gift", place) : "Championship_gift_blueA.png",
                 {.at = {0.761f, 0.049f}, .height = top ? 0.1255f : 0.048f, .z = 1},
                 [this, &item, place] { showGift(*item.child("gift"), place); });
    }
    return item;
}

// The gift button is there even for an unranked player, who then asks for place 0.
void Championship::createSelfRank(const Canvas& content) {
    _ownBar = &content.panel("selfRankLayout",
                             {.at = {content.middle().x, 0.0945f}, .height = 0.09f, .width = 0.938f, .z = 3});
    const Canvas c(*_ownBar);
    c.picture("bg", "Championship_frontBoard.png", {.at = c.middle(), .height = 0.088f});
    c.text("onlist", _selfRank == 0 ? "未上榜" : std::to_string(_selfRank),
           {.at = {0.129f, 0.049f}, .height = 0.052f, .z = 1, .font = {Fonts::Plain, 10}, .color = PlaceBlue});
    c.text("nickName", g_player_name, {.at = {0.32f, 0.0488f}, .height = 0.038f, .z = 1, .shrink = 0.24f});
    c.picture("star", "Championship_star_purple.png", {.at = {0.582f, 0.0445f}, .height = 0.046f});
    c.text("starNum", std::to_string(g_player_allHardStar),
           {.at = {0.617f, 0.047f}, .height = 0.036f, .anchor = {0, 0.5f}, .z = 1});
    c.button("gift", "Championship_gift_white.png", {.at = {0.808f, 0.0445f}, .height = 0.051f, .z = 1},
             [this] { showGift(*_ownBar->child("gift"), _selfRank); });
}

// A place without a tier opens nothing. A button in the upper half gets its bubble below it, one
// in the lower half above it, so that the bubble has room. It bears the name that
// popupDescWindow() checks for, so the rules page doesn't open while the bubble is up.
void Championship::showGift(const Node& button, int place) {
    const std::shared_ptr<Tier> tier = findBy(_rewardTiers, &Tier::rank, place);
    if (!tier) return;
    const Vec2 at = placeOf(button);
    const bool below = at.y > 0.5f;
    const RewardFloat bubble(
        *this, {.name = "popupDescWindow", .tip = at + Vec2{0, below ? -0.034f : 0.034f}, .hangs = below});
    const std::vector<std::string> entries = SplitString(tier->item, ",");
    const int count = int(entries.size());
    bubble.boardFor(count, below ? "Championship_floatWindow_below.png" : "Championship_floatWindow_up.png");
    for (int i = 0; i < count; ++i) {
        // Both ways list the entries from top to bottom. Below the button the first row is fixed
        // at 0.318 and the rest go down: 0.318, 0.223, 0.128. Above it the last row is fixed at
        // 0.124, so three rows lie at 0.314, 0.219 and 0.124, and a single one at 0.124.
        bubble.row(i, below ? 0.318f - 0.095f * i : 0.124f + 0.095f * (count - 1 - i), rewardRow(entries[i]),
                   {"Championship_floatWindow_itemBg.png", "itemSpr", "numLbal", 0.06f, Fonts::Title});
    }
}

// Does nothing while the queue still has tasks. The portrait and its frame are stored before the
// visit is asked for. This way out doesn't go through closeLayout(), so the callback has to finish
// the window's task itself.
void Championship::visitTown(const RankRow& row) {
    if (!TaskQueue::getInstance()->isAllTaskFinished()) return;
    AudioMgr::playEffect("se_ui_btn_1.mp3");
    g_visit_portrait = row.avatar;
    g_visit_portraitWin = row.frame;
    askToVisit(row.userID);
    vanish([] { TaskQueue::getInstance()->finishTask(frame.task); });
}
