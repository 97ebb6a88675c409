// Cups, plates and trays: they take what machines made, and a tap serves what stands on them.
#pragma once

#include "kitchen/objects/GameObject.h"

class BaseFood : public GameObject {
  public:
    void setParent(Node& kitchen, const GameData& record) override;
    void onClick() override;
    bool drop() override;

    bool lvlUp = false;  // its pictures follow its level

  protected:
    void bindEvents() override { hideWhileEmpty(); }
    void updateView(const std::string& oldState, const std::string& newState) override;
    Sprite* createProductSpr() override;

    std::string getOnePngId(bool withLevel) const;        // of the first state, by name, that has a product
    void setSp(Sprite& picture, const GameData& record);  // hides it until something lies there
};

class CommonFood : public BaseFood {};
class MultipleFood : public BaseFood {};
class SimpleFood : public BaseFood {};
