// Getting in: the game's version, its files, and the door, at which commands can make a player wait.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// What a login is answered with while the door isn't open.
const std::map<std::string, std::string> ShutDoors{
    {"closed", "8002:1"}, {"queue", "8003:3"}, {"full", "8004:1"}, {"busy", "8007:1:12"}, {"barred", "151:4:0:0"},
};

std::string door = "open";
Texts queue;  // the answers of those who wait

// The first login has no token yet, and a later one's isn't checked.
Answer logIn(Player& player, const Request&) {
    if (player.id == "0") return whole(151, 1, 0, 0);
    const std::string welcome = joined(':', 151, 0, player.id, "token" + player.id);
    if (door == "queue") queue = {"8003:0", welcome};
    if (door == "maintenance") return whole(8006, 1, said("小镇正在维护，请稍后再来"));
    return whole(ShutDoors.contains(door) ? ShutDoors.at(door) : welcome);
}

void setDoor(World& world, const Request& command) {
    door = command.text(0);
    const Texts waiting = std::exchange(queue, {});
    if (door == "open") world.current().pushes = waiting;
}

Answer checkVersion(World&, const Request&) { return door == "outdated" ? fail("游戏有新版本了，请先更新") : ok("ok"); }

Answer sendFileList(World& world, const Request&) {
    Texts entries = split(world.fileList(), ',');
    std::array<std::string, World::FileListPieces> pieces;
    for (size_t i = 0; i < entries.size(); ++i) pieces[i % World::FileListPieces] += entries[i] + ",";
    Answer answer;
    for (size_t i = 0; i < World::FileListPieces; ++i) answer.messages.push_back(joined(':', 81, i + 1, pieces[i]));
    return answer;
}

Command pushing(std::string name, std::string help, std::string message) {
    return {std::move(name), std::move(help),
            [message](World& world, const Request&) { world.current().push(message); }};
}

const Serve served({
    .replies = {{15, logIn}},
    .loginReplies = {{1, checkVersion}, {8, sendFileList}},
    .commands = {{"door STATE", "open, or why nobody gets in: queue busy full closed maintenance barred outdated",
                  setDoor},
                 {"newcomers KIND", "new or veteran: how the next account begins",
                  [](World& world, const Request& command) { world.veterans = command.text(0) == "veteran"; }},
                 pushing("elsewhere", "the account logs in on another device", "1000000"),
                 pushing("timeup", "a minor's hours of play are over", "80011111:1")},
});

}  // namespace
}  // namespace devserver
