// Music and effects by file name. Ids begin at 1; 0 means that nothing plays, and every call takes it harmlessly.
// What plays ends by game time, also where there is no loudspeaker.
#pragma once

#include <functional>
#include <string>

namespace engine::audio {

int play(const std::string& file, bool loop = false, float volume = 1);  // 0 when the file is missing
void preload(const std::string& file);                                   // so that its first play isn't late

void stop(int id);
void stopAll();

void setVolume(int id, float volume);  // 0 to 1
float duration(int id);                // seconds; -1 when unknown or no longer playing
bool isPlaying(int id);

// For the director: how much game time went by.
void step(float seconds);

// For the host: sounds are to be heard, from SDL's start to before its end. Until then they play in silence.
void setAudible(bool audible);

}  // namespace engine::audio
