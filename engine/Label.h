// Text in a TrueType font. It is measured in the units of its font size, whatever size it is shown at: the game makes
// labels at size 10 to 60 and scales them to the height that it wants.
#pragma once

#include "engine/Node.h"

namespace engine {

struct Font {
    std::string file;
    float size = 10;
    int outline = 0;  // width, 0 for none
    Color outlineColor = Black;
    bool operator==(const Font&) const = default;
};

// Called with the font of every label, button title and text field before it is used; may change it.
extern std::function<void(Font&)> fontHook;

enum class Align { Start, Center, End };  // left or top, middle, right or bottom

class Label : public Node {
  public:
    enum class Overflow {
        None,          // the box doesn't hold the text back
        Clip,
        Shrink,        // smaller letters until the text fits the box
        ResizeHeight,  // the box grows with the text
    };

    static std::shared_ptr<Label> create(std::string text, const std::string& fontFile, float size) {
        return make<Label>(std::move(text), Font{fontFile, size});
    }
    static std::shared_ptr<Label> create(std::string text, const Font& font) { return make<Label>(std::move(text), font); }
    Label();
    ~Label() override;
    bool init(std::string text, const Font& font);

    const std::string& text() const { return _text; }
    void setText(std::string text);
    const Font& font() const { return _font; }
    void setFont(Font font);  // through the hook
    Color textColor() const { return _textColor; }
    void setTextColor(Color color);  // alpha: of the letters alone, the outline stays
    void setOutline(Color color, int width);
    void setShadow(Color color, Vec2 offset);
    void removeEffects();

    // All in units of the font size. 0: not bounded.
    Size dimensions() const { return _dimensions; }
    void setDimensions(float width, float height);
    void setMaxLineWidth(float width);  // breaks lines, also between Chinese letters, without a fixed box
    void setWrap(bool wrap);
    Overflow overflow() const { return _overflow; }
    void setOverflow(Overflow overflow);
    void setAlignment(Align horizontal, Align vertical = Align::Start);
    void setLineSpacing(float spacing);
    void setLetterSpacing(float spacing);
    float lineHeight() const;
    int lineCount() const;  // right at once

    // Letters by their place in the text, in characters; what has no letter there is ignored.
    int letterCount() const;
    void setLetterColor(int index, Color color);  // over text and outline, mixed with the text's colour
    void setLetterOpacity(int index, int opacity);
    void setLetterOffset(int index, Vec2 offset);
    void setLetterScale(int index, float scale);
    Rect letterBox(int index) const;  // in the label's space; nothing for one that isn't shown
    void resetLetters();

  protected:
    void measure() override;
    void draw(Renderer& renderer, const Look& look) override;

  private:
    struct Shape;  // the laid out letters
    std::string _text;
    Font _font;
    Color _textColor = White;
    Size _dimensions;
    Overflow _overflow = Overflow::None;
    std::unique_ptr<Shape> _shape;
};

}  // namespace engine
