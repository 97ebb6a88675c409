// The developers' panel: fetches resources from a development server, hides the hub's interface, outlines a kitchen.
#pragma once

#include <string>

#include "frame/windows/Canvas.h"

class GMLayout : public Layout {
  public:
    static std::shared_ptr<GMLayout> create() { return make<GMLayout>(); }
    bool init() override;
    void log(const std::string& text);

    static void onClickVideoBtn();
    static void onClickCloseGmBtn();
    static void onClickShowGameObjectAABB();

  private:
    void createContent();
    void createConsoleLayout(const Canvas& c);
    void onClickDownloadResBtn();

    std::string _logText;
    ScrollView* _consoleList = nullptr;
    Label* _consoleLabel = nullptr;
};
