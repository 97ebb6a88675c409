// The bottom bar with its seven buttons, which folds away behind an arrow.
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Ownership.h"
#include "frame/windows/NameBox.h"
#include "hub/HubCodes.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "net/Message.h"

namespace {

// Builds the bottom bar from a table and switches it between two forms, each built anew by
// CreateDownUI in place of the old bar. Folding moves the present bar first and rebuilds it at the
// end; unfolding rebuilds first and then moves the new parts in from their folded places. An index
// into the table gives a button its node name, by which FunctionTouch, fold and unfold find it
// again. A touch that passes its unlock check leaves the window's code in g_openSpecificLayout.
struct Function {
    OpenLayout::Code window;
    const char* picture;
    const char* caption;
    const char* redPoint;  // the server's name for its news
    float x, y, height;
};

// The place in this table also picks the pop delay, so the entry past the six delays takes no part
// in either animation.
constexpr Function functions[] = {
    {OpenLayout::Ranking, "MainInterfaceLayout_UI_RankBtn22.png", "gui_Main_Interface_Btn_Leaderboard", "M_2", 0.166f,
     0.052f, 0.102f},
    {OpenLayout::Friends, "MainInterfaceLayout_UI_FriendBtn22.png", "gui_Main_Interface_Btn_Friend", "M_3", 0.337f,
     0.054f, 0.126f},
    {OpenLayout::Achievements, "MainInterfaceLayout_UI_AchievementBtn22.png", "gui_Main_Interface_Btn_Achievement",
     "M_4", 0.492f, 0.056f, 0.132f},
    {OpenLayout::MapEdit, "MainInterfaceLayout_UI_ArchitectureBtn22.png", "gui_Main_Interface_Btn_Construct", "M_5",
     0.642f, 0.054f, 0.116f},
    {OpenLayout::Shop, "MainInterfaceLayout_UI_ShopBtn22.png", "gui_Main_Interface_Btn_Shop", "M_6", 0.805f, 0.052f,
     0.108f},
    {OpenLayout::RandomChallenge, "MainInterfaceLayout_UI_challengBtn22.png", "gui_Main_Interface_Btn_Challeng",
     nullptr, 0.96f, 0.055f, 0.134f},
    {OpenLayout::Mail, "MainInterfaceLayout_UI_MailBtn.png", "gui_Mail_Title_Mail", "M_20", 1.108f, 0.047f, 0.097f},
};

// Canvas places are in units of unitHeight(), so these serve as they are in CreateDownUI but must
// be multiplied by it for moveTo.
constexpr float ArrowUnfolded = 0.075f, ArrowFolded = 1.135f, ArrowY = 0.043f;
constexpr float FoldSeconds = 0.66f;

// When each button pops in while the bar unfolds. The last one is just there.
constexpr float PopDelays[] = {0.615f, 0.516f, 0.417f, 0.244f, 0.198f, 0.12f};

std::string buttonName(size_t index) { return "SingleUI" + std::to_string(index); }

void createChallengeTip(const Canvas& c) {
    // Two successes or fewer show no tip, 3 to 99 show the number, and 100 becomes 99+.
    if (g_challenge_success <= 2) return;
    const std::string count = g_challenge_success > 99 ? "99+" : std::to_string(g_challenge_success);
    c.text("tipsLabel", "~" + count + getLanTextByCode("gui_Main_Interface_Btn_ChallengeTips1") + "~",
           {.at = {0.045f, 0.13f}, .height = 0.04f, .z = 4, .color = {255, 248, 235}, .outline = {1, {249, 101, 20}}});
}

}  // namespace

void MainInterfaceLayout_UI::CreateDownUI(bool expanded) {
    const Canvas screen(*this);
    Layout& bar = mount(Panel::BottomBar, screen.panel("", {.height = 0.09f, .width = 1.2f, .anchor = {1, 0}}));

    const Canvas c = screen.in(bar).with({Fonts::Title, getLabelSize()});
    // The base hangs by its right edge at 1.2, the full width of the bar, so scaling its x to 0
    // draws it in towards the right.
    c.picture(
        "DownBase",
        expanded ? "MainInterfaceLayout_UI_shrinkBaseCenterpart22.png" : "MainInterfaceLayout_UI_shrinkBase122.png",
        {.at = {1.2f, 0}, .height = 0.09f, .anchor = {1, 0}});
    c.button("shrinkBtn", "MainInterfaceLayout_UI_shrinkBtn22.png",
             {.at = {expanded ? ArrowUnfolded : ArrowFolded, ArrowY},
              .height = 0.054f,
              .anchor = {0, 0.5f},
              .z = 2,
              .mirrored = expanded},
             [this, expanded] {
                 g_buttonTouched = true;
                 expanded ? fold() : unfold();
             });
    for (int i = 0; expanded && i < int(std::size(functions)); ++i) CreateDownSingelUI(c, i);
}

void MainInterfaceLayout_UI::CreateDownSingelUI(const Canvas& bar, int index) {
    const Function& function = functions[index];
    // Picture, caption and red point share one box, so that scaling the box in fold and unfold
    // takes them along together.
    const Canvas c =
        bar.in(bar.box(buttonName(index), {.at = {function.x, 0.045f}, .height = 0.09f, .width = 0.09f, .z = 2}));
    c.button("FunctionBtn" + std::to_string(index), function.picture,
             {.at = {0.045f, function.y}, .height = function.height, .z = 2, .zoom = true},
             [this, index] { FunctionTouch(index); });
    c.text("FunctionName", getLanTextByCode(function.caption),
           {.at = {0.045f, -0.012f},
            .height = 0.039f,
            .anchor = {0.5f, 1},
            .z = 4,
            .color = {254, 254, 254},
            .outline = {1, {142, 84, 0}},
            .shrink = 0.165f});

    if (function.redPoint && std::ranges::count(g_main_redPoint, function.redPoint))
        c.picture("redPoint", "MainInterfaceLayout_UI_redPoint.png",
                  {.at = {0.112f, 0.095f}, .height = 0.034f, .z = 3});
    if (function.window == OpenLayout::RandomChallenge) createChallengeTip(c);
}

void MainInterfaceLayout_UI::FunctionTouch(int index) {
    const Function& function = functions[index];
    g_buttonTouched = true;
    // The news is reported and cleared before the unlock checks, so even a button that is still
    // locked loses its red point. The node exists only for an entry with a redPoint name, so no
    // null goes to request.
    if (Node* const point = find("DownBaseLayout/" + buttonName(index) + "/redPoint")) {
        request(881, function.redPoint);
        std::erase(g_main_redPoint, function.redPoint);
        point->removeFromParent();
    }

    if (function.window == OpenLayout::MapEdit) {
        if (!taskFinish(StoryTask::Building)) return;
    } else if (function.window == OpenLayout::RandomChallenge) {
        if (!_challengeUnlocked) return TipsLayer(getLanTextByCode("gui_Main_Interface_Challenge_Unlock"));
    } else if (!taskFinish(StoryTask::WholeHub)) {
        return TipsLayer(getLanTextByCode("gui_Main_Interface_Float_Unlock"));
    }
    if (function.window == OpenLayout::Shop) g_shop_classifyIndex = 0;
    g_openSpecificLayout = function.window;
}

void MainInterfaceLayout_UI::fold() {
    const Node& bar = *nodeOf(Panel::BottomBar);
    for (size_t i = 0; i < std::size(PopDelays); ++i) {
        Node& button = *bar.child(buttonName(i));
        // The arrow can be touched again 0.66 s into unfolding, while the first button pops until
        // 0.615 + 3 * 0.09 = 0.885 s. That movement must stop, or it would scale the button up
        // again.
        button.stopAllActions();
        button.runAction(sequence(delay(0.066f * float(i)), scaleTo(0.099f, 1.3f), scaleTo(0.099f, 0)));
    }

    Node& base = *bar.child("DownBase");
    // The last of the six buttons is gone at 5 * 0.066 + 0.198 = 0.528 s, before this ends at
    // 0.693 s and the whole bar is replaced. Nodes taken from the old bar must not be used after
    // that.
    base.runAction(
        sequence(delay(0.033f), eased(scaleTo(FoldSeconds, 0, base.scaleY())), call([this] { CreateDownUI(false); })));
    Button& arrow = *bar.child<Button>("shrinkBtn");
    arrow.setTouchEnabled(false);
    arrow.runAction(sequence(delay(0.033f), eased(moveTo(FoldSeconds, Vec2{ArrowFolded, ArrowY} * unitHeight()))));
}

void MainInterfaceLayout_UI::unfold() {
    CreateDownUI(true);
    const Node& bar = *nodeOf(Panel::BottomBar);

    Node& base = *bar.child("DownBase");
    // The target scale is read from the finished bar, so the action has to be made before the
    // scale is set to 0. The arrow's position below is read in the same way.
    base.runAction(eased(scaleTo(FoldSeconds, base.scaleX(), base.scaleY())));
    base.setScaleX(0);

    Button& arrow = *bar.child<Button>("shrinkBtn");
    arrow.runAction(sequence(eased(moveTo(FoldSeconds, arrow.position())), call([&arrow] {
                                 arrow.setTouchEnabled(true);
                                 arrow.face().setFlipped(true);
                             })));
    arrow.setX(1.16f * unitHeight());
    arrow.setTouchEnabled(false);
    arrow.face().setFlipped(false);

    for (size_t i = 0; i < std::size(PopDelays); ++i) {
        Node& button = *bar.child(buttonName(i));
        button.setScale(0);
        // The delays fall from left to right because the base grows from the right: the button at
        // index 5 pops first, at 0.12 s.
        button.runAction(sequence(delay(PopDelays[i]), scaleTo(0.09f, 1.3f), scaleTo(0.09f, 0.8f), scaleTo(0.09f, 1)));
    }
}
