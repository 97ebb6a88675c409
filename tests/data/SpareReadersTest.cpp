// Readers that the game offers and doesn't call itself.
#include "DataTest.h"
#include "data/ActivityButtons.h"
#include "data/LanguageTexts.h"
#include "data/goods/OutfitVoices.h"
#include "data/level/KitchenDisplay.h"
#include "data/level/LevelLayout.h"
#include "data/level/LevelPrices.h"
#include "data/town/TownPeople.h"
#include "profile/SkinClass.h"

namespace {

using SpareReaders = DataTest;

// Reads the file and tells these fields of each record.
template <class T, class... Field>
std::function<std::string()> fieldsOf(const Table<T>& read, Field T::*... fields) {
    // The returned function keeps a reference to the table reader, so that reader must outlive it,
    // while the member pointers are copied. Nothing is read until the function is called, which
    // lets a case be built before its file exists.
    return [&read, fields...] {
        std::ostringstream told;
        // The fold over the comma prints the fields in the order they were passed, whatever the
        // order of the keys in the file. Each value is followed by a space, so an expected text
        // ends with one too.
        for (const std::shared_ptr<T>& record : read("table.json")) ((told << (*record).*fields << ' '), ...);
        return told.str();
    };
}

// The words of keys and row pair up by position, and fields holds the printed values in the order
// given to fieldsOf. The two orders differ in each case, so a reader that filled its fields by
// position would fail.
TEST_F(SpareReaders, FillEachFieldFromItsKey) {
    // Whole-number fields drop the fraction toward zero: totalClass gets 2, -1 and 3 from 2.5,
    // -1.9 and 3.5. Trailing letters are ignored, so "1.5x" gives 1.5 and "120coins" gives 120.
    // readOutTimeDateFromJson fills ID from "enter" and name from "date", hence "3 1.20 ", and the
    // file's own "ID" 8 and "name" no must not show up.
    const struct {
        const char *keys, *row, *fields;
        // Hides the record type, so that readers of different classes fit in one array.
        std::function<std::string()> read;
    } cases[] = {
        {"scale y x index ID", "0.5 2.25 1.5x 3 12", "1 12 3 1.5 2.25 0.5 ",
         fieldsOf(readMachinePosDataJson, &UILayoutItem::marker, &UILayoutItem::ID, &UILayoutItem::index,
                  &UILayoutItem::x, &UILayoutItem::y, &UILayoutItem::scale)},
        {"upgradePrice sellPrice lvl name ID", "90 40 2 tea item5", "item5 tea 2 40 90 ",
         fieldsOf(readItemPriceInfoDataFromJson, &ItemPriceInfo::ID, &ItemPriceInfo::name, &ItemPriceInfo::lvl,
                  &ItemPriceInfo::sellPrice, &ItemPriceInfo::upgradePrice)},
        {"scale y x name ID", "3.5 -1.9 2.5 sum 7", "7 sum 2 -1 3 ",
         fieldsOf(readTotalJson, &totalClass::ID, &totalClass::name, &totalClass::x, &totalClass::y,
                  &totalClass::scale)},
        {"endLoop end beginLoop begin ID", "1 ding 2 hum machine5", "machine5 hum 2 ding 1 ",
         fieldsOf(readMachineVolumeJson, &MachineVolumeClass::ID, &MachineVolumeClass::begin,
                  &MachineVolumeClass::beginLoop, &MachineVolumeClass::end, &MachineVolumeClass::endLoop)},
        {"date ID enter name", "1.20 8 3 no", "3 1.20 ",
         fieldsOf(readOutTimeDateFromJson, &descriptionClass::ID, &descriptionClass::name)},
        {"dialogPos forceTouchTarget effect dialog person parentNode node sceneID ID", "4 1 glow Hi! 2 page btn 98 12",
         "12 98 btn page 2 Hi! glow 1 4 ",
         fieldsOf(readGuildFromJsonToMemo, &GuildClass::ID, &GuildClass::sceneID, &GuildClass::node,
                  &GuildClass::parentNode, &GuildClass::person, &GuildClass::dialog, &GuildClass::effect,
                  &GuildClass::forceTouchTarget, &GuildClass::dialogPos)},
        {"lose notFullStar fullStar2 fullStar1 change ID", "e d c b a 101", "101 a b c d e ",
         fieldsOf(readSkinVoiceInfoJson, &skinVoiceInfo::ID, &skinVoiceInfo::change, &skinVoiceInfo::fullStar1,
                  &skinVoiceInfo::fullStar2, &skinVoiceInfo::notFullStar, &skinVoiceInfo::lose)},
        {"name ID", "gold 4", "4 ", fieldsOf(readAvatarFrameClassInfo, &AvatarFrameClass::ID)},
        {"stars name y x decorate ori ID", "6 park 2.5 1.5 bench 3 9", "9 3 bench 1.5 2.5 park 6 ",
         fieldsOf(readMapDecorateAreaFromJsonToMemo, &MapDecorateArea::ID, &MapDecorateArea::ori,
                  &MapDecorateArea::decorate, &MapDecorateArea::x, &MapDecorateArea::y, &MapDecorateArea::name,
                  &MapDecorateArea::stars)},
        {"price scale name ID", "120coins 0.75 lamp 5", "5 lamp 0.75 120 ",
         fieldsOf(readDecoTileInfoFromJsonToMemo, &DecoTileClass::ID, &DecoTileClass::name, &DecoTileClass::scale,
                  &DecoTileClass::price)},
        {"decoID zorder y x scale ID", "7 -2 2.5 1.5 0.5 3", "3 0.5 1.5 2.5 -2 7 ",
         fieldsOf(readMapPersonDecoInfoFromJsonToMemo, &MapPersonDecoClass::ID, &MapPersonDecoClass::scale,
                  &MapPersonDecoClass::x, &MapPersonDecoClass::y, &MapPersonDecoClass::zorder,
                  &MapPersonDecoClass::decoID)},
        {"isLoop timePoint actionName actionPoint specialPersonID personID lock preAreaID areaID actionID",
         "1 9:30 wave 3,4 8 5 1 2 3 4", "4 3 2 1 5 8 3,4 wave 9:30 1 ",
         fieldsOf(readMapPersonInfoJson, &mapPersonClass::actionID, &mapPersonClass::areaID, &mapPersonClass::preAreaID,
                  &mapPersonClass::lock, &mapPersonClass::personID, &mapPersonClass::specialPersonID,
                  &mapPersonClass::actionPoint, &mapPersonClass::actionName, &mapPersonClass::timePoint,
                  &mapPersonClass::isLoop)},
    };
    for (const auto& [keys, row, fields, read] : cases) {
        // Must come before read(), and under the same name that fieldsOf opens.
        writeTable("table.json", keys, {row});
        // The keys tell which case failed, as all cases share this line.
        EXPECT_EQ(read(), fields) << keys;
    }
}

}  // namespace
