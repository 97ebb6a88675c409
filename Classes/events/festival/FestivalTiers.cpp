/*
 * Turns two sources of rewards, a table file and texts from the server, into the same list of
 * tiers, so that the window needn't know which it has. getTarget and fill measure a count against
 * that list, rows prepares the lines of a tier's bubble, and claimedTiers reads the flags. Tiers
 * are found by their ID, not by their place in the list.
 */
#include "events/festival/FestivalTiers.h"

#include "data/Table.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "events/EventWindow.h"
#include "frame/basics/Fields.h"
#include "frame/basics/Texts.h"

using Tier = IceCreamDay_class;

const Table<IceCreamDay_common> readIceCreamDayCommonInfo{{"beginDate", &IceCreamDay_common::beginDate},
                                                          {"endDate", &IceCreamDay_common::endDate},
                                                          {"stageNeed1", &IceCreamDay_common::stageNeed1},
                                                          {"stageNeed2", &IceCreamDay_common::stageNeed2},
                                                          {"stageNeed3", &IceCreamDay_common::stageNeed3}};

// Items come first, then coins, diamonds, stamina, minutes, outfit and frame, and what is 0 gets
// no row. An item of "12-3" with 100 coins gives item12.png with *3, then coin.png with *100.
std::vector<RewardRow> Tier::rows() const {
    std::vector<RewardRow> rows;
    for (const std::string& entry : SplitString(item == "0" ? "" : item, ",")) {
        const std::vector<std::string> parts = SplitString(entry, "-");
        rows.push_back(parts.size() == 2 ? RewardRow{"item" + parts[0] + ".png", "*" + parts[1]} : RewardRow{"", "*"});
    }
    for (const auto& [icon, count] :
         {std::pair{"coin.png", gold}, {"diamond.png", diamond}, {"stamina.png", stamina}}) {
        if (count != 0) rows.push_back({icon, numbered("*", count)});
    }
    if (staminaLast != 0)
        rows.push_back(
            {"staminaUnlimited.png", numbered("*", staminaLast) + getLanTextByCode("gui_Main_Interface_Label_Minute")});
    if (cloth != "0")
        rows.push_back(
            {numberedPicture("avatar_", ClothesPetDataMgr::getClothInstance()->getAvatarIdById(table::toInt(cloth))),
             "*1"});
    if (avatarFrame != "0") rows.push_back({"avatarFrame_" + avatarFrame + ".png", "*1"});
    return rows;
}

FestivalTiers FestivalTiers::readIceCreamDay_classInfo(const std::string& fileName) {
    // No outfit or frame is read here, so both stay "0" and rows leaves them out.
    static const Table<Tier> read{{"ID", &Tier::ID},           {"target", &Tier::target},
                                  {"gold", &Tier::gold},       {"diamond", &Tier::diamond},
                                  {"stamina", &Tier::stamina}, {"staminaLast", &Tier::staminaLast},
                                  {"item", &Tier::item}};
    return {read(fileName)};
}

FestivalTiers FestivalTiers::parseRewardInfo(const std::vector<std::string>& texts) {
    // The numbers are places between the dots: "20.5.100" asks for 20 and gives 5 diamonds and 100
    // coins.
    static const Fields<Tier> parts{{0, &Tier::target},  {1, &Tier::diamond},     {2, &Tier::gold},
                                    {3, &Tier::stamina}, {4, &Tier::staminaLast}, {5, &Tier::item},
                                    {6, &Tier::cloth},   {9, &Tier::avatarFrame}};
    FestivalTiers tiers;
    for (const std::string& text : texts) {
        // The ID comes from the order of the texts, so the first has to be the lowest tier.
        Tier tier{.ID = int(tiers.all.size()) + 1};
        parts.fill(SplitString(text, "."), tier);
        tiers.all.push_back(std::make_shared<Tier>(std::move(tier)));
    }
    return tiers;
}

int FestivalTiers::getTarget(int tier) const { return lookUp(all, &Tier::ID, tier, &Tier::target, 0); }

// With targets of 10, 20 and 40, a count of 25 has passed two: (2 + 5 / 20) / 3 = 0.75. The test
// of high > low avoids a division by zero for equal targets, and max keeps a count of -1 from
// going below an empty bar.
float FestivalTiers::fill(int count) const {
    if (count >= getTarget(3)) return 1;
    const int reached = count >= getTarget(2) ? 2 : count >= getTarget(1) ? 1 : 0;
    const float low = reached == 0 ? 0 : float(getTarget(reached)), high = float(getTarget(reached + 1));
    return high > low ? std::max((float(reached) + (float(count) - low) / (high - low)) / 3, 0.f) : 0;
}

// Flags with a gap, such as "010", count as 0.
int claimedTiers(const std::string& flags) { return flags == "111" ? 3 : flags == "110" ? 2 : flags == "100" ? 1 : 0; }
