// The user agreement and the privacy policy, one after the other.
#include "account/AccountLook.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "data/StartupTables.h"
#include "frame/basics/Texts.h"
#include "frame/services/AudioMgr.h"

using namespace account;

// Shows the user agreement and then the privacy policy in one kind of window, described by this
// struct and built by openDocument. The next button of the agreement leads to the policy once its
// box is ticked, and that of the policy ends in judgeAgreement, which ticks the box in the code
// window. The two answers live in the layer, not in the windows, so they survive closing and
// reopening. Closing either document makes the code window the current one again.
struct ZuvoLogin_LoginScreenLayout_UI::Document {
    const char* window;
    int shield;
    const char* file;
    const char* titleKey;
    const char* nameKey;
    float tickX;
    const char* closeSound;
    std::vector<panels::Passage> red;  // of the text that the game is given out with

    // Only declared here, because the struct is still incomplete at this point; the definitions
    // follow below.
    static const Document agreement, privacy;
};

// The red passages are letter positions in ascending order, so they fit one wording only: a change
// in the text shifts every passage after it. The shield's number must differ from that of the
// policy, since closeDocument removes the shield by it.
const ZuvoLogin_LoginScreenLayout_UI::Document ZuvoLogin_LoginScreenLayout_UI::Document::agreement{
    .window = AgreementWindow,
    .shield = 88,
    .file = "Agreement",
    .titleKey = "gui_Login_Title_Zuvo_Agreement",
    .nameKey = "gui_Login_Text_Zuvo_Agreement3",
    .tickX = 0.17f,
    .closeSound = Sounds::HideWindow,
    .red = {{366, 370},   {382, 749},   {1384, 1564}, {1845, 2132}, {2488, 2582}, {2595, 2826},
            {2901, 3227}, {3380, 3489}, {3701, 3782}, {4121, 4326}, {4428, 4753}, {4835, 5014},
            {5234, 7210}, {7221, 7359}, {7495, 7736}, {7983, 8394}, {8408, 8640}, {8811, 9026},
            {9040, 9346}, {9355, 9425}, {9477, 9508}, {9580, 9680}},
};

// No red passages are given, so the list is empty and the text keeps one colour.
const ZuvoLogin_LoginScreenLayout_UI::Document ZuvoLogin_LoginScreenLayout_UI::Document::privacy{
    .window = PrivacyWindow,
    .shield = 89,
    .file = "secretInfo",
    .titleKey = "gui_Login_Title_Zuvo_Agreement2",
    .nameKey = "gui_Login_Text_Zuvo_Agreement",
    .tickX = 0.13f,
    .closeSound = nullptr,
};

void ZuvoLogin_LoginScreenLayout_UI::createReadAgreementLayout() {
    // The agreement is the first step; while the second is on screen, it must not open over it.
    if (child(PrivacyWindow)) return;
    openDocument(Document::agreement, _agreementRead, [this] {
        AudioMgr::playEffect(Sounds::ShowWindow);
        // The flag is read at the press, not when the window opens, so it reflects the latest
        // tick. Without one the document stays open.
        if (!_agreementRead) return tip("gui_Login_Float_Error_Haven't_Read_Agreement");
        // Closing sets `_currentWindow` to the code window, so it has to happen before the policy
        // opens and not after.
        closeDocument(Document::agreement);
        createReadSecretLayout();
    });
}

void ZuvoLogin_LoginScreenLayout_UI::createReadSecretLayout() {
    openDocument(Document::privacy, _privacyRead, [this] { judgeAgreement(_privacyRead); });
}

// `accepted` is captured by reference in the box's handler and must outlive the window; both
// callers pass a member of the layer. `document` is held the same way and is a static object.
void ZuvoLogin_LoginScreenLayout_UI::openDocument(const Document& document, bool& accepted, Widget::Click next) {
    constexpr Vec2 TextMiddle{0.563f, 0.428f};
    // Leaves before the shield is made, so a second touch adds neither a window nor another
    // shield.
    if (child(document.window)) return;
    createShieldLayout(document.shield);
    const Canvas c = openForm({.name = document.window, .z = DocumentZ, .modal = false});
    c.text("titleLabel", getStartLanTextByCode(document.titleKey),
           {.at = {Middle, 0.668f}, .height = 0.04f, .z = 2, .color = Black});
    c.button("closeBtn", frame("closeBtn"),
             {.at = {1.029f, 0.654f}, .height = 0.044f, .anchor = {0, 0}, .z = 2, .sound = document.closeSound},
             [this, &document] { closeDocument(document); });

    c.picture("frame", frame("textFrame"), {.at = TextMiddle, .height = 0.364f, .z = 3});
    Label& text =
        panels::longText(c, firstWord(ZuvoLogin_readAgreementJson(languageFile(document.file))),
                         {.at = TextMiddle, .height = 0.36f, .width = 1.022f, .z = 4, .font = Fonts::Plain}, false);
    panels::stress(text, document.red, panels::BrightRed, text.letterCount());

    // The box and both labels hang on this value. The first label ends at x + 0.265 and the second
    // starts at x + 0.27, so they read as one sentence: for the agreement, 0.435 and 0.44.
    const float x = document.tickX;
    // Made without a handler, because the handler needs a reference to the finished button.
    Button& box = c.button("agreeBtn", frame("unCheckBtn"), {.at = {x, 0.199f}, .height = 0.034f, .z = 2}, {});
    // On reopening, the box shows the answer given before.
    showTick(box, accepted);
    box.onClick([&box, &accepted] { showTick(box, accepted = !accepted); });
    c.text("textLabel_1", getStartLanTextByCode("gui_Login_Text_Zuvo_Agreement2"),
           {.at = {x + 0.265f, 0.197f}, .height = TextHeight, .anchor = {1, 0.5f}, .z = 2, .color = Black});
    c.text("textLabel_2", getStartLanTextByCode(document.nameKey),
           {.at = {x + 0.27f, 0.197f}, .height = TextHeight, .anchor = Left, .z = 2, .color = LinkRed});
    confirmButton(c, "下一步", 0.114f, std::move(next));
}

// getTextFieldInfo looks only at the window named in `_currentWindow`; naming the code window here
// lets its buttons be refreshed again.
void ZuvoLogin_LoginScreenLayout_UI::closeDocument(const Document& document) {
    removeChild(document.window);
    removeChild(shieldName(document.shield));
    _currentWindow = CodeWindow;
}

void ZuvoLogin_LoginScreenLayout_UI::judgeAgreement(bool accepted) {
    if (!accepted) return tip("gui_Login_Float_Error_Haven't_Read_Policy");
    closeDocument(Document::privacy);
    // The code window may be gone, and its one box stands for both documents, so it is ticked only
    // if the agreement has been accepted as well.
    Button* const box = find<Button>(std::string(CodeWindow) + "/agreeBtn");
    if (box && _agreementRead) showTick(*box, true);
}

void ZuvoLogin_LoginScreenLayout_UI::showTick(Button& box, bool ticked) {
    // The tag holds the state itself, 1 or 0; getTextFieldInfo reads it to decide whether the form
    // is complete.
    box.setTag(ticked);
    box.setNormalPicture(frame(ticked ? "checkBtn" : "unCheckBtn"));
}
