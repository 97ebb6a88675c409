/*
 * Holds the players and the shared record in memory, reads them from one JSON file at the start
 * and writes them back when their text has changed. Players who begin or start again get their
 * values from the subsystems' hooks, and catchUp() runs the hooks for a new day before those for
 * passing time. The list of downloadable files is built anew at each call, with remembered
 * checksums.
 */
#include "devserver/World.h"

#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "devserver/LinkCipher.h"
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

namespace fs = std::filesystem;

// Waits until it is on the disk: after a power cut, a renamed file that isn't yet is empty.
bool writeDraft(const std::string& path, const std::string& text) {
    std::remove(path.c_str());  // it may be a link that another user has left
    // The "x" makes fopen fail if something has taken the name again since the removal.
    std::FILE* const file = std::fopen(path.c_str(), "wbx");
    if (!file) return false;
    // fflush has to come before fsync, which sees only what has left the program's own buffer.
    const bool written = std::fwrite(text.data(), 1, text.size(), file) == text.size() && std::fflush(file) == 0 &&
                         fsync(fileno(file)) == 0;
    return std::fclose(file) == 0 && written;
}

constexpr const char* Shared = ":shared";  // no request can name such a user

}  // namespace

World::World(const std::string& folder) : _file(folder.empty() ? "" : folder + "/players.json") {
    std::error_code none;
    // Without a folder the path is empty and nothing exists there, so this also ends the start of
    // a world that isn't kept.
    if (!fs::exists(_file, none)) return;
    _saved = readFile(_file);
    rapidjson::Document json;
    json.Parse(_saved.c_str());
    if (!json.IsObject()) {  // an edit by hand went wrong, or the disk did
        std::fprintf(stderr, "devserver: can't read %s; it is kept as .broken\n", _file.c_str());
        std::error_code ignored;
        fs::rename(_file, _file + ".broken", ignored);
        return;
    }
    for (const auto& entry : json.GetObject()) {
        if (!entry.value.IsObject()) continue;
        const std::string id = entry.name.GetString();
        // Put in directly, since player() would treat an unknown id as a beginner and run the
        // hooks for one.
        Record& record = id == Shared ? shared : _players.try_emplace(id, Player{{}, id}).first->second;
        for (const auto& [name, value] : entry.value.GetObject()) {
            // asJson() writes every value as a string; whole numbers are taken as well, and other
            // types are skipped.
            if (value.IsInt64()) record.set(name.GetString(), value.GetInt64());
            if (value.IsString()) record.set(name.GetString(), value.GetString());
        }
    }
}

Player& World::player(const std::string& id) {
    // References to players stay good while others are added, as a std::map doesn't move its
    // entries.
    const auto [found, isNew] = _players.try_emplace(id);
    if (isNew) {
        found->second.id = id;
        restart(found->second);
    }
    return found->second;
}

void World::restart(Player& player) const {
    player.forgetAll("");
    player.set("began", now());
    inEverySubsystem(&Subsystem::newPlayer, player);
    // After all the newPlayer hooks, because a veteran hook may replace what they have set, such
    // as the name.
    if (veterans) inEverySubsystem(&Subsystem::veteran, player);
}

void World::catchUp(Player& player) const {
    // Any difference counts, so a clock that is put back begins a new day too.
    if (player.number("day") != today()) {
        // Whoever has just begun has no "day" yet, and keeps what the newPlayer hooks may have set
        // for today.
        if (player.knows("day")) player.forgetAll("today.");
        player.set("day", today());
        inEverySubsystem(&Subsystem::newDay, player);
        // Only now, so that whoever counts the deed finds the new day already set up by every
        // subsystem.
        announce(player, {Deed::CameToday});
    }
    inEverySubsystem(&Subsystem::timePasses, player);
}

std::string World::asJson() const {
    rapidjson::StringBuffer buffer;
    rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(buffer);
    const auto write = [&](const std::string& id, const Record& record) {
        writer.Key(id.c_str());
        writer.StartObject();
        for (const auto& [name, value] : record.values()) {
            writer.Key(name.c_str());
            writer.String(value.c_str());
        }
        writer.EndObject();
    };
    writer.StartObject();
    write(Shared, shared);
    for (const auto& [id, player] : _players) write(id, player);
    writer.EndObject();
    return std::string(buffer.GetString()) + '\n';
}

void World::save() {
    if (_file.empty()) return;
    std::string json = asJson();
    if (json == _saved) return;

    std::error_code error;
    fs::create_directories(fs::path(_file).parent_path(), error);
    // The draft lies in the same folder, hence on the same file system, where a rename replaces
    // the old file in one step.
    const bool written = writeDraft(_file + ".new", json);
    if (written) fs::rename(_file + ".new", _file, error);
    if (!written || error) return void(std::fprintf(stderr, "devserver: can't write %s\n", _file.c_str()));
    // Remembered only after success: a failed save leaves the old text here, and the next call
    // tries again.
    _saved = std::move(json);
}

std::string World::fileList() {
    Texts entries;
    std::error_code unreadable;  // what can't be read is left out: a closed folder, a link that goes round
    for (fs::recursive_directory_iterator at(files, fs::directory_options::skip_permission_denied, unreadable), end;
         at != end; at.increment(unreadable)) {
        if (!at->is_regular_file(unreadable) || access(at->path().c_str(), R_OK) != 0) continue;
        const std::string name = at->path().lexically_relative(files).generic_string();
        const uintmax_t size = at->file_size(unreadable);
        const auto changed = at->last_write_time(unreadable).time_since_epoch().count();
        // A changed size or time makes a new key, whose empty checksum has the file read on the
        // next line.
        std::string& known = _md5s[joined('/', name, size, changed)];
        if (known.empty()) known = md5(readFile(at->path()));
        entries.push_back(joined('&', name, "", known, "", size));
    }
    // A folder is walked in no particular order; sorted, the same files give the same text.
    std::ranges::sort(entries);
    // list() would give "0" for no entries, but here no files are "".
    return entries.empty() ? "" : list(',', entries);
}

}  // namespace devserver
