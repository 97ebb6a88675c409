/*
 * Reads a script into lines of words, keeps the shapes apart from the rest, and runs either. A
 * line stays raw until it runs; then a Command is made of it with the variables of that moment,
 * which is why the same line can differ with each turn of a loop. "let" and "for" are dealt with
 * here, and other commands go to the handler, which runs a command's block by calling back. Block
 * names must be set before reading, and reading comes before running.
 */
#include "Script.h"

#include <cmath>
#include <fstream>
#include <sstream>

namespace {

// Counts calls nested in one another, so shapes that don't use themselves can't go deeper than
// this either.
constexpr int DeepestCall = 50;

// A sum such as 20+$i*12, with brackets.
class Sum {
  public:
    // Keeps only a reference, so the text must outlive the Sum.
    explicit Sum(const std::string& text) : _text(text) {}
    // Each level reads what binds tighter first: for 20+3*12, terms() takes 20 and then 36 from
    // factors(), which makes 56. Text left over at the end is an error.
    float value() {
        const float result = terms();
        if (_at != _text.size()) throw ScriptError("can't calculate " + _text);
        return result;
    }

  private:
    // Moves on only when the sign is there; `++_at` is then at least 1 and so counts as true.
    bool take(char sign) { return _at < _text.size() && _text[_at] == sign && ++_at; }
    float terms() {
        float result = factors();
        while (true) {
            if (take('+'))
                result += factors();
            else if (take('-'))
                result -= factors();
            else
                return result;
        }
    }
    float factors() {
        float result = single();
        while (true) {
            if (take('*'))
                result *= single();
            else if (take('/'))
                result /= single();
            else if (take('%'))
                result = std::fmod(result, single());
            else
                return result;
        }
    }
    float single() {
        // A minus may follow another sign, which lets negative variables be put into sums: 20-$i
        // with i at -3 reads 20--3 and gives 23.
        if (take('-')) return -single();
        if (take('(')) {
            const float result = terms();
            if (!take(')')) throw ScriptError("a bracket is missing in " + _text);
            return result;
        }
        const char* start = _text.c_str() + _at;
        char* end = nullptr;
        const float result = std::strtof(start, &end);
        if (end == start) throw ScriptError("can't calculate " + _text);
        _at += size_t(end - start);
        return result;
    }
    const std::string& _text;
    size_t _at = 0;
};

std::string written(float number) {
    std::ostringstream text;
    // Writes six digits at most and no needless zeros: 56 stays "56" and 1/3 becomes "0.333333".
    text << number;
    return text.str();
}

std::string filled(std::string word, const Variables& variables) {
    for (size_t at = 0; (at = word.find('$', at)) != std::string::npos;) {
        // Braces part a name from letters behind it: "${i}px" reads `i`, while "$ipx" would look
        // for `ipx`. At the end of the word, word[at + 1] is the closing null character, which is
        // allowed.
        const bool braced = word[at + 1] == '{';
        const size_t start = at + 1 + braced;
        size_t end = start;
        while (end < word.size() && (std::isalnum(word[end]) || word[end] == '_')) ++end;
        const auto variable = variables.find(word.substr(start, end - start));
        if (variable == variables.end()) throw ScriptError("nobody set " + word.substr(at, end - at));
        word.replace(at, end + braced - at, variable->second);
        // Goes on behind the inserted value, so a "$" within it is not replaced again and can't
        // loop forever.
        at += variable->second.size();
    }
    // Runs after the variables are in, so sums may use them: with i at 3, "a(20+$i*12)" becomes
    // "a(20+3*12)" and then "a56". Without brackets nothing is calculated. If the closing one is
    // missing, the rest of the word goes to Sum, which throws.
    for (size_t open = 0; (open = word.find('(')) != std::string::npos;) {
        size_t close = open;
        for (int depth = 0; close < word.size(); ++close) {
            depth += (word[close] == '(') - (word[close] == ')');
            if (!depth) break;
        }
        const std::string sum = word.substr(open, close - open + 1);
        word.replace(open, close - open + 1, written(Sum(sum).value()));
    }
    return word;
}

bool isNumber(const std::string& word, float& number) {
    char* end = nullptr;
    number = std::strtof(word.c_str(), &end);
    // The whole word has to be a number, so "12px" is none. `number` is overwritten even then.
    return !word.empty() && !*end;
}

// Of a loop: words, or whole numbers as in 1..5.
std::vector<std::string> values(const Command& loop) {
    std::vector<std::string> result;
    for (size_t i = 1; i < loop.count(); ++i) {
        const std::string& word = loop.text(i);
        const size_t dots = word.find("..");
        if (dots == std::string::npos) {
            result.push_back(word);
            continue;
        }
        const int last = std::atoi(word.c_str() + dots + 2);
        // Both ends count, and "1..3 8" gives 1, 2, 3 and 8. A range that runs backwards gives
        // nothing.
        for (int number = std::atoi(word.c_str()); number <= last; ++number) result.push_back(std::to_string(number));
    }
    return result;
}

}  // namespace

Command::Command(const Line& line, const Variables& variables) : _place(line.place) {
    for (const std::string& raw : line.words) {
        const std::string word = filled(raw, variables);
        // Splits at the first "=" after the variables are filled in, so a value may hold further
        // ones. If a key comes twice, the last wins.
        const size_t equals = word.find('=');
        if (equals == std::string::npos)
            _plain.push_back(word);
        else
            _options[word.substr(0, equals)] = word.substr(equals + 1);
    }
    // name() and count() rely on at least one plain word.
    if (_plain.empty()) fail("options without a command");
}

const std::string& Command::text(size_t index) const {
    if (index >= count()) fail(name() + " needs more than " + std::to_string(count()) + " arguments");
    return _plain[index + 1];
}

float Command::number(size_t index) const {
    float result = 0;
    if (!isNumber(text(index), result)) fail(text(index) + " is no number");
    return result;
}

std::vector<float> Command::numbers(size_t from) const {
    std::vector<float> result;
    for (size_t i = from; i < count(); ++i) result.push_back(number(i));
    return result;
}

float Command::option(const std::string& key, float otherwise) const {
    const auto found = _options.find(key);
    if (found == _options.end()) return otherwise;
    if (!isNumber(found->second, otherwise)) fail(found->second + " is no number");
    return otherwise;
}

std::string Command::option(const std::string& key, const std::string& otherwise) const {
    const auto found = _options.find(key);
    return found == _options.end() ? otherwise : found->second;
}

void Script::read(const std::string& file) {
    std::ifstream input(file);
    if (!input) throw ScriptError("can't read " + file);
    std::vector<Line> lines;
    int number = 0;
    for (std::string text; std::getline(input, text);) {
        Line line{file + ":" + std::to_string(++number), {}};
        std::istringstream words(text);
        // Only a "#" that stands alone begins a comment, so a colour like "#ff0000" stays a word.
        for (std::string word; words >> word && word != "#";) line.words.push_back(word);
        if (!line.words.empty()) lines.push_back(std::move(line));
    }
    for (size_t at = 0; at < lines.size();) {
        if (lines[at].words[0] != "shape") {
            _lines.push_back(lines[at++]);
            continue;
        }
        // A shape's own line is read without variables, so a "$" in its usual options is an error.
        // A later shape of the same name replaces the earlier one.
        const Command command(lines[at], {});
        _shapes[command.text(0)] = {command.options(), block(lines, at)};
    }
}

std::string Script::variable(const std::string& name) const {
    const auto found = _variables.find(name);
    return found == _variables.end() ? "" : found->second;
}

void Script::run(const Handler& handler) { run(_lines, _variables, handler); }

void Script::call(const std::string& shape, const Variables& options, const Handler& handler) {
    // Throws std::out_of_range for an unknown shape, so callers ask has() first.
    const Shape& called = _shapes.at(shape);
    // A copy, so what the shape sets ends with the call. The outer variables come first, then the
    // shape's usual options, then those of the call, each replacing the one before.
    Variables variables = _variables;
    for (const auto& [key, value] : called.usual) variables[key] = value;
    for (const auto& [key, value] : options) variables[key] = value;
    if (++_depth > DeepestCall) throw ScriptError(shape + " uses itself");
    run(called.lines, variables, handler);
    --_depth;
}

// The lines up to the matching "end"; goes on behind it.
std::vector<Line> Script::block(const std::vector<Line>& lines, size_t& at) const {
    const std::string& start = lines[at].place;
    std::vector<Line> inner;
    // `at` begins on the opening line and ends behind the matching "end". Inner blocks are kept
    // with their own "end", to be split when they run. Only the raw first word counts, so a
    // variable can't open a block.
    for (int depth = 1; ++at < lines.size();) {
        const std::string& word = lines[at].words[0];
        if (word == "for" || std::ranges::find(_blocks, word) != _blocks.end()) ++depth;
        if (word == "end" && --depth == 0) return ++at, inner;
        inner.push_back(lines[at]);
    }
    throw ScriptError(start + ": its end is missing");
}

void Script::run(const std::vector<Line>& lines, Variables& variables, const Handler& handler) {
    for (size_t at = 0; at < lines.size();) {
        const Line& line = lines[at];
        try {
            const Command command(line, variables);
            if (command.name() == "let") {
                // The values were filled in before any was set, so "let a=1 b=$a" gives `b` the
                // former `a`.
                for (const auto& [key, value] : command.options()) variables[key] = value;
                ++at;
            } else if (command.name() == "for") {
                const std::vector<Line> inner = block(lines, at);
                for (const std::string& value : values(command)) {
                    // The loop shares its variables with the lines around it, so this one keeps
                    // its last value afterwards.
                    variables[command.text(0)] = value;
                    run(inner, variables, handler);
                }
            } else if (std::ranges::find(_blocks, command.name()) != _blocks.end()) {
                const std::vector<Line> inner = block(lines, at);
                // The block refers to `inner` and `variables`, so the handler may run it as often
                // as it likes, but only before it returns.
                handler(command, [&] { run(inner, variables, handler); });
            } else {
                handler(command, [] {});
                ++at;
            }
        } catch (const ScriptError& error) {
            const std::string reason = error.what();
            // An error climbs through each nested run. The innermost line adds its place, and the
            // outer ones see ".shape:" and pass it on; this counts on script files whose names end
            // in ".shape".
            throw ScriptError(reason.find(".shape:") == std::string::npos ? line.place + ": " + reason : reason);
        }
    }
}
