/*
 * Turns the commands of a script into pixels and particle files. The script hands each command
 * that isn't its own to handle(), which picks the work by name and by whether a picture or a
 * figure is open; what draw() doesn't know is looked up as a shape, whose lines come back through
 * the same handler. `_canvas` is set only while a picture is drawn, and `_place` gathers the
 * nested places, so outlines are built in local units and placed last. Scripts have to be read
 * before run(), which fills `pictures` and `files`.
 */
#include "Painter.h"

#include <numbers>

#include "FontLetters.h"

using namespace engine;

namespace {

constexpr float Degree = std::numbers::pi_v<float> / 180;

// What a frame's name says of its look: "ShopLayout_UI_CloseBtn22" is a "closebtn".
std::string kindOf(std::string name) {
    // The number goes first: "Close_12" becomes "Close", while cutting at the underscore first
    // would leave only "12". Without an underscore, npos + 1 is 0 and the next line erases
    // nothing.
    name.erase(name.find_last_not_of("0123456789_-") + 1);
    name.erase(0, name.find('_') + 1);
    if (name.starts_with("UI_")) name.erase(0, 3);
    for (char& letter : name) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return name;
}

// "*" stands for any letters.
bool matches(std::string_view pattern, std::string_view name) {
    if (pattern.empty()) return name.empty();
    if (pattern[0] == '*') {
        // The star either stands for nothing more, or swallows one letter and stays: "*btn"
        // swallows "close" and then fits "btn".
        return matches(pattern.substr(1), name) || (!name.empty() && matches(pattern, name.substr(1)));
    }
    return !name.empty() && pattern[0] == name[0] && matches(pattern.substr(1), name.substr(1));
}

Affine placeOf(const Command& command, size_t first) {
    const float x = command.count() > first ? command.number(first) : 0;
    const float y = command.count() > first + 1 ? command.number(first + 1) : 0;
    const float scale = command.option("scale", 1.f), turn = command.option("turn", 0.f) * Degree;
    // "flip" works on the width alone and "tall" on the height alone, both on top of "scale":
    // scale=2 flip=-1 tall=1.5 gives -2 across and 3 up.
    const float across = scale * command.option("flip", 1.f), cosine = std::cos(turn), sine = std::sin(turn);
    const float up = scale * command.option("tall", 1.f);
    const Affine slope{1, command.option("slope", 0.f)};
    return Affine{cosine * across, sine * across, -sine * up, cosine * up, x, y} * slope;
}

}  // namespace

Painter::Painter() {
    // Has to be set before anything is read: the script counts these words to find the "end" that
    // belongs to a shape.
    _script.setBlocks({"picture", "at", "inside", "figure", "part", "animation"});
    // The handler keeps `this`, so a Painter must stay where it was built.
    _handler = [this](const Command& command, const Run& block) { handle(command, block); };
}

void Painter::run() { _script.run(_handler); }

void Painter::handle(const Command& command, const Run& block) {
    const std::string& name = command.name();
    if (name == "color") {
        // The colour is worked out now, so it may build on one that was set earlier, and a later
        // change of that one doesn't reach it.
        _colors[command.text(0)] = color(command, command.text(1));
    } else if (name == "pattern") {
        // The first argument is the shape and the others are kinds, each of which becomes an entry
        // with the same options.
        for (size_t i = 1; i < command.count(); ++i)
            _patterns.push_back({command.text(i), command.text(0), command.options()});
    } else if (name == "picture") {
        drawPicture(command, block);
    } else if (name == "pictures") {
        drawByName(command);
    } else if (name == "particles") {
        writeParticles(command);
    } else if (name == "figure") {
        drawFigure(command, block);
    } else if (_figure && !_canvas && handleFigure(command, block)) {
        return;
    } else if (!_canvas && !_figure && !_script.has(name)) {
        // A known shape is let through even without a picture, so a shape can itself hold whole
        // pictures.
        command.fail(name + " outside of a picture");
    } else if (!_canvas || !draw(command, block)) {
        // draw() comes first, so a shape that bears the name of a built-in command is not reached
        // from inside a picture.
        callShape(command);
    }
}

// --- Pictures --------------------------------------------------------------------------------------------------------

void Painter::drawPicture(const Command& command, const Run& block) {
    const float detail = command.option("detail", 1.f);
    _canvas = std::make_unique<Canvas>(int(command.number(1) * detail), int(command.number(2) * detail));
    // The canvas and the place grow by the same factor, so the block keeps counting in the
    // script's units: 100 by 50 with detail=2 has 200 by 100 pixels, and its middle is still at 50
    // 25.
    within({detail, 0, 0, detail, 0, 0}, block);
    const std::string& name = command.text(0);
    pictures.push_back({name.ends_with(".jpg") ? name : name + ".png", _canvas->pixels()});
    // handle() takes a canvas as the sign of an open picture, so it must be gone before the next
    // command.
    _canvas.reset();
}

// Pictures that have no drawing of their own: their names say what they are.
void Painter::drawByName(const Command& command) {
    for (size_t i = 2; i < command.count(); ++i) {
        const std::string& name = command.text(i);
        const std::string kind = kindOf(name);
        Pattern pattern{.shape = command.option("as", "")};
        if (pattern.shape.empty()) {
            // The first fit wins, so "closebtn" has to be listed before "*btn", and "*btn" before
            // "*".
            const auto fits = std::ranges::find_if(_patterns, [&](auto& entry) { return matches(entry.kind, kind); });
            if (fits == _patterns.end())
                command.fail("no pattern fits " + name + ": draw it, or name a shape with as=");
            pattern = *fits;
        }
        if (!_script.has(pattern.shape)) command.fail("there is no shape " + pattern.shape);
        // `pattern` is a copy, so options of this command replace the pattern's for these pictures
        // only. The size comes last and wins over both.
        for (const auto& [key, value] : command.options()) pattern.options[key] = value;
        pattern.options["w"] = command.text(0), pattern.options["h"] = command.text(1);
        _canvas = std::make_unique<Canvas>(int(command.number(0)), int(command.number(1)));
        _script.call(pattern.shape, pattern.options, _handler);
        pictures.push_back({name + ".png", _canvas->pixels()});
    }
    _canvas.reset();
}

// A particle file holds the options as they are.
void Painter::writeParticles(const Command& command) {
    std::string text = "<plist version=\"1.0\">\n<dict>\n";
    for (const auto& [key, value] : command.options()) {
        const std::string type = key == "textureFileName" ? "string" : "real";
        text += " <key>" + key + "</key><" + type + ">" + value + "</" + type + ">\n";
    }
    files.push_back({command.text(0) + ".plist", text + "</dict>\n</plist>\n"});
}

void Painter::within(const Affine& place, const Run& run) {
    // The new place is put inside the current one, so nested places add up, and the old one
    // returns after the run for the commands that follow.
    const Affine before = std::exchange(_place, _place * place);
    run();
    _place = before;
}

void Painter::callShape(const Command& command) {
    if (!_script.has(command.name())) command.fail("what is " + command.name() + "?");
    // The options serve twice: "scale", "turn" and the like make up the place, and the whole set
    // also reaches the shape's lines as variables.
    within(placeOf(command, 0), [&] { _script.call(command.name(), command.options(), _handler); });
}

// False means that the name is no drawing command, which tells handle() to try a shape. Fills take
// the colour and then their numbers; strokes have their width in between, so their points begin at
// argument 2.
bool Painter::draw(const Command& command, const Run& block) {
    const std::string& name = command.name();
    const auto fill = [&](const Outline& outline) { _canvas->fill(placed(_place, outline), brush(command)); };
    const auto at = [&](size_t index) { return Vec2{command.number(index), command.number(index + 1)}; };

    if (name == "at") {
        within(placeOf(command, 0), block);
    } else if (name == "inside") {
        _canvas->beginInside();
        block();
        _canvas->endInside();
    } else if (name == "oval") {
        const float radius = command.number(3);
        fill(oval(at(1), {radius, command.count() > 4 ? command.number(4) : radius}));
    } else if (name == "box") {
        fill(roundedBox(at(1), at(3), command.count() > 5 ? command.number(5) : 0));
    } else if (name == "poly") {
        fill(roundedPolygon(points(command, 1), command.option("round", 0.f)));
    } else if (name == "blob") {
        fill(smoothCurve(points(command, 1), true));
    } else if (name == "star") {
        const float radius = command.number(3);
        fill(star(at(1), radius, radius * command.option("inner", 0.5f), int(command.option("points", 5.f))));
    } else if (name == "pie") {
        fill(pie(at(1), command.number(3), command.number(4), command.number(5)));
    } else if (name == "hoop") {
        // placed() moves only the points, so the width of a stroke has to be scaled separately by
        // unit().
        _canvas->stroke(placed(_place, oval(at(2), {command.number(4), command.number(4)})), command.number(1) * unit(),
                        brush(command));
    } else if (name == "line" || name == "loop") {
        const Outline outline{points(command, 2), name == "loop"};
        _canvas->stroke(placed(_place, outline), command.number(1) * unit(), brush(command));
    } else if (name == "curve" || name == "ring") {
        const Outline outline = smoothCurve(points(command, 2), name == "ring");
        _canvas->stroke(placed(_place, outline), command.number(1) * unit(), brush(command));
    } else if (name == "text") {
        drawText(command);
    } else {
        return false;
    }
    return true;
}

// "English|Chinese" is the one of the two that `$language` reads.
std::string Painter::wordsOf(const Command& text) const {
    std::string words;
    // The script has split the text at its spaces, so it is joined again from argument 4 on,
    // behind colour, x, y and height. Several spaces in a row become one.
    for (size_t i = 4; i < text.count(); ++i) words += (i > 4 ? " " : "") + text.text(i);
    const size_t bar = words.find('|');
    if (bar == std::string::npos) return words;

    const std::string language = _script.variable("language");
    if (language.empty()) text.fail("two languages, and nobody set $language");
    // These three values take the part behind the bar; any other takes the part before it.
    return language == "0" || language == "1" || language == "5" ? words.substr(bar + 1) : words.substr(0, bar);
}

// Each letter has a square of its own, somewhat higher than a capital.
void Painter::drawInFont(const Command& command, const std::u32string& letters) {
    constexpr float SquareToCapital = 1.4f, FontsBold = 1.6f, UsualBold = 2, WeightPerBold = 0.06f;
    const float count = float(letters.size());
    // A long text shrinks to fit "width": 10 letters of height 20 would get squares of 28, but
    // width=200 makes them 20.
    const float side = std::min(command.number(3) * SquareToCapital, command.option("width", 1e6f) / count);
    // Boldness up to 1.6 adds nothing, since the weight can't go below 0; the usual 2 gives 0.06 *
    // 0.4 = 0.024 of the square.
    const float weight = WeightPerBold * std::max(command.option("bold", UsualBold) - FontsBold, 0.f);
    for (size_t i = 0; i < letters.size(); ++i) {
        // Centres the row on the given point: three letters stand at -1, 0 and 1 sides from it.
        const float x = command.number(1) + (float(i) - (count - 1) / 2) * side;
        const auto shape = fontLetter(letters[i], _place * Affine{side, 0, 0, side, x, command.number(2)}, weight);
        if (!shape) command.fail("no installed font has these letters: see cmake/prepare.sh");
        _canvas->stamp(*shape, color(command, command.text(0)));
    }
}

// Words in one line, around a point and no wider than the option "width". Latin letters are shapes.
void Painter::drawText(const Command& command) {
    constexpr float Width = 6, Gap = 3, Height = 10;
    const std::string letters = wordsOf(command);
    // Fewer codes than bytes means that some letter takes more than one byte in UTF-8. The whole
    // line then goes to the font, its Latin letters too.
    if (const std::u32string codes = codesOf(letters); codes.size() < letters.size()) return drawInFont(command, codes);

    const auto widthOf = [](char letter) {
        return std::string_view("iI!").find(letter) != std::string::npos ? 0.6f : letter == ' ' ? 2 : Width;
    };
    // Starts at minus one gap because the loop adds a gap behind the last letter as well: "Hi" is
    // -3 + 9 + 3.6 = 9.6 long.
    float length = -Gap;
    for (const char letter : letters) length += widthOf(letter) + Gap;
    const float most = command.option("width", 1e6f);
    // An empty text has length -3; the lower limit of 1 keeps the division sound.
    const float scale = std::min(command.number(3) / Height, most / std::max(length, 1.f));
    const Variables options{{"color", command.text(0)}, {"bold", command.option("bold", std::string("2"))}};
    float next = -length / 2;
    for (const char sign : letters) {
        // Letter shapes are drawn in a cell 6 wide. A narrow one moves left by half of what it
        // lacks, 2.7 for an "i", so that the middle of its cell falls on the middle of its narrow
        // slot.
        const float left = next - (Width - widthOf(sign)) / 2;
        next += widthOf(sign) + Gap;
        static const std::map<char, std::string> signs{
            {'+', "plus"}, {'-', "minus"}, {'%', "percent"}, {'?', "question"}, {'!', "bang"}};
        const auto named = signs.find(sign);
        const std::string letter =
            "letter_" + (named == signs.end() ? std::string(1, char(std::tolower(sign))) : named->second);
        // `next` has already moved on, so a space or a letter without a shape leaves its room
        // empty.
        if (!_script.has(letter)) continue;
        const Vec2 corner{command.number(1) + left * scale, command.number(2) - Height / 2 * scale};
        within({scale, 0, 0, scale, corner.x, corner.y}, [&] { _script.call(letter, options, _handler); });
    }
}

std::vector<Vec2> Painter::points(const Command& command, size_t from) const {
    std::vector<Vec2> result;
    const std::vector<float> numbers = command.numbers(from);
    if (numbers.size() % 2 || numbers.size() < 4) command.fail("points are pairs of numbers");
    for (size_t i = 0; i < numbers.size(); i += 2) result.push_back({numbers[i], numbers[i + 1]});
    return result;
}

// The square root of the area's growth, a middle value when the two directions differ: 2 across
// and 8 up give 4. A flipped place has a negative determinant, hence the abs.
float Painter::unit() const { return std::sqrt(std::abs(_place.determinant())); }

// "tea", "tea+20" (lighter), "tea-20" (darker), "#rrggbb" or "#rrggbbaa".
Color Painter::color(const Command& command, const std::string& text) const {
    // The first + or - ends the name, so names of colours can't contain either.
    const size_t sign = text.find_first_of("+-");
    const std::string name = text.substr(0, sign);
    Color result;
    if (name.starts_with("#") && (name.size() == 7 || name.size() == 9)) {
        result = Color::hex(uint32_t(std::stoul(name.substr(1, 6), nullptr, 16)));
        if (name.size() == 9) result.a = uint8_t(std::stoul(name.substr(7), nullptr, 16));
    } else if (const auto known = _colors.find(name); known != _colors.end()) {
        result = known->second;
    } else {
        command.fail("no colour " + name);
    }
    // stof reads the sign too: "tea-20" passes -0.2 and "tea+20" passes 0.2.
    return sign == std::string::npos ? result : lighter(result, std::stof(text.substr(sign)) / 100);
}

Brush Painter::brush(const Command& command) const {
    Brush brush;
    brush.color = color(command, command.text(0));
    if (const std::string below = command.option("to", ""); !below.empty()) brush.below = color(command, below);
    if (const std::string edge = command.option("rim", ""); !edge.empty()) brush.edge = color(command, edge);
    // Edge and softness are lengths and grow with the place; light and alpha are plain factors and
    // don't.
    brush.edgeWidth = command.option("edge", 2.5f) * unit();
    brush.light = command.option("light", 1.f);
    brush.alpha = command.option("alpha", 1.f);
    brush.soft = command.option("soft", 0.f) * unit();
    return brush;
}
