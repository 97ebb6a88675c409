// Says that the game is waiting for something, and keeps touches away meanwhile. One stands under each name.
#pragma once

#include <string>

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class CommonLoadingLayout : public Layout {
  public:
    static std::shared_ptr<CommonLoadingLayout> create() { return make<CommonLoadingLayout>(); }
    bool init() override;
    void createContent(const std::string& text);

    // The one that already has that name stays as it is. Null without a running scene.
    static CommonLoadingLayout* popupLayout(const std::string& text, const std::string& name);
    static void closeLayout(const std::string& name, bool now);
};

class Canvas;

// The working cup with a text after it whose dots come and go: what every waiting screen shows.
void showWaiting(const Canvas& canvas, const std::string& text);
