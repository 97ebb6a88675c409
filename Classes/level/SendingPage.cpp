#include "level/SendingPage.h"

#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/windows/Canvas.h"

namespace {

constexpr int Dots = 3;

std::string dotName(int dot) { return "round" + std::to_string(dot); }

}  // namespace

bool SendingPage::init() {
    if (!BaseLayout::init()) return false;
    _extraAtlases = {"LoadResourceeLayout_Settlement", inLanguage("LoadResourceeLayout_Settlement_Lan")};
    loadAssets();

    const Canvas c(*this);
    c.shade(138).setName("mask");
    c.picture("loading", languagePicture("LoadResourceLayout_resultingTxt_Lan"),
              {.at = {0.873f, 0.486f}, .height = 0.068f});
    for (int dot = 1; dot <= Dots; ++dot) {
        c.picture(dotName(dot), "LoadResourceLayout_round.png",
                  {.at = {1.003f + 0.035f * float(dot - 1), 0.486f}, .height = 0.03f, .hidden = true});
    }
    schedule("dots", 0.5f, [this, shown = 0](float) mutable {
        for (int dot = 1; dot <= Dots; ++dot) child(dotName(dot))->setVisible(dot <= shown);
        shown = (shown + 1) % (Dots + 1);
    });
    setOpacity(0);
    runAction(fadeIn(0.5f));
    return true;
}

void SendingPage::offerWayOut(Click leave) {
    if (child("townBtn")) return;
    const Canvas c = Canvas(*this).with(Fonts::Title);
    c.text("noAnswerLabel", getLanTextByCode("gui_Game_Scene_Label_No_Answer"),
           {.at = {0.889f, 0.39f}, .height = 0.042f, .outline = {2, {103, 69, 54}}});
    Button& town =
        c.button("townBtn", "InGameSettingLayout_UI_purpleBtn222.png",
                 {.at = {0.889f, 0.28f}, .height = 0.1f, .zoom = true, .sound = Sounds::Click, .costly = true},
                 std::move(leave));
    c.title(town, getLanTextByCode("gui_Pause_Window_Btn_Exit"), {.height = 0.052f, .outline = {2, {90, 41, 189}}});
}
