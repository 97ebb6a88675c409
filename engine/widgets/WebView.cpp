/*
 * Turns HTML into plain text in a single pass and shows it in a label inside a scroll view. The
 * reader builds no tree: it drops tags, ends lines at some of them, resolves entities and folds
 * blanks as it copies. loadHtml puts the result into the label, lays it out and then jumps to the
 * top; a resize only repeats the layout.
 */
#include "engine/widgets/WebView.h"

#include <set>

#include "engine/system/Files.h"

namespace engine {
namespace {

const Font Letters{"", 9};
constexpr float Margin = 4;
constexpr Color TextColor{70, 60, 55, 255};

// Encodes a code point as UTF-8, six bits to each byte after the first: 0x2014 becomes E2 80 94.
std::string utf8(unsigned code) {
    if (code < 0x80) return {char(code)};
    if (code < 0x800) return {char(0xC0 | code >> 6), char(0x80 | (code & 63))};
    if (code < 0x10000) return {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
    return {char(0xF0 | (code >> 18 & 7)), char(0x80 | (code >> 12 & 63)), char(0x80 | (code >> 6 & 63)),
            char(0x80 | (code & 63))};
}

// What "&NAME;" stands for; the name itself when nobody knows.
std::string entity(const std::string& name) {
    static const std::map<std::string, unsigned, std::less<>> known{
        {"amp", '&'},      {"lt", '<'},        {"gt", '>'},       {"quot", '"'},     {"apos", '\''},
        {"nbsp", 0xA0},    {"copy", 0xA9},     {"reg", 0xAE},     {"middot", 0xB7},  {"ndash", 0x2013},
        {"mdash", 0x2014}, {"lsquo", 0x2018},  {"rsquo", 0x2019}, {"ldquo", 0x201C}, {"rdquo", 0x201D},
        {"bull", 0x2022},  {"hellip", 0x2026}, {"trade", 0x2122}};
    if (const auto found = known.find(name); found != known.end()) return utf8(found->second);
    // Numbers come in two forms: "#8212" and "#x2014" both give 0x2014. strtoul returns 0 when
    // there are no digits, so "&#x;" stays as it is.
    if (name.size() > 1 && name[0] == '#') {
        const bool hex = name[1] == 'x' || name[1] == 'X';
        const unsigned long code = std::strtoul(name.c_str() + (hex ? 2 : 1), nullptr, hex ? 16 : 10);
        if (code > 0 && code <= 0x10FFFF) return utf8(unsigned(code));
    }
    return "&" + name + ";";
}

bool isSpace(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }

// Holds only a reference, so the document must outlive it, and serves for one read, which moves
// the text out.
class Reader {
  public:
    explicit Reader(const std::string& html) : _html(html) {}

    std::string read() {
        while (_at < _html.size()) {
            // Comments are tested before tags, since they may contain a ">" that would end a tag.
            // A "<" before a blank or at the very end is plain text.
            if (_html.compare(_at, 4, "<!--") == 0)
                skipBehind("-->");
            else if (_html[_at] == '<' && _at + 1 < _html.size() && !isSpace(_html[_at + 1]))
                readTag();
            else if (_html[_at] == '&')
                readEntity();
            else
                put(_html[_at++]);
        }
        while (!_text.empty() && isSpace(_text.back())) _text.pop_back();
        return std::move(_text);
    }

  private:
    // A blank is only remembered, and written when a visible character follows on the same line.
    // So a run of them becomes one, and none begins or ends a line.
    void put(char c) {
        if (!isSpace(c)) {
            if (_space && !_text.empty() && _text.back() != '\n') _text += ' ';
            _text += c;
        }
        _space = isSpace(c);
    }
    void endLine() {
        if (!_text.empty()) _text += '\n';
        _space = false;
    }
    // When nothing is found, find gives npos, and the minimum turns that into the document's end,
    // where the loops stop.
    void skipTo(std::string_view what) { _at = std::min(_html.find(what, _at), _html.size()); }
    void skipBehind(std::string_view what) {
        skipTo(what);
        _at = std::min(_at + what.size(), _html.size());
    }
    // In small letters, whatever the document has.
    std::string nameAt(size_t at) const {
        std::string name;
        while (at < _html.size() && std::isalnum(uint8_t(_html[at]))) name += char(std::tolower(uint8_t(_html[at++])));
        return name;
    }
    void readTag() {
        const bool closes = _html.compare(_at, 2, "</") == 0;
        const std::string name = nameAt(_at + (closes ? 2 : 1));
        skipBehind(">");
        static const std::set<std::string, std::less<>> unseen{"script", "style", "title"};
        static const std::set<std::string, std::less<>> blocks{"p",  "div", "h1", "h2", "h3", "h4",    "h5",
                                                               "h6", "ul",  "ol", "li", "tr", "table", "section"};
        // Passes over closing tags of other names inside a script. It halts at the matching one,
        // which read then takes as an ordinary closing tag.
        if (!closes && unseen.contains(name)) {
            for (skipTo("</"); _at < _html.size() && nameAt(_at + 2) != name; skipTo("</")) _at += 2;
            return;
        }
        if (name == "br") return endLine();
        // Opening and closing tags both end a line, but not twice: "<p>a</p><p>b</p>" gives a and
        // b on neighbouring lines, while each "br" adds a line end of its own.
        if (blocks.contains(name) && !_text.empty() && _text.back() != '\n') endLine();
    }
    void readEntity() {
        const size_t end = _html.find(';', _at);
        // Without a semicolon close by, the "&" is plain text, and reading goes on right behind
        // it.
        if (end == std::string::npos || end - _at > 10) return put(_html[_at++]);
        const std::string text = entity(_html.substr(_at + 1, end - _at - 1));
        _at = end + 1;
        for (const char c : text) put(c);
    }

    const std::string& _html;
    size_t _at = 0;
    std::string _text;
    bool _space = false;
};

}  // namespace

std::string textOfHtml(const std::string& html) { return Reader(html).read(); }

bool WebView::init() {
    if (!ScrollView::init()) return false;
    _label = addChild(Label::create("", Letters));
    _label->setAnchor(0, 1);
    _label->setTextColor(TextColor);
    return true;
}

void WebView::loadFile(const std::string& file) { loadHtml(files::read(file)); }

void WebView::loadHtml(const std::string& html) {
    _label->setText(textOfHtml(html));
    layOut();
    jumpToTop();
}

void WebView::onResized() {
    ScrollView::onResized();
    // A resize may come before init has made the label.
    if (_label) layOut();
}

void WebView::layOut() {
    // The width comes first because line breaks decide the height. With a width of 200 and a label
    // 300 high, the inner height is 308 and the label's top lies at 304, which leaves 4 below it.
    _label->setMaxLineWidth(width() - 2 * Margin);
    setInnerSize({width(), _label->height() + 2 * Margin});
    _label->setPosition(Margin, innerSize().height - Margin);
}

}  // namespace engine
