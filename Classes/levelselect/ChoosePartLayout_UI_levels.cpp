// The left of the level tab: the shop's levels, and the best players of the chosen one.
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/player/Activities.h"
#include "frame/player/Ownership.h"
#include "frame/services/AudioMgr.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/Look.h"

namespace {

constexpr int Columns = 3;
// The step from cell to cell, both across and down, and also a cell's height.
constexpr float Pitch = 0.154f;

// The bubble opens to the right of its cell. In the last column there is no room on that side, so
// it opens to the left and its base is mirrored.
void createRewardBubble(const Canvas& entry, const std::string& tile, bool isLastColumn) {
    const Canvas c(entry.panel("rewardLayout",
                               {.at = {isLastColumn ? -0.012f : 0.138f, 0.23f}, .height = 0.196f, .width = 0.204f}));
    c.picture("tileRewardBase", "ChoosePartLayout_tileRewardBase2.png",
              {.at = c.middle(), .height = 0.196f, .mirrored = isLastColumn});
    c.text("tipsLabel", getLanTextByCode("gui_Select_Level_Container_Get_Building"),
           {.at = {0.102f, 0.168f}, .height = 0.028f, .font = {Fonts::Title}, .color = look::Cocoa, .shrink = 0.18f});
    c.item("tileSpr", tile, {.at = {0.102f, 0.093f}, .longer = 0.12f});
}

// Both labels are made at x 0; row() then sets them side by side, so the pair fits numbers of one
// or two digits.
void createLevelNumber(const Canvas& c, int level) {
    const Canvas title = c.with({Fonts::Title});
    Label& number = title.text("nameLabel1", std::to_string(level),
                               {.at = {0, 0.098f}, .height = 0.05f, .z = 1, .outline = {2, look::Brick}});
    Label& word = title.text("nameLabel2", getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_1"),
                             {.at = {0, 0.094f}, .height = 0.035f, .z = 1, .color = look::Cocoa});
    c.row({&number, &word}, 0.002f);
}

// Green where they suffice: then only the level before is still to be won.
void createMissingStars(const Canvas& c, int required) {
    constexpr Color Enough{64, 143, 36};
    c.picture("starSpr", levels::litStar(), {.at = {0.025f, 0.043f}, .height = 0.03f, .z = 2});
    // This label ends at x 0.08 and the next begins there, so "12" and "/30" meet at the same
    // point however many digits they have.
    c.text("finishLabel", std::to_string(g_player_allStars),
           {.at = {0.08f, 0.043f},
            .height = 0.03f,
            .anchor = look::Right,
            .z = 3,
            .color = g_player_allStars < required ? look::Brick : Enough,
            .shrink = 0.039f});
    c.text(
        "needLabel", "/" + std::to_string(required),
        {.at = {0.08f, 0.043f}, .height = 0.03f, .anchor = look::Left, .z = 3, .color = look::Cocoa, .shrink = 0.054f});
}

// The entry is "key-score-name".
void createOneRankCase(const Canvas& window, const std::string& entry, size_t place) {
    // One colour for each place, so `place` must stay below 3; createRankPanel() sees to that.
    constexpr Color PlaceColors[]{look::Brick, {140, 61, 196}, {41, 170, 212}};
    const Canvas c(
        window.box("ChoosePartLayout" + std::to_string(place),
                   {.at = {0.35f, 0.2f - 0.065f * float(place)}, .height = 0.065f, .width = 0.446f, .z = 3}));
    const std::vector<std::string> fields = utils::strSplit(entry, "-");
    // A malformed entry leaves its row empty instead of reading past the fields. From "7-1200-Ann"
    // the row shows Ann and 1200; the key isn't used.
    if (fields.size() < 3) return;

    const float y = c.middle().y;
    // Places count from 0 and the pictures from 1: the first place takes
    // "ChoosePartLayout_rankBase2221.png".
    const std::string number = std::to_string(place + 1) + ".png";
    c.picture("rankBase", "ChoosePartLayout_rankBase222" + number, {.at = c.middle(), .height = 0.061f});
    c.picture("rankLogo", "ChoosePartLayout_rankLogo222" + number,
              {.at = {0.042f, y}, .height = place == 0 ? 0.053f : 0.0465f, .z = 1});
    c.text("nameLabel", fields[2],
           {.at = {0.082f, y},
            .height = 0.036f,
            .anchor = look::Left,
            .z = 4,
            .outline = {2, PlaceColors[place]},
            .shrink = 0.21f});
    c.item("gold", levels::shopCoin(), {.at = {0.322f, y}, .height = 0.042f, .z = 3});
    // The fallback for a score that can't be read as a number is -1.
    c.text("scoreLabel", std::to_string(utils::safeStoi(fields[1], -1)),
           {.at = {0.348f, y},
            .height = 0.034f,
            .anchor = look::Left,
            .z = 4,
            .outline = {2, look::Amber},
            .shrink = 0.08f});
}

}  // namespace

void ChoosePartLayout_UI::createTotalPart(const Canvas& c) {
    // Rounds up, so that an incomplete last row counts: 40 levels in 3 columns make 14 rows and a
    // height of 2.156.
    constexpr int Rows = (LevelsPerShop - 1) / Columns + 1;
    constexpr float Height = Rows * Pitch;
    c.picture("leftPartCaseBase", "ChoosePartLayout_leftPartCaseBase.png",
              {.at = {0.35f, 0.551f}, .height = 0.48f, .z = 1});
    ScrollView& grid = c.scroll("totalPartySv", {.at = {0.35f, 0.55f}, .height = 0.46f, .width = 0.474f, .z = 2});
    // The inner size is set before the jump, because a percentage means something only once the
    // scrolling range is known.
    grid.setInnerSize(c.size(0.474f, Height));
    grid.jumpTo(0, partScrollPercent);
    for (int index = 0; index < LevelsPerShop; ++index) {
        // Rows are filled from the top while y grows upwards, hence the subtraction from Height.
        // Index 4 is row 1, column 1, at x 0.242 and y 1.92; index 39 stands alone in row 13 at y
        // 0.072.
        const int row = index / Columns, column = index % Columns;
        createPartCase(c.in(grid), index, {0.088f + Pitch * float(column), Height - 0.082f - Pitch * float(row)});
    }
}

// Draws one level's cell in one of three states: open with its stars, locked with the stars still
// missing, or locked with a dark star row when only the level before is in the way.
void ChoosePartLayout_UI::createPartCase(const Canvas& grid, int index, Vec2 at) {
    const int level = index + 1, required = levels::requiredStars(lvlStarReqs, g_game_stage, level);
    const PlayerStageLvlInfo record = levels::getPlayerStageLvlInfoByID(g_game_stage, level);
    const auto definition = levels::definition(g_game_stage, level);
    // "0" stands for no reward, and a level without a definition is treated the same way.
    const std::string reward = definition ? definition->rewardTile : "0";
    const bool isChosen = index == chosenPartIndex, hasReward = reward != "0";

    // The chosen one's bubble lies over its neighbours.
    const Canvas c(grid.panel("createPart" + std::to_string(index),
                              {.at = at, .height = Pitch, .width = 0.144f, .z = isChosen ? 2 : 1},
                              [this, index] { partCaseTouch(index); }));
    const std::string base = hasReward ? "ChoosePartLayout_tileRewardPartCaseBase" : "ChoosePartLayout_partBase";
    c.picture("baseSpr", base + (isChosen ? "3.png" : "2.png"), {.at = c.middle(), .height = 0.145f});

    const std::string tile = "tile" + reward + ".png";
    // Without hard mode only exactly the usual number of stars counts as complete; with it, more
    // are accepted too.
    const bool hasAllStars = record.stars == levels::UsualStars || (isHardMode && record.stars > levels::UsualStars);
    if (hasReward && isChosen) createRewardBubble(c, tile, index % Columns == Columns - 1);
    // The reward's picture takes the place of the level number only while stars are still to be
    // won. The chosen cell shows its number, because its reward is in the bubble.
    if (hasReward && !isChosen && !hasAllStars) {
        c.item("tileSpr" + reward, tile, {.at = {0.072f, 0.104f}, .longer = 0.088f, .z = 1});
    } else {
        createLevelNumber(c, level);
    }

    // A level is locked if it hasn't been unlocked, or if its flag is 1 but the player's stars
    // fall short. With flag 1 and 20 stars of 25 the cell gets the lock and "20/25".
    const bool isLocked = record.unlocked == 0 || (record.unlocked == 1 && g_player_allStars < required);
    // Where no stars are required a count such as "20/0" would say nothing, so such a cell falls
    // through to the dark star row.
    const bool waitsForLevelOnly = record.unlocked == 0 && required < 1;
    if (isLocked)
        c.picture("lockLogo", "ChoosePartLayout_lockLogo2.png", {.at = {0.122f, 0.13f}, .height = 0.05f, .z = 9});
    if (isLocked && !waitsForLevelOnly) return createMissingStars(c, required);
    createStarsRow(c, record, !waitsForLevelOnly);
}

void ChoosePartLayout_UI::createStarsRow(const Canvas& c, const PlayerStageLvlInfo& record, bool lit) const {
    // The fourth slot appears only in hard mode and only once the usual stars are won; until then
    // the row looks as it does elsewhere.
    const bool hasFour = isHardMode && record.stars >= levels::UsualStars;
    const int starSlotCount = hasFour ? levels::HardStars : levels::UsualStars;
    for (int star = 0; star < starSlotCount; ++star) {
        // Stars count from 0, so the index equal to UsualStars is the extra one. Activity shops
        // draw it like the others.
        const bool isHardStar = star == levels::UsualStars && !isActivityShop(g_game_stage);
        const char* const picture = !lit || !levels::hasStar(record, star) ? levels::DarkStar
                                    : isHardStar                           ? "star_p.png"
                                                                           : levels::litStar();
        // Four stars are set closer and smaller to fit the same cell: they run from 0.022 to
        // 0.118, three from 0.027 to 0.111.
        const float x = hasFour ? 0.022f + 0.032f * float(star) : 0.027f + 0.042f * float(star);
        c.picture("starSpr" + std::to_string(star), picture,
                  {.at = {x, 0.045f}, .height = hasFour ? 0.03f : 0.04f, .z = !isHardMode && star == 1 ? 2 : 1});
    }
}

// The checks go from the stars to the level before and then to the choice itself, so a level that
// fails both shows the window about stars. Touching the chosen level again does nothing.
void ChoosePartLayout_UI::partCaseTouch(int index) {
    if (isWaiting()) return;  // the level that was asked for stays the chosen one
    const int required = levels::requiredStars(lvlStarReqs, g_game_stage, index + 1);
    if (g_player_allStars < required) {
        AudioMgr::playEffect(Sounds::ShowWindow);
        createUnlockNewPartWindow(g_player_allStars, required);
    } else if (levels::getPlayerStageLvlInfoByID(g_game_stage, index + 1).unlocked == 0) {
        AudioMgr::playEffect(look::GlitchSound);
        TipsLayer(getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_222"));
    } else if (index != chosenPartIndex) {
        AudioMgr::playEffect(Sounds::Click);
        selectLevel(index + 1);
        // selectLevel() has just set a computed position; the list's present one replaces it so
        // that the list doesn't jump under the finger. It must be read before the rebuild, which
        // removes the list.
        partScrollPercent = page()->child<ScrollView>("totalPartySv")->percent().y;
        createChooseWindow();
    }
}

void ChoosePartLayout_UI::createRankPanel(const Canvas& c) const {
    constexpr size_t Places = 3;
    c.picture("leftRankBase", "ChoosePartLayout_leftRankBase22.png", {.at = {0.35f, 0.165f}, .height = 0.278f, .z = 2});
    // The empty panel is drawn in any case; its content waits for this task.
    if (!taskFinish("10002")) return;

    const int level = chosenPartIndex + 1;
    const std::string title = std::to_string(level) + getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_4") +
                              " " + getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_5");
    c.text("rankTitleLabel", title,
           {.at = {0.35f, 0.268f},
            .height = 0.05f,
            .z = 3,
            .color = {255, 221, 128},
            .outline = {2, look::Brick},
            .shrink = 0.44f});

    const RefList<choosePartRankInfo> shopRankInfos =
        findAll(g_player_stageRankInfo, &choosePartRankInfo::stageId, g_game_stage);
    // Looks among this shop's rows for the chosen level. "0" is both the fallback for a missing
    // row and the stored text that means no ranking.
    const std::string ranks = lookUp(shopRankInfos, &choosePartRankInfo::lvlId, level, &choosePartRankInfo::text, "0");
    if (ranks == "0") {
        c.text("rankTipsLabel", getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_6"),
               {.at = {0.35f, 0.135f}, .height = 0.05f, .z = 3, .outline = {2, look::Brick}, .shrink = 0.42f});
        return;
    }
    const std::vector<std::string> entries = utils::strSplit(ranks, ",");
    // Entries are separated by commas, and the cap keeps `place` within the colours that
    // createOneRankCase() has.
    for (size_t place = 0; place < std::min(entries.size(), Places); ++place)
        createOneRankCase(c, entries[place], place);
}
