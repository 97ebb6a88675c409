// The picture of a drink or dish, on a plate, in flight or in a customer's bubble: one frame, or pieces on each other.
#pragma once

#include "data/level/KitchenDisplay.h"
#include "data/level/LevelLayout.h"
#include "engine/nodes/Sprite.h"

// How one thing that customers may order is drawn.
struct prepareOrder {
    std::string itemID;
    float scale = 1;                  // in a bubble
    std::string frameName;            // empty when it is made of pieces
    std::vector<std::string> pieces;  // from the lowest
    float extraScale = 1;
};

class ItemPictures {
  public:
    ItemPictures() = default;
    ItemPictures(RefList<RecipeClass> recipes, RefList<GameItemInfo> items, RefList<customerItemScaleClass> scales)
        : _recipes(std::move(recipes)), _items(std::move(items)), _scales(std::move(scales)) {}

    void preparePrefood(std::string_view orderList);  // "201-2,202-1"
    prepareOrder createFinishedOrderSpr(const std::string& itemID) const;
    const prepareOrder* prepared(const std::string& itemID) const;  // null for what the level doesn't sell

    std::shared_ptr<Node> inKitchen(const std::string& itemID) const;  // held where it stands; never null
    std::shared_ptr<Node> inBubble(const std::string& itemID) const;   // at its size; null when it isn't prepared

  private:
    RefList<RecipeClass> _recipes;
    RefList<GameItemInfo> _items;
    RefList<customerItemScaleClass> _scales;
    std::vector<prepareOrder> _prepared;
};

// `plated`: as it is served, where a shop has pictures for that.
std::shared_ptr<Node> createIcecrea(const std::vector<std::string>& pieces, bool plated);
std::shared_ptr<Sprite> createOneSemiItem(const std::string& piece, bool stacked, int index, bool plated);

void adjustSpecialFoodPos(Node& picture, const std::string& frameName);
