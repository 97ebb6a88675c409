// Puts the parts of a window in their places, one line a part:
//
//     Canvas c(*this);
//     c.picture("bg", "SavingPot_bg.png", {.at = {0.889f, 0.5f}, .height = 0.82f});
//     c.button("closeBtn", "SavingPot_closeBtn.png", {.at = {1.31f, 0.83f}, .height = 0.09f}, [this] { close(); });
//
// Places and heights are parts of the unit height: the height of a 16:9 picture that fills the screen. Each call gives
// the new node, for what it has no word for.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/nodes/Label.h"
#include "engine/nodes/Particles.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "frame/Prelude.h"

// The game's fonts.
namespace Fonts {
inline constexpr const char* Title = "Maoken.ttf";
inline constexpr const char* Plain = "未来圆SC-Bold.ttf";
inline constexpr const char* Round = "荆南波波黑.ttf";
}  // namespace Fonts

// The sounds of most buttons and windows.
namespace Sounds {
inline constexpr const char* Click = "se_normalButton_clickButton_tolvane.mp3";
inline constexpr const char* ShowWindow = "se_normalWindow_showWindow_tolvane.mp3";
inline constexpr const char* HideWindow = "se_normalWindow_hideWindow_tolvane.mp3";
}  // namespace Sounds

// For `.slices`: the middle third of a picture is stretched.
inline constexpr Rect Thirds{1 / 3.f, 1 / 3.f, 1 / 3.f, 1 / 3.f};

float unitHeight();
Size windowSize();  // 16:9, one unit high

class Canvas {
  public:
    explicit Canvas(Node& parent) : _parent(parent), _unit(unitHeight()) {}
    Canvas(Node& parent, float unit) : _parent(parent), _unit(unit) {}

    // The size is the one that letters are made at; outlines, spacing and dimensions are measured in it.
    struct Face {
        Face(const char* file = nullptr, float size = 0) : file(file), size(size) {}
        const char* file;  // null: the canvas's own
        float size;        // 0: the canvas's own
    };
    struct Outline {
        Outline(int width = 0, Color color = Black) : width(width), color(color) {}
        int width;
        Color color;
    };
    struct Shadow {
        Color color{0, 0, 0, 0};
        float drop = 0;  // how far below the letters, in unit heights
    };

    // Its words are given in this order.
    struct Spec {
        Vec2 at;           // in the parent, from its lower left corner
        float height = 0;  // 0: as it comes
        float width = 0;   // 0: by the picture's shape
        float longer = 0;  // in place of both, where either may be the longer side
        Vec2 anchor = Center;
        int z = 0;
        int tag = -1;
        int opacity = 255;
        bool hidden = false;
        bool mirrored = false;  // left for right; what stands on it isn't, but on a figure
        float turned = 0;       // degrees, clockwise
        Color tint = White;

        // For pictures, images and buttons that fill `.width` and `.height` while their corners keep their shape.
        Rect slices = {};        // the middle that is stretched: in parts of the picture, from its upper left corner
        float slicedHeight = 0;  // the corners are those of the whole picture at this height; 0: as it comes

        // For texts. Colours have their own alpha; an outline shows even when the text is transparent.
        Face font = {};
        Color color = White;
        Outline outline = {};
        Shadow shadow = {};
        std::optional<Color> letters = {};  // tints every letter, its outline too
        Align align = Align::Start;         // of several lines
        float wrap = 0;                     // breaks lines at this width on screen
        float lineSpacing = 0;              // more than the font's, in its own measure
        float shrink = 0;                   // smaller letters when it gets wider than this on screen
        const char* sample = nullptr;  // the text that `height` is meant for, where the real one may have more lines

        // For buttons and panels.
        bool zoom = false;            // grows while it is held; a panel with all that stands on it
        const char* sound = nullptr;  // of a click, before all else that it does
        float rest = 0;               // seconds until it can be tapped again
        bool costly = false;          // spends what the player has, or gives it up: see `Widget::setCostly`

        float threshold = 0.5f;  // of a mask: how opaque its picture must be where something shows

        // For figures and particles.
        float scale = 0;  // in place of a height: this times the unit height
        int track = 0;
    };

    Sprite& picture(std::string name, const std::string& picture, const Spec& spec) const;
    // A picture that data names: "checkItem.png" stands in for one that isn't there.
    Sprite& item(std::string name, const std::string& picture, const Spec& spec) const;
    ImageView& image(std::string name, const std::string& picture,
                     const Spec& spec) const;  // can be pressed and sliced
    Button& button(std::string name, const std::string& picture, const Spec& spec, Widget::Click click) const;
    // A picture that shows from its left as far as it has come.
    LoadingBar& bar(std::string name, const std::string& picture, float percent, const Spec& spec) const;
    // The words on a button; `.height` is that on the screen. They stand in its middle and are pressed with it.
    Label& title(Button& button, const std::string& text, const Spec& spec) const;
    Label& text(std::string name, std::string text, const Spec& spec) const;
    // The same text several times, one label on the other, for letters with more than one outline. Each layer says what
    // is its own: name, colours, outline, shadow, z. `spec` is the box that holds them; its `height` and `width` too.
    struct Layer {
        std::string name;
        Spec look;
    };
    Layout& layeredText(std::string name, const std::string& text, const Spec& spec, float textHeight,
                        const std::vector<Layer>& layers) const;

    // An empty box of that size; `.height` and `.width` are its own. Without a size it fills its parent.
    Layout& box(std::string name, const Spec& spec) const;
    // A box of one colour, whose alpha is its opacity. It takes no touch.
    ColorLayer& fill(std::string name, Color color, const Spec& spec) const;
    // A box that takes touches, such as a card: nothing below it has them.
    Layout& panel(std::string name, const Spec& spec, Widget::Click click = {}) const;
    // Boxes for more than they can show at once, without a bar.
    using Direction = ScrollView::Direction;
    ScrollView& scroll(std::string name, const Spec& spec, Direction direction = Direction::Vertical) const;
    ListView& list(std::string name, const Spec& spec, Direction direction = Direction::Vertical) const;
    // Shows what it holds only where the picture isn't clear. The picture lies at the mask's origin.
    ClippingNode& mask(std::string name, const std::string& picture, const Spec& spec) const;
    // Where the player types: `.height` is that of the letters, `.width` the room for them.
    TextField& field(std::string name, const std::string& placeholder, const Spec& spec) const;
    // Covers everything below it with black of that opacity, and keeps all touches from it.
    Layout& shade(int opacity) const;

    // Null when the files are missing. `.height` is what the figure's data gives as its height; 0 leaves its scale.
    Skeleton* figure(std::string name, const std::string& path, const std::string& animation, const Spec& spec,
                     bool loop = true) const;
    Particles* particles(std::string name, const std::string& plist, const Spec& spec) const;

    // Any node of one's own. Layouts and views become as large as the spec says, all else is scaled to it.
    template <class T>
    T& put(std::string name, std::shared_ptr<T> node, const Spec& spec) const {
        settle(*node, spec);
        return *_parent.addChild(std::move(node), spec.z, std::move(name));
    }

    // Side by side, each at its height, in the parent's middle.
    void row(std::vector<Node*> nodes, float gap) const;
    // A label that lies over a button grows with it while it is held.
    void pressTogether(Button& button, Label& label) const;

    // The same for what lies in a child; and with another font for texts that don't name theirs.
    Canvas in(Node& child) const { return Canvas(child, _unit).with(_font); }
    Canvas with(Face font) const;
    float unit() const { return _unit; }
    Vec2 point(Vec2 at) const { return at * _unit; }
    Size size(float width, float height) const { return {width * _unit, height * _unit}; }
    // Of the parent, in units; of what a view holds.
    Size room() const { return _parent.container().contentSize() * (1 / _unit); }
    Vec2 middle() const { return room().center(); }

    // Scales a node to a height (and a width) in units: what every call here does.
    void fit(Node& node, float height, float width = 0) const;

  private:
    void settle(Node& node, const Spec& spec) const;
    void settle(Sprite& picture, const Spec& spec) const;
    void settle(ImageView& image, const Spec& spec) const;
    void settle(Layout& box, const Spec& spec) const;
    static void dress(Node& node, const Spec& spec);
    void slice(Node& node, Sprite& face, const Spec& spec) const;
    static void setClick(Widget& widget, Widget::Click click, const Spec& spec);
    Spec filling(Spec spec) const;
    Font fontOf(const Spec& spec) const;
    Node& _parent;
    float _unit;
    Face _font{Fonts::Plain, 20};
};

// Colours the letters of the first place where `part` stands in the label's text.
void colorLetters(Label& label, const std::string& part, Color color);
