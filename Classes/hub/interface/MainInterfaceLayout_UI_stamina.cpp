// Stamina between two replies of the server: the interface counts by itself, and says when a point has come back.
#include "frame/globals/Player.h"
#include "frame/player/Stamina.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "net/Message.h"

namespace {

// Runs two one-second timers under these names, one for the next point and one for unlimited
// stamina. EnergyRunSchedule starts each when it is needed and not yet running, and both stop
// themselves. While g_endLess_power is set the first stands still; when the second runs out, it
// clears the flag and takes the count from the server's time again. The texts go to the top bar
// and, if it is open, to the random challenge.
constexpr const char* Restoring = "EnergyTimeSchedule";
constexpr const char* Unlimited = "EndLessStaminaSchedule";

void reportStamina() { request(300, 1); }

// The random challenge covers the top bar, and shows the same.
void tellChallenge(const Node* hub, const char* label, const std::string& text) {
    const Node* const window = hub ? hub->find("RandomChallengeLayout/randomChallenge") : nullptr;
    if (Label* const shown = window ? window->child<Label>(label) : nullptr) shown->setText(text);
}

}  // namespace

void MainInterfaceLayout_UI::handleStamina() {
    _staminaMinutesLeft = minutesIn(g_player_nextStaminaRestoreSec);
    // The seconds of the present minute that are already gone: with 130 s left it is 50, so the
    // minute is full in 10 more.
    _staminaSecondCount = (StaminaRestoreMinutes * 60 - g_player_nextStaminaRestoreSec) % 60;
}

void MainInterfaceLayout_UI::showStamina() {
    const std::string points = std::to_string(int(g_player_stamina));
    setText("TopBaseLayout/EnergyLabel", points);
    tellChallenge(parent(), "staminaLabel", points);
}

void MainInterfaceLayout_UI::showStaminaTime(const std::string& text) {
    setText("TopBaseLayout/numberLabel3", text);
    tellChallenge(parent(), "resLabel3", text);
}

void MainInterfaceLayout_UI::EnergyRunSchedule() {
    if (g_endLess_power && !isScheduled(Unlimited)) schedule(Unlimited, 1, [this](float) { EndLessStaminaSchedule(); });
    if (!isStaminaFull() && !isScheduled(Restoring)) {
        if (_staminaMinutesLeft <= 0) _staminaMinutesLeft = StaminaRestoreMinutes;  // the bar was full until now
        schedule(Restoring, 1, [this](float) { EnergyTimeSchedule(); });
    }
    if (g_endLess_power) return;

    showStamina();
    showStaminaTime(staminaTimeText(_staminaMinutesLeft));
}

void MainInterfaceLayout_UI::EnergyTimeSchedule() {
    if (g_endLess_power) return;
    if (++_staminaSecondCount >= 60) {
        _staminaSecondCount = 0;
        if (--_staminaMinutesLeft <= 0) {
            // The server is told, but the point is added and shown here without waiting for its
            // reply.
            reportStamina();
            _staminaMinutesLeft = StaminaRestoreMinutes;
            g_player_stamina += 1;
            showStamina();
        }
        showStaminaTime(minutesText(_staminaMinutesLeft));
    }
    if (!isStaminaFull()) return;
    showStaminaTime(staminaTimeText(_staminaMinutesLeft));
    unschedule(Restoring);
}

void MainInterfaceLayout_UI::EndLessStaminaSchedule() {
    // The time is in milliseconds. A negative rest is raised to 0 first, so it ends at -1000 and
    // stops the timer in this same call.
    g_endLess_staminaRemainTime = std::max(g_endLess_staminaRemainTime, 0) - 1000;
    // The field begins at 0, so the very first call shows the time at once, and after that each
    // 60th does.
    if (--_endlessSecondCountdown <= 0) {
        const int seconds = g_endLess_staminaRemainTime / 1000, minutes = minutesIn(seconds);
        _endlessSecondCountdown = 60;
        g_endLess_staminaRemainTime = seconds * 1000;
        if (minutes == 20 || minutes == 13) reportStamina();
        showStaminaTime(minutesText(minutes));
    }
    if (g_endLess_staminaRemainTime > 0) return;
    g_endLess_power = false;
    handleStamina();
    unschedule(Unlimited);
}
