// Keeps a place above every scene for short messages that must outlast a change of scene.
#pragma once

#include <string>

#include "engine/stage/Director.h"
#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class NotificationLayer {
  public:
    static NotificationLayer* getInstance();
    bool init(Node* firstScene = nullptr);  // once, when the first scene runs

    // Shows nothing before `init`.
    static void toast(const std::string& text, float seconds);

  private:
    static NotificationLayer* inst;
    std::weak_ptr<Layout> _node;
};
