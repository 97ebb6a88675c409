// Why a level was lost: how far the player came, and which rule was broken.
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Story.h"
#include "frame/player/Ownership.h"
#include "frame/services/AudioMgr.h"
#include "level/rules/Goals.h"
#include "levelui/result/Motions.h"
#include "levelui/result/ResultLayout_UI.h"

namespace {

std::string goalIcon(int kind) {
    if (kind == Goal::Coins) return coinPicture("coin.png");
    if (kind == Goal::Cups) return "ResultLayout_UI_orderIcon.png";
    if (kind == Goal::Customers) return "ResultLayout_UI_guestIcon.png";
    return kind == Goal::Satisfied ? "ResultLayout_UI_greatIcon.png" : "checkItem.png";
}

// Rule numbers and picture numbers don't agree: rule "5" has loseLimit3.png, and a rule not named
// here gets loseLimit0.png.
std::string ruleIcon(const std::string& rule) {
    return std::string("loseLimit") + (rule == "4" ? "1" : rule == "3" ? "2" : rule == "5" ? "3" : "0") + ".png";
}

// The goal comes first, then the rules.
struct Row {
    float start, step;
};
// Up to three rules have places of their own: two rules put the goal at 0.157 and themselves at
// 0.307 and 0.457. More share a width of 0.58, so four stand 0.145 apart, from 0.205 to 0.64.
Row rowFor(size_t rules) {
    constexpr Row Rows[]{{0.337f, 0}, {0.227f, 0.25f}, {0.157f, 0.15f}, {0.131f, 0.15f}};
    return rules < std::size(Rows) ? Rows[rules] : Row{0.06f, 0.58f / float(rules)};
}

Label& caption(const Canvas& c, const char* name, const char* key, Vec2 at, Color outline) {
    return c.text(name, getLanTextByCode(key),
                  {.at = at + Vec2{0, 0.004f},
                   .height = 0.056f,
                   .z = 5,
                   .font = {Fonts::Title},
                   .outline = {2, outline},
                   .shrink = 0.195f});
}

}  // namespace

void ResultLayout_UI::createloseLayout(const Canvas& c) {
    constexpr float IconY = 0.302f, MarkY = 0.198f;
    constexpr Color Reached{108, 165, 100}, Missed{217, 0, 0};
    AudioMgr::playEffect("test_gameFail.mp3");
    std::vector<std::string> failRules;
    // A failType of "0" stands for no rules. The goal then stands alone at 0.337, the middle of a
    // sheet 0.674 wide.
    if (stageInfo && stageInfo->failType != "0") failRules = SplitString(stageInfo->failType, ",");

    auto [x, step] = rowFor(failRules.size());
    c.item("iconSpr1", goalIcon(stageInfo ? stageInfo->targetType : Goal::Coins),
           {.at = {x, IconY}, .height = 0.12f, .z = 2});
    // Anchored at its right end, while the goal's number is anchored at its left end on the same
    // spot. The two meet there however many digits they have.
    c.text("finishLabel", std::to_string(g_game_finishNum),
           {.at = {x, MarkY},
            .height = 0.048f,
            .anchor = {1, 0.5f},
            .z = 2,
            .color = g_game_finishNum < goalValue ? Missed : Reached});
    c.text("finishLabel2", "/" + std::to_string(goalValue),
           {.at = {x, MarkY}, .height = 0.048f, .anchor = {0, 0.5f}, .z = 2, .color = {95, 61, 41}});
    for (const std::string& rule : failRules) {
        // Moves on before drawing, because the start of the row belongs to the goal.
        x += step;
        const bool wasBroken = utils::toInt(rule) == g_game_getFail;
        c.item("iconSpr", ruleIcon(rule), {.at = {x, IconY}, .height = 0.106f, .z = 2});
        c.picture("finiishIcon", wasBroken ? "ResultLayout_UI_failIcon.png" : "ResultLayout_UI_finishIcon.png",
                  {.at = {x, MarkY}, .height = 0.06f, .z = 2});
    }
    createFailButtons(c);
}

void ResultLayout_UI::createFailButtons(const Canvas& c) {
    constexpr Vec2 Left{0.18f, 0.043f}, Right{0.558f, 0.044f};
    constexpr Color Ochre{171, 114, 0};
    constexpr const char* Yellow = "ResultLayout_UI_yellowBtn22.png";

    Button& again = c.button(
        "againBtn", "ResultLayout_UI_greenBtn222.png",
        {.at = Left, .height = 0.086f, .z = 4, .zoom = true, .sound = Sounds::Click, .rest = 3, .costly = true},
        [this] { replay(); });
    c.pressTogether(again, caption(c, "againBtnLabel", "gui_Fail_Window_Btn_Retry", Left, {62, 138, 0}));

    if (g_game_enterType == Entry::Challenge) {
        const Canvas::Spec place{.at = Right, .height = 0.088f, .z = 3, .zoom = true, .costly = true};
        Button& goOn = c.button("continueBtn", Yellow, place, [this] {
            log::debug("20211206 u touched continue");
            // leaveForHub doesn't check for itself whether something else is under way, so it is
            // done here. The click sounds only when the press is accepted, which is why the button
            // has no sound of its own.
            if (g_storyTaskStart || isWaiting()) return;
            AudioMgr::playEffect(Sounds::Click);
            leaveForHub(0, 0.5f);
        });
        return c.pressTogether(goOn, caption(c, "continueBtnLabel", "gui_Success_Window_Btn_Continue", Right, Ochre));
    }

    const Canvas::Spec place{.at = Right, .height = 0.088f, .z = 4, .zoom = true, .sound = Sounds::Click, .rest = 1.5f};
    Label& words = caption(c, "upBtnLabel", "gui_Fail_Window_Btn_Upgrade", Right, Ochre);
    // Until the task is finished a grey picture stands in the button's place and takes no presses.
    // It bears the same name, so failAction moves it like the button, and the words are made
    // beforehand to be there in both cases.
    if (!taskFinish("1003")) return c.picture("lvuUpBtn", Yellow, place).setGrey(1);
    c.pressTogether(c.button("lvuUpBtn", Yellow, place, [this] { popupUpgradeLayout(); }), words);
}

void ResultLayout_UI::failAction(Node& panel) const {
    constexpr float Beat = 7 / 30.f, Short = 4 / 30.f;
    const auto spring = [&panel](std::initializer_list<const char*> paths, float from, float wait, Swells steps) {
        for (const char* path : paths) {
            // Not each window has all the parts: after a challenge there is no lvuUpBtn or
            // upBtnLabel, and those paths are passed over.
            Node* const part = panel.find(path);
            if (!part) continue;
            // The action has to be built before the part is shrunk, since swelling multiplies its
            // steps by the scale the node has at that moment. The other way round, a button shrunk
            // to 0.3 would also end at 0.3 of its size.
            part->runAction(sequence(delay(wait), swelling(*part, steps, 1.5f)));
            part->setScale(part->scale() * from);
        }
    };
    spring({""}, 0.5f, 0, {{Beat, 1.1f}, {0.1f, 1}});
    if (Particles* const dust =
            Canvas(panel).particles("failParticle", "particle_texture.plist", {.at = {0.658f, 0.352f}, .z = -1}))
        dust->setScale(0.25f);
    spring({"titleBase", "titleLabel"}, 0.5f, Beat, {{0.1f, 0.8f}, {Short, 1.3f}, {0.1f, 1}});
    const Swells button{{Beat, 1.2f}, {0.1f, 1}, {Short, 1.05f}, {Short, 1}};
    spring({"successLayout/againBtn", "successLayout/againBtnLabel"}, 0.3f, Beat, button);
    // Starts at 0.3 seconds, about 0.07 after the retry button, so the two spring up one after the
    // other.
    spring({"successLayout/lvuUpBtn", "successLayout/upBtnLabel"}, 0.3f, 0.3f, button);
}
