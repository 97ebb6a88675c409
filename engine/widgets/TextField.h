// Where the player types. A tap opens the keyboard, and one elsewhere closes it; text set by code calls nobody.
#pragma once

#include "engine/nodes/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

// It is as large as its text or placeholder until code gives it a size: then the text lies inside that box, and shows
// its end while the player types more than fits.
class TextField : public Widget {
  public:
    enum class Event {
        Opened,
        Changed,  // by the player; the handler may set another text
        Return,   // the keyboard's "done" key, then
        Closed,   // however that came
    };

    static std::shared_ptr<TextField> create(const std::string& placeholder, const Font& font) {
        return make<TextField>(placeholder, font);
    }
    bool init(const std::string& placeholder, const Font& font);

    const std::string& text() const { return _text; }
    void setText(const std::string& text);  // cut to the length limit
    const std::string& placeholder() const { return _placeholder; }
    void setPlaceholderColor(Color color);
    void setTextColor(Color color);
    void setMaxLength(int characters);  // 0: none
    void setPassword(bool on);          // shows stars
    void setDigitsOnly(bool on) { _digitsOnly = on; }
    void setAlignment(Align align);  // in a box
    void onEvent(std::function<void(Event)> handler);

    void openKeyboard();  // on stage only; also where its touch is off
    void closeKeyboard();
    bool isOpen() const { return openField() == this; }
    static TextField* openField();  // the one that is being typed into; null when none is

    // From the host, the `--do` script and tests.
    void type(const std::string& text);
    void eraseLast();
    void pressReturn();

  protected:
    void touchedElsewhere() override { closeKeyboard(); }
    void pressed(Press step, const Touch& touch) override;
    void onExit() override;
    void onResized() override;
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    void showText();
    void placeText();
    void tell(Event event);
    std::string cut(const std::string& text) const;

    std::string _text;
    std::string _placeholder;
    std::shared_ptr<Label> _label;
    Color _textColor = White;
    Color _placeholderColor{127, 127, 127, 255};
    Align _align = Align::Start;
    int _maxLength = 0;
    bool _password = false;
    bool _digitsOnly = false;
    bool _sized = false;    // by code
    bool _fitting = false;  // by the text, now
    double _typed = 0;      // when the caret last stood still
    std::shared_ptr<const std::function<void(Event)>> _onEvent;
};

}  // namespace engine
