// A capsule for each prize drops out of the machine, flies to its place and bursts.
#include "engine/base/Log.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Json.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Popups.h"
#include "gacha/ExclusiveCoins.h"
#include "gacha/machine/GachaLayout.h"
#include "gacha/machine/GachaPopups.h"
#include "net/models/GoodsModel.h"

namespace {

// Two rows of five fill the window, so a prize past the tenth gets neither capsule nor card,
// though it stays in the list that popupGetRewardWindow hands on.
constexpr size_t MostCapsules = 10;
constexpr float Fall = 0.1255f;

std::vector<RewardItemType> prizesIn(const rapidjson::Document& result) {
    std::vector<RewardItemType> prizes;
    const auto list = result.FindMember("rewardList");
    if (list == result.MemberEnd() || !list->value.IsArray()) return prizes;
    for (const rapidjson::Value& entry : list->value.GetArray()) {
        prizes.push_back(GoodsModel::parseRewardItem(utils::getStringMember(entry, "property"),
                                                     utils::getStringMember(entry, "ID"),
                                                     std::to_string(utils::getInt(entry, "count", -1))));
    }
    return prizes;
}

// The range test leans on the order of EGameRes: a kind put between Cloth and Pet becomes rare
// here, which changes both its card text and its light effect.
bool isRare(EGameRes kind) {
    return (kind >= EGameRes::Cloth && kind <= EGameRes::Pet) || kind == EGameRes::ProfileTheme;
}

// Stamina with a count of 0 gets its own wording instead of "x0". Counted kinds take a second
// line, so 3 of an item end in "x3" below the name; the others show the name alone.
std::string cardText(const RewardItemType& prize) {
    if (prize.type == EGameRes::Stamina && prize.num == 0) return getLanTextByCode("maxStamina");
    const bool counted = isRare(prize.type) || prize.type == EGameRes::Item ||
                         (prize.type >= EGameRes::Gold && prize.type <= EGameRes::Stamina);
    return GoodsModel::getRewardName(prize) + (counted ? "\nx" + std::to_string(prize.num) : "");
}

// From nothing, a little too large, and back.
void popUp(Node& node, float wait, float settling) {
    // Read before the scale is set to 0: it is the size the node came with, and both later steps
    // are measured by it.
    const float full = node.scaleX();
    node.setScale(0);
    node.runAction(
        sequence(delay(wait), easeSineOut(scaleTo(0.3f, 1.2f * full)), easeSineInOut(scaleTo(settling, full))));
}

}  // namespace

// Returns false, with no state touched, when the payload has no usable poolID. True means only
// that the window has been scheduled; it appears a second later.
bool GachaLayout::popupGetRewardWindow(const std::string& payload) {
    const rapidjson::Document result = utils::stringToJson(utils::base64Decode(payload));
    const std::optional<int> pool = utils::toInt(utils::getStringMember(result, "poolID"));
    if (!pool) return false;

    // Kept before the loop overwrites the global, as the stamps won are the difference: 120 before
    // and 130 in the reply make 10.
    const int oldStamps = g_gacha_exchangePoint;
    for (const auto& [name, count] : {std::pair{"ticketFree", &g_player_lottoTicket_free},
                                      {"ticketPay", &g_player_lottoTicket_paid},
                                      {"lotteryStamp", &g_gacha_exchangePoint}})
        *count = utils::getInt(result, name, *count);
    addItemNum(ExclusiveCoin, g_player_lottoTicket_paid - getItemNum(ExclusiveCoin));
    if (const int left = utils::getInt(result, "remainTimes", -1); left >= 0)
        _gachaModel->updateRemains(GachaPoolType(*pool), left);
    updateRemains();

    const std::vector<RewardItemType> prizes = prizesIn(result);
    const bool overflow =
        float(std::ranges::count(prizes, EGameRes::Stamina, &RewardItemType::type)) + g_player_stamina >
        float(g_maxStamina);
    const int stamps = g_gacha_exchangePoint - oldStamps;
    ActivityGetRewardLayout::requestNewData(prizes);
    // Touches stay blocked through the delay, until the window with its own mask is there; the
    // callback below has to lift this block.
    utils::blockTouch(this, -1);
    utils::runInDelay(
        [this, prizes, overflow, stamps] {
            Layout& window = createGetPrizeLayout(prizes, overflow);
            utils::enableTouch(this);
            if (stamps < 1) return;
            window.setExitCallback(whileOnStage(*this, [stamps] {
                GlobalTipsLayer(filledText(getLanTextByCode("gui_gachaLayout_Congratulations"),
                                           {{"{{num}}", std::to_string(stamps)}}));
            }));
        },
        1, this);
    return true;
}

Layout& GachaLayout::createGetPrizeLayout(const std::vector<RewardItemType>& prizes, bool staminaOverflow) {
    const bool single = prizes.size() <= 1;
    const float finale = single ? 1.5f : 3.5f, opening = single ? 0.3f : 1.8333f;
    const std::string burst = single ? "once" : "tenth";

    Layout& window = gacha::cover(*this, "GetPrizeLayout", 99999);
    const Canvas c = Canvas(window).with(Fonts::Title);
    window.setOpacity(0);
    window.runAction(fadeIn(1 / 6.f));
    popUp(c.picture("title", languagePicture("Gacha_prizeLayout_titleLan"), {.at = {0.881f, 0.804f}, .height = 0.174f}),
          finale + 0.6f, 0.2333f);
    Node& egg = c.picture("egg", "Gacha_prizeLayout_egg.png", {.at = {0.218f, 0.176f}, .height = 0.217f, .opacity = 0});
    Node& tips = c.text("tipsLabel", getLanTextByCode("tapTheScreenToClose"),
                        {.at = {0.889f, 0.087f}, .height = 0.04f, .opacity = 0});
    for (Node* const late : {&egg, &tips}) late->runAction(sequence(delay(finale + 1.1667f), fadeIn(0.3333f)));
    const Canvas hole(c.mask("cn", "Gacha_hole.png", {.at = {1.251f, 0.15f}, .height = 0.117f}));

    for (int i = 0; i < int(std::min(prizes.size(), MostCapsules)); ++i) {
        const Vec2 target = single ? c.middle() : Vec2{0.439f + 0.23f * float(i % 5), 0.547f - 0.25f * float(i / 5)};
        const auto showPrize = [&window, prize = prizes[size_t(i)], target] {
            createPrizeItemLayout(window, prize, target);
        };
        Skeleton* const capsule =
            hole.figure("gacha", "Gacha_commonGacha", "", {.at = {0, Fall}, .z = 20 - i, .scale = 0.0005f});
        // Without a skeleton there is no burst to wait for, so the card shows at once and the
        // prize is not lost from view.
        if (!capsule) {
            showPrize();
            continue;
        }
        capsule->setSkin(poolNumber() + "-" + std::to_string(randomInt(1, 6)));
        capsule->onComplete([burst, showPrize](const std::string& animation) {
            if (animation == burst) showPrize();
        });
        // held keeps the capsule alive between the two parents, and its place is added up before
        // the removal, while the parent can still be asked. The running sequence must survive the
        // move, as flight and burst are still to come.
        const auto leaveHole = [&window, capsule] {
            const std::shared_ptr<Node> held = capsule->weak().lock();
            const Vec2 place = capsule->parent()->position() + capsule->position();
            capsule->removeFromParent(false);
            window.addChild(held, 2)->setPosition(place);
            AudioMgr::playEffect("se_gachaMachine_drop.mp3");
        };
        // Gaps shrink from 10 thirtieths of a second by one each time: 0, 10, 19, 27 and so on to
        // 54, or 1.8 seconds, for the tenth.
        const float wait = float(10 * i - i * (i - 1) / 2) / 30;
        log::debug("%f", wait);
        // The wait is taken off again after the flight, so the capsules burst together however
        // late they fell. This needs opening to be no less than the longest wait, and 1.8333 just
        // clears 1.8.
        capsule->runAction(spawn(
            sequence(delay(wait), easeSineOut(moveBy(1 / 3.f, c.point({0, -Fall}))), call(leaveHole),
                     easeSineIn(moveTo(2 / 3.f, c.point(target))), delay(opening - wait),
                     call([capsule, burst] { capsule->setAnimation(1, burst, false); })),
            easeSineInOut(rotateTo(1, randomHit(0.5f) ? -720 : 720)), easeExponentialIn(scaleBy(1, single ? 2 : 1))));
    }

    // The mask gets its click handler only now, so an early tap can't cut the show short.
    utils::runInDelay(
        [&window, staminaOverflow] {
            AudioMgr::playEffect("se_rewardTips.mp3");
            if (staminaOverflow)
                utils::runInDelay([] { GlobalTipsLayer(getLanTextByCode("gui_gachaLayout_EnergySavedTips")); }, 0.2f,
                                  &window);
            window.child<Widget>("mask")->onClick([&window] { window.removeFromParent(); });
        },
        finale, &window);
    return window;
}

// A prize without an icon still gets its text and light effect. The text hangs from its upper
// edge, so a second line with the count grows downwards, away from the icon.
void GachaLayout::createPrizeItemLayout(Layout& result, const RewardItemType& prize, Vec2 at) {
    const Canvas c(Canvas(result).box("prize", {.at = at, .height = 0.22f, .width = 0.155f}));
    if (!prize.icon.empty()) popUp(c.item("icon", prize.icon, {.at = {0.078f, 0.144f}, .height = 0.136f}), 0, 0.2667f);
    c.text("name", cardText(prize),
           {.at = {0.077f, 0.067f},
            .height = 0.028f,
            .anchor = {0.5f, 1},
            .opacity = 0,
            .font = Fonts::Title,
            .align = Align::Center,
            .sample = "hhhhhh"})
        .runAction(fadeIn(0.3f));
    c.figure("vsf", "Gacha_LightEffects", isRare(prize.type) ? "rare" : "common",
             {.at = {0.078f, 0.133f}, .scale = 0.0005f, .track = 1}, false);
}
