// Text in a TrueType font. It is measured in the units of its font size, whatever size it is shown at: the game makes
// labels at size 10 to 60 and scales them to the height that it wants.
#pragma once

#include "engine/stage/Node.h"

namespace engine {

class Typeface;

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
        Clip,          // what sticks out of the box isn't shown
        Shrink,        // smaller letters until the text fits the box; one without a height only wraps, if it may
        ResizeHeight,  // the box is as high as the text
    };

    static std::shared_ptr<Label> create(std::string text, const std::string& fontFile, float size) {
        return make<Label>(std::move(text), Font{fontFile, size});
    }
    static std::shared_ptr<Label> create(std::string text, const Font& font) {
        return make<Label>(std::move(text), font);
    }
    Label() { setAnchor(Center); }
    bool init(std::string text, const Font& font);

    const std::string& text() const { return _text; }
    void setText(std::string text);  // scale, colour and all else stay, but not the looks of single letters
    const Font& font() const { return _font; }
    void setFont(Font font);  // through the hook
    Color textColor() const { return _textColor; }
    void setTextColor(Color color) { _textColor = color; }  // alpha: of the letters alone, outline and shadow stay
    void setOutline(Color color, int width);
    // Falls by `offset` in the parent's units, however the label is scaled or turned.
    void setShadow(Color color, Vec2 offset) { _shadowColor = color, _shadowOffset = offset; }
    void removeEffects();  // outline and shadow

    // Lengths are in units of the font size, before the label's scale. 0: not bounded.
    Size dimensions() const { return _dimensions; }
    void setDimensions(float width, float height);  // lines break at the width, and lie in the box as aligned
    void setMaxLineWidth(float width);              // lines break there; the label is as wide as its text
    void setWrap(bool wrap);                        // off: only "\n" begins a line
    Overflow overflow() const { return _overflow; }
    void setOverflow(Overflow overflow);
    void setAlignment(Align horizontal, Align vertical = Align::Start);
    void setLineSpacing(float spacing);  // more than the font's; lines of outlined text also keep clear of the outlines
    void setLetterSpacing(float spacing);
    float lineHeight() const;  // the height of a label of one line, also of an empty one
    int lineCount() const { return contentSize(), int(_lines.size()); }

    // Letters by their place in the text, counted in characters, spaces and line breaks included. What isn't there is
    // ignored. Another text begins with plain letters.
    int letterCount() const { return contentSize(), int(_letters.size()); }
    void setLetterColor(int index,
                        Color color);  // over text, outline and shadow, mixed with theirs; alpha doesn't count
    void setLetterOpacity(int index, int opacity);
    Rect letterBox(int index) const;  // in the label's space

  protected:
    void measure() override;
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    struct Letter {
        uint32_t number;  // in the typeface
        float x;          // from the line's start, before shrinking
    };
    struct Line {
        size_t begin, end;  // letters
        float width;
        Vec2 start;  // of the baseline, in the label's space
    };
    struct Layer;

    void readText();
    bool breakLines(float width);  // false when a word had to be cut
    float linePitch() const;
    Size textSize() const;
    float wrapWidth() const;  // 0: none
    void shrink();
    void place(Size box, Size text);
    Color* tintOf(int index);
    Rect boxOf(const Line& line, size_t letter) const;
    Rect inkBox() const;
    float rasterSize(float pixels, bool still);
    void drawLayer(Renderer& renderer, const Layer& layer) const;

    std::string _text;
    Font _font;
    Typeface* _typeface = nullptr;
    Color _textColor = White;
    Color _shadowColor{0, 0, 0, 0};
    Vec2 _shadowOffset;
    Size _dimensions;
    float _maxLineWidth = 0;
    float _lineSpacing = 0;
    float _letterSpacing = 0;
    Overflow _overflow = Overflow::None;
    Align _horizontal = Align::Start;
    Align _vertical = Align::Start;
    bool _wrap = true;
    bool _textStale = true;

    std::vector<Letter> _letters;
    std::vector<Line> _lines;
    std::vector<Color> _tints;  // for the first letters of the text, as far as any was changed
    float _shrink = 1;
    float _raster = 0;  // the font size in pixels that the letters were last drawn at
    Affine _drawnAt{0, 0, 0, 0};
};

}  // namespace engine
