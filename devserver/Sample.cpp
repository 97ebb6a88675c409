/*
 * Loads the sample world's tables from JSON on first use and keeps them until the program ends.
 * findRow() searches them through rows(), which does the reading and caching, and said() uses
 * findRow() to translate a text.
 */
#include "devserver/Sample.h"

#include <rapidjson/document.h>

#include <mutex>

#include "SampleFolder.h"

namespace devserver {
namespace {

std::vector<Row> readTable(const std::string& table) {
    const std::string name = table + (table.ends_with("Lan") ? "0" : "") + ".json";
    std::string content = readFile(WORLD "server/" + name);
    if (content.empty()) content = readFile(WORLD "assets/" + name);

    rapidjson::Document json;
    json.Parse(content.c_str());
    // A missing or malformed file ends up here too, since parsing it leaves no object.
    if (!json.IsObject() || !json.HasMember("data")) throw std::runtime_error("there is no table " + table);
    std::vector<Row> rows;
    for (const auto& entry : json["data"].GetArray()) {
        Row& row = rows.emplace_back();
        for (const auto& member : entry.GetObject()) row.set(member.name.GetString(), member.value.GetString());
    }
    return rows;
}

}  // namespace

const std::vector<Row>& rows(std::string_view table) {
    static std::mutex mutex;
    static std::map<std::string, std::vector<Row>, std::less<>> tables;
    const std::lock_guard lock(mutex);
    const auto found = tables.find(table);
    if (found != tables.end()) return found->second;
    // Map nodes stay in place when others are added, so references and row pointers remain valid.
    // A table that throws isn't stored.
    return tables.emplace(table, readTable(std::string(table))).first->second;
}

bool speaksEnglish = false;

std::string said(const std::string& chinese) {
    const Row* const row = speaksEnglish ? findRow("english", chinese) : nullptr;
    return row ? row->text("name") : chinese;
}

const Row* findRow(const std::string& table, const std::string& value, const std::string& key) {
    for (const Row& row : rows(table)) {
        if (row.text(key) == value) return &row;
    }
    return nullptr;
}

}  // namespace devserver
