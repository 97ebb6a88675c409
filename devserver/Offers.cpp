// What is on offer: sale times, gifts for money, the gacha machine's pools and its token shop.
#include <ctime>

#include "devserver/LinkCipher.h"
#include "devserver/Replies.h"

namespace devserver {

std::string inDays(int days) { return std::to_string((std::time(nullptr) + days * 24 * 60 * 60) * 1000LL); }

namespace {

// A gift of outfits, diamonds, coins and props; its price is what is left after the discount.
std::string gift(const std::string& product, const std::string& name, const std::string& outfits, int diamonds,
                 int coins, const std::string& props, int price, int percent) {
    std::ostringstream text;
    // Positions carry the meaning, so an empty list is written "0" to hold its place. The first
    // sample gift gives 0&0&0&0&0&0&0&60&1000&0&0&0&0&sampleFirst&0&0&FirstRecharge&1&0&0&10.
    text << "0&" << outfits << "&0&0&0&0&0&" << diamonds << '&' << coins << "&0&0&" << props << "&0&" << product
         << "&0&0&" << name << '&' << price << "&0&0&" << percent;
    return text.str();
}

// Takes the template by value, since the markers are replaced in place with times counted from the
// moment of the request.
std::string filled(std::string json) {
    for (const auto& [marker, days] : {std::pair{"YESTERDAY", -1}, {"NEXT_WEEK", 7}}) {
        // The loop ends because a time contains no marker, so no replacement brings one back.
        for (size_t at; (at = json.find(marker)) != std::string::npos;)
            json.replace(at, std::string(marker).size(), inDays(days));
    }
    return json;
}

// Not JSON until filled() has run: the bare markers become numbers. Within a pool, the "prop"
// values of a class add up to its share in "prob": in the first, 1 + 1 is the 2 of SSR, 9 + 9 the
// 18 of SR and 40 + 40 the 80 of R.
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

// The markers stand in quotes, so the times become strings here, unlike those of the pools.
constexpr const char* TokenShop = R"({"info": [
    {"ID": "1", "cate": "cloth", "cloth": "102", "exchangeCount": "300", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"},
    {"ID": "2", "cate": "pet", "pet": "200004", "exchangeCount": "200", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"},
    {"ID": "3", "cate": "portraitWin", "portraitWin": "2", "exchangeCount": "80", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"},
    {"ID": "4", "cate": "item", "item": "100002-1", "exchangeCount": "10", "startTime": "YESTERDAY", "endTime": "NEXT_WEEK"}]})";

}  // namespace

const Replies offerReplies = {
    {1010,  // of packs, and of other goods
     [](Player&, const Request&) {
         // Begins with a dash so that it can follow an id directly, as in "102-start-end".
         const std::string thisWeek = "-" + inDays(-1) + "-" + inDays(7);
         return ok("300" + thisWeek, "102" + thisWeek + ",200003" + thisWeek);
     }},
    {1018,
     [](Player&, const Request&) {
         // The dots join the gifts into one payload field; separate arguments would be parted by
         // colons.
         return ok(gift("sampleFirst", "FirstRecharge", "0", 60, 1000, "0", 1, 10) + "." +
                   gift("sampleSix", "SixYuanGiftThree", "0", 60, 2000, "100001-2,100004-3", 6, 30) + "." +
                   gift("sampleNine", "NineYuanGift", "101", 90, 0, "100002-3", 9, 50));
     }},
    {996, [](Player&, const Request&) { return ok(toBase64(filled(GachaPools))); }},
    {899,
     [](Player& p, const Request&) {
         std::ostringstream json;
         // The 60 and 40 repeat "maxTimes" of the two pools, so change them together. After 12
         // draws the first count is 48; with none recorded it is 60.
         json << R"({"WatchAdsRemainCount": )" << p.number("adsLeft") << R"(, "remainTimes": )"
              << 60 - p.number("draws") << R"(, "remainTimes2": )" << 40 - p.number("exclusiveDraws") << "}";
         // Colons separate the payload's fields and JSON has its own, so it goes out as base64,
         // which has none.
         return ok(toBase64(json.str()));
     }},
    {1028, [](Player&, const Request&) { return ok(toBase64(filled(TokenShop))); }},
};

}  // namespace devserver
