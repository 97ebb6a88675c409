/*
 * Reads the shop's tables and answers questions about them: which row has an id, which goods fill
 * a tab, which single offer goes in a given place, and what a gift pack holds. readTables() fills
 * the lists and the other methods merely search them, so a look-up made earlier finds nothing.
 * Several picks start from getShopInfoByClass(), which drops invisible goods, and then apply the
 * sale-time and ownership rules of Goods.h. Outfits and pets have a second record, found under the
 * same number in a table of their own.
 */
#include "shop/goods/ShopCatalogue.h"

#include <set>

#include "data/Records.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"

using namespace shop;

const Table<PackageContentClass> readPackageContentClassInfo{
    {"ID", &PackageContentClass::ID},
    {"Name", &PackageContentClass::Name},
};

const Table<ShopSubClassInfo> readShopSubClassInfoInfo{
    {"ID", &ShopSubClassInfo::ID},
    {"Name", &ShopSubClassInfo::Name},
    {"Cate", &ShopSubClassInfo::Cate},
    {"Pngindex", &ShopSubClassInfo::Pngindex},
};

namespace {

// The ids are compared as numbers here, while getSkinInfoById() and getPetInfoById() compare them
// as text. An id without a record gives an empty description.
std::string descriptionIn(const RefList<SkinClass>& records, int id) {
    const auto found = std::ranges::find(records, id, [](const auto& record) { return table::toInt(record->ID); });
    return found == records.end() ? "" : (*found)->shopDes;
}

}  // namespace

// Goods are shared pointers, so those handed out earlier stay valid when the lists are replaced by
// another call.
void ShopCatalogue::readTables() {
    _allShopInfos = readAllShopInfoClassInfo(languageFile("ShopInfo"));
    _subClassInfos = readShopSubClassInfoInfo(languageFile("ShopSubCalss"));  // the file is spelled so
    _packageContents = readPackageContentClassInfo("PackageContent.json");
    _clothesInfos = readSkinClassInfo(languageFile("clothesID"));
    _petInfos = readSkinClassInfo(languageFile("petsShopID"));
}

// --- Look-ups -----------------------------------------------------------------------------------------------------

Goods ShopCatalogue::getShopInfoById(int id) const { return findBy(_allShopInfos, &AllShopInfoClass::ID, id); }

Goods ShopCatalogue::getShopInfoByIdentifier(const std::string& identifier) const {
    // A row without an identifier keeps the empty default, so an empty search would match the
    // first such row.
    return identifier.empty() ? nullptr : findBy(_allShopInfos, &AllShopInfoClass::identifier, identifier);
}

std::shared_ptr<SkinClass> ShopCatalogue::getSkinInfoById(int id) const {
    return findBy(_clothesInfos, &SkinClass::ID, std::to_string(id));
}

std::shared_ptr<SkinClass> ShopCatalogue::getPetInfoById(int id) const {
    return findBy(_petInfos, &SkinClass::ID, std::to_string(id));
}

std::shared_ptr<ShopSubClassInfo> ShopCatalogue::getSubClass(int id) const {
    return findBy(_subClassInfos, &ShopSubClassInfo::ID, id);
}

GoodsList ShopCatalogue::getShopInfoByClass(int cate, int semicate) const {
    // SubClass::Any is -1, and so is SubClass::Recommended: either one lets the whole tab through.
    return filterShopInfo(_allShopInfos, [=](const Goods& goods) {
        return goods->visible && goods->cate == cate && (semicate == SubClass::Any || goods->semicate == semicate);
    });
}

GoodsList ShopCatalogue::getCurrentGoods(int cate) const { return filterOutOfDateGoods(getShopInfoByClass(cate)); }

std::vector<int> ShopCatalogue::getSubClasses(int cate) const {
    // The set sorts the ids and drops repeats: semicates 22, 0, 21, 22 give 21, 22. A semicate of
    // 0 means that the goods belong to no button.
    std::set<int> ids;
    for (const Goods& goods : _allShopInfos) {
        if (goods->cate == cate && goods->semicate != 0) ids.insert(goods->semicate);
    }
    return {ids.begin(), ids.end()};
}

std::string ShopCatalogue::getSubClassBadge(int cate, int id) const {
    const auto holds = [&](auto isSuch) {
        return std::ranges::any_of(_allShopInfos, [&](const Goods& goods) {
            return goods->cate == cate && goods->semicate == id && isSuch(goods);
        });
    };
    // The time limit goes before newness, so a button with both kinds of goods shows the limited
    // badge. AllPacks gets that badge without a look at its goods.
    if (id == SubClass::AllPacks ||
        holds([](const Goods& goods) { return isTimeLimitGoods(goods) && !isGoodsOutOfDate(goods); }))
        return getLanTextByCode("gui_tag_limit");
    return holds([](const Goods& goods) { return goods->tag == Tag::New; }) ? getLanTextByCode("gui_tag_new") : "";
}

// --- What is put forward ------------------------------------------------------------------------------------------

GoodsList ShopCatalogue::getRecommondGoodsByType(int special) const {
    return findAll(_allShopInfos, &AllShopInfoClass::special, special);
}

Goods ShopCatalogue::getHomeRmdShop() const {
    for (const Goods& goods : getRecommondGoodsByType(Special::LastForNow)) {
        // isInSaleTime() goes by the dates whatever the tag, so an offer counts here without being
        // tagged as limited.
        if (!checkIsOwned(goods) && isInSaleTime(goods)) return goods;
    }
    GoodsList lasting = getRecommondGoodsByType(Special::LastFallback);
    // Without this, lasting.back() below would be called on an empty list.
    if (lasting.empty()) return nullptr;
    // Coins come first, then the other currencies by number, and within one currency the larger
    // ID. Goods 5 and 9 for coins and 7 for diamonds end up as 9, 5, 7.
    std::ranges::stable_sort(lasting, {}, [](const Goods& goods) {
        return std::tuple(goods->CurrencyType != Currency::Coins, goods->CurrencyType, -goods->ID);
    });
    // The first one the player lacks is shown. When all are owned the card still needs something,
    // and takes the last: 7 in the example above.
    const auto lacked = std::ranges::find_if_not(lasting, checkIsOwned);
    return lacked == lasting.end() ? lasting.back() : *lacked;
}

Goods ShopCatalogue::getRecommondComboPack() const {
    GoodsList packs = getShopInfoByClass(Cate::ComboPack);
    // One visible time-limited pack is enough to leave the lasting ones out. If the limited packs
    // are all out of date or partly owned, the list becomes empty and the result is null.
    if (const GoodsList limited = filterShopInfo(packs, isTimeLimitGoods); !limited.empty())
        packs = filterShopInfo(filterOutOfDateGoods(limited), std::not_fn(hasOwnOneOfCombopack));
    return packs.empty() ? nullptr : packs.back();
}

Goods ShopCatalogue::getOneFreeTicketGoods() const {
    for (const Goods& ticket : getShopInfoByClass(Cate::Ticket)) {
        // The purchased tickets are kept as a list of ids in text, hence the conversion.
        if (!utils::listHas(g_luckyWheel_purchasedTicket, std::to_string(ticket->ID))) return ticket;
    }
    return nullptr;
}

// --- Outfits, pets and gift packs ---------------------------------------------------------------------------------

std::string ShopCatalogue::getSkinDesc(const Goods& goods) const { return descriptionIn(_clothesInfos, goods->ID); }
std::string ShopCatalogue::getPetDesc(const Goods& goods) const { return descriptionIn(_petInfos, goods->ID); }
std::string ShopCatalogue::getGoodsAvatar(const Goods& goods) const { return skinText(goods, &SkinClass::portraitID); }

std::string ShopCatalogue::getGoodsAvatarFrame(const Goods& goods) const {
    return skinText(goods, &SkinClass::portraitWinID);
}

std::string ShopCatalogue::skinText(const Goods& goods, std::string SkinClass::*text) const {
    // The category decides which table is searched, because an outfit and a pet may have the same
    // number.
    const auto record = goods->cate == Cate::Skin  ? getSkinInfoById(goods->ID)
                        : goods->cate == Cate::Pet ? getPetInfoById(goods->ID)
                                                   : nullptr;
    return record ? (*record).*text : "";
}

std::vector<ShopLayout_PackageContentInfo> ShopCatalogue::getPackageContentById(int id) const {
    std::vector<ShopLayout_PackageContentInfo> lines;
    const std::string entries = lookUp(_packageContents, &PackageContentClass::ID, id, &PackageContentClass::Name, "");
    // An entry that can't be read is left out, and the rest of the pack is still shown.
    for (const std::string& entry : utils::strSplit(entries, ",")) {
        if (auto line = readContent(entry)) lines.push_back(std::move(*line));
    }
    return lines;
}

// Splits one entry at its dashes. "diamond-500" gives 500 with diamond.png, "item150001-3" gives 3
// with item150001.png, and "pet-3-1" gives 1 with the portrait of pet 3. An empty result means
// that the entry is broken.
std::optional<ShopLayout_PackageContentInfo> ShopCatalogue::readContent(const std::string& entry) const {
    using Line = ShopLayout_PackageContentInfo;
    const std::vector<std::string> parts = utils::strSplit(entry, "-");
    if (parts.size() < 2) return {};
    const std::string& kind = parts[0];
    // Returned before the number is read, so what follows the dash doesn't matter; the count is -1
    // in any case.
    if (kind == "stamina") return Line{kind, "stamina.png", -1};

    const std::optional<int> number = utils::toInt(parts[1]);
    if (!number) return {};
    if (kind == "diamond") return Line{kind, "diamond.png", *number};
    if (kind == "staminaLast") return Line{kind, "staminaUnlimited.png", *number};
    // The number says which theme it is, not how many, so the count is fixed at 1.
    if (kind == "profileTheme") return Line{kind, frameOf("profileTheme_", *number), 1};
    if (kind != "pet" && kind != "clothes" && kind != "avatarFrame") return Line{"item", kind + ".png", *number};

    // These name which one, and then how many.
    const std::optional<int> count = parts.size() > 2 ? utils::toInt(parts[2]) : std::nullopt;
    if (!count) return {};
    if (kind != "pet") return Line{kind, frameOf(kind == "clothes" ? "avatar_" : "avatarFrame_", *number), *count};
    const std::shared_ptr<SkinClass> pet = getPetInfoById(*number);
    // A pet's picture is named after its portraitID, not its own id, so a pet without a record has
    // no icon to show.
    if (!pet) return {};
    return Line{kind, "avatar_" + pet->portraitID + ".png", *count};
}
