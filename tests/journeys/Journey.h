// A long stretch of the whole game, played by taps alone, that ends with a look at the books. Its waits are for
// conditions and count game time; one that is in vain throws.
#pragma once

#include <typeindex>

#include "devserver/Record.h"
#include "support/StartedGame.h"

class Journey : public StartedGame {
  protected:
    static constexpr int LemonadeBar = 1020, MilkTeaHouse = 1021;  // tiles

    explicit Journey(bool veteran) : StartedGame(veteran) {}

    void start();  // the game, anew if it runs, and goes into the town

    // Plays `run` in a process of its own and kills that. The game's folder and the stand-in's players stay, and time
    // has passed; nothing else does but the notes that `run` returns. It must be the first thing that a test does.
    devserver::Record playAndKill(const std::function<devserver::Record()>& run);

    // `act` is called between the looks at the condition, and lets time pass.
    void keepOn(const std::string& aim, const std::function<bool()>& reached, const std::function<void()>& act,
                float seconds = 120);
    void await(const std::string& aim, const std::function<bool()>& reached);
    void awaitShown(const std::string& path);
    void touch(const std::string& path, Place place = Place::current());  // once it is there and takes touches
    static void tapAt(Vec2 point);
    void tapTile(int id);  // after dragging the town until it is near the middle

    static bool isWaitingForServer();
    static bool isInTown();
    void putAway();     // the window in front, taking what it insists on giving
    void comeToRest();  // closes what stands over the town, until nothing more comes
    void cook();        // for a moment, in the level that runs

    devserver::Record books();  // the server's, of this player
    // Taps these, one after the other, and waits until that has changed this entry of the books.
    void change(const std::string& entry, std::initializer_list<const char*> taps, Place place = Place::current());
    void buyAnUpgrade();  // for the first shop
    void expectTheBooks(Place place = Place::current());

    void expectToHaveMet(std::initializer_list<std::string> classes);  // on the stage, at some time of the journey
    std::set<std::string> touched;                                     // the whole paths of what `touch` has tapped

  private:
    void giveTheServerTime();
    void meet(const Node& node);
    void moveInto(const std::string& home);
    [[noreturn]] void playToTheKill(const std::string& home, const std::function<devserver::Record()>& run);

    TemporaryFolder _home;  // of both runs
    std::set<std::type_index> _types;
    std::set<std::string> _met;
    int _framesWaited = 0;
    std::weak_ptr<Node> _kitchen;
};
