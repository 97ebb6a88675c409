#include "devserver/World.h"

#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include <filesystem>
#include <fstream>
#include <iterator>

namespace devserver {

namespace {

// The entries of "12-3,15-1", by id.
std::map<std::string, int> entries(const std::string& list) {
    std::map<std::string, int> counts;
    for (size_t at = 0; at < list.size();) {
        const size_t end = std::min(list.find(',', at), list.size());
        const std::string entry = list.substr(at, end - at);
        const size_t dash = entry.find('-');
        if (dash != std::string::npos) counts[entry.substr(0, dash)] += std::atoi(entry.c_str() + dash + 1);
        at = end + 1;
    }
    return counts;
}

}  // namespace

Player::Player()
    : _numbers{{"coins", 1000}, {"diamonds", 100}, {"stamina", 30}, {"maxStamina", 30}, {"freeNames", 1}},
      _texts{{"name", "小满"}, {"shops", "1"}, {"areas", "1"}} {}

int64_t Player::number(const std::string& name) const {
    const auto found = _numbers.find(name);
    return found == _numbers.end() ? 0 : found->second;
}

bool Player::pay(const std::string& purse, int64_t price) {
    if (price < 0 || number(purse) < price) return false;
    _numbers[purse] -= price;
    return true;
}

std::string Player::text(const std::string& name) const {
    const auto found = _texts.find(name);
    return found == _texts.end() || found->second.empty() ? "0" : found->second;
}

void Player::add(const std::string& list, const std::string& id, int amount) {
    auto counts = entries(text(list));
    counts[id] += amount;
    std::string joined;
    for (const auto& [key, count] : counts)
        if (count > 0) joined += (joined.empty() ? "" : ",") + key + "-" + std::to_string(count);
    _texts[list] = joined;
}

World::World(std::string folder) : _file(folder.empty() ? "" : folder + "/players.json") {
    std::ifstream file(_file);
    const std::string content{std::istreambuf_iterator<char>(file), {}};
    rapidjson::Document json;
    json.Parse(content.c_str());
    if (!json.IsObject()) return;
    for (const auto& entry : json.GetObject()) {
        if (!entry.value.IsObject()) continue;
        Player& player = _players[entry.name.GetString()];
        for (const auto& member : entry.value.GetObject()) {
            if (member.value.IsInt64()) player.set(member.name.GetString(), member.value.GetInt64());
            if (member.value.IsString()) player.set(member.name.GetString(), std::string(member.value.GetString()));
        }
    }
}

void World::save() const {
    if (_file.empty()) return;
    rapidjson::StringBuffer buffer;
    rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(buffer);
    writer.StartObject();
    for (const auto& [id, player] : _players) {
        if (player == Player()) continue;  // only asked, never did anything
        writer.Key(id.c_str());
        writer.StartObject();
        for (const auto& [name, value] : player._numbers) writer.Key(name.c_str()), writer.Int64(value);
        for (const auto& [name, value] : player._texts) writer.Key(name.c_str()), writer.String(value.c_str());
        writer.EndObject();
    }
    writer.EndObject();

    std::filesystem::create_directories(std::filesystem::path(_file).parent_path());
    std::ofstream(_file + ".new") << buffer.GetString() << '\n';
    std::filesystem::rename(_file + ".new", _file);
}

}  // namespace devserver
