// The one list of what was asked for and isn't there. The game plays on without it; tests and developers are told.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::missing {

// A line such as "frame Shop_bg.png", "text gui_buy" or "sound click.mp3". Each stands on the list once.
void note(std::string_view kind, std::string_view name);
const std::vector<std::string>& list();
void clear();

// While one stands, nothing is noted: the code tries for something that need not exist, and has a way on without it.
//
//     const missing::Probe mayLackAVoice;
//     AudioMgr::playEffect(voice + ".mp3");
class Probe {
  public:
    Probe();
    ~Probe();
    Probe(const Probe&) = delete;
    Probe& operator=(const Probe&) = delete;
};

}  // namespace engine::missing
