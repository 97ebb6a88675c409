// The little language that the art is written in: one command a line, with variables, sums, loops and shapes that
// are defined once and used often. sample/art/README.md shows it.
#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

struct Line {
    std::string place;  // file and number, for messages
    std::vector<std::string> words;
};

struct ScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

using Variables = std::map<std::string, std::string>;

// The words of a command with all variables and sums replaced, its plain arguments apart from its options.
class Command {
  public:
    Command(const Line& line, const Variables& variables);

    const std::string& name() const { return _plain[0]; }
    size_t count() const { return _plain.size() - 1; }  // of the arguments
    const std::string& text(size_t index) const;        // from 0
    float number(size_t index) const;
    std::vector<float> numbers(size_t from) const;
    float option(const std::string& key, float otherwise) const;
    std::string option(const std::string& key, const std::string& otherwise) const;
    const Variables& options() const { return _options; }
    [[noreturn]] void fail(const std::string& reason) const { throw ScriptError(_place + ": " + reason); }

  private:
    std::string _place;
    std::vector<std::string> _plain;
    Variables _options;
};

class Script {
  public:
    void read(const std::string& file);  // keeps the shapes and variables that it defines
    bool has(const std::string& shape) const { return _shapes.contains(shape); }
    std::string variable(const std::string& name) const;  // one that was set outside of any shape, or ""

    // Runs what was read outside of any shape, or a shape, and hands over each command that isn't the language's own.
    // `Run` runs the lines of the command's block, when it has one.
    using Run = std::function<void()>;
    using Handler = std::function<void(const Command&, const Run& block)>;
    void run(const Handler& handler);
    void call(const std::string& shape, const Variables& options, const Handler& handler);
    void setBlocks(std::vector<std::string> names) { _blocks = std::move(names); }  // commands that have a block

  private:
    struct Shape {
        Variables usual;
        std::vector<Line> lines;
    };
    void run(const std::vector<Line>& lines, Variables& variables, const Handler& handler);
    std::vector<Line> block(const std::vector<Line>& lines, size_t& at) const;

    std::vector<std::string> _blocks;
    std::vector<Line> _lines;
    std::map<std::string, Shape> _shapes;
    Variables _variables;
    int _depth = 0;
};
