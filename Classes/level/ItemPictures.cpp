#include "level/ItemPictures.h"

#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "kitchen/GameMgr.h"
#include "kitchen/classic/MachineState.h"
#include "level/gameScene.h"
#include "level/rules/PlayerKitchen.h"

namespace {

using Pieces = std::vector<std::string>;

constexpr int LayeredShop = 12, BoxedShop = 103;
constexpr int OnTop = 9999999;
constexpr float Side = 0.1f;  // of what is made of pieces

// --- Pieces ---------------------------------------------------------------------------------------------------------

struct Spot {
    std::string picture;  // empty: not drawn
    float height = 0;
    Vec2 at;
};

Spot spotInBox(const Pieces& pieces, size_t place, bool plated) {
    const std::string& piece = pieces[place];
    const std::string stem = (plated ? "dishSemiItem" : "semiItem") + piece;
    const auto whole = [&](bool first) {
        return Spot{stem + (first ? "-1.png" : "-2.png"), plated ? 0.25f : 0.252f, {0.05f, 0.05f}};
    };
    if (piece == "441") return whole(plated ? pieces.size() < 8 : pieces.size() < 6 || pieces.back() == "440");
    if (piece == "433") return whole(place > 3);
    if (piece == "440" && !plated) return whole(pieces.size() < 8);
    if (isOneOf(piece, "434", "435", "436", "437")) {
        if (plated) return {stem + ".png", 0.094f, place < 6 ? Vec2{-0.005f, 0.026f} : Vec2{-0.008f, 0.119f}};
        return {stem + ".png", 0.076f, place < 6 ? Vec2{0.005f, 0.028f} : Vec2{0.008f, 0.11f}};
    }
    if (isOneOf(piece, "438", "439")) {
        if (plated) return {stem + ".png", 0.079f, place < 7 ? Vec2{0.107f, 0.026f} : Vec2{0.106f, 0.112f}};
        return {stem + ".png", 0.073f, {0.094f, place < 7 ? 0.027f : 0.108f}};
    }
    return {};
}

void packBox(const Canvas& c, const Pieces& pieces, bool plated) {
    for (size_t place = 0; place < pieces.size(); ++place) {
        const Spot spot = spotInBox(pieces, place, plated);
        if (spot.picture.empty()) continue;
        c.picture("semiItem" + pieces[place] + std::to_string(place), spot.picture,
                  {.at = spot.at, .height = spot.height, .z = int(place)});
    }
}

void stackLayers(const Canvas& c, const Pieces& pieces, bool plated) {
    float stacked = 0;
    for (size_t place = 0; place < pieces.size(); ++place) {
        const std::string& piece = pieces[place];
        if (piece == "262" || (plated && isOneOf(piece, "260", "261"))) continue;
        log::debug("create icecream %s", piece);
        const bool isTopping = piece == "260";
        Canvas::Spec spec{.z = OnTop};
        if (plated) {
            spec.at = {0.05f, pieces.size() == 6 ? 0.1f * stacked - 0.01f : 0.08f * stacked - 0.16f};
            spec.height = 0.075f;
        } else {
            spec.at = {0.05f, (isTopping ? 0.03f : 0.02f) + 0.0065f * stacked};
            spec.width = place >= 4 ? 0.0535f : 0.05f;
        }
        c.put("", createOneSemiItem(piece, true, int(place), plated), spec);
        if (!isTopping) ++stacked;
    }
}

void stackScoops(const Canvas& c, const Pieces& pieces, bool plated) {
    constexpr float HeightPerPixel = 1.7f / 2000;
    float stacked = 0;
    for (size_t place = 0; place < pieces.size(); ++place) {
        const std::string& piece = pieces[place];
        if (piece == "142") continue;
        log::debug("create icecream %s", piece);
        const std::shared_ptr<Sprite> picture = createOneSemiItem(piece, false, int(place), plated);
        const float height = picture->frame()->original.height * HeightPerPixel;
        if (isOneOf(piece, "152", "154")) {
            const Vec2 beside{piece == "152" ? 0.12f : -0.03f, 0.05f + 0.05f * (stacked - 0.5f)};
            c.put("", picture, {.at = beside, .height = height, .z = 1});
        } else {
            c.put("", picture, {.at = {0.05f, 0.05f + 0.05f * stacked++}, .height = height, .z = OnTop});
        }
    }
}

// --- Pictures that follow an upgrade --------------------------------------------------------------------------------

std::string levelsInName(const GameItemInfo& item) {
    enum Follows { Material = 1, Materials = 2, Machine = 3 };
    if (item.lookLvlUp == Material) return std::to_string(ownedMaterialLevel("material" + item.targetID).value_or(1));
    std::string levels;
    if (item.lookLvlUp == Materials) {
        for (const std::string& id : utils::strSplit(item.targetID, ",")) {
            if (const auto level = ownedMaterialLevel("material" + id)) levels += std::to_string(*level);
        }
    } else if (item.lookLvlUp == Machine) {
        for (const std::string& entry : utils::strSplit(g_currentStage_MachineStr, ",")) {
            const std::vector<std::string> fields = utils::strSplit(entry, "-");
            if (fields.size() >= 3 && fields[0] == item.targetID) levels = fields[2];
        }
    }
    return levels.empty() ? "1" : levels;
}

std::shared_ptr<Node> draw(const prepareOrder& order, bool plated) {
    return order.frameName.empty() ? createIcecrea(order.pieces, plated) : Sprite::create(order.frameName);
}

}  // namespace

std::shared_ptr<Sprite> createOneSemiItem(const std::string& piece, bool stacked, int index, bool plated) {
    std::string name = "semiItem" + piece;
    log::debug("semi %s", name + ".png");
    if (plated) {
        name = "dishSemiItem" + piece;
    } else if (stacked && piece != "261") {
        name += "-" + std::to_string(index - 2);
    } else if (isOneOf(piece, "143", "152", "154")) {
        name += "-1";
    }
    return Sprite::create(name + ".png");
}

std::shared_ptr<Node> createIcecrea(const Pieces& pieces, bool plated) {
    if (gameScene::useNewSystem()) return GameMgr::getInstance()->createFoodSpr(pieces);
    const std::shared_ptr<Layout> item = Layout::create(Size{Side, Side} * unitHeight());
    item->setAnchor(Center);
    const auto arrange = g_game_stage == BoxedShop ? packBox : g_game_stage == LayeredShop ? stackLayers : stackScoops;
    arrange(Canvas(*item), pieces, plated);
    return item;
}

void adjustSpecialFoodPos(Node& picture, const std::string& frameName) {
    if (frameName == "item1006-1.png") picture.setY(picture.position().y + 0.02f * visibleSize().height);
}

void ItemPictures::preparePrefood(std::string_view orderList) {
    for (const std::string& entry : utils::strSplit(orderList, ",")) {
        const std::string id = entry.substr(0, entry.find('-'));
        if (!id.empty()) _prepared.push_back(createFinishedOrderSpr(id));
    }
    log::debug("total orders in this game %d", _prepared.size());
}

prepareOrder ItemPictures::createFinishedOrderSpr(const std::string& itemID) const {
    const int id = table::toInt(itemID);
    const RefList<GameItemInfo> settings = findAll(_items, &GameItemInfo::ID, id);
    const GameItemInfo item = settings.empty() ? GameItemInfo{} : *settings.back();
    const auto scaleOf = [this](const std::string& name) {
        return lookUp(_scales, &customerItemScaleClass::name, name, &customerItemScaleClass::scale, 1);
    };
    std::string name = "item" + itemID + ".png";
    if (!frames::has(name)) log::debug("res error %s", name);

    prepareOrder order{.itemID = itemID, .extraScale = item.extraScale};
    float longer = 0;
    if (const auto recipe = findBy(_recipes, &RecipeClass::ID, id); recipe && recipe->isFixDish == 1) {
        order.pieces = utils::strSplit(recipe->material, ",");
        longer = 0.04f * scaleOf(name);
    } else {
        if (item.lookLvlUp != 0) name = "item" + itemID + "-" + levelsInName(item) + ".png";
        order.frameName = getSafeSpriteFrameName(name);
        longer = 0.07f * (item.lookLvlUp != 0 ? scaleOf(name) : 1);
    }
    const Size size = draw(order, g_game_stage == LayeredShop)->contentSize();
    order.scale = longer * unitHeight() / std::max(size.width, size.height);
    return order;
}

const prepareOrder* ItemPictures::prepared(const std::string& itemID) const {
    const auto found = std::ranges::find(_prepared, itemID, &prepareOrder::itemID);
    return found == _prepared.end() ? nullptr : &*found;
}

std::shared_ptr<Node> ItemPictures::inKitchen(const std::string& itemID) const {
    const int id = table::toInt(itemID);
    std::shared_ptr<Node> picture;
    if (const prepareOrder* const order = prepared(itemID)) {
        picture = draw(*order, false);
    } else if (const auto recipe = findBy(_recipes, &RecipeClass::ID, id); recipe && recipe->isFixDish == 1) {
        picture = createIcecrea(utils::strSplit(recipe->material, ","), false);
    } else {
        picture = Sprite::create(getSafeSpriteFrameName("item" + itemID + ".png"));
    }
    if (const auto item = findBy(_items, &GameItemInfo::ID, id)) picture->setAnchor(item->apx, item->apy);
    return picture;
}

std::shared_ptr<Node> ItemPictures::inBubble(const std::string& itemID) const {
    const prepareOrder* const order = prepared(itemID);
    if (!order) return nullptr;
    const std::shared_ptr<Node> picture = draw(*order, g_game_stage == LayeredShop || g_game_stage == BoxedShop);
    const bool boxed = order->frameName.empty() && g_game_stage == BoxedShop;
    picture->setScale(order->scale * (boxed ? 1.2f : order->extraScale));
    return picture;
}
