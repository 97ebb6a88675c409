/*
 * Shows the notices as a column of tabs beside one scrolling page. init fetches the list once and
 * lays the shade in a box of its own; createNoticeWindow then builds the board, the tabs and the
 * page of the selected notice. Pressing a tab changes _selected and builds the board anew, so
 * there is no other state to keep in step.
 */
#include "hub/windows/NoticeLayout.h"

#include "data/StartupTables.h"
#include "engine/system/Files.h"
#include "frame/basics/Json.h"
#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/services/GameHelper.h"
#include "frame/windows/Canvas.h"
#include "login/notices/NoticeTab.h"

namespace {

// Shared by the scroll view and the picture in it, so that a picture fills the view's width.
constexpr Size View{0.81f, 0.531f};

Node& createPicture(const Canvas& page, const rapidjson::Value& notice) {
    // The button's callback holds its own link, since the document it is read from is a local of
    // createPage and gone when the button is pressed.
    return page.button("img", utils::getStringMember(notice, "imgPath"),
                       {.width = View.width, .anchor = {0.5f, 1}, .z = 99},
                       [link = utils::getStringMember(notice, "url")] { GameHelper::openWebPage(link); });
}

Node& createText(const Canvas& page, std::string text) {
    utils::strReplace(text, "&l", "");  // marks what the start screen shows in red
    return page.text(
        "contentLabel", text,
        {.height = 0.04f, .anchor = {0.5f, 1}, .z = 2, .color = {19, 94, 170}, .wrap = 0.77f, .sample = "A"});
}

// It hangs from the top of the view, and scrolls when it is longer.
void createPage(const Canvas& board, const std::string& content) {
    board.picture("contentBg", "NoticeLayout_contentBg.png", {.at = {1.045f, 0.443f}, .height = 0.66f});
    ScrollView& view = board.scroll("scrollview_agreement",
                                    {.at = {1.048f, 0.481f}, .height = View.height, .width = View.width, .z = 4});

    // Only a JSON object makes a picture. A notice that reads "123" is valid JSON too, but no
    // object, and is shown as text.
    const rapidjson::Document notice = utils::stringToJson(content);
    Node& page = notice.IsObject() ? createPicture(board.in(view), notice) : createText(board.in(view), content);
    // The inner area takes the page's height: a page 900 high in a view of 500 gets an inner
    // height of 900.
    view.setInnerSize({view.width(), page.boundingBox().height});
    // Both kinds of page are anchored at their top centre, so this puts the top edge at the top of
    // the inner area. It reads the inner size and must follow setInnerSize.
    page.setPosition(view.width() / 2, view.innerSize().height);
}

}  // namespace

bool NoticeLayout::init() {
    if (!BaseLayout::init()) return false;
    files::addSearchPath("NoticeLayout");
    // loadAssets takes no arguments, so the atlas names have to be set before it is called.
    _atlasGroup = "NoticeLayout";
    _extraAtlases = {"NoticeLayout_UI_Sprite", inLanguage("NoticeLayout_UI_Lan")};
    loadAssets();

    _notices = shownNotices();

    const Canvas window(*this);
    window.in(window.box("content", {.z = 1})).shade(178);
    createNoticeWindow();
    return true;
}

void NoticeLayout::createNoticeWindow() {
    // This also runs for each change of tab, and without the removal a second board would lie over
    // the first.
    detectAndRemoveChild(this, "noticeWindow");
    const Canvas window(*this);
    const Canvas c = window.in(window.box("noticeWindow", {.z = 1}));
    c.picture("bg", "NoticeLayout_Bg.png", {.at = {0.898f, 0.493f}, .height = 0.805f});
    c.picture("title", languagePicture("NoticeLayout_title_Lan"), {.at = {0.544f, 0.827f}, .height = 0.096f});
    c.button("closeBtn", "NoticeLayout_closeBtn.png", {.at = {1.43f, 0.823f}, .height = 0.102f, .zoom = true},
             [this] { closeLayout(); });
    // Without notices the board stays empty but can be closed. Past this point _selected is a
    // valid index, as it starts at 0 and is changed only by tabs made from this list.
    if (_notices.empty()) return;

    for (size_t i = 0; i < _notices.size(); ++i) createRadioBtn(c, i);
    createPage(c, _notices[_selected]->content);
}

void NoticeLayout::createRadioBtn(const Canvas& board, size_t index) {
    const NoticeTab tab{.index = int(index),
                        .text = _notices[index]->btnWord,
                        .selected = index == _selected,
                        .pictureAt = {0.132f, 0.05f},
                        .textAt = {0.132f, 0.053f},
                        .bearAt = {0.26f, 0.071f}};
    createNoticeTab(board, tab, [this, index] {
        // Set before the rebuild, which reads it for the marked tab and for the page.
        _selected = index;
        createNoticeWindow();
    });
}
