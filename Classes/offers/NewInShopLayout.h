// Greets the arriving player, once a run, with what is new in the shop. Every tap on goods leads there.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

struct GoodsData;

class NewInShopLayout : public BaseLayout {
  public:
    static std::shared_ptr<NewInShopLayout> create() { return make<NewInShopLayout>(); }
    static bool canOpen();
    bool init() override;
    void closeLayout(std::function<void()> unused = {}) override;

  protected:
    void onExit() override;

  private:
    void createContent();

    static inline bool _isOpened = false;
};
