// The town's notice board: a tab for each notice, which is a text or a picture that leads to a web page.
#pragma once

#include "frame/windows/BaseLayout.h"

class Canvas;
struct noticeBtnContentInfo;

class NoticeLayout : public BaseLayout {
  public:
    static std::shared_ptr<NoticeLayout> create() { return make<NoticeLayout>(); }
    bool init() override;

  private:
    void createNoticeWindow();
    void createRadioBtn(const Canvas& board, size_t index);

    RefList<noticeBtnContentInfo> _notices;  // those that show
    size_t _selected = 0;
};
