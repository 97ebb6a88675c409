// Pets and outfits, and the bonuses that they give while the player uses them.
#pragma once

#include "data/DataMgr.h"

struct Buff {
    std::string type;  // "addPatience", "addComboTime", "addTips", ...
    float value = 0;
    float rate = 0;  // a chance, up to 1

    bool operator==(const Buff&) const = default;
};

// "addPatience-5,addTips-20-30": type, value and perhaps a chance in percent. "0" is none.
std::vector<Buff> parseBuffType(const std::string& text);

struct ClothesPetData {
    int ID = 0;
    std::string name;
    std::string type;
    int portraitID = 0;
    int portraitWinID = 0;
    std::string shopDes;
    std::string buffType;
    std::vector<Buff> buffs;  // what `buffType` says
    bool canSkipAnim = false;
};

// One manager for each kind, "pet" and "cloth". Ids come as numbers or as their text.
class ClothesPetDataMgr : public KeyedDataMgr<ClothesPetDataMgr, std::string, ClothesPetData> {
  public:
    static std::shared_ptr<ClothesPetDataMgr> getPetInstance() { return getInstance("pet"); }
    static std::shared_ptr<ClothesPetDataMgr> getClothInstance() { return getInstance("cloth"); }
    void init();

    int getAvatarIdById(int id) const;  // -1 when unknown
    std::string getDescById(int id) const;
    std::string getNameById(int id) const;
    std::string getNameById(const std::string& id) const;
    bool canSkipAnim(const std::string& id) const;

    std::vector<Buff> getBuffById(const std::string& id) const;
    std::shared_ptr<const Buff> getBuffByIdAndType(const std::string& id, const std::string& type) const;  // or null
    bool hasBuff(const std::string& id, const std::string& type) const;
    int getBuffValue(const std::string& id, const std::string& type) const;  // a whole number, -1 without that bonus
    int getCurBuffValue(const std::string& type) const;                      // of all that the player uses now

  private:
    std::shared_ptr<ClothesPetData> find(const std::string& id) const;
};
