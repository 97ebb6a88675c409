// The window, its card and the buttons below that.
#include "events/collector/FoodCollector.h"

#include "data/Table.h"
#include "engine/base/Clock.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/player/Activities.h"
#include "frame/services/AudioMgr.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"

namespace {

constexpr int ActivityId = 8;
constexpr int StampOrRefresh = 894;
// Marks "no cell" both for a reply without cells and for the result of stamp().
constexpr int NoCell = -1;
constexpr double StampRest = 1.2;
constexpr float Beat = 1 / 6.f;
// Tags the delayed lighting of highlights, so that refreshEffect() can cancel what checkHasLines()
// has scheduled.
constexpr int LightingTag = 1;
constexpr Color Shade{0, 0, 0, 127};

const EventFrame frame{
    .atlasGroup = "FoodCollector",
    .languageAtlas = "FoodCollector_Lan",
    .task = "ActivityFoodCollector",
    .rules = {"FoodCollector_descWindow_bg.png",
              "FoodCollector_descWindow_dashLine.png",
              "FoodCollector_descWindow_closeBtn.png",
              "gui_Activtiy_4_Title_Explanation",
              {{"gui_Activity_4_Label_Explanation_1"},
               {"gui_Activity_4_Label_Explanation_2"},
               {"gui_Activity_4_Label_Explanation_3"},
               {"gui_Activity_4_Label_Explanation_4"},
               {"gui_Activity_4_Label_Explanation_5"}},
              Sounds::ShowWindow,
              Sounds::HideWindow},
};

const Table<FoodCollector_task> readFoodCollector_taskInfo{{"ID", &FoodCollector_task::ID},
                                                           {"taskName", &FoodCollector_task::taskName},
                                                           {"taskNum", &FoodCollector_task::taskNum}};
const Table<FoodCollector_reward> readFoodCollector_rewardInfo{{"ID", &FoodCollector_reward::ID},
                                                               {"reward", &FoodCollector_reward::reward}};

void createSubtitleLayout(const Canvas& content) {
    const Canvas c(content.panel("subtitleLayout", {.at = {1.172f, 0.867f}, .height = 0.132f, .width = 0.452f}));
    const auto date = [&](const char* name, const std::string& text, float x) {
        c.text(name, text,
               {.at = {x, 0.089f},
                .height = 0.072f,
                .color = {16, 35, 55, 206},
                .outline = {2, White},
                .shadow = {Shade, 0.007f},
                .shrink = 0.14f});
    };
    c.text("dateTxt", getLanTextByCode("gui_Activity_4_Title_2"),
           {.at = {0.053f, 0.092f},
            .height = 0.04f,
            .color = {7, 121, 175, 206},
            .outline = {2, White},
            .shadow = {Shade, 0.005f},
            .lineSpacing = -5,
            .sample = "占位"});
    date("startDate", getActivityStartDate(ActivityId, false), 0.182f);
    c.picture("arrow", "FoodCollector_arrow.png", {.at = {0.277f, 0.088f}, .height = 0.058f});
    date("endDate", getActivityEndDate(ActivityId, false), 0.372f);
    c.text("subtitle", getLanTextByCode("gui_Activity_4_Title_3"),
           {.at = {0.236f, 0.025f}, .height = 0.033f, .color = {243, 251, 255}, .sample = "占位"});
}

// Returns the panel's canvas so that the caller can add its own icon. The label starts empty, and
// updateButtons() fills it by the path of the panel's name, so a renamed panel must be renamed
// there too.
Canvas createCounter(const Canvas& content, const char* name, const char* button, float x) {
    const Canvas c(content.panel(name, {.at = {x, 0.102f}, .height = 0.071f, .width = 0.179f}));
    c.button(button, "FoodCollector_refreshBg.png", {.at = {0.09f, 0.036f}, .height = 0.063f}, {});
    c.text("times", "", {.at = {0.112f, 0.038f}, .height = 0.047f, .z = 1, .sample = "占位"});
    return c;
}

}  // namespace

FoodCollector::FoodCollector() : EventWindow(frame) {}

bool FoodCollector::init() {
    if (!EventWindow::init()) return false;
    // Both tables come before readState(), which sizes the task progress by the number of tasks,
    // and before createContent(), which draws from tables and card alike.
    _rewardInfos = readFoodCollector_rewardInfo("FoodCollector_reward.json");
    _taskInfos = readFoodCollector_taskInfo(languageFile("FoodCollector_task"));
    readState();
    AudioMgr::playEffect(Sounds::ShowWindow);
    createContent();
    scheduleUpdate();
    return true;
}

void FoodCollector::readState() {
    _card = StampCard::read(g_foodCollectorInfo);
    // Text with fewer tasks than the table is padded with zeros, because createTaskItem() indexes
    // the progress by position without a check. Surplus entries are kept.
    if (_card.taskProgress.size() < _taskInfos.size()) _card.taskProgress.resize(_taskInfos.size());
}

void FoodCollector::keepState() const { g_foodCollectorInfo = _card.text(); }

// The state was replaced from outside, so the card is read again and the whole content is built
// anew rather than patched.
void FoodCollector::stateRenewed() {
    readState();
    createContent();
}

void FoodCollector::update(float) {
    dropStrayLevelStart();
    // Replies are polled here rather than pushed, so the card changes on account of the server
    // only during an update.
    consumeServerMsg();
}

// Builds the whole window from the card. The order matters: the update methods find their nodes by
// path and dereference them, so each layout must exist before the method that fills it. The reward
// tiles in particular must precede checkHasLines(), which may start claimableEffect() on one of
// them.
void FoodCollector::createContent() {
    const Canvas c = newContent();
    c.shade(0);
    c.picture("bg", "FoodCollector_bg.png", {.at = {0.889f, 0.494f}, .height = 0.906f});
    c.button("closeBtn", "FoodCollector_closeBtn.png",
             {.at = {1.49f, 0.863f}, .height = 0.113f, .sound = Sounds::Click}, [this] { disAppearAction(); });
    createTilteLayout(c);
    createSubtitleLayout(c);
    c.box("taskLayout", {.at = {1.235f, 0.549f}, .height = 0.448f, .width = 0.546f});
    // Fills the taskLayout box made just above; later calls empty and refill the same box.
    updateTaskLayoutByData();
    createRewardLayout(c);
    createStampBtnLayout(c);
    createCounter(c, "stampTimesBtnLayout", "timesBtn", 0.355f)
        .picture("seal", "FoodCollector_task_seal.png", {.at = {0.046f, 0.036f}, .height = 0.058f});
    createCounter(c, "refreshTimesBtnLayout", "refreshBtn", 0.819f)
        .picture("refresh", "FoodCollector_task_refresh.png", {.at = {0.05f, 0.036f}, .height = 0.054f});
    createSealPrintLayout(c);
    updatePrints();
    checkHasLines();
    // Needs the stamp button and both counters, so it runs after they are built.
    updateButtons();
}

void FoodCollector::createTilteLayout(const Canvas& content) {
    const Canvas c(content.panel("tilteLayout", {.at = {0.571f, 0.87f}, .height = 0.137f, .width = 0.722f}));
    c.button("descBtn", "FoodCollector_descBtn.png", {.at = {0.671f, 0.096f}, .height = 0.068f},
             [this] { popupDescWindow(); });
    c.picture("title", languagePicture("FoodCollector_title_Lan"), {.at = {0.372f, 0.061f}, .height = 0.13f});
    c.picture("bearLittle", "FoodCollector_bear_little.png", {.at = {0.074f, 0.043f}, .height = 0.106f});
}

// --- The button -----------------------------------------------------------------------------------------------------

void FoodCollector::createStampBtnLayout(const Canvas& content) {
    const Canvas c(content.panel("stampBtnLayout", {.at = {0.588f, 0.104f}, .height = 0.104f, .width = 0.29f}));
    c.button("btn", "FoodCollector_stampBg_enable.png", {.at = {0.145f, 0.049f}, .height = 0.096f, .costly = true},
             [this] { stampOrRefresh(); })
        .setDisabledPicture("FoodCollector_stampBg_disable.png");
    // Both icons sit in the same place; updateButtons() shows one and hides the other.
    c.picture("seal", "FoodCollector_seal.png", {.at = {0.088f, 0.053f}, .height = 0.08f});
    c.picture("refresh", "FoodCollector_refresh.png", {.at = {0.088f, 0.05f}, .height = 0.071f});
    c.text("num", "",
           {.at = {0.122f, 0.039f}, .height = 0.04f, .color = {16, 35, 55}, .outline = {2, White}, .sample = "占位"});
    c.text("stamp", getLanTextByCode("gui_Activity_4_Btn_Stamp"),
           {.at = {0.187f, 0.055f}, .height = 0.06f, .outline = 2, .shrink = 0.115f});
}

void FoodCollector::updateButtons() {
    // The stamp face shows while stamps are in hand or the card has room; the refresh face needs a
    // full card and no stamps. With stampTimes 0, refreshTimes 2 and a full card, the button is
    // enabled, shows the refresh icon and the number 2.
    const bool enabled = _card.stampTimes > 0 || _card.refreshTimes > 0,
               stamps = _card.stampTimes > 0 || !_card.isFull();
    const Node& box = *find("content/stampBtnLayout");
    box.child<Button>("btn")->setEnabled(enabled);
    // Must come before the two setVisible() calls: the seal's old visibility tells which meaning
    // the button had until now.
    if (box.child("seal")->isVisible() != stamps) box.child<Button>("btn")->setCostly();  // it means another thing now
    box.child("seal")->setVisible(stamps);
    box.child("refresh")->setVisible(!stamps);
    box.child<Label>("num")->setText(std::to_string(stamps ? _card.stampTimes : _card.refreshTimes));
    Label& word = *box.child<Label>("stamp");
    word.setText(getLanTextByCode(stamps ? "gui_Activity_4_Btn_Stamp" : "gui_Activity_4_Btn_Refresh"));
    // The outline follows the button's state, red when it can be pressed and gray when not.
    word.setOutline(enabled ? Color{180, 60, 60} : Color{120, 120, 120}, 2);
    find<Label>("content/stampTimesBtnLayout/times")
        ->setText(std::to_string(_card.stampsDone) + numbered("/", StampCard::MaxStamps));
    find<Label>("content/refreshTimesBtnLayout/times")->setText(std::to_string(_card.refreshTimes));
}

// One request for both: the server knows which is due.
void FoodCollector::stampOrRefresh() {
    if (wallclock::now() < _nextStampClickTime) return;
    // Set before the checks below, so a press that sends nothing also starts the pause of 1.2.
    _nextStampClickTime = wallclock::now() + StampRest;
    if (_card.stampTimes < 1 && _card.refreshTimes < 1) return;
    // Allows one open request at a time. receiveStampOrRefresh() judges a reply by the card as it
    // stands, so overlapping requests would be harder to tell apart.
    if (isAnswerOwed(this, StampOrRefresh)) return;
    requestFor(this, StampOrRefresh);
    AudioMgr::playEffect(_card.stampTimes > 0 ? "se_cookAnima_newFood_tolvane.mp3" : Sounds::Click);
}

// The reply isn't asked which action took place: a full card means that it was refreshed,
// otherwise a cell was stamped. So isFull() must be read before the card is changed. The caller in
// consumeServerMsg() stores the card afterwards.
void FoodCollector::receiveStampOrRefresh(const std::string& cells) {
    if (_card.isFull()) {
        _card.refresh(cells);
        refreshEffect();
        EventTracking("activityCollection_refresh", {""});
    } else {
        // The last character names the new cell, counted from '1': text ending in "7" gives '7' -
        // '1' = 6, the seventh cell. Empty text passes NoCell, and the effect depends on what
        // stamp() returns.
        const int cell = _card.stamp(cells.empty() ? NoCell : cells.back() - '1');
        if (cell != NoCell) stampEffect(cell);
        checkHasLines();
        // stampEffect() only scales the new print and item; this call makes them visible.
        updatePrints();
    }
    updateButtons();
}

// --- The card -------------------------------------------------------------------------------------------------------

void FoodCollector::createSealPrintLayout(const Canvas& content) {
    constexpr Vec2 places[] = {{0.161f, 0.507f}, {0.35f, 0.507f},  {0.539f, 0.507f}, {0.159f, 0.32f}, {0.35f, 0.32f},
                               {0.541f, 0.32f},  {0.158f, 0.131f}, {0.35f, 0.132f},  {0.544f, 0.132f}};
    constexpr float rowHeights[] = {0.205f, 0.209f, 0.213f};
    const Canvas c(content.panel("sealPrintLayout", {.at = {0.588f, 0.478f}, .height = 0.64f, .width = 0.702f}));
    c.picture("bg", "FoodCollector_sealsLayoutBg.png", {.at = {0.336f, 0.31f}, .height = 0.625f});
    c.picture("sealsBg", "FoodCollector_sealsBg.png", {.at = {0.351f, 0.315f}, .height = 0.56f});
    // Highlights start transparent and are lit by checkHasLines(). Rows have their own picture
    // heights: n = 5 gives (5 - 1) / 3 = 1, the middle row, 0.209.
    for (int n = 1; n <= StampCard::Cells; ++n)
        c.picture(numbered("sealHighLight", n), numberedPicture("FoodCollector_sealHighLight", n),
                  {.at = places[n - 1], .height = rowHeights[(n - 1) / 3], .opacity = 0});
    // The gray print stays as the empty cell's look, while the red print and the item are shown
    // and hidden by updatePrints().
    for (int n = 1; n <= StampCard::Cells; ++n) {
        const Vec2 at = places[n - 1];
        c.picture(numbered("sealPrintGray", n), "FoodCollector_sealPrint_gray.png", {.at = at, .height = 0.163f});
        c.picture(numbered("sealPrintRed", n), "FoodCollector_sealPrint_red.png", {.at = at, .height = 0.164f});
        c.picture(numbered("item", n), numberedPicture("FoodCollector_item", n), {.at = at, .longer = 0.139f});
    }
}

// Cells count from 0 in the code and from 1 in node names, so cell 4 with stem "item" is "item5".
// The result of find() is dereferenced, so createSealPrintLayout() must have run and the stem must
// be one of its names.
Node& FoodCollector::cellPart(const char* stem, int cell) const {
    return *find("content/sealPrintLayout/" + numbered(stem, cell + 1));
}

void FoodCollector::updatePrints() {
    for (int cell = 0; cell < StampCard::Cells; ++cell) {
        for (const char* stem : {"sealPrintRed", "item"}) {
            cellPart(stem, cell).setVisible(_card.stampedCells[cell]);
            // refreshEffect() fades these parts to nothing; without the reset, a cell stamped
            // later would be visible yet transparent.
            cellPart(stem, cell).setOpacity(255);
        }
    }
}

// Two things run together: the print and item drop from 1.6 times their size to normal within a
// sixth of a second, and then a copy of the print spreads outwards and fades.
void FoodCollector::stampEffect(int cell) {
    constexpr float Lifted = 1.6f, EchoSeconds = 11 / 30.f;
    const Node& print = cellPart("sealPrintRed", cell);
    Sprite& echo = Canvas(*print.parent())
                       .picture("TempSealPrintRed", "FoodCollector_sealPrint_redOpc.png", {.z = 99, .opacity = 0});
    echo.setPosition(print.position());
    echo.setScale(print.scale());
    // The copy waits for the landing, appears at once through fadeIn(0), grows and fades for 11/30
    // s and removes itself, so it lives 5/30 + 11/30 = 16/30 s.
    echo.runAction(sequence(delay(Beat), fadeIn(0),
                            spawn(easeCubicIn(scaleBy(EchoSeconds, Lifted)), easeSineInOut(fadeOut(EchoSeconds))),
                            removeSelf()));
    for (const char* stem : {"sealPrintRed", "item"}) {
        Node& part = cellPart(stem, cell);
        // The action takes its target from the scale before the next line enlarges it. In the
        // other order the part would end at 1.6 times its size, and grow further with each stamp.
        part.runAction(easeCubicOut(scaleTo(Beat, part.scale())));
        part.setScale(part.scale() * Lifted);
    }
}

void FoodCollector::refreshEffect() {
    // A highlight still waiting for its 0.2 s would otherwise light up in the middle of the fade.
    stopActions(LightingTag);
    for (int cell = 0; cell < StampCard::Cells; ++cell) {
        for (const char* stem : {"item", "sealPrintRed", "sealHighLight"})
            cellPart(stem, cell).runAction(fadeOut(Beat));
    }
    // The card already holds the new cells, but the old ones fade for about 0.167 s first. At 0.2
    // s the prints are redrawn at full opacity, after the fade so that it can't undo this, and a
    // beat later, at about 0.367 s, lines are looked for.
    runAction(sequence(delay(0.2f), call([this] { updatePrints(); }), delay(Beat), call([this] { checkHasLines(); })));
}

void FoodCollector::glowEffect(int cell) {
    const Node& light = cellPart("sealHighLight", cell);
    const std::string name = numbered("sealHighLightGlow", cell + 1);
    // A cell can belong to several complete lines, and checkHasLines() calls once per line. One
    // running glow is enough, and the name keeps a second from being added. The glow removes
    // itself after 1/6 + 2/6 = 0.5 s.
    if (light.parent()->child(name)) return;
    Sprite& glow = Canvas(*light.parent())
                       .picture(name, "FoodCollector_sealHighLightGlow.png", {.height = 0.242f, .z = 1, .opacity = 0});
    glow.setPosition(light.position());
    glow.runAction(sequence(delay(Beat), fadeIn(0), fadeOut(2 * Beat), removeSelf()));
}

// Lights the complete lines and, when the card is full, marks the matching present as claimable.
// It may run repeatedly on the same card, as createContent() does on each rebuild: highlights are
// cleared first, and a present moves on only from NotEarned.
void FoodCollector::checkHasLines() {
    for (int cell = 0; cell < StampCard::Cells; ++cell) cellPart("sealHighLight", cell).setOpacity(0);
    const std::vector<StampCard::Line> lines = _card.completeLines();
    for (const StampCard::Line& line : lines) {
        for (const int cell : line) {
            glowEffect(cell);
            // Lit late so that the glow comes first. The action belongs to this window and carries
            // the tag by which refreshEffect() stops it.
            utils::runInDelay([this, cell] { cellPart("sealHighLight", cell).setOpacity(255); }, 0.2f, this,
                              LightingTag);
        }
    }
    // The number of complete lines is itself the slot: a full card with two lines earns slot 2,
    // and one with none earns slot 0. Nothing is earned before the card is full, since further
    // stamps could still add lines.
    const int slot = int(lines.size());
    if (!_card.isFull() || slot >= StampCard::Slots || _card.lineRewardStates[slot] != StampCard::NotEarned) return;
    _card.lineRewardStates[slot] = StampCard::Claimable;
    // Stored here because this also runs outside a reply, from createContent() and from the
    // delayed call in refreshEffect().
    keepState();
    claimableEffect(slot);
}
