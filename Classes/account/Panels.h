// What the small windows around the login have in common: their font, their buttons, their long texts with red
// passages, and how they come and go.
#pragma once

#include <string>
#include <vector>

#include "frame/windows/Canvas.h"

namespace panels {

inline constexpr const char* Letters = "江城圆体 600W.ttf";
inline constexpr const char* Understood = "我知道了";
inline constexpr Color BrightRed{255, 0, 0};
inline constexpr Color DarkRed{185, 29, 33};
inline constexpr float FadeSeconds = 0.264f;

std::string warningTitle();
std::string okText();

// A button with white words, which get smaller where the picture is too narrow for them.
Button& titledButton(const Canvas& c, std::string name, const std::string& picture, const std::string& title,
                     const Canvas::Spec& spec, Widget::Click click, float titleHeight = 0.047f);

// A text in a view that scrolls; `view` places that. The letters are white until they are coloured.
Label& longText(const Canvas& c, const std::string& text, const Canvas::Spec& view, bool bounces);

// Letters from `from` up to, not including, `to`.
struct Passage {
    int from, to;
};
void colorPassage(Label& label, Passage passage, Color color);
// The letters before `end` become black, but for the passages.
void stress(Label& label, const std::vector<Passage>& passages, Color color, int end);

// The hours in which minors may play, with the rule itself in red.
std::string playTimeRule();
Label& playTimeText(const Canvas& c, Vec2 at);

void fadeInFromSmaller(Node& node);
void fadeAway(Node& node, std::function<void()> onGone = {});  // called just before it is removed
void bounceIn(Node& node);
void bounceAway(Node& node, Node& window);  // the window that holds the node goes after it

}  // namespace panels
