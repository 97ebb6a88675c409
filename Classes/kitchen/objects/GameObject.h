// What the player taps in the kitchen: an object with a state, a place on the counter, and what it takes and offers in
// each state. Materials, foods and machines are made of it; the kitchen's manager owns them all.
#pragma once

#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "frame/windows/Canvas.h"
#include "kitchen/KitchenTables.h"
#include "kitchen/objects/Fsm.h"
#include "kitchen/objects/StateTables.h"

class GameMgr;

// Something beside a machine that changes with the machine's state.
class Attachment {
  public:
    virtual ~Attachment() = default;
    virtual void updateView(const std::string& oldState, const std::string& newState) = 0;
};

class GameObject : public Fsm, public std::enable_shared_from_this<GameObject> {
  public:
    // The screen's height in points, of which all places and sizes in the kitchen are parts.
    static float height();
    static Canvas canvas(Node& parent) { return {parent, height()}; }
    static Canvas::Spec place(const GameData& record, Vec2 anchor = Center);
    static std::string nodeName(const char* kind, const GameData& record);  // "machine5-0"

    void init();  // reads what it does, and goes to "start"
    virtual void setParent(Node& /*kitchen*/, const GameData& /*record*/) {}

    std::string id;    // as the shop's layout has it
    std::string type;  // the kind of object
    int index = 0;
    int lv = 1;
    int productNum = 1;     // how many waiting objects one hand-over serves at most
    float scaleFactor = 0;  // of a figure its scale, of a picture its height in points
    RefList<Attachment> attachments;

    virtual Node* getNode() const;
    Rect getAABB() const;            // in the kitchen
    bool hitTest(Vec2 point) const;  // on the stage
    void clickAnim();
    void showAnim();
    virtual void pause() {}
    virtual void resume() {}

    void setState(const std::string& newState) override;  // shows it, but calls nobody and makes no sound
    virtual void onClick() { onEvent("click"); }
    virtual bool drop() { return false; }  // thrown away by quick taps: whether there was something to throw
    void autoSubmit();

    const std::string& getCurProduct() const { return detail(state).product; }
    const std::vector<std::string>& getNeedProduct() const { return detail(state).need; }
    bool isNeedProduct(const std::string& product) const;  // "0" is nothing, which nobody needs
    std::string getExpectProduct() const;                  // what it offers now or, else, in the next state

    void playEffect(const std::string& sound, bool loop = false);
    void playInvalidSound() { playEffect("se_cookButton_invalidClick_tolvane"); }
    void stopEffect() const;

  protected:
    virtual void bindEvents() {}
    void hideWhileEmpty();  // its picture, in the state "empty"
    virtual void updateView(const std::string& /*oldState*/, const std::string& /*newState*/) {}
    void afterStateChange(const std::string& oldState, const std::string& newState) override;
    // The picture that flies to the customer, or null.
    virtual Sprite* createProductSpr() { return nullptr; }

    const StateDetailData& detail(const std::string& ofState) const;
    // Sends the event to those who wait for the product, as many as `most`; whether anybody does.
    bool handOn(const std::string& product, const std::string& event, const std::string& argument, int most) const;
    // Gives the current product to the customer who wants it most urgently, if anybody does.
    bool serve();
    float restScale() const;  // of its node, when it isn't moving

    std::map<std::string, std::shared_ptr<StateDetailData>> details;  // by state
    std::string currentProduct;                                       // the last one shown or served
    bool flipX = false;
    std::shared_ptr<Sprite> sprite;  // one of the two draws it
    std::shared_ptr<Skeleton> spine;
    int effectId = 0;  // of the sound that it made last
};
