/*
 * Shows the stamina in the bottle and the player's own, and lets the player ask for some of it. A
 * press only sends request 1027; the amounts change when reply 10271 arrives, which update picks
 * up and readStoredStamina writes into the globals. The labels are then set from those globals, as
 * they also are whenever the states are renewed.
 */
#include "hub/windows/StaminaBottleLayout.h"

#include "engine/system/Files.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Popups.h"
#include "hub/replies/Readers.h"
#include "net/OpenRequests.h"

namespace {

constexpr Color Orange{227, 113, 7};

// Refuses with a tip when the bottle is empty or the player is full, and otherwise just asks the
// server. Nothing is subtracted here, so the labels keep the old amounts until the reply.
void takeOne(Node& window) {
    if (g_player_staminaInBottle <= 0)
        return GlobalTipsLayer(getLanTextByCode("gui_staminaLayout_InsufficientReservesTips"));
    if (g_player_stamina >= float(g_maxStamina))
        return GlobalTipsLayer(getLanTextByCode("gui_staminaLayout_physicalOverflowTips"));
    requestFor(&window, 1027);
}

}  // namespace

bool StaminaBottleLayout::init() {
    if (!BaseLayout::init()) return false;
    files::addSearchPath(Name);
    _atlasGroup = "StaminaBottle";
    _extraAtlases = {"StaminaBottleLayout_Sprite0"};
    loadAssets();
    createContent();
    // Needs the labels that createContent has made, as it finds them by their path.
    showAmounts();
    listen(Events::StatesRenewed, [this](const EventData&) { showAmounts(); });
    // Without this update would not run, and the reply would not be picked up.
    scheduleUpdate();
    return true;
}

void StaminaBottleLayout::createContent() {
    const Canvas window(*this);
    const Canvas c = window.in(window.box("content", {.z = 1})).with(Fonts::Title);
    c.shade(178);
    c.picture("bg", "StaminaBottle_bg.png", {.at = {0.928f, 0.526f}, .height = 0.614f});
    c.text("title", getLanTextByCode("gui_staminaLayout_reserveStamina"),
           {.at = {0.925f, 0.764f}, .height = 0.085f, .outline = {2, Orange}, .shrink = 0.54f});
    c.button("closeBtn", "StaminaBottle_closeBtn.png", {.at = {1.342f, 0.781f}, .height = 0.108f, .zoom = true},
             [this] { closeLayout(); });
    c.picture("icon", "StaminaBottle_staminaBottle.png", {.at = {0.684f, 0.542f}, .height = 0.182f});
    c.picture("stamina", "stamina.png", {.at = {1.151f, 0.534f}, .height = 0.152f});
    // Both amounts start as a placeholder that showAmounts replaces. They are anchored at the
    // right, so longer numbers grow to the left.
    c.text("numLabel1", "0", {.at = {0.789f, 0.429f}, .height = 0.036f, .anchor = {1, 0.5f}, .color = Orange});
    c.text("numLabel2", "0", {.at = {1.251f, 0.429f}, .height = 0.036f, .anchor = {1, 0.5f}, .color = Orange});
    c.button("getBtn", "StaminaBottle_getBtn.png", {.at = {0.92f, 0.315f}, .height = 0.073f, .zoom = true},
             [this] { takeOne(*this); });
    c.text("btnLabel", getLanTextByCode("gui_staminaLayout_btn_addOneMore"),
           {.at = {0.935f, 0.318f}, .height = 0.039f, .outline = {2, {237, 72, 93}}, .shrink = 0.19f});
}

void StaminaBottleLayout::showAmounts() {
    find<Label>("content/numLabel1")->setText("x" + std::to_string(g_player_staminaInBottle));
    // The stamina may have a fraction, which the cast cuts off: 4.9 of 30 shows as "4/30". The
    // readers limit it to 1e9, so it fits an int.
    find<Label>("content/numLabel2")
        ->setText(std::to_string(int(g_player_stamina)) + "/" + std::to_string(g_maxStamina));
}

void StaminaBottleLayout::update(float) {
    // Reply 10271 has no row in the table of state replies, so this window reads it by itself.
    takeReplies(this, {{10271, [this](const Reply& reply) {
                            onChangeStamina(reply);
                            showAmounts();
                        }}});
}

void StaminaBottleLayout::onChangeStamina(const Reply& reply) {
    // A refusal carries its message in field 4, so the length is checked before the status.
    if (reply.size() < 5) return;
    if (!reply.ok()) return GlobalTipsLayer(reply.text(4));
    readStoredStamina(reply);
    // 200 is the number under which reply 2001 is counted, the one that readPlayer reads in full.
    request(200);
}
