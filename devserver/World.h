// All that the server knows, kept in one JSON file between runs.
#pragma once

#include <functional>

#include "devserver/Record.h"

namespace devserver {

class World {
  public:
    explicit World(const std::string& folder);  // "": nothing is kept

    Player& player(const std::string& id);  // one who isn't known yet begins now
    Player& current() { return player(currentId); }
    void restart(Player& player) const;  // as on the first day
    void catchUp(Player& player) const;  // with the clock

    // Only when something has changed. The file is replaced at once, so a kill leaves the old one or the new.
    void save();

    // "name&&md5&&size" of every file in the folder `files`, joined by ",". Only what has changed since the last call
    // is read: hundreds of megabytes take longer than the game waits for an answer.
    std::string fileList();
    static constexpr size_t FileListPieces = 2;  // in which it is sent

    Record shared;  // what is no single player's, such as the accounts

    // Not kept.
    std::string currentId = "0";               // who asked last
    bool veterans = false;                     // whoever begins is the sample world's veteran
    std::string files;                         // the folder of downloadable files
    std::map<std::string, std::string> codes;  // the last one sent to each phone
    std::function<void(const std::string& number, const std::string& code)> phone;  // shows it as a phone would

  private:
    std::string asJson() const;

    std::string _file;
    std::string _saved;
    std::map<std::string, Player> _players;
    std::map<std::string, std::string> _md5s;  // of the downloadable files, by name, size and time
};

}  // namespace devserver
