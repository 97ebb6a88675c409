// Plays the game's sounds at the player's volumes. Music is a stack: a window with its own music gives back
// what played before.
#pragma once

#include <string>
#include <vector>

enum class BgmMode { Replace, Push };

class AudioMgr {
  public:
    static void init();
    static void preload(const std::string& file);

    static int playEffect(const std::string& file, bool loop = false);  // its id; 0 when effects are off
    static void stopEffect(unsigned id);

    static void playBgm(const std::string& file, bool loop = true, BgmMode mode = BgmMode::Replace);
    static void stopBgm(bool all = false);  // back to the music below, from its beginning
    static bool isBgmPlaying();

    static void setBgmVolume(float volume);
    static void setEffectVolume(float volume);  // of sounds to come
    static float getDuration(unsigned id);

  private:
    static int _bgmID;  // 0: silence
    static std::vector<std::string> _bgmStack;
};

void playTownMusic();  // of the map that the player is on
