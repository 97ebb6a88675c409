/*
 * Shows the languages of a table as rows and lets the player pick one. A tap changes just
 * `_selected` and builds the panel anew, so the marks follow from that one value. The choice
 * reaches the global language code when it is confirmed. The window then either raises a flag for
 * others to act on, or closes itself if there is nothing to change.
 */
#include "settings/SettingLayout_ChooseLanguageWindow_UI.h"

#include "data/Table.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/shieldLayer.h"
#include "settings/Movements.h"

namespace {

constexpr int OwnFontLanguage = 5;
constexpr Color Cream{253, 244, 221};

const Table<langeageClass> readlanguageClassJsonFile{
    ReadLog::named, {{"ID", &langeageClass::ID}, {"des", &langeageClass::des}, {"notes", &langeageClass::notes}}};

std::string frame(const char* name) { return std::string("SettingLayout_ChooseLanguageWindow_") + name + ".png"; }

// Stacks three copies of the title. The top one carries the coloured letters, while the two below
// have a clear face and add outlines and shadows around it.
void createTitleLabel(const Canvas& c) {
    constexpr Color Dark{89, 44, 12}, Clear = White.withAlpha(0);
    c.layeredText(
        "titleLayout", getLanTextByCode("gui_Option_Title_Language"),
        {.at = {0.645f, 0.8075f}, .height = 0.07f, .width = 0.23f, .z = 3, .font = {Fonts::Title, 30}}, 0.05f,
        {{"createLabel1", {.z = 3, .color = {255, 227, 129}, .outline = {1, Dark}}},
         {"labelBase1", {.z = 2, .color = Clear, .outline = {2, White}, .shadow = {{177, 173, 169, 120}, 0.005f}}},
         {"labelBase2", {.z = 1, .color = Clear, .outline = {1, White}, .shadow = {White, 0.006f}, .letters = Dark}}});
}

}  // namespace

bool SettingLayout_ChooseLanguageWindow_UI::init() {
    if (!Layout::init()) return false;
    loadAtlas("SettingLayout_ChooseLanguageWindow_Sprite");
    _languages = readlanguageClassJsonFile("SetLanguageInfo.json");
    // Starts on the language in use, so that its row is marked and confirming without a tap
    // changes nothing. Both this and the table must be set before the panel is built.
    _selected = g_languageCode;
    setContentSize(windowSize());
    setAnchor(Center);
    AudioMgr::playEffect("se_ui_appear_1.mp3");
    // The entrance is played here and not in createLanguageLayout(), so a rebuild after a tap
    // doesn't repeat it.
    LayoutAppear(createLanguageLayout());
    return true;
}

Layout& SettingLayout_ChooseLanguageWindow_UI::createLanguageLayout() {
    // A rebuild replaces the panel before it.
    removeChild("checkLanguageLayout");
    Layout& panel =
        Canvas(*this).box("checkLanguageLayout", {.at = {0.889f, 0.5f}, .height = 0.856f, .width = 1.29f, .z = 1});
    const Canvas c(panel);
    c.picture("baseSpr", frame("windowBase"), {.at = {0.645f, 0.428f}, .height = 0.856f, .z = 1});
    c.picture("titleSpr", frame("titleBase"), {.at = {0.645f, 0.784f}, .height = 0.1185f, .z = 2});
    createTitleLabel(c);
    Button& button =
        c.button("confirmBtn", frame("confirmBtn"),
                 {.at = {0.645f, 0.108f}, .height = 0.07f, .z = 2, .zoom = true, .sound = "se_ui_btn_1.mp3"},
                 [this] { confirm(); });
    c.pressTogether(button, c.text("confirmBtnLabel", getLanTextByCode("gui_Option_Btn_Confirm"),
                                   {.at = {0.645f, 0.108f},
                                    .height = 0.0425f,
                                    .z = 3,
                                    .font = {Fonts::Title, 10},
                                    .color = Cream,
                                    .outline = {1, {17, 7, 0}}}));
    for (size_t i = 0; i < _languages.size(); ++i)
        createOneLanguageLayout(c, _languages[i]->ID, 0.635f - 0.08f * float(i));
    return panel;
}

void SettingLayout_ChooseLanguageWindow_UI::createOneLanguageLayout(const Canvas& panel, int id, float y) {
    const bool selected = id == _selected;
    const Canvas c(panel.panel(
        "languageLayout" + std::to_string(id),
        {.at = {0.645f, y}, .height = 0.076f, .width = 0.856f, .z = 2, .sound = "se_ui_btn_3.mp3"}, [this, id] {
            // Set before the rebuild, because the new rows compare their ids with it.
            _selected = id;
            createLanguageLayout();
        }));
    c.picture("languageBase", frame(selected ? "chcekBase" : "normalBase"),
              {.at = {0.428f, 0.038f}, .height = 0.076f, .z = 1});
    if (selected)
        c.picture("checkIcon", frame("languegaCheckIcon"), {.at = {0.792f, 0.038f}, .height = 0.038f, .z = 3});
    // The id must come from `_languages`, as back() needs at least one match. If several rows
    // share it, the last one gives the text.
    c.text("languageLabel", findAll(_languages, &langeageClass::ID, id).back()->des,
           {.at = {0.428f, 0.032f},
            .height = 0.037f,
            .z = 2,
            .font = {id == OwnFontLanguage ? "Gugi-Regular.ttf" : Fonts::Plain, 10},
            .color = Cream,
            .outline = {selected ? 1 : 0, {86, 54, 34}}});
}

void SettingLayout_ChooseLanguageWindow_UI::confirm() {
    // The window stays open on this path. It stores the new code and raises `g_refreshLanguage`,
    // and leaves `g_refreshLanguage_isSetting` as it is.
    if (g_refreshLanguage_isSetting && _selected != g_languageCode) {
        g_languageCode = _selected;
        g_refreshLanguage = true;
        return;
    }
    // Reached when the language is unchanged or that flag is off. The callback runs after the
    // closing movement but before the removal, while the window still has its parent and the
    // shield beside it can be found.
    LayoutDisappear(*this, [this] {
        removeShieldBeside(*this);
        g_refreshLanguage_isSetting = false;
    });
}
