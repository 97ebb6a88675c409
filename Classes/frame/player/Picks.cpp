/*
 * Draws an id by weight, adds up what pet and outfit bring to a level, and looks up tiles and
 * voices. The look-ups don't fail for an unknown id but give "1x1", the caller's fallback or "0".
 */
#include "frame/player/Picks.h"

#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/OutfitVoices.h"
#include "data/town/tileClass.h"
#include "engine/base/Luck.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"

namespace {

int companyBuff(const char* type) {
    return ClothesPetDataMgr::getPetInstance()->getCurBuffValue(type) +
           ClothesPetDataMgr::getClothInstance()->getCurBuffValue(type);
}

}  // namespace

std::string probProduceMachine(std::string_view weighted) {
    const std::vector<utils::IdNumber> entries = utils::idNumbers(weighted);
    // Added up in 64 bits, so that large weights can't overflow an int.
    std::int64_t total = 0;
    for (const auto& entry : entries) total += entry.number;
    if (total <= 0) return {};

    auto drawn = std::int64_t(luck::lots().below(std::uint64_t(total)));
    // Walks through the entries and takes off each weight that the draw lies beyond. With
    // "1-50,2-30,3-20" the total is 100; a draw of 65 isn't below 50, leaves 15, and 15 is below
    // 30, so "2" comes out.
    for (const auto& entry : entries) {
        if (drawn < entry.number) return entry.id;
        drawn -= entry.number;
    }
    return {};
}

// Three seconds are the base; a bonus of 2 from pet and outfit together makes 5.
float getComboEndurance() { return float(3 + companyBuff("addComboTime")); }
int extraCustomerPatience() { return companyBuff("addPatience"); }

bool isNeedBanAutoSubmit(int stage) { return (stage >= 10 && stage <= 12) || stage == 102 || stage == 103; }

std::string getTileSize(int tile) {
    const auto kind = findBy(g_tileProperties, &tileClass::ID, tile);
    if (!kind) return "1x1";
    // The casts drop any fraction, so the text holds whole numbers only.
    return std::to_string(int(kind->occupiedX)) + "x" + std::to_string(int(kind->occupiedY));
}

int getTileScore(int tile, int fallback) {
    return lookUp(g_tileProperties, &tileClass::ID, tile, &tileClass::score, fallback);
}

std::string getKanbanVoiceByIDAndState(std::string_view skin, std::string_view state) {
    const int id = utils::safeStoi(skin, -1);
    for (const auto& voice : g_allSkinVoiceInfo) {
        if (voice->ID == id && voice->state == state) return voice->voice;
    }
    return "0";
}
