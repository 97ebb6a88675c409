/*
 * Reads what materials, machines, dishes and items cost and bring, and picks single values out of
 * the price lists. The lists stay comma-separated texts in the records; valueAtLevel splits one on
 * each call and returns the piece for a level, still as text.
 */
#include "data/level/LevelPrices.h"

#include "frame/basics/Strings.h"

const Table<MaterialPriceInfo> readMaterialInfoFromJsonToMemo{
    ReadLog::checked,
    {
        {"ID", &MaterialPriceInfo::ID},
        {"stage", &MaterialPriceInfo::stage},
        {"materialID", &MaterialPriceInfo::materialID},
        {"name", &MaterialPriceInfo::name},
        {"prices", &MaterialPriceInfo::prices},
        {"upgradePrice", &MaterialPriceInfo::upgradePrice},
    },
};

const Table<MachineDishUpgradeInfo> readMachineDishUpgradeInfoFromJsonToMemo{
    ReadLog::numbered,
    {
        {"type", &MachineDishUpgradeInfo::type},
        {"stage", &MachineDishUpgradeInfo::stage},
        {"ID", &MachineDishUpgradeInfo::ID},
        {"name", &MachineDishUpgradeInfo::name},
        {"prices", &MachineDishUpgradeInfo::prices},
        {"upgradeInfo", &MachineDishUpgradeInfo::upgradeInfo},
        {"other", &MachineDishUpgradeInfo::other},
    },
};

const Table<ItemPriceInfo> readItemPriceInfoDataFromJson{
    ReadLog::checked,
    {
        {"ID", &ItemPriceInfo::ID},
        {"name", &ItemPriceInfo::name},
        {"lvl", &ItemPriceInfo::lvl},
        {"sellPrice", &ItemPriceInfo::sellPrice},
        {"upgradePrice", &ItemPriceInfo::upgradePrice},
    },
};

const Table<totalClass> readTotalJson{
    ReadLog::silent,
    {
        {"ID", &totalClass::ID},
        {"name", &totalClass::name},
        {"x", &totalClass::x},
        {"y", &totalClass::y},
        {"scale", &totalClass::scale},
    },
    [](totalClass& total) {
        // Going over pointers changes the record itself and not copies. trunc cuts towards zero:
        // 12.9 becomes 12, -3.7 becomes -3, and a scale of 0.8 becomes 0.
        for (float* number : {&total.x, &total.y, &total.scale}) *number = std::trunc(*number);
        return true;
    },
};

std::string valueAtLevel(const std::string& list, int level) {
    const std::vector<std::string> values = utils::strSplit(list, ",");
    // Levels count from 1 and the vector from 0: in "10,25,40" level 2 gives "25", while levels 0
    // and 4 give "". The test for level >= 1 is needed because 0 would pass the size test and then
    // index before the first value.
    return level >= 1 && size_t(level) <= values.size() ? values[size_t(level) - 1] : "";
}
