/*
 * Plays sounds through SDL_mixer on a thread of its own, so that callers don't wait for files and
 * decoding. The public calls queue work under the mutex and wake the thread, where run() hands one
 * piece after another to the Mixer. Preloads have a second queue, which is served only while the
 * first is empty.
 */
#include "engine/sound/Loudspeaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

namespace engine {

namespace {

constexpr int Channels = 32;
constexpr size_t MostDecodedBytes = 64 << 20;

// Half volume is 64 of SDL_mixer's 128; values outside 0 to 1 are clamped.
int mixerVolume(float volume) { return int(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)); }

}  // namespace

// All of it belongs to the loudspeaker's thread.
struct Loudspeaker::Mixer {
    struct Sound {
        Mix_Chunk* chunk;
        uint64_t lastUse;
    };

    Mixer() {
        isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                 Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) == 0;
        // On failure the error text is copied here, because SDL keeps its errors for each thread
        // and the main thread would see its own.
        if (isOpen)
            Mix_AllocateChannels(Channels);
        else
            runOnMainThread([error = std::string(SDL_GetError())] { log::warn("there will be no sound: %s", error); });
    }

    ~Mixer() {
        if (isOpen) {
            // Everything is halted before its data is freed, and the device is closed last.
            Mix_HaltChannel(-1);
            stopMusic();
            for (const auto& [path, sound] : sounds) Mix_FreeChunk(sound.chunk);
            Mix_CloseAudio();
            Mix_Quit();
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    void play(int id, const std::string& path, bool loop, float volume, bool isLong) {
        // A long sound is streamed if no other music plays; otherwise it is decoded whole and
        // takes a channel like a short one.
        if (isLong && !Mix_PlayingMusic()) return playMusic(id, path, loop, volume);
        Mix_Chunk* chunk = decoded(path);
        // Takes the first free channel. When all 32 are busy the sound is left out.
        for (int channel = 0; chunk && channel < Channels; ++channel) {
            if (Mix_Playing(channel)) continue;
            // Set before the start, or the first samples would have the volume of the channel's
            // last sound.
            Mix_Volume(channel, mixerVolume(volume));
            Mix_PlayChannel(channel, chunk, loop ? -1 : 0);
            playing[channel] = id;
            return;
        }
    }

    void playMusic(int id, const std::string& path, bool loop, float volume) {
        // Music that ended by itself is still held and is freed here.
        stopMusic();
        // Opened by its content: the name says mp3 for every format.
        music = Mix_LoadMUS_RW(SDL_RWFromFile(path.c_str(), "rb"), 1);
        if (!music) return;
        Mix_VolumeMusic(mixerVolume(volume));
        Mix_PlayMusic(music, loop ? -1 : 0);
        musicId = id;
    }

    void stopMusic() {
        if (music) Mix_FreeMusic(std::exchange(music, nullptr));
        musicId = 0;
    }

    void stop(int id) {
        if (id == musicId) stopMusic();
        forChannel(id, [](int channel) { Mix_HaltChannel(channel); });
    }

    void setVolume(int id, float volume) {
        if (id == musicId) Mix_VolumeMusic(mixerVolume(volume));
        forChannel(id, [volume](int channel) { Mix_Volume(channel, mixerVolume(volume)); });
    }

    void forChannel(int id, const std::function<void(int)>& act) const {
        // Channels start with id 0, which play() in audio never gives out, so an unused one is
        // never found. A finished channel keeps its id until it is used again.
        const auto found = std::ranges::find(playing, id);
        if (found != playing.end()) act(int(found - playing.begin()));
    }

    Mix_Chunk* decoded(const std::string& path) {
        const auto known = sounds.find(path);
        if (known != sounds.end()) {
            known->second.lastUse = ++uses;
            return known->second.chunk;
        }
        Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromFile(path.c_str(), "rb"), 1);
        if (!chunk) return nullptr;
        // The decoded size counts, not the file's: 44100 Hz in stereo with 16 bits takes 176400
        // bytes a second, so the limit holds about six minutes.
        decodedBytes += chunk->alen;
        sounds[path] = {chunk, ++uses};
        // The new sound has the latest use and is spared, so the pointer returned below stays
        // good. The limit may be exceeded while all others are playing.
        while (decodedBytes > MostDecodedBytes && forgetOldest()) {
        }
        return chunk;
    }

    // The newest sound stays, and so does what plays.
    bool forgetOldest() {
        auto oldest = sounds.end();
        for (auto sound = sounds.begin(); sound != sounds.end(); ++sound) {
            if (sound->second.lastUse == uses || isHeard(sound->second.chunk)) continue;
            if (oldest == sounds.end() || sound->second.lastUse < oldest->second.lastUse) oldest = sound;
        }
        if (oldest == sounds.end()) return false;
        decodedBytes -= oldest->second.chunk->alen;
        Mix_FreeChunk(oldest->second.chunk);
        sounds.erase(oldest);
        return true;
    }

    static bool isHeard(const Mix_Chunk* chunk) {
        for (int channel = 0; channel < Channels; ++channel) {
            // A channel still names its last chunk after it has ended, so it must be playing as
            // well.
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == chunk) return true;
        }
        return false;
    }

    bool isOpen = false;
    std::array<int, Channels> playing{};  // the id that each channel played last
    std::map<std::string, Sound> sounds;
    size_t decodedBytes = 0;
    uint64_t uses = 0;
    Mix_Music* music = nullptr;  // the mixer streams one sound at a time
    int musicId = 0;
};

Loudspeaker::Loudspeaker()
    : _thread([this] {
          run();
          SDL_TLSCleanup();  // SDL does it by itself only for threads that it started
      }) {}

Loudspeaker::~Loudspeaker() {
    {
        // The flag is set under the mutex, or the thread could miss the wake-up between its test
        // and its sleep.
        std::lock_guard lock(_mutex);
        _ending = true;
    }
    _news.notify_one();
    _thread.join();
}

void Loudspeaker::play(int id, const std::string& path, bool loop, float volume, bool isLong) {
    // Path and values are captured as copies, since the work runs after this call has returned.
    post([=](Mixer& mixer) { mixer.play(id, path, loop, volume, isLong); });
}

void Loudspeaker::stop(int id) {
    post([=](Mixer& mixer) { mixer.stop(id); });
}

void Loudspeaker::setVolume(int id, float volume) {
    post([=](Mixer& mixer) { mixer.setVolume(id, volume); });
}

void Loudspeaker::preload(const std::string& path) {
    {
        std::lock_guard lock(_mutex);
        _whenIdle.push_back([=](Mixer& mixer) { mixer.decoded(path); });
    }
    _news.notify_one();
}

void Loudspeaker::post(Work work) {
    {
        std::lock_guard lock(_mutex);
        _work.push_back(std::move(work));
    }
    _news.notify_one();
}

void Loudspeaker::run() {
    // Made here, so that SDL's audio is opened, used and closed on this same thread.
    Mixer mixer;
    std::unique_lock lock(_mutex);
    while (true) {
        _news.wait(lock, [this] { return _ending || !_work.empty() || !_whenIdle.empty(); });
        // Work that is still queued is dropped at the end.
        if (_ending) return;
        // Chosen anew each round, so a play or stop goes ahead of waiting preloads, but doesn't
        // interrupt one that has begun.
        auto& queue = _work.empty() ? _whenIdle : _work;
        const Work work = std::move(queue.front());
        queue.pop_front();
        // Callers can queue more while this piece runs, even if it decodes for long.
        lock.unlock();
        // Without a device the work is thrown away, so the queues don't grow.
        if (mixer.isOpen) work(mixer);
        lock.lock();
    }
}

}  // namespace engine
