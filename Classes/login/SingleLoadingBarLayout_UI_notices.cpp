/*
 * Builds the announcement board and builds it anew for each choice of a tab. A tab's press stores
 * its index in `selectedNotice` and calls `createNoticeWindow` again, so the choice outlives the
 * nodes that showed it. `showNotice` then fills the scroll view with either a linked picture or
 * wrapped text. The close button leads on to the account login.
 */
#include "account/Panels.h"
#include "data/StartupTables.h"
#include "frame/basics/Json.h"
#include "frame/basics/Language.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/services/GameHelper.h"
#include "login/LoginScene.h"
#include "login/SingleLoadingBarLayout_UI.h"
#include "login/notices/NoticeTab.h"

namespace {

constexpr const char* TapSound = "se_ui_so_1.mp3";
constexpr int MarkedNotice = 2;  // its text turns red and back at each "&l"
constexpr Color Ink{19, 94, 170};
constexpr Vec2 ContentMiddle{1.03f, 0.462f};

// Puts the text back piece by piece without its marks and notes the letter count after each piece.
// "ab&lcd&lef" gives the ends 2, 4 and 6: letters 0 to 2 in `Ink`, 2 to 4 red, 4 to 6 in `Ink`.
void colorMarkedText(Label& label) {
    const std::vector<std::string> pieces = SplitString(label.text(), "&l");
    std::string text;
    std::vector<int> ends;
    for (const std::string& piece : pieces) {
        label.setText(text += piece);
        // The label does the counting, since one letter can take several bytes of the string.
        ends.push_back(label.letterCount());
    }
    label.setTextColor(White);
    for (size_t i = 0; i < ends.size(); ++i)
        panels::colorPassage(label, {i == 0 ? 0 : ends[i - 1], ends[i]}, i % 2 == 0 ? Ink : panels::BrightRed);
}

}  // namespace

void SingleLoadingBarLayout_UI::createNoticeWindow() {
    removeChild("noticeWindow");
    const Canvas screen(*this);
    const Canvas c = screen.in(screen.box("noticeWindow", {.z = 1}));
    c.picture("bg", "NoticeLayout_Bg.png", {.at = c.middle(), .height = 0.805f});
    c.picture("title", languagePicture("NoticeLayout_title_Lan"), {.at = {0.452f, 0.828f}, .height = 0.096f});
    c.button("closeBtn", "NoticeLayout_closeBtn.png", {.at = {1.47f, 0.87f}, .height = 0.102f, .sound = TapSound},
             [this] {
                 removeChild("noticeWindow");
                 if (parent()) LoginScene::openAccountLogin(*parent());
             });

    const RefList<noticeBtnContentInfo> noticeList = shownNotices();
    // The close button already stands, so an empty list still leaves a way on to the login.
    if (noticeList.empty()) return;
    // The index may come from a longer list: 3 kept for a list of two falls back to 0.
    if (selectedNotice >= int(noticeList.size())) selectedNotice = 0;
    for (size_t i = 0; i < noticeList.size(); ++i) createRadioBtn(c, int(i), noticeList[i]->btnWord);
    c.picture("contentBg", "NoticeLayout_contentBg.png", {.at = ContentMiddle, .height = 0.66f});
    showNotice(c, *noticeList[size_t(selectedNotice)]);
}

Layout& SingleLoadingBarLayout_UI::createRadioBtn(const Canvas& window, int index, const std::string& text) {
    constexpr Vec2 Middle{0.263f / 2, 0.05f};
    return createNoticeTab(window, {index, text, index == selectedNotice, Middle, Middle, {0.258f, 0.062f}},
                           [this, index] {
                               selectedNotice = index;
                               createNoticeWindow();
                           });
}

void SingleLoadingBarLayout_UI::showNotice(const Canvas& window, const noticeBtnContentInfo& notice) {
    constexpr float Width = 0.81f;
    ScrollView& view =
        window.scroll("scrollview_agreement", {.at = ContentMiddle, .height = 0.531f, .width = Width, .z = 4});
    const Canvas c = window.in(view);
    Node* content = nullptr;
    if (utils::isJson(notice.content)) {
        const rapidjson::Document picture = utils::stringToJson(notice.content);
        content = &c.button("img", utils::getStringMember(picture, "imgPath"), {.width = Width, .z = 99},
                            [link = utils::getStringMember(picture, "url")] { GameHelper::openWebPage(link); });
    } else {
        Label& label = c.text("contentLabel", notice.content,
                              {.height = 0.04f, .z = 2, .color = Ink, .wrap = 0.77f, .sample = "行"});
        // The notice's own ID decides here, not its place in the list.
        if (notice.ID == MarkedNotice) colorMarkedText(label);
        content = &label;
    }
    // Measured after the colouring, because dropping the marks can change how the text wraps.
    view.setInnerSize({view.width(), content->boundingBox().height});
    content->setAnchor(0.5f, 1);
    content->setPosition(view.width() / 2, view.innerSize().height);
}
