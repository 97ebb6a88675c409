/*
 * Shows one ranking at a time: the tabs, a scrolling list of its places, and the player's own row
 * beneath. init() draws what RankModel already holds and asks the server for fresh data if that is
 * due; update() hands the answer to the model and draws again. Drawing goes through showRanking(),
 * which replaces everything under "content", so tabs and rows keep no state beyond _type. Closing
 * has to finish the "Rank" task, for which other popups wait.
 */
#include "social/RankLayout.h"

#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/services/TaskQueue.h"
#include "net/Message.h"

namespace {

constexpr Size Row{0.98f, 0.108f};
constexpr int Medals = 3;

constexpr std::pair<RankType, const char*> tabs[] = {
    {RankType::Likes, "gui_Rank_Tab_Likes"},
    {RankType::AllStars, "gui_Rank_Tab_Stars"},
    {RankType::ChallengePoints, "gui_Rank_Tab_Challenge"},
    {RankType::PurpleStar, "gui_Rank_Tab_HardStars"},
    {RankType::MapScore, "gui_Rank_Tab_Town"},
    {RankType::Appearance, "gui_Rank_Tab_Appearance"},
};

// The server counts places from 0.
void createPlace(const Canvas& row, int rank, bool ranked) {
    const Vec2 at{0.06f, Row.height / 2};
    // Widened before the 1 is added, so the largest int can't overflow. Rank 0 becomes "1" and
    // gets RankLayout_medal1.png; rank 3 becomes "4" and is written as text.
    const std::string place = ranked ? std::to_string(std::int64_t{rank} + 1) : "-";
    if (ranked && rank >= 0 && rank < Medals)
        row.picture("place", "RankLayout_medal" + place + ".png", {.at = at, .height = 0.088f});
    else
        row.text("place", place,
                 {.at = at, .height = 0.05f, .font = Fonts::Title, .color = SocialInk, .shrink = 0.09f});
}

}  // namespace

bool RankLayout::init() {
    if (!initBoard("gui_Rank_Title", {1.4f, 0.84f})) return false;
    // The window doesn't wait for the answer: the next line draws the data at hand.
    if (RankModel::getInstance()->needUpdateData()) request(920, "all");
    showRanking(_type);
    scheduleUpdate();
    return true;
}

void RankLayout::update(float) {
    takeReplies({{9201, [this](const Reply& reply) {
                      RankModel::getInstance()->parseData(reply);
                      // Draws the tab that is open when the answer comes, which may differ from
                      // the one open when it was asked for.
                      showRanking(_type);
                  }}});
}

// The popups of the player's places find it open where they would stand, and wait for it.
void RankLayout::closeLayout(std::function<void()> onClosed) {
    TaskQueue::getInstance()->finishTask("Rank");
    SocialWindow::closeLayout(std::move(onClosed));
}

void RankLayout::showRanking(RankType type) {
    // Set before anything is drawn, because createTabs() and createRow() read it.
    _type = type;
    removeChild("content");
    const Canvas c = Canvas(*this).in(Canvas(*this).box("content", {}));
    createTabs(c);

    const RankModel& model = *RankModel::getInstance();
    const std::vector<RankInfo>& entries = model.getRankInfoByType(type);
    ScrollView& view = c.scroll("rows", {.at = {1.04f, 0.535f}, .height = 0.58f, .width = Row.width});
    view.setInnerSize(c.size(Row.width, float(entries.size()) * Row.height));
    const Canvas list = c.in(view);
    for (size_t i = 0; i < entries.size(); ++i) {
        const Vec2 at{Row.width / 2, list.room().height - (float(i) + 0.5f) * Row.height};
        createRow(list, "row" + std::to_string(i), entries[i], true, at);
    }
    if (entries.empty()) sayEmpty(list, "gui_Rank_Empty");

    const RankInfo* const own = model.getPlayerSelfRankInfo(type);
    // Without a place of their own the player still gets a row, made from their own details. The
    // null pointer then also serves as false for `ranked`, which puts "-" in place of the number.
    createRow(c, "ownRow", own ? *own : RankInfo{PlayerModel::getInstance()->getSelfInfo()}, own, {1.04f, 0.175f});
}

void RankLayout::createTabs(const Canvas& c) {
    float y = 0.77f;
    for (const auto& [type, key] : tabs) {
        Button& tab = c.button("tab" + std::to_string(int(type)),
                               type == _type ? "SocialLayout_tab_active.png" : "SocialLayout_tab_normal.png",
                               {.at = {0.385f, y}, .height = 0.104f, .sound = Sounds::Click},
                               [this, type = type] { showRanking(type); });
        // Asked with an empty player just to learn the icon. Each tab's type must yield at least
        // one score, as front() needs an element.
        c.picture(tab.name() + "Icon",
                  RankModel::getIconNameByType(RankModel::getScoreInfosByType(type, {}).front().scoreType),
                  {.at = {0.292f, y + 0.003f}, .height = 0.06f});
        c.text(tab.name() + "Label", getLanTextByCode(key),
               {.at = {0.42f, y + 0.003f}, .height = 0.038f, .color = SocialInk, .shrink = 0.17f});
        // Six tabs go from 0.77 down to 0.77 - 5 * 0.119 = 0.175, so a seventh would need smaller
        // steps.
        y -= 0.119f;
    }
}

void RankLayout::createRow(const Canvas& c, std::string name, const RankInfo& info, bool ranked, Vec2 at) {
    // The handler keeps a copy of `info`: the player's own row may come from a temporary, and the
    // model's entries can change with the next reply.
    const Canvas row =
        c.in(c.panel(std::move(name), {.at = at, .height = Row.height, .width = Row.width, .sound = Sounds::Click},
                     [info] { showProfile(info); }));
    row.picture("bg", info.userId == g_userID ? "SocialLayout_cardChosen.png" : "SocialLayout_card.png",
                {.at = row.middle(), .height = 0.102f, .width = Row.width, .slices = Thirds, .slicedHeight = 0.13f});
    createPlace(row, info.rank, ranked);
    // An avatar or frame that isn't a number falls back to 0.
    playerFace(row, "avatar", utils::toInt(info.avatar).value_or(0), utils::toInt(info.avatarFrame).value_or(0),
               {.at = {0.165f, 0.055f}, .height = 0.092f});
    playerName(row, info.name, info.coloredName,
               {.at = {0.225f, 0.055f}, .height = 0.04f, .anchor = {0, 0.5f}, .shrink = 0.24f});

    constexpr float ScoreWidth = 0.16f;
    const std::vector<ScoreInfo> scores = RankModel::getScoreInfosByType(_type, info);
    // Scores are placed from the right edge. One starts at 0.98 + 0.01 - 0.16 = 0.83; two start at
    // 0.67 and 0.83.
    float x = Row.width + 0.01f - ScoreWidth * float(scores.size());
    for (const ScoreInfo& score : scores) {
        scoreBadge(row, "score", RankModel::getIconNameByType(score.scoreType), score.score, {x, 0.055f}, 0.05f);
        x += ScoreWidth;
    }
}
