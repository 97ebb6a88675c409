// What the six event windows share: how they come and go over the hub, and the page that explains their rules.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

struct EventRules {
    const char* board;
    const char* line;
    const char* closeBtn;
    const char* titleKey;
    std::vector<std::vector<const char*>> paragraphs;  // each of one or more keys
    const char* openSound = nullptr;
    const char* closeSound = nullptr;
    const char* titleFont = Fonts::Plain;
};

// All in which the frames of the six differ.
struct EventFrame {
    const char* atlasGroup;
    const char* languageAtlas;  // without the language's number
    const char* task;           // in the popup queue
    EventRules rules;
    int shieldOpacity = 255;
    bool shieldFades = false;  // else it stops shading at once, and only keeps touches away
    float shieldSeconds = 1 / 6.f;
    bool pops = true;  // else the window only fades
};

class EventWindow : public BaseLayout {
  public:
    void closeLayout(std::function<void()> onClosed = {}) override;
    void popupDescWindow();
    void autoEvent();  // lets the popups that greet the player go on

  protected:
    explicit EventWindow(const EventFrame& frame) : _frame(frame) {}
    bool init() override;
    void onEnter() override;
    virtual void closed() {}
    virtual void stateRenewed() {}  // after trouble: the globals say anew how the player stands

    Canvas newContent();  // in place of the old
    void disAppearAction() { closeLayout(); }
    Vec2 placeOf(const Node& node) const;  // in the window, in units

  private:
    const EventFrame& _frame;
    bool _closing = false;
};

// Bends a row of nodes around x = 0 downwards on both sides, onto an arc. A node at x = radius comes to lie a quarter
// of the circle away, or by its direction from the centre an eighth.
enum class Bow { ByLength, ByDirection };
void bowAString(const Node& row, float radius, Bow bow = Bow::ByLength);

std::string numbered(std::string_view stem, int number);         // "day3"
std::string numberedPicture(std::string_view stem, int number);  // "badge3.png"
std::string periodText(int activity);                            // "When:05.01~05.31"
