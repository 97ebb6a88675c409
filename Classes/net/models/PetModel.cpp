/*
 * Keeps one switch per pet for the user who is logged in, and answers questions about owned pets.
 * The switches live in skillAnimFlags and are saved as text such as "12-1,15-0" under a key that
 * begins with the user's id. Access goes through flags(), which loads again once g_userID differs
 * from flagsOwner, so one account's switches are not saved under another.
 */
#include "net/models/PetModel.h"

#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/player/Ownership.h"
#include "net/Message.h"

namespace {

std::string storedUnder() { return g_userID + "PLAYSKILLANIM"; }

}  // namespace

// Another account may have logged in since.
std::map<std::string, bool>& PetModel::flags() {
    if (flagsOwner != g_userID) loadPlaySkillAnimData();
    return skillAnimFlags;
}

void PetModel::loadPlaySkillAnimData() {
    if (flagsOwner != g_userID) skillAnimFlags.clear();
    flagsOwner = g_userID;
    // emplace doesn't overwrite, so loading again for the same user keeps the values in memory and
    // adds only missing pets.
    for (const utils::IdNumber& pet : utils::idNumbers(loadData(storedUnder(), "")))
        skillAnimFlags.emplace(pet.id, pet.number != 0);
}

void PetModel::savePlaySkillAnimData() {
    std::vector<std::string> entries;
    for (const auto& [pet, on] : flags()) entries.push_back(pet + (on ? "-1" : "-0"));
    saveData(storedUnder(), utils::strVecJoin(entries, ","));
}

bool PetModel::getPlaySkillAnim(const std::string& pet) {
    const auto found = flags().find(pet);
    if (found != flags().end()) return found->second;
    engine::log::debug("[宠物是否应该播放技能动画]没有找到数据:%s", pet);
    return true;
}

void PetModel::setPlaySkillAnim(const std::string& pet, bool on) {
    const auto found = flags().find(pet);
    // A pet without an entry is stored even when it is set to true, the value it would have had
    // anyway.
    if (found != flags().end() && found->second == on) return;
    flags()[pet] = on;
    savePlaySkillAnimData();
}

bool PetModel::isPetUsing(const std::string& pet) { return ::isPetUsing(pet); }
bool PetModel::isPetOwned(const std::string& pet) { return isPetUnlocked(pet); }

std::shared_ptr<ClothesPetData> PetModel::getOneUnGotPetHasBuff(const std::string& buff) {
    for (const auto& pet : ClothesPetDataMgr::getPetInstance()->getAllData()) {
        const bool hasBuff =
            std::any_of(pet->buffs.begin(), pet->buffs.end(), [&](const Buff& b) { return b.type == buff; });
        if (hasBuff && !isPetOwned(std::to_string(pet->ID))) return pet;
    }
    return nullptr;
}
