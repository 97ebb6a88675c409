/*
 * Keeps the text that a player types, shows it through a label with a blinking caret, and tells a
 * handler what the player did. A new text or colour goes through showText, which fills the label
 * and then has placeText fit or align it. At most one field is open, the one that the shared focus
 * points at, so opening a field first closes the one before. type and eraseLast report a change,
 * while setText stays silent.
 */
#include "engine/widgets/TextField.h"

#include "engine/render/FillBox.h"
#include "engine/stage/Director.h"
#include "engine/stage/NodeTasks.h"

namespace engine {
namespace {

constexpr double CaretSeconds = 0.5;  // shown, then hidden

// In UTF-8 the bytes after a character's first have the form 10xxxxxx: "é" is C3 A9, and only C3
// counts.
bool beginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

size_t lengthOf(const std::string& text) { return size_t(std::count_if(text.begin(), text.end(), beginsCharacter)); }

}  // namespace

TextField* TextField::openField() { return dynamic_cast<TextField*>(focus); }

bool TextField::init(const std::string& placeholder, const Font& font) {
    setTouchEnabled(true);
    _label = Label::create("", font);
    _placeholder = placeholder;
    showText();
    return true;
}

// --- Its look -----------------------------------------------------------------------------------------------------

void TextField::setText(const std::string& text) {
    _text = cut(text);
    showText();
}

void TextField::setPlaceholderColor(Color color) {
    _placeholderColor = color;
    showText();
}

void TextField::setTextColor(Color color) {
    _textColor = color;
    showText();
}

void TextField::setMaxLength(int characters) {
    _maxLength = characters;
    setText(_text);
}

void TextField::setPassword(bool on) {
    _password = on;
    showText();
}

void TextField::setAlignment(Align align) {
    _align = align;
    placeText();
}

std::string TextField::cut(const std::string& text) const {
    if (_maxLength <= 0) return text;
    int characters = 0;
    // Stops at the first byte of the character that is one too many, so none is split: with a
    // limit of 2, "aéb" ends before the b.
    const auto end = std::find_if(text.begin(), text.end(),
                                  [&](char byte) { return beginsCharacter(byte) && ++characters > _maxLength; });
    return {text.begin(), end};
}

void TextField::showText() {
    const bool empty = _text.empty();
    _label->setText(empty ? _placeholder : _password ? std::string(lengthOf(_text), '*') : _text);
    _label->setTextColor(empty ? _placeholderColor : _textColor);
    placeText();
}

void TextField::placeText() {
    const Size text = _label->contentSize();
    if (!_sized) {
        // Tells onResized that this size comes from the text; else it would count as one set by
        // code and end the fitting for good.
        _fitting = true;
        setContentSize(text);
        _fitting = false;
    }
    const float spare = width() - text.width;
    float x = _align == Align::Start ? 0 : _align == Align::Center ? spare / 2 : spare;
    // In a box of 100, a text of 130 leaves -30: at x = -30 its end meets the right edge while
    // typing, at 0 its start shows.
    if (spare < 0) x = isOpen() && !_text.empty() ? spare : 0;
    _label->setAnchor(0, 0.5f);
    _label->setPosition(x, height() / 2);
}

void TextField::onResized() {
    if (_fitting) return;
    _sized = true;
    placeText();
}

void TextField::draw(Renderer& renderer, const DrawState& state) {
    const DrawState inside = stateForChildren(state);
    if (_sized) renderer.beginBox(state.world, {0, 0, width(), height()});
    _label->visit(renderer, inside);
    if (_sized) renderer.endBox();

    // Counted from the last keystroke: after typing at 10.0 the caret shows at 10.3, not at 10.7,
    // and again at 11.2.
    if (!isOpen() || std::fmod(director::time() - _typed, 2 * CaretSeconds) >= CaretSeconds) return;
    const float tall = _label->lineHeight(), thick = tall / 16;
    const float x = _text.empty() ? _label->position().x : _label->position().x + _label->width();
    const Rect caret{std::clamp(x, 0.f, std::max(0.f, width() - thick)), (height() - tall) / 2, thick, tall};
    fillBox(renderer, state.world, caret, premultiplied(_textColor * state.tint));
}

// --- The keyboard -------------------------------------------------------------------------------------------------

void TextField::onEvent(std::function<void(Event)> handler) {
    _onEvent = handler ? std::make_shared<const std::function<void(Event)>>(std::move(handler)) : nullptr;
}

void TextField::tell(Event event) {
    // The copy keeps the function alive while it runs, even if it sets another handler.
    if (const auto handler = _onEvent) (*handler)(event);
}

void TextField::openKeyboard() {
    if (isOpen() || !isOnStage()) return;
    const KeepRemoved keepRemoved;
    if (TextField* open = openField()) open->closeKeyboard();
    if (!isOnStage()) return;  // whoever was told of that has taken it away
    focus = this;
    _typed = director::time();
    placeText();
    tell(Event::Opened);
}

void TextField::closeKeyboard() {
    if (!isOpen()) return;
    const KeepRemoved keepRemoved;
    // Cleared before the handler is told, so that isOpen is already false there and a nested
    // closeKeyboard does nothing.
    focus = nullptr;
    placeText();
    tell(Event::Closed);
}

void TextField::onExit() {
    Widget::onExit();
    if (isOpen()) focus = nullptr;  // silently: whoever takes the field away knows
}

void TextField::pressed(Press step, const Touch& touch) {
    if (step == Press::Ended) openKeyboard();
    Widget::pressed(step, touch);
}

void TextField::type(const std::string& text) {
    std::string typed;
    for (const char byte : text) {
        // Without the cast, bytes from 128 up would be negative where char is signed, and UTF-8
        // letters would be dropped.
        if (_digitsOnly ? byte >= '0' && byte <= '9' : uint8_t(byte) >= ' ' && byte != 127) typed += byte;
    }
    typed = cut(_text + typed);
    // At the length limit nothing may be left to add; then no event is sent.
    if (typed == _text) return;
    const KeepRemoved keepRemoved;
    _typed = director::time();
    setText(typed);
    tell(Event::Changed);
}

void TextField::eraseLast() {
    if (_text.empty()) return;
    const KeepRemoved keepRemoved;
    _typed = director::time();
    // Steps back to the first byte of the last character: in "aé", 61 C3 A9, it goes from A9 to C3
    // and keeps "a".
    size_t last = _text.size() - 1;
    while (last > 0 && !beginsCharacter(_text[last])) --last;
    setText(_text.substr(0, last));
    tell(Event::Changed);
}

void TextField::pressReturn() {
    const KeepRemoved keepRemoved;
    tell(Event::Return);
    closeKeyboard();
}

}  // namespace engine
