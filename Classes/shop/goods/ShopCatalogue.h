// The shop's own copy of its tables, in the player's language, and what it picks from them for each place.
#pragma once

#include <optional>

#include "profile/SkinClass.h"
#include "shop/goods/Goods.h"

struct PackageContentClass {
    int ID = 0;
    std::string Name;  // "diamond-500,item150001-3,pet-3-1"
};

// A button of a tab's column.
struct ShopSubClassInfo {
    int ID = 0;
    std::string Name;
    int Cate = 0;
    int Pngindex = 0;
};

extern const Table<PackageContentClass> readPackageContentClassInfo;
extern const Table<ShopSubClassInfo> readShopSubClassInfoInfo;

// One thing in a gift pack.
struct ShopLayout_PackageContentInfo {
    std::string kind;
    std::string icon;
    int count = 0;
    bool operator==(const ShopLayout_PackageContentInfo&) const = default;
};

namespace shop::SubClass {
enum : int { RecommendedPack = -2, Recommended = -1, Any = -1, AllPacks = 21 };
}

class ShopCatalogue {
  public:
    using Goods = shop::Goods;
    using GoodsList = shop::GoodsList;

    void readTables();

    // Null when there is none.
    Goods getShopInfoById(int id) const;
    Goods getShopInfoByIdentifier(const std::string& identifier) const;
    std::shared_ptr<SkinClass> getSkinInfoById(int id) const;
    std::shared_ptr<SkinClass> getPetInfoById(int id) const;
    std::shared_ptr<ShopSubClassInfo> getSubClass(int id) const;

    GoodsList getShopInfoByClass(int cate, int semicate = shop::SubClass::Any) const;  // visible ones
    GoodsList getCurrentGoods(int cate) const;                                         // visible, and on sale now
    std::vector<int> getSubClasses(int cate) const;
    std::string getSubClassBadge(int cate, int id) const;

    // What is put forward; null where nothing is.
    GoodsList getRecommondGoodsByType(int special) const;  // visible or not
    Goods getHomeRmdShop() const;                          // the first tab's last small card
    Goods getRecommondComboPack() const;
    Goods getOneFreeTicketGoods() const;  // a ticket that the player hasn't bought yet

    // Of outfits and pets; "" for other goods.
    std::string getSkinDesc(const Goods& goods) const;
    std::string getPetDesc(const Goods& goods) const;
    std::string getGoodsAvatar(const Goods& goods) const;
    std::string getGoodsAvatarFrame(const Goods& goods) const;

    std::vector<ShopLayout_PackageContentInfo> getPackageContentById(int id) const;  // without its broken entries

    GoodsList _allShopInfos;  // in the file's order
    RefList<ShopSubClassInfo> _subClassInfos;
    RefList<PackageContentClass> _packageContents;
    RefList<SkinClass> _clothesInfos;
    RefList<SkinClass> _petInfos;

  private:
    std::string skinText(const Goods& goods, std::string SkinClass::*text) const;
    std::optional<ShopLayout_PackageContentInfo> readContent(const std::string& entry) const;
};
