// A plain list of languages. Its opener sets `g_refreshLanguage_isSetting` to allow a change, which the hub carries
// out.
#pragma once

#include <string>

#include "frame/windows/Canvas.h"

struct langeageClass {
    int ID = 0;
    std::string des;
    std::string notes;
};

class SettingLayout_ChooseLanguageWindow_UI : public Layout {
  public:
    static std::shared_ptr<SettingLayout_ChooseLanguageWindow_UI> create() {
        return make<SettingLayout_ChooseLanguageWindow_UI>();
    }
    bool init() override;

  private:
    Layout& createLanguageLayout();
    void createOneLanguageLayout(const Canvas& c, int id, float y);
    void confirm();

    int _selected = 0;
    RefList<langeageClass> _languages;
};
