/*
 * Turns the ways a reward can be written into RewardItemType records with their icons, and gives a
 * record its name and its ownership. A single reward goes from its word through strToGameRes to
 * the overload that takes a kind. A whole gift goes through RewardColumns: the text form is first
 * filled into columns by place, and the columns then become a list in a fixed order. Both ways
 * take the picture from iconOf, so a new kind needs a case there as well as in the names.
 */
#include "data/goods/ClothesPetDataMgr.h"
#include "data/town/GameShopDataMgr.h"
#include "frame/basics/Fields.h"
#include "frame/basics/Texts.h"
#include "frame/player/Ownership.h"
#include "net/models/GoodsModel.h"

namespace {

// Stands in for a name when the kind has none or the good isn't in the table.
constexpr const char* Nameless = "不知道";

// The number is the place between the "&" signs of a reward text. Place 5 isn't read, so the
// numbers must not be closed up.
const Fields<RewardColumns> columnsByPlace{
    {0, &RewardColumns::diamond},       {1, &RewardColumns::gold},   {2, &RewardColumns::stamina},
    {3, &RewardColumns::staminaLast},   {4, &RewardColumns::items},  {6, &RewardColumns::customers},
    {7, &RewardColumns::pets},          {8, &RewardColumns::cloths}, {9, &RewardColumns::avatars},
    {10, &RewardColumns::avatarFrames},
};

std::string portraitIcon(int id) { return "avatar_" + std::to_string(id) + ".png"; }

// An empty result marks a kind that can't be shown, and parseRewardItem relies on it to return an
// empty record.
std::string iconOf(EGameRes kind, int id) {
    const std::string ending = std::to_string(id) + ".png";
    switch (kind) {
        case EGameRes::Gold:
            return "coin.png";
        case EGameRes::Diamond:
            return "diamond.png";
        case EGameRes::Stamina:
        case EGameRes::MaxStamina:
            return "stamina.png";
        case EGameRes::StaminaLast:
            return "staminaUnlimited.png";
        case EGameRes::Tile:
            return "tile" + ending;
        case EGameRes::Item:
            return "item" + ending;
        case EGameRes::Customer:
            return "npcPortrait" + ending;
        case EGameRes::Cloth:
            // Outfits, like pets below, are pictured by the portrait that belongs to them, so
            // their id is exchanged for that portrait's id first.
            return portraitIcon(ClothesPetDataMgr::getClothInstance()->getAvatarIdById(id));
        case EGameRes::Portrait:
            return portraitIcon(id);
        case EGameRes::PortraitWin:
            return "avatarFrame_" + ending;
        case EGameRes::Pet:
            return portraitIcon(ClothesPetDataMgr::getPetInstance()->getAvatarIdById(id));
        default:
            return "";
    }
}

// Id 0 stands for a random good and takes its name from the language texts; other ids are looked
// up in the goods table.
std::string goodsName(int id, const char* randomKey) {
    if (id == 0) return getLanTextByCode(randomKey);
    const auto goods = GoodsModel::getGoodsDataByID(id);
    return goods ? goods->name : Nameless;
}

// An entry that has no id is left out, and so is a prop without its count.
void append(std::vector<RewardItemType>& rewards, EGameRes kind, const std::vector<std::string>& entries) {
    // A list that begins with "0" is the written form of "nothing", so the whole of it is skipped.
    if (entries.empty() || entries.front() == "0") return;
    for (const std::string& entry : entries) {
        const std::vector<std::string> parts = utils::strSplit(entry, "-");
        const auto number = [&](size_t part) { return part < parts.size() ? utils::toInt(parts[part]) : std::nullopt; };
        const std::optional<int> id = number(0);
        // Only props carry a count. "1001-2" gives two of 1001 and a bare "1001" is dropped, while
        // an outfit "7" counts as one.
        const std::optional<int> count = kind == EGameRes::Item ? number(1) : 1;
        if (id && count) rewards.push_back({kind, *id, *count, iconOf(kind, *id)});
    }
}

}  // namespace

// The match is exact, including upper and lower case, which is why "portraitWin" is listed in two
// spellings. "all" is read as an outfit.
EGameRes GoodsModel::strToGameRes(std::string_view word) {
    static const std::map<std::string_view, EGameRes> kinds = {
        {"diamond", EGameRes::Diamond},
        {"item", EGameRes::Item},
        {"tile", EGameRes::Tile},
        {"stamina", EGameRes::Stamina},
        {"staminaLast", EGameRes::StaminaLast},
        {"maxStamina", EGameRes::MaxStamina},
        {"cloth", EGameRes::Cloth},
        {"all", EGameRes::Cloth},
        {"customer", EGameRes::Customer},
        {"portrait", EGameRes::Portrait},
        {"pet", EGameRes::Pet},
        {"portraitWin", EGameRes::PortraitWin},
        {"portraitwin", EGameRes::PortraitWin},
    };
    return lookUp(kinds, word, EGameRes::None);
}

RewardItemType GoodsModel::parseRewardItem(EGameRes kind, std::string_view idText, int num) {
    // Relies on the order of EGameRes: kinds before Tile have no id, and whatever text came with
    // them is ignored. Moving a kind across Tile changes how it is read. For the others an
    // unreadable id becomes 0.
    const int id = kind < EGameRes::Tile ? 0 : utils::toInt(idText).value_or(0);
    const std::string icon = iconOf(kind, id);
    return icon.empty() ? RewardItemType() : RewardItemType{kind, id, num, icon};
}

RewardItemType GoodsModel::parseRewardItem(std::string_view word, std::string_view id, std::string_view num) {
    // A count that can't be read becomes 0 and the record is still made, so a caller who needs a
    // real amount has to look at num.
    return parseRewardItem(strToGameRes(word), id, utils::toInt(num).value_or(0));
}

RewardItemType GoodsModel::parseRewardItem(std::string_view word, std::string_view id) {
    return parseRewardItem(strToGameRes(word), id, 1);
}

std::vector<RewardItemType> GoodsModel::parseRewardItem(const rapidjson::Value& list) {
    std::vector<RewardItemType> rewards;
    if (!list.IsArray()) return rewards;
    for (const rapidjson::Value& entry : list.GetArray()) {
        // Each entry gives one record, an empty one for an unknown kind, so positions in the
        // result match those in the list. A missing "num" shows as -1.
        rewards.push_back(parseRewardItem(strToGameRes(utils::getStringMember(entry, "type")),
                                          utils::getStringMember(entry, "id"), utils::getInt(entry, "num", -1)));
    }
    return rewards;
}

std::vector<RewardItemType> GoodsModel::parseRewardItem(const RewardColumns& columns) {
    std::vector<RewardItemType> rewards;
    // This order is the order of display: gold, diamonds and stamina first, then customers,
    // outfits, portraits, frames, props and pets. It doesn't follow the places in the text.
    for (const auto& [kind, num] : {std::pair{EGameRes::Gold, columns.gold},
                                    {EGameRes::Diamond, columns.diamond},
                                    {EGameRes::Stamina, columns.stamina},
                                    {EGameRes::StaminaLast, columns.staminaLast}}) {
        // These kinds have no id, so 0 is stored. An amount of 0 means that the gift doesn't
        // contain the kind.
        if (num != 0) rewards.push_back({kind, 0, num, iconOf(kind, 0)});
    }
    append(rewards, EGameRes::Customer, columns.customers);
    // Replaces the large picture that append took from iconOf. A customer read by one of the
    // single-reward overloads keeps the large one.
    for (RewardItemType& reward : rewards) {
        // Among other gifts a customer is a small face instead of the large portrait.
        if (reward.type == EGameRes::Customer) reward.icon = "npcAvatar_" + std::to_string(reward.id) + ".png";
    }
    append(rewards, EGameRes::Cloth, columns.cloths);
    append(rewards, EGameRes::Portrait, columns.avatars);
    append(rewards, EGameRes::PortraitWin, columns.avatarFrames);
    append(rewards, EGameRes::Item, columns.items);
    append(rewards, EGameRes::Pet, columns.pets);
    return rewards;
}

// "5&100&0&0&1001-2,1002-1" becomes 100 gold, 5 diamonds, two of prop 1001 and one of prop 1002:
// gold moves to the front, and the two zeros leave no entry.
std::vector<RewardItemType> GoodsModel::parseRewardItem(std::string_view text) {
    RewardColumns columns;
    columnsByPlace.fill(utils::strSplit(text, "&"), columns);
    return parseRewardItem(columns);
}

std::string GoodsModel::getRewardName(const RewardItemType& reward) {
    const std::string id = std::to_string(reward.id);
    switch (reward.type) {
        case EGameRes::Gold:
            return getLanTextByCode("gold");
        case EGameRes::Diamond:
            return getLanTextByCode("diamond");
        case EGameRes::Stamina:
            return getLanTextByCode("stamina");
        case EGameRes::StaminaLast:
            return getLanTextByCode("staminaLast");
        case EGameRes::MaxStamina:
            return getLanTextByCode("maxStamina");
        case EGameRes::Tile:
            // Tiles and props are goods of the shop and share its names. The second argument is
            // the text key for id 0.
            return goodsName(reward.id, "randomTile");
        case EGameRes::Item:
            return goodsName(reward.id, "randomItem");
        case EGameRes::Cloth:
            // The text key is built from the id, so outfit 7 needs a text under "cloth_name_7";
            // portraits and frames work alike.
            return getLanTextByCode("cloth_name_" + id);
        case EGameRes::Portrait:
            return getLanTextByCode("avatar_name_" + id);
        case EGameRes::PortraitWin:
            return getLanTextByCode("avatarFrame_name_" + id);
        case EGameRes::Pet:
            return ClothesPetDataMgr::getPetInstance()->getNameById(reward.id);
        default:
            return Nameless;
    }
}

std::string GoodsModel::getCountedRewardName(const RewardItemType& reward) {
    const std::string name = getRewardName(reward);
    // Only a name that ends in a Latin letter gets the space; Chinese characters, digits and
    // brackets don't. The cast is needed because isalpha is undefined for negative values, which
    // the bytes of UTF-8 text can be as plain char.
    const bool spaced = !name.empty() && std::isalpha(static_cast<unsigned char>(name.back()));
    return name + (spaced ? " x" : "x") + std::to_string(reward.num);
}

bool GoodsModel::checkIsOwned(const RewardItemType& reward) {
    const std::string id = std::to_string(reward.id);
    switch (reward.type) {
        case EGameRes::Tile:
            return GameShopDataMgr::getInstance()->isShopOnTileOwned(reward.id);
        case EGameRes::Customer:
            return isOwnCustomer(id);
        case EGameRes::Cloth:
            return isSkinUnlocked(id);
        case EGameRes::Portrait:
            return isOwnAvatar(reward.id);
        case EGameRes::PortraitWin:
            return isOwnAvatarFrame(reward.id);
        case EGameRes::Pet:
            return isPetUnlocked(id);
        case EGameRes::ProfileTheme:
            return isOwnProfileTheme(id);
        // Currencies, stamina and props can be had again and again, so they never count as owned.
        default:
            return false;
    }
}
