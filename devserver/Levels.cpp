// The levels of each shop, and how far the player has come in them. What the shops hold is written in sample/server/.
#include <rapidjson/document.h>

#include <fstream>
#include <iterator>

#include "devserver/Replies.h"
#include "SampleFolder.h"

namespace devserver {
namespace {

using Row = std::map<std::string, std::string>;

// Read anew each time, so that a rebuilt table counts at once.
std::vector<Row> rows(const std::string& table) {
    std::ifstream file(WORLD "server/" + table + ".json");
    const std::string content{std::istreambuf_iterator<char>(file), {}};
    rapidjson::Document json;
    json.Parse(content.c_str());
    std::vector<Row> rows;
    if (!json.IsObject() || !json.HasMember("data")) return rows;
    for (const auto& entry : json["data"].GetArray()) {
        Row& row = rows.emplace_back();
        for (const auto& member : entry.GetObject()) row[member.name.GetString()] = member.value.GetString();
    }
    return rows;
}

void append(std::string& list, char separator, const std::string& entry) {
    if (!list.empty()) list += separator;
    list += entry;
}

std::string level(Row& row) {
    std::string level;
    for (const char* field : {"stageId", "lvlId", "targetType", "targetNum", "limitType", "limitNum", "failType",
                              "customerInterval", "customerPatience", "orderList", "machineList", "materialList",
                              "orderProb", "gameInfo", "dishList", "rewardTile", "resultValue", "targetInfo"})
        append(level, '&', row[field]);
    return level;
}

// What the player has changed, under a name such as "machines14", or what everybody begins with.
std::string own(const Player& player, const std::string& name, const std::string& atFirst) {
    const std::string changed = player.text(name);
    return changed == "0" ? atFirst : changed;
}

// A level that was played is kept as "level14-3": "3-1-1110-250", its stars, that it is open, the goals that were met
// and the best result. Each opens the next.
std::string progress(const Player& player, const std::string& shop, const std::vector<Row>& levels) {
    std::string progress;
    bool open = true;
    for (Row row : levels) {
        if (row["stageId"] != shop) continue;
        const std::string played = own(player, "level" + shop + "-" + row["lvlId"], open ? "0-1-0000-0" : "0-0-0000-0");
        append(progress, ',', row["lvlId"] + "-" + played);
        open = std::atoi(played.c_str()) > 0;
    }
    return progress;
}

}  // namespace

const Replies levelReplies = {
    {302,
     [](Player&, const Request&) {
         std::string levels;
         for (Row& row : rows("levels")) append(levels, '|', level(row));
         return ok(levels);
     }},
    {306,
     [](Player& player, const Request&) {
         const std::vector<Row> levels = rows("levels");
         const std::string opened = "," + player.text("shops") + ",";
         std::string shops;
         for (Row& kitchen : rows("kitchens")) {
             const std::string shop = kitchen["stage"];
             if (opened.find("," + shop + ",") == std::string::npos) continue;
             std::string entry = shop;
             append(entry, '&', std::to_string(player.number("currency" + shop)));
             for (const std::string list : {"machines", "materials", "dishes"})
                 append(entry, '&', own(player, list + shop, kitchen[list]));
             append(entry, '&', progress(player, shop, levels));
             append(shops, '.', entry);
         }
         return ok(shops);
     }},
};

}  // namespace devserver
