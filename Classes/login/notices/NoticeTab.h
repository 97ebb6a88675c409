// One announcement's tab, down the left of the board: on the start screen, and in the town.
#pragma once

#include "frame/windows/Canvas.h"

struct NoticeTab {
    int index = 0;  // from the top
    std::string text;
    bool selected = false;
    Vec2 pictureAt, textAt, bearAt;  // in the tab; the bear sits on the selected one
};

Layout& createNoticeTab(const Canvas& board, const NoticeTab& tab, Widget::Click click);
