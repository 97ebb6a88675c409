/*
 * Cuts a text into commands, checks them all before the first one runs, and then carries them out
 * in order over the frames. step hands the current command to perform, which returns true when it
 * is over; until then the command stays current and its waiting time adds up in _elapsed. Commands
 * for fingers leave a gesture behind, and while there is one, perform does nothing but step it.
 * Whatever goes wrong ends in fail, which stops the run and keeps the message.
 */
#include "engine/autoplay/Script.h"

#include "engine/base/Number.h"
#include "engine/stage/Director.h"
#include "engine/widgets/TextField.h"

namespace engine {
namespace {

constexpr float TapSeconds = 0.05f;
constexpr float MoveSeconds = 0.3f;
constexpr float Patience = 10;  // for "until", "gone" and "sees"

std::vector<std::vector<std::string>> commandsOf(const std::string& text) {
    std::vector<std::vector<std::string>> commands(1);
    std::string word;
    // begun tells an empty quoted word from no word at all, so that "" still counts as one.
    bool quoted = false, begun = false;
    const auto endWord = [&] {
        if (begun) commands.back().push_back(std::exchange(word, {}));
        begun = false;
    };
    // The added ";" ends the last command. Inside quotes, ";", spaces and line breaks are plain
    // letters: type "a;b" has two words.
    for (const char letter : text + ";") {
        if (letter == '"') {
            quoted = !quoted;
            begun = true;
        } else if (!quoted && (letter == ';' || letter == '\n')) {
            endWord();
            // Empty lines and ";;" add no command. Each command kept thus has a words[0], which
            // faultOf and perform read without asking.
            if (!commands.back().empty()) commands.emplace_back();
        } else if (!quoted && letter == ' ') {
            endWord();
        } else {
            word += letter;
            begun = true;
        }
    }
    // After the closing ";" the last list is the empty one begun for a next command. An empty text
    // leaves no commands, and the script is done at its first step.
    commands.pop_back();
    return commands;
}

// How many words may follow each command, and how many of them come before the numbers.
struct Shape {
    size_t least, most, names;
};
// The words after the names must be numbers. The X,Y of "dragby" counts among the names, since it
// is read as a point.
const std::map<std::string, Shape, std::less<>> shapes{
    {"wait", {1, 1, 0}}, {"until", {1, 2, 1}},    {"gone", {1, 2, 1}},   {"sees", {1, 2, 1}},   {"tap", {1, 1, 1}},
    {"hold", {2, 2, 1}}, {"trytap", {1, 1, 1}},   {"drag", {2, 3, 2}},   {"dragby", {2, 2, 2}}, {"pinch", {3, 4, 1}},
    {"type", {1, 1, 1}}, {"erase", {0, 0, 0}},    {"return", {0, 0, 0}}, {"shot", {1, 1, 1}},   {"tree", {0, 1, 1}},
    {"quit", {0, 0, 0}}, {"scrollto", {1, 1, 1}},
};

float number(const std::vector<std::string>& words, size_t index, float fallback) {
    return index < words.size() ? numberIn<float>(words[index]).value_or(fallback) : fallback;
}

// What is wrong with a command; "" when nothing is.
std::string faultOf(const std::vector<std::string>& words) {
    const auto shape = shapes.find(words[0]);
    if (shape == shapes.end()) return "there is no command '" + words[0] + "'";
    const auto& [least, most, names] = shape->second;
    // words also holds the command itself: "hold" with 2 and 2 needs exactly 3 words.
    if (words.size() <= least || words.size() > most + 1) return "'" + words[0] + "' takes other words";
    for (size_t i = names + 1; i < words.size(); ++i) {
        if (!numberIn<float>(words[i])) return "'" + words[0] + "' takes a number, not '" + words[i] + "'";
    }
    return "";
}

}  // namespace

Script::Script(const std::string& text, std::function<bool(const std::string&)> shot)
    : _commands(commandsOf(text)), _shot(std::move(shot)) {
    for (const Words& words : _commands) {
        if (std::string fault = faultOf(words); !fault.empty()) fail(std::move(fault));
    }
    // Comes last so that its message replaces the others: an open quotation mark swallows the
    // commands after it and may cause their faults.
    if (std::ranges::count(text, '"') % 2) fail("a quotation mark is missing");
}

Script::State Script::step(float seconds) {
    // Goes on through as many commands as end within this frame. A script that failed in the
    // constructor doesn't enter the loop.
    while (_state == State::Running) {
        if (_at == _commands.size()) return _state = State::Done;
        if (!perform(_commands[_at], seconds)) break;
        ++_at;
        // The frame's time is spent on the first command alone: after a "wait" that ends here, the
        // next one starts at 0.
        _elapsed = seconds = 0;
    }
    return _state;
}

std::string Script::next() const {
    std::string command;
    // A command that fails in step stays the current one, so this can still name it.
    if (_at == _commands.size()) return command;
    for (const std::string& word : _commands[_at]) command += (command.empty() ? "" : " ") + word;
    return command;
}

bool Script::fail(std::string error) {
    _error = std::move(error);
    _state = State::Failed;
    // Returns false so that a condition can end with it, as in "node || fail(...)".
    return false;
}

Vec2 Script::placeOf(const std::string& word) {
    if (const std::optional<Vec2> place = player::place(word)) return *place;
    fail("nothing to touch at '" + word + "'");
    // The point is only a filler: callers may go on with it, as touch begins no gesture once the
    // state is Failed.
    return {};
}

bool Script::touch(std::vector<player::Gesture::Way> fingers, float seconds) {
    // Only where a finger starts must lie on the stage; it may end outside.
    for (const player::Gesture::Way& finger : fingers) {
        const Size stage = visibleSize();
        if (Rect{0, 0, stage.width, stage.height}.contains(finger.from)) continue;
        char place[96];
        std::snprintf(place, sizeof place, "%.0f,%.0f lies outside the stage of %.0fx%.0f", finger.from.x,
                      finger.from.y, stage.width, stage.height);
        return fail(place);
    }
    // The gesture begins with the next frame. Returning false keeps the command current until the
    // fingers are up.
    if (_state == State::Running) _gesture = std::make_unique<player::Gesture>(std::move(fingers), seconds);
    return false;
}

bool Script::perform(const Words& words, float seconds) {
    if (_gesture) {
        const bool over = _gesture->step(seconds);
        // The exchange makes this check happen once, right after the first step, when the finger
        // is down and coverOf can tell who took it. The weak pointer is empty if the touch removed
        // the node.
        if (const std::shared_ptr<Node> aim = std::exchange(_aim, {}).lock()) {
            if (const Node* cover = player::coverOf(*aim))
                return fail("'" + words[1] + "' is covered by '" + player::pathOf(*cover) + "'");
        }
        if (!over) return false;
        _gesture.reset();
        return true;
    }
    _elapsed += seconds;
    const std::string& command = words[0];

    if (command == "wait") return _elapsed >= number(words, 1, 0);
    if (command == "until" || command == "gone") {
        // "until" ends when the node shows, "gone" when it doesn't. This is asked before the time
        // limit, so success in a late frame still counts.
        if (player::shows(words[1]) == (command == "until")) return true;
        return _elapsed > number(words, 2, Patience) &&
               fail("'" + words[1] + "' " + (command == "until" ? "didn't come" : "stays"));
    }
    if (command == "sees")
        return player::sees(words[1]) ||
               (_elapsed > number(words, 2, Patience) && fail("nothing says '" + words[1] + "'"));
    if (command == "scrollto") {
        const Node* node = player::find(words[1]);
        if (node) player::scrollIntoView(*node);
        return node || fail("there is no '" + words[1] + "'");
    }
    if (command == "tap" || command == "hold" || command == "trytap") {
        Node* const node = player::find(words[1]);
        // "trytap" aims at the middle of the node's box whether it is in sight or not; without
        // such a node it takes the word as a place, such as a point.
        const bool anyway = node && command == "trytap";
        const Vec2 at = anyway ? node->worldBox().center() : placeOf(words[1]);
        // Not over yet: the next frame looks for the place again, so the tap follows a node that
        // moves meanwhile.
        if (command == "tap" && !touches::isHeeded(at)) return false;
        // Remembered for the check for covers. A bare point matching no node has none to check,
        // and "trytap" takes whatever lies there.
        if (node && !anyway) _aim = node->weak();
        return touch({{at, at}}, number(words, 2, TapSeconds));
    }
    if (command == "drag") return touch({{placeOf(words[1]), placeOf(words[2])}}, number(words, 3, MoveSeconds));
    if (command == "dragby") {
        // The second word is an offset here: from 100,50 by 20,-10 the finger goes to 120,40.
        const Vec2 from = placeOf(words[1]);
        return touch({{from, from + placeOf(words[2])}}, MoveSeconds);
    }
    if (command == "pinch") {
        // Half the distance goes to each side, along x: "pinch 240,135 100 200" starts at x 190
        // and 290 and ends at 140 and 340.
        const Vec2 middle = placeOf(words[1]), from{number(words, 2, 0) / 2, 0}, to{number(words, 3, 0) / 2, 0};
        return touch({{middle - from, middle - to}, {middle + from, middle + to}}, number(words, 4, MoveSeconds));
    }
    if (command == "type" || command == "erase" || command == "return") {
        TextField* field = TextField::openField();
        if (!field) return fail("no text field is open for '" + command + "'");
        if (command == "type")
            field->type(words[1]);
        else if (command == "erase")
            field->eraseLast();
        else
            field->pressReturn();
        return true;
    }
    if (command == "shot") return _shot(words[1]) || fail("can't photograph into " + words[1]);
    if (command == "tree") {
        // Without a name the whole running scene is printed.
        const Node* node = words.size() > 1 ? player::find(words[1]) : runningScene();
        if (node) std::fputs(player::tree(*node).c_str(), stdout);
        return node || fail("there is no '" + words.back() + "'");
    }
    // Only "quit" comes this far, since the constructor fails on commands that aren't in the
    // table.
    _state = State::Quit;
    return false;
}

}  // namespace engine
