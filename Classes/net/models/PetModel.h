// The player's pets, and whether each shows its skill's animation before and after a level.
#pragma once

#include <map>

#include "data/goods/ClothesPetDataMgr.h"
#include "net/models/BaseModel.h"

class PetModel : public Model<PetModel> {
  public:
    void init() override { loadAllData(); }
    void loadAllData() override { loadPlaySkillAnimData(); }

    bool getPlaySkillAnim(const std::string& pet);  // true until the player switches it off
    void setPlaySkillAnim(const std::string& pet, bool on);
    void loadPlaySkillAnimData();
    void savePlaySkillAnimData();

    static bool isPetUsing(const std::string& pet);
    static bool isPetOwned(const std::string& pet);
    // The first pet with this bonus, such as "addPatience", that the player could still get; or null.
    static std::shared_ptr<ClothesPetData> getOneUnGotPetHasBuff(const std::string& buff);

  private:
    std::map<std::string, bool>& flags();

    std::map<std::string, bool> skillAnimFlags;
    std::string flagsOwner;  // the user whose flags they are
};
