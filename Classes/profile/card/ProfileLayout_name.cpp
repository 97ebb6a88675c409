// The small window in which the player takes another name.
#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Inventory.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"
#include "profile/card/ProfileLayout.h"
#include "profile/card/Renaming.h"

namespace {

// Lays out the rename window over the card and turns a confirmed text into a rename request.
// createChangeNameWindow builds the field and its buttons; the confirm button hands the field to
// confirmName, which checks the text and passes a fitting name to askForName. showOwnName works
// apart from the window and copies g_player_name into the card's data and label. Opening, closing
// and confirming find the window by this one name, so they must share it.
constexpr const char* Window = "changeNameWindow";
constexpr Color Brown{143, 43, 0};

// A negative free count is treated as 0. Tags are shown only once no free change is left: free 2
// with 3 tags reads 2, free 0 with 3 tags reads 3, and with neither left the free wording shows 0.
std::string changesLeft() {
    const int free = std::max(g_player_freeChangeNameTime, 0), tags = getItemNum(NameTagItem);
    if (free == 0 && tags > 0)
        return getLanTextByCode("gui_Personal_Card_Label_Edit_Possess1") + std::to_string(tags) +
               getLanTextByCode("gui_Personal_Card_Label_Edit_Possess2");
    return getLanTextByCode("gui_Personal_Card_Label_Edit_Possess3") + std::to_string(free) +
           getLanTextByCode("gui_Personal_Card_Label_Edit_Possess4");
}

}  // namespace

void ProfileLayout::createChangeNameWindow() {
    if (child(Window)) return;
    Layout& window = Canvas(*this).box(Window, {.at = {0.889f, 0.5f}, .height = 0.604f, .width = 0.914f, .z = 10});
    const Canvas c(window);
    createShieldLayer(&window, 0, "windowShield", c.point({0.457f, 0.302f}));
    c.picture("windowBase", "ProfileLayout_windowBase1.png", {.at = {0.453f, 0.302f}, .height = 0.604f, .z = 1});
    c.text("titleLabel", getLanTextByCode("gui_Personal_Card_Label_Edit"),
           {.at = {0.455f, 0.556f}, .height = 0.072f, .z = 5, .outline = {1, Brown}});
    c.button("closeBtn", "ProfileLayout_closeBtn.png", {.at = {0.862f, 0.556f}, .height = 0.1f, .z = 9},
             [this] { removeChild(Window); });

    TextField& field = c.field("textfield2", g_player_name.empty() ? " " : g_player_name,
                               {.at = {0.453f, 0.371f},
                                .height = 0.076f,
                                .width = 0.465f,
                                .z = 3,
                                .font = {Fonts::Plain, 14},
                                .color = Brown,
                                .align = Align::Center});
    field.setPlaceholderColor(Brown);
    // The field takes no touches itself; the changeCase button at the same spot gets the tap and
    // opens the keyboard.
    field.setTouchEnabled(false);
    c.button("changeCase", "ProfileLayout_changeCase.png",
             {.at = {0.453f, 0.371f}, .height = 0.076f, .z = 2, .sound = Sounds::Click},
             [&field] { field.openKeyboard(); });

    c.text("wordLabel", changesLeft(),
           {.at = {0.455f, 0.281f}, .height = 0.045f, .z = 5, .outline = {1, {164, 80, 25}}});
    c.text("btnLabel", getLanTextByCode("gui_Personal_Card_Btn_Edit_Sure"),
           {.at = {0.455f, 0.133f}, .height = 0.058f, .z = 5, .outline = {1, Brown}});
    c.button("changeBtn", "ProfileLayout_changeBtn.png",
             {.at = {0.455f, 0.133f}, .height = 0.0875f, .z = 2, .costly = true},
             [this, &field] { confirmName(field); });
}

void ProfileLayout::confirmName(TextField& field) {
    if (!canPayForName()) return GlobalTipsLayer(getLanTextByCode("gui_ChangeName_LackTime"));
    // Copied before the field is cleared, since the checks below need it. An empty, unchanged or
    // unfit name leaves the window open for another try.
    const std::string inputName = field.text();
    field.setText("");  // the hint is the name that stays
    if (inputName.empty() || inputName == g_player_name) return;
    if (!isFitName(inputName)) {
        if (g_volumeNum > 0) AudioMgr::playEffect("se_normalTips_interAcitonGlitch_tolvane.mp3");
        return GlobalTipsLayer(getLanTextStoryByCode("story_enter_name_16"));
    }
    askForName(inputName);
    removeChild(Window);
}

void ProfileLayout::showOwnName() {
    if (playerType != Self) return;
    // The stored name changes even if another tab is showing and the label is absent;
    // createNameRows reads it when the tab is next built.
    playerInfo.name = g_player_name;
    if (Label* const userNameLabel = find<Label>("content/uameLabel")) userNameLabel->setText(g_player_name);
}
