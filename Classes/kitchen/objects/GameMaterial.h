// A jar, a carton, a basket: a tap puts some of it into whatever can take it now.
#pragma once

#include "engine/widgets/Button.h"
#include "kitchen/objects/GameObject.h"

class GameMaterial : public GameObject {
  public:
    void setParent(Node& kitchen, const GameData& record) override;
    Node* getNode() const override { return btn.get(); }
    void onClick() override;

  private:
    std::shared_ptr<Button> btn;
};

// A picture beside a machine, one for each of the machine's states. There is none while the machine is empty.
class SpriteAttachment : public Attachment {
  public:
    // Its look follows the material's level if there is one, else the machine's.
    SpriteAttachment(Node& kitchen, const GameData& record, const GameObject& machine, const GameObject* material);
    void updateView(const std::string& oldState, const std::string& newState) override;

  private:
    std::string picture(const std::string& state) const;

    std::string id;
    int lv;
    std::shared_ptr<Sprite> node;
};
