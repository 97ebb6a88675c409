/*
 * Keeps account of what plays by game time, apart from the loudspeaker that makes it heard. play()
 * enters a sound under a new id and passes it on if there is a speaker, and step() moves all
 * positions on and drops what has ended. So isPlaying() and duration() don't depend on whether
 * anything is heard.
 */
#include "engine/sound/Audio.h"

#include "engine/base/Log.h"
#include "engine/base/Missing.h"
#include "engine/sound/Loudspeaker.h"
#include "engine/sound/SoundLength.h"
#include "engine/system/Files.h"

namespace engine::audio {

namespace {

constexpr float LongSound = 20;  // seconds

struct Sound {
    float length = -1;
    bool loop = false;
    double position = 0;
};

std::map<int, Sound> playing;
int lastId = 0;

bool audible = false;
std::unique_ptr<Loudspeaker> speaker;

// None where nobody listens.
Loudspeaker* loudspeaker() {
    if (audible && !speaker) speaker = std::make_unique<Loudspeaker>();
    return speaker.get();
}

}  // namespace

int play(const std::string& file, bool loop, float volume) {
    const std::string path = files::fullPath(file);
    if (path.empty()) {
        log::debug("there is no sound %s", file);
        missing::note("sound", file);
        return 0;
    }
    const float length = soundLength(files::read(path));
    playing[++lastId] = {length, loop};
    // Sounds of more than 20 seconds are marked as long, so that they can be streamed.
    if (Loudspeaker* speaker = loudspeaker()) speaker->play(lastId, path, loop, volume, length > LongSound);
    return lastId;
}

void preload(const std::string& file) {
    const std::string path = files::fullPath(file);
    if (path.empty()) return missing::note("sound", file);
    if (Loudspeaker* speaker = loudspeaker()) speaker->preload(path);
}

void stop(int id) {
    // An id that is unknown or has ended stops here and never reaches the speaker.
    if (!playing.erase(id)) return;
    if (speaker) speaker->stop(id);
}

void stopAll() {
    while (!playing.empty()) stop(playing.begin()->first);
}

void setVolume(int id, float volume) {
    if (speaker && isPlaying(id)) speaker->setVolume(id, volume);
}

float duration(int id) {
    const auto sound = playing.find(id);
    return sound == playing.end() ? -1 : sound->second.length;
}

bool isPlaying(int id) { return playing.contains(id); }

void step(float seconds) {
    for (auto& [id, sound] : playing) sound.position += seconds;
    // Loops end only by stop(). A length of -1 ends at the first step unless it loops.
    std::erase_if(playing,
                  [](const auto& entry) { return !entry.second.loop && entry.second.position >= entry.second.length; });
}

void setAudible(bool newAudible) {
    audible = newAudible;
    // What plays stays in the account, but isn't started again on a later speaker.
    if (!audible) speaker.reset();
}

}  // namespace engine::audio
