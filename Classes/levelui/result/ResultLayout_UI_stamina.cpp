// Stamina while the result stands: its countdowns, and the offers when there is none for another try.
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/player/Stamina.h"
#include "frame/services/AudioMgr.h"
#include "levelui/result/ResultLayout_UI.h"
#include "offers/DiamondLack.h"

namespace {

constexpr int Minute = 60000;  // milliseconds
constexpr const char *Regeneration = "EnergyTimeSchedule", *Endless = "EndLessStaminaSchedule";

// Rounds up to whole minutes: 60000 gives 1 and 60001 gives 2. Taking 1 off first keeps an exact
// minute from counting twice, and the last term leaves 0 at 0.
int endlessMinutes() { return (g_endLess_staminaRemainTime - 1) / Minute + (g_endLess_staminaRemainTime > 0); }

}  // namespace

// --- The box ------------------------------------------------------------------------------------------------------

void ResultLayout_UI::createStaminaBox(const Canvas& c) {
    std::string time = staminaTimeText(staminaMinutesLeft);
    if (g_endLess_power) {
        // The seconds until the minutes shown next drop: 125000 ms shows 3 minutes and leaves 5
        // seconds.
        endlessSecondsLeft = g_endLess_staminaRemainTime / 1000 % 60;
        time = minutesText(endlessMinutes());
    }
    c.picture("bgBase", "ResultLayout_UI_DiamondsResBase.png", {.at = {0.827f, 0.03f}, .height = 0.058f, .z = 1});
    c.picture("staminaIcon", "stamina.png", {.at = {0.705f, 0.03f}, .height = 0.068f, .z = 2});
    c.text("staminaLabel", time, {.at = {0.834f, 0.03f}, .height = 0.042f, .z = 4, .outline = {2, Cocoa}});
    // Must come after the icon is made, because showStaminaCount takes the icon as the sign that
    // this box shows stamina.
    showStaminaCount();
}

void ResultLayout_UI::showStaminaCount() {
    Node* const box = child("ResLayout");
    if (!box || !box->child("staminaIcon")) return;
    // Either form may be there from before, the endless sign or the layered number, so both go
    // before one is drawn.
    box->removeChild("EnergyLabel");
    box->removeChild("EnergyLabelLayout");
    const Canvas c(*box);
    if (g_endLess_power) {
        c.text("EnergyLabel", "∞", {.at = {0.71f, 0.02f}, .height = 0.038f, .z = 4, .outline = {2, {175, 47, 20}}});
        return;
    }
    constexpr float Height = 0.041f;
    c.layeredText("EnergyLabelLayout", std::to_string(int(g_player_stamina)),
                  {.at = {0.744f, 0.015f}, .height = Height, .width = Height, .z = 4, .font = {Fonts::Title, 30}},
                  Height,
                  {{"createLabel1", {.z = 3, .color = {131, 83, 55}, .outline = {2, {253, 244, 221}}}},
                   {"create222", {.z = 2, .color = {255, 255, 255, 0}, .outline = {3, {84, 36, 4}}}}});
}

void ResultLayout_UI::showStaminaTime(const std::string& text) const {
    // The countdowns run on whether or not a box with stamina is on screen, so a missing label is
    // simply passed over.
    if (Label* const label = find<Label>("ResLayout/staminaLabel")) label->setText(text);
}

// --- Countdowns: only the server gives stamina ----------------------------------------------------------------------

void ResultLayout_UI::EnergyRunSchedule() {
    // The test keeps a second call from scheduling the endless countdown again.
    if (g_endLess_power && !isScheduled(Endless)) {
        showStaminaCount();
        schedule(Endless, 1, [this](float) { EndLessStaminaSchedule(); });
    }
    // This is scheduled during endless stamina too. Its ticks then do nothing, and the countdown
    // goes on from where it stood once the endless time is over.
    if (!isStaminaFull()) return schedule(Regeneration, 1, [this](float) { EnergyTimeSchedule(); });
    if (!g_endLess_power) showStaminaTime(staminaTimeText(staminaMinutesLeft));
}

void ResultLayout_UI::EnergyTimeSchedule() {
    if (g_endLess_power) return;
    if (++staminaSecondTick == 60) {
        staminaSecondTick = 0;
        // At the end of the interval only the countdown starts anew; no stamina is added here.
        if (--staminaMinutesLeft <= 0) {
            staminaMinutesLeft = StaminaRestoreMinutes;
            showStaminaCount();
        }
        showStaminaTime(minutesText(staminaMinutesLeft));
    }
    // Reads the flag and clears it in one step, so each change is taken up once.
    if (std::exchange(g_staminaChange, false)) {
        showStaminaCount();
        // Rounds the seconds up to minutes: 60 gives 1 and 61 gives 2.
        if (!isStaminaFull()) staminaMinutesLeft = (g_player_nextStaminaRestoreSec + 59) / 60;
        showStaminaTime(minutesText(staminaMinutesLeft));
    }
    if (!isStaminaFull()) return;
    showStaminaTime(staminaTimeText(staminaMinutesLeft));
    // Once stamina is full the ticking ends, and it takes another EnergyRunSchedule to start it
    // again.
    unschedule(Regeneration);
}

void ResultLayout_UI::EndLessStaminaSchedule() {
    g_endLess_staminaRemainTime -= 1000;
    if (--endlessSecondsLeft == 0) {
        endlessSecondsLeft = 60;
        g_endLess_staminaRemainTime = endlessMinutes() * Minute;
        showStaminaTime(minutesText(endlessMinutes()));
    }
    if (g_endLess_staminaRemainTime > 0) return;
    // Must be cleared before the next call, which reads it to choose between the endless sign and
    // the number.
    g_endLess_power = false;
    showStaminaCount();
    showStaminaTime(minutesText(staminaMinutesLeft));
    unschedule(Endless);
}

// --- Without stamina ----------------------------------------------------------------------------------------------

void ResultLayout_UI::createEnergyLackWindow() {
    AudioMgr::playEffect(Sounds::ShowWindow);
    LevelStartLayout::createEnergyLackWindow();
}

void ResultLayout_UI::diamondLackWindow() {
    openDiamondLackWindow(*this, {.board = {.name = DiamondLackName, .font = Fonts::Title}});
}
