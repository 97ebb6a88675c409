/*
 * Draws one tab as a pressable panel and leaves it to the caller to say what a press does and
 * which tab is selected.
 */
#include "login/notices/NoticeTab.h"

Layout& createNoticeTab(const Canvas& board, const NoticeTab& tab, Widget::Click click) {
    Layout& panel = board.panel("radio" + std::to_string(tab.index),
                                {.at = {0.452f, 0.689f - 0.104f * float(tab.index)},
                                 .height = 0.1f,
                                 .width = 0.263f,
                                 .sound = "se_ui_so_1.mp3"},
                                std::move(click));
    const Canvas c = board.in(panel);
    c.picture("btn", tab.selected ? "NoticeLayout_btnSelected.png" : "NoticeLayout_btnNormal.png",
              {.at = tab.pictureAt, .height = 0.1f});
    c.text("label", tab.text,
           {.at = tab.textAt, .height = 0.055f, .color = tab.selected ? White : Color{8, 75, 142}, .shrink = 0.19f});
    if (tab.selected) c.picture("bear", "NoticeLayout_btnSelected_Bear.png", {.at = tab.bearAt, .height = 0.064f});
    return panel;
}
