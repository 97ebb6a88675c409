// Music and effects by file name. Ids begin at 1; 0 means that nothing plays, and every call takes it harmlessly.
#pragma once

#include <functional>
#include <string>

namespace engine::audio {

enum class State { None, Playing, Paused };

int play(const std::string& file, bool loop = false, float volume = 1);  // 0 when the file is missing
void preload(const std::string& file);
void uncache(const std::string& file);
void uncacheAll();

void stop(int id);
void stopAll();
void pause(int id);
void resume(int id);
void pauseAll();
void resumeAll();

void setVolume(int id, float volume);  // 0 to 1
float volume(int id);
void setLoop(int id, bool loop);
float duration(int id);  // seconds, 0 when unknown
State state(int id);
void onFinished(int id, std::function<void()> callback);  // at its own end, not when stopped

// The director tells how much game time went by: what plays ends by it, also without a sound card.
void step(float seconds);

}  // namespace engine::audio
