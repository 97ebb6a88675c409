// Where the player types. A tap opens the keyboard; text set by code calls nobody.
#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Widget.h"

namespace engine {

class TextField : public Widget {
  public:
    enum class Event { Opened, Changed, Closed, Return };

    static std::shared_ptr<TextField> create(const std::string& placeholder, const Font& font) {
        return make<TextField>(placeholder, font);
    }
    bool init(const std::string& placeholder, const Font& font);

    // A field with a box of its own and a picture behind.
    static std::shared_ptr<TextField> createBox(Size size, const std::string& picture, const Font& font);

    const std::string& text() const { return _text; }
    void setText(const std::string& text);  // cut to the length limit
    const std::string& placeholder() const { return _placeholder; }
    void setPlaceholder(const std::string& text);
    void setPlaceholderColor(Color color);
    void setTextColor(Color color);
    void setFont(const Font& font);
    void setMaxLength(int characters);  // 0: none
    void setPassword(bool on);          // shows dots
    void setDigitsOnly(bool on) { _digitsOnly = on; }
    void setMultiline(bool on);
    void setAlignment(Align horizontal, Align vertical = Align::Center);
    void onEvent(std::function<void(Event)> handler) { _onEvent = std::move(handler); }

    void openKeyboard();
    void closeKeyboard();
    bool isOpen() const { return _open; }
    static TextField* openField();  // the one that is being typed into; null when none is

    // From the host, the `--do` script and tests.
    void type(const std::string& text);
    void eraseLast();
    void pressReturn();

  protected:
    void pressEnded(const Touch& touch) override;
    void onExit() override;
    void onResized() override;
    void draw(Renderer& renderer, const Look& look) override;

  private:
    void showText();
    std::string _text;
    std::string _placeholder;
    std::shared_ptr<Label> _label;
    std::shared_ptr<Sprite> _background;
    Color _textColor = White;
    Color _placeholderColor{127, 127, 127, 255};
    int _maxLength = 0;
    bool _password = false;
    bool _digitsOnly = false;
    bool _multiline = false;
    bool _open = false;
    std::function<void(Event)> _onEvent;
};

// Shows the text of a local HTML document; there is no browser on the desktop.
class WebView : public Widget {
  public:
    static std::shared_ptr<WebView> create() { return make<WebView>(); }
    void loadFile(const std::string& file);
    void loadHtml(const std::string& html);
    const std::string& text() const { return _text; }

  private:
    std::string _text;
    std::shared_ptr<class ScrollView> _view;
};

}  // namespace engine
