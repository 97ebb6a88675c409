// The capsule machine's pools, how far the player has drawn in them, and its token shop.
#include "devserver/LinkCipher.h"
#include "devserver/subsystems/Wheel.h"

namespace devserver {
namespace {

std::string filled(std::string json) {
    for (const auto& [marker, days] : {std::pair{"YESTERDAY", -1}, {"NEXT_WEEK", 7}}) {
        for (size_t at; (at = json.find(marker)) != std::string::npos;)
            json.replace(at, std::string(marker).size(), inDays(days));
    }
    return json;
}

constexpr const char* GachaPools = R"({
"1": {"type": "1", "startDateTime": YESTERDAY, "finishDateTime": NEXT_WEEK, "maxTimes": "60", "diamond": "10",
      "prob": "SSR-2,SR-18,R-80", "prize": [
    {"rewardID": "1", "type": "SSR", "prop": "1", "items": [{"type": "pet", "id": "200005", "num": 1}]},
    {"rewardID": "2", "type": "SSR", "prop": "1", "items": [{"type": "cloth", "id": "101", "num": 1}]},
    {"rewardID": "3", "type": "SR", "prop": "9", "items": [{"type": "diamond", "id": "0", "num": 20}]},
    {"rewardID": "4", "type": "SR", "prop": "9", "items": [{"type": "item", "id": "100006", "num": 2}]},
    {"rewardID": "5", "type": "R", "prop": "40", "items": [{"type": "item", "id": "100004", "num": 1}]},
    {"rewardID": "6", "type": "R", "prop": "40", "items": [{"type": "stamina", "id": "0", "num": 1}]}]},
"2": {"type": "2", "startDateTime": YESTERDAY, "finishDateTime": NEXT_WEEK, "maxTimes": "40", "diamond": "10",
      "prob": "SSR-3,SR-17,R-80", "prize": [
    {"rewardID": "7", "type": "SSR", "prop": "3", "items": [{"type": "cloth", "id": "102", "num": 1}]},
    {"rewardID": "8", "type": "SR", "prop": "17", "items": [{"type": "portraitWin", "id": "3", "num": 1}]},
    {"rewardID": "9", "type": "R", "prop": "40", "items": [{"type": "item", "id": "100001", "num": 1}]},
    {"rewardID": "10", "type": "R", "prop": "40", "items": [{"type": "tile", "id": "4022", "num": 1}]}]}})";

constexpr const char* TokenShop = R"({"info": [
    {"ID": "1", "cate": "cloth", "cloth": "102", "exchangeCount": "300", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"},
    {"ID": "2", "cate": "pet", "pet": "200004", "exchangeCount": "200", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"},
    {"ID": "3", "cate": "portraitWin", "portraitWin": "2", "exchangeCount": "80", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"},
    {"ID": "4", "cate": "item", "item": "100002-1", "exchangeCount": "10", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"}]})";

Answer counters(Player& player, const Request&) {
    std::ostringstream json;
    json << R"({"WatchAdsRemainCount": )" << player.number("adsLeft") << R"(, "remainTimes": )"
         << 60 - player.number("draws") << R"(, "remainTimes2": )" << 40 - player.number("exclusiveDraws") << "}";
    return ok(toBase64(json.str()));
}

const Serve served({
    .replies = {{996, [](Player&, const Request&) { return ok(toBase64(filled(GachaPools))); }},
                {897, turnWheel},
{1019, wheelRecords},
{899, counters},
                {1028, [](Player&, const Request&) { return ok(toBase64(filled(TokenShop))); }}},
    .veteran = [](Player& player) { grant(player, {.items = "100009-12", .freeTickets = 12, .gachaPoints = 240}); },
});

}  // namespace
}  // namespace devserver
