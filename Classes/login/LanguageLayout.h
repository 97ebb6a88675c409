// Lets the player choose the game's language, and fetches one that isn't on the device yet.
#pragma once

#include "frame/services/AssetsMgr.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

class LanguageLayout : public BaseLayout {
  public:
    static std::shared_ptr<LanguageLayout> create() { return make<LanguageLayout>(); }
    bool init() override;

    static void open();  // from the settings: the town is built anew in the chosen language
    // Asks at the first start of an overseas build. The continuation follows the answer, or runs at once.
    static void firstOpenCheck(std::function<void()> continuation);
    static void reloadI18nFiles();

    using BaseLayout::closeLayout;
    void closeLayout(std::function<void()> unused, bool changed);

  protected:
    void onExit() override;

  private:
    static LanguageLayout& popup(bool fromSettings);
    void createContent();
    void createItemLayout(const Canvas& c, int code);
    void updateItems();
    void confirm();
    void popupDownloadWindow(int code);
    void startDownLoad(Node& window, AssetsMap files, int code);

    bool _fromSettings = false;
    int _selected = 0;
    std::function<void()> _afterClose;
};
