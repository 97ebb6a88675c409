// Plays the game by words: what `--do` takes. Commands stand between ";" or on lines of their own:
//
//     wait SECONDS             until NODE [SECONDS]      gone NODE [SECONDS]
//     tap PLACE                hold PLACE SECONDS        drag FROM TO [SECONDS]
//     pinch MIDDLE FROM TO [SECONDS]                     type "TEXT"      erase      return
//     trytap PLACE             scrollto NODE             sees "TEXT" [SECONDS]
//     shot FILE.png            tree [NODE]               dragby FROM X,Y      quit
//
// A PLACE is a path of node names or a point such as 240,135; a pinch opens two fingers from FROM to TO points apart.
// A tap fails on what is out of sight or covered, and waits until what costs something heeds it, as who pays looks
// first; `trytap` lands where the node lies, on whatever is there.
// Seconds are game time.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/autoplay/Player.h"

namespace engine {

class Script {
  public:
    // `shot` photographs the screen into a file.
    Script(const std::string& text, std::function<bool(const std::string& file)> shot);

    enum class State { Running, Done, Quit, Failed };
    State step(float seconds);  // after each frame
    const std::string& error() const { return _error; }
    std::string next() const;  // the command that it is at; "" when it is through

  private:
    using Words = std::vector<std::string>;
    bool perform(const Words& words, float seconds);  // true when the command is over
    bool touch(std::vector<player::Gesture::Way> fingers, float seconds);
    bool fail(std::string error);
    Vec2 placeOf(const std::string& word);

    std::vector<Words> _commands;
    size_t _at = 0;
    float _elapsed = 0;
    std::unique_ptr<player::Gesture> _gesture;
    std::weak_ptr<Node> _aim;  // of the tap that is beginning
    std::function<bool(const std::string&)> _shot;
    State _state = State::Running;
    std::string _error;
};

}  // namespace engine
