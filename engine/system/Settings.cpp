/*
 * Keeps the settings in memory, read from a JSON file on the first access, and writes them back on
 * another thread. Setters only mark the store as changed; nothing reaches the disk until `save` or
 * `flush`. `save` doesn't wait for a write under way and holds off for a while after a failed one,
 * whereas `flush` waits for the outcome.
 */
#include "engine/system/Settings.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <charconv>
#include <future>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine::settings {

namespace {

constexpr double secondsBetweenFailedWrites = 5;

// Every value is kept as its text, which converts to any type.
struct Store {
    std::string path;  // "": nowhere to write, the settings last as long as the program
    std::map<std::string, std::string, std::less<>> values;
    bool changed = false;
    double nextTry = 0;
    std::future<bool> writing;  // on another thread, since a disk may take long; its destructor waits

    // The path is taken once, so the writable folder has to be set before the first access; a
    // later change counts only after `reload`.
    Store() {
        if (files::writablePath().empty()) return;
        path = files::writablePath() + "settings.json";
        const std::string text = files::read(path);
        if (text.empty()) return;

        rapidjson::Document document;
        document.Parse<rapidjson::kParseIterativeFlag>(text.data(), text.size());
        // A failed parse leaves the document null, so this covers broken JSON too.
        bool readable = document.IsObject();
        if (readable) {
            for (const auto& [key, value] : document.GetObject()) {
                if (!value.IsString())
                    readable = false;
                else
                    values.emplace(std::string(key.GetString(), key.GetStringLength()),
                                   std::string(value.GetString(), value.GetStringLength()));
            }
        }
        if (readable) return;
        log::warn("the stored settings are broken; they are kept as %s.broken", path);
        // Moved aside, or the next write would replace it. One value that isn't a string is
        // enough, and those read before it are dropped as well.
        files::rename(path, path + ".broken");
        values.clear();
    }

    // Waiting for zero seconds asks without blocking. A write that is done but not yet collected
    // by `finish` doesn't count.
    bool isWriting() const {
        return writing.valid() && writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    }

    // After a failure at 100, `nextTry` is 105: at 102 it rests, at 105 no longer. Set back to 50,
    // the clock gives a wait of 55, which is over the limit, so it doesn't rest.
    bool rests() const {
        const double wait = nextTry - wallclock::now();
        return wait > 0 && wait <= secondsBetweenFailedWrites;  // a clock set back doesn't hold it up
    }

    void write() {
        rapidjson::StringBuffer text;
        rapidjson::Writer<rapidjson::StringBuffer> writer(text);
        writer.StartObject();
        for (const auto& [key, value] : values) {
            writer.Key(key.data(), unsigned(key.size()));
            writer.String(value.data(), unsigned(value.size()));
        }
        writer.EndObject();
        // Cleared before the write, not after it, so that a change made meanwhile marks the store
        // again. The thread gets its own copies and never touches `values`.
        changed = false;
        writing = std::async(std::launch::async, [path = path, data = std::string(text.GetString(), text.GetSize())] {
            return files::write(path, data);
        });
    }

    // Waits for the write under way, and keeps in mind what has failed.
    void finish() {
        if (!writing.valid()) return;
        // `get` also empties the future, so another `finish` returns at once.
        if (writing.get()) {
            nextTry = 0;
            return;
        }
        changed = true;
        // `nextTry` stays set until a write succeeds, so a row of failures is logged once.
        if (nextTry == 0) log::warn("the settings can't be written to %s", path);
        nextTry = wallclock::now() + secondsBetweenFailedWrites;
    }
};

std::optional<Store> opened;

Store& store() {
    if (!opened) opened.emplace();
    return *opened;
}

const std::string* find(std::string_view key) {
    const auto found = store().values.find(key);
    return found == store().values.end() ? nullptr : &found->second;
}

// A new key counts as a change even with an empty text; an equal value doesn't, which spares a
// write.
void set(std::string_view key, std::string value) {
    Store& s = store();
    const auto [place, isNew] = s.values.try_emplace(std::string(key));
    if (!isNew && place->second == value) return;
    place->second = std::move(value);
    s.changed = true;
}

template <class Number>
std::string toText(Number value) {
    char digits[64];
    return {digits, std::to_chars(digits, digits + sizeof digits, value).ptr};
}

// "false" is no number and so gives 0, while "12px" gives 12. The fallback is only for a missing
// key.
double number(std::string_view key, double fallback) {
    const std::string* text = find(key);
    if (!text) return fallback;
    if (*text == "true") return 1;
    double value = 0;  // also for a text that is no number
    std::from_chars(text->data(), text->data() + text->size(), value);
    return value;
}

}  // namespace

bool has(std::string_view key) { return find(key); }
bool getBool(std::string_view key, bool fallback) { return number(key, fallback) != 0; }
float getFloat(std::string_view key, float fallback) { return float(number(key, fallback)); }

int getInt(std::string_view key, int fallback) {
    const double value = number(key, fallback);
    // Converting a double beyond the range of int is undefined, and `clamp` lets NaN through,
    // hence both checks. "3.9" gives 3, "1e12" gives 2147483647.
    return std::isnan(value) ? 0 : int(std::clamp(value, double(INT32_MIN), double(INT32_MAX)));
}

std::string getText(std::string_view key, std::string_view fallback) {
    const std::string* text = find(key);
    return text ? *text : std::string(fallback);
}

void setBool(std::string_view key, bool value) { set(key, value ? "true" : "false"); }
void setInt(std::string_view key, int value) { set(key, toText(value)); }
void setFloat(std::string_view key, float value) { set(key, toText(value)); }
void setText(std::string_view key, std::string_view value) { set(key, std::string(value)); }

void remove(std::string_view key) {
    Store& s = store();
    const auto found = s.values.find(key);
    if (found == s.values.end()) return;
    s.values.erase(found);
    s.changed = true;
}

void save() {
    if (!opened || opened->path.empty() || opened->isWriting()) return;
    // Doesn't block, as `isWriting` has just said no. It may mark the store as changed again, so
    // it has to come before the test below.
    opened->finish();
    if (opened->changed && !opened->rests()) opened->write();
}

void flush() {
    if (!opened || opened->path.empty()) return;
    // The write under way may hold older values, so it is awaited first and the newer ones follow.
    opened->finish();
    if (opened->changed) opened->write();  // also soon after one that failed: it may be the last chance
    opened->finish();
}

// Drops changes not yet handed to a write, but waits for one under way. The next access reads the
// file again.
void reload() { opened.reset(); }

}  // namespace engine::settings
