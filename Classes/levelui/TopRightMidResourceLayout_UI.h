// The props at the right edge of a level, which work at a tap. One that has run out can be bought there.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "levelui/PurchaseDialogs.h"

class TopRightMidResourceLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<TopRightMidResourceLayout_UI> create(gameScene& level) {
        return make<TopRightMidResourceLayout_UI>(level);
    }
    bool init(gameScene& level);

    void refreshLayout();                 // after the counts have changed
    void propAction2(int prop, Vec2 at);  // it has worked, there; in unit heights
    void propUnused();                    // the server has refused it, or said nothing
    void purchaseAnswered();
    bool isBuying() const { return _dialogs->isOpen(); }
    // A prop was tapped or bought here, and may yet keep a guest from leaving. Not for long.
    bool isHelpDue() const;
    bool isInUse() const { return _inUse; }  // from the tap until it has worked, or the server stays silent
    int priceOf(int prop, int count) const { return _dialogs->priceOf(prop, count).value_or(0); }

    // A guide's own prop, in that place from the top: it only looks like one.
    void createGuideFakeProp(int index);
    void useGuideFakeProp();

  private:
    Layout& createPropLayout(const std::string& name, size_t index, int count);
    void propTouch(int prop);
    void buyTouch(int prop);

    gameScene* _level = nullptr;
    std::optional<PurchaseDialogs> _dialogs;
    Layout* _column = nullptr;
    bool _inUse = false;  // one prop at a time
};
