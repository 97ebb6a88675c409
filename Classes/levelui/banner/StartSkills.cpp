/*
 * Gathers the pets in use and the worn outfit that can act in a level of the given kind, then
 * splits them into the one skill to be shown and the rest. Pets are shuffled before the outfit is
 * appended, so the outfit stands last and is shown only when no pet in the list has an animation
 * to play.
 */
#include "levelui/banner/StartSkills.h"

#include "data/goods/ClothesPetDataMgr.h"
#include "frame/basics/Chance.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "level/rules/Goals.h"
#include "net/models/PetModel.h"

namespace {

constexpr float SkinShow = 0.96f, ShortShow = 2.96f, LongShow = 4.96f;
constexpr const char *AddTime = "addTime", *AddCustomer = "addCustomer";

struct PetSkill {
    const char* id;
    float seconds;
    std::optional<int> limit = {};  // the only kind of level in which it works
    const char* bonus = nullptr;
};
constexpr PetSkill PetSkills[]{
    {"200002", ShortShow, Limit::Time, AddTime},
    {"200005", ShortShow},
    {"200006", ShortShow},
    {"200007", LongShow, Limit::Customers, AddCustomer},
    {"200008", LongShow, Limit::Customers, AddCustomer},
    {"200009", ShortShow},
    {"200010", LongShow},
};

}  // namespace

int BuffInfo::amount() const {
    if (!bonus) return 0;
    return std::max(ClothesPetDataMgr::getInstance(kind == Pet ? "pet" : "cloth")->getBuffValue(id, bonus), 0);
}

StartSkills chooseStartSkills(int limitKind) {
    std::vector<BuffInfo> all;
    for (const PetSkill& pet : PetSkills) {
        // A pet without a limit falls back to limitKind itself and so matches whatever the level
        // is.
        if (isPetUsing(pet.id) && pet.limit.value_or(limitKind) == limitKind)
            all.push_back({BuffInfo::Pet, pet.id, pet.seconds, pet.bonus});
    }
    randomShuffle(all);
    if (limitKind == Limit::Customers &&
        ClothesPetDataMgr::getClothInstance()->hasBuff(g_player_usingSkin, AddCustomer))
        all.push_back({BuffInfo::Skin, g_player_usingSkin, SkinShow, AddCustomer});

    const auto first = std::ranges::find_if(all, [](const BuffInfo& skill) {
        return skill.kind == BuffInfo::Skin || PetModel::getInstance()->getPlaySkillAnim(skill.id);
    });
    // Skills without a show still go back in others, so their bonuses are not lost.
    if (first == all.end()) return {std::nullopt, all};
    // Copied before the erase, which invalidates first.
    const BuffInfo shown = *first;
    all.erase(first);
    return {shown, all};
}
