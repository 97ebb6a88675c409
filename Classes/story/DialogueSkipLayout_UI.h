// The button that skips a piece of the story. It asks first, and then sends "StoryTaskSkipTouched".
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class DialogueSkipLayout_UI : public Layout {
  public:
    static std::shared_ptr<DialogueSkipLayout_UI> create() { return make<DialogueSkipLayout_UI>(); }
    bool init() override;

  private:
    void createSkipBtnLayout();
    void CreateSkipPopLayout();
};
