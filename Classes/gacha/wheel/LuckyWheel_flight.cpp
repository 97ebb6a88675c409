// A claimed reward flies to its counter in the hub's top bar.
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/services/AudioMgr.h"
#include "gacha/wheel/LuckyWheel.h"

namespace {

// Sends a stream of copies of a claimed reward's picture from the reward popup to the top bar,
// then removes the popup and announces the changed resources. The reward string picks picture,
// counter and sound from a table. Both ends are measured in world space, since the counter is
// looked up from the scene and not from this layout. Touches are blocked for as long as the
// landing step waits.
constexpr int Copies = 7;
// The last copy starts after 6 * 3 = 18 beats and is animated for 4 + 19 + 3 + 3 = 29, so it ends
// after 47 * 0.033 = 1.55 seconds, just inside FlightSeconds. Change these numbers together.
constexpr float Beat = 0.033f, FlightSeconds = 1.6f, BarRow = 0.95f;

struct Flight {
    std::string_view type;
    const char* picture;
    const char* counter;
    const char* sound = nullptr;
};
constexpr Flight Diamonds{"D", "LuckyWheel_prize2.png", "TopNumberSpr1"};
constexpr Flight Flights[] = {
    Diamonds,
    {"G", "LuckyWheel_prize1.png", "TopNumberSpr2", "se_de_coin_1.mp3"},
    {"S", "LuckyWheel_prize4.png", "TopNumberSpr3"},
};

// "G-500" splits into two parts and the first picks the row; the amount is not used. An unknown
// type, or another number of parts, flies silently as checkItem.png to the diamond counter.
Flight flightOf(const std::string& reward) {
    const std::vector<std::string> parts = SplitString(reward, "-");
    for (const Flight& flight : Flights) {
        if (parts.size() == 2 && parts[0] == flight.type) return flight;
    }
    return {"", "checkItem.png", Diamonds.counter};
}

const Node* counterOf(const Flight& flight) {
    return runningScene()->find(std::string("MainInterfaceLayout_UI/TopBaseLayout/") + flight.counter);
}

}  // namespace

void LuckyWheel::claimEffect(const std::string& reward) {
    const Node* const item = find("popupGetRewardWindow/item");
    if (!item) return;
    const Canvas c(*this);
    const Flight flight = flightOf(reward);
    const Rect from = item->worldBox();
    const Node *const counter = counterOf(flight), *const measure = counterOf(Diamonds);
    // The counter gives x alone, the height is the fixed BarRow. Without a counter the copies keep
    // the x of the item they start from.
    const Vec2 target{toLocal((counter ? counter->worldBox() : from).center()).x, BarRow * c.unit()};
    const float shrink = measure && from.height > 0 ? measure->worldBox().height / from.height : 1;

    for (int copy = 0; copy < Copies; ++copy) {
        Sprite& icon = c.item("flyingReward", flight.picture,
                              {.at = toLocal(from.center()) / c.unit(), .height = from.height / c.unit(), .z = 9999});
        const float start = icon.scale(), end = start * shrink;
        const auto chime = [sound = flight.sound] {
            if (sound) AudioMgr::playEffect(sound);
        };
        icon.runAction(sequence(delay(float(copy) * 3 * Beat), call(chime), scaleTo(4 * Beat, 1.2f * start),
                                spawn(easeInOut(moveTo(19 * Beat, target), 2), scaleTo(19 * Beat, end)),
                                scaleTo(3 * Beat, 1.4f * end), scaleTo(3 * Beat, end), removeSelf()));
    }
    utils::blockTouch(this, FlightSeconds);
    const auto landed = [this] {
        removeChild("popupGetRewardWindow");
        dispatchEvent(Events::ResourcesChange);
    };
    utils::runInDelay(landed, FlightSeconds, this);
}
