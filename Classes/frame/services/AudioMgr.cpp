/*
 * Plays effects and music at two volumes that `init` reads from the settings and the setters write
 * back. `_bgmID` is the music that sounds now, and the last entry of `_bgmStack` is its file:
 * `playBgm` adds an entry, `stopBgm` takes one away and restarts the one below.
 */
#include "frame/services/AudioMgr.h"

#include "engine/sound/Audio.h"
#include "engine/system/Settings.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"

int AudioMgr::_bgmID = 0;
std::vector<std::string> AudioMgr::_bgmStack;

void AudioMgr::init() {
    preload("test.mp3");
    g_music_effect = settings::getFloat("EffectMusic", 1);
    g_music_bg = settings::getFloat("BackgroundMusic", 1);
}

void AudioMgr::preload(const std::string& file) { audio::preload(file); }

int AudioMgr::playEffect(const std::string& file, bool loop) {
    return g_music_effect > 0 ? audio::play(file, loop, g_music_effect) : 0;
}

void AudioMgr::stopEffect(unsigned id) { audio::stop(int(id)); }

void AudioMgr::playBgm(const std::string& file, bool loop, BgmMode mode) {
    audio::stop(std::exchange(_bgmID, 0));
    if (mode == BgmMode::Replace) _bgmStack.clear();
    // The entry is made even at volume zero, when nothing starts, so that the matching `stopBgm`
    // doesn't pop the music below.
    _bgmStack.push_back(file);
    if (g_music_bg > 0) _bgmID = audio::play(file, loop, g_music_bg);
}

void AudioMgr::stopBgm(bool all) {
    audio::stop(std::exchange(_bgmID, 0));
    if (!_bgmStack.empty()) _bgmStack.pop_back();
    if (all) _bgmStack.clear();
    // With A below B, stopping B starts A again, looped however it was first played. With `all`
    // the stack is empty by now and silence stays.
    if (!_bgmStack.empty()) _bgmID = audio::play(_bgmStack.back(), true, g_music_bg);
}

bool AudioMgr::isBgmPlaying() { return _bgmID != 0 && audio::isPlaying(_bgmID); }

void AudioMgr::setBgmVolume(float volume) {
    // An unchanged volume spares the settings a write.
    if (volume == g_music_bg) return;
    g_music_bg = volume;
    if (_bgmID != 0) audio::setVolume(_bgmID, volume);
    settings::setFloat("BackgroundMusic", volume);
}

void AudioMgr::setEffectVolume(float volume) {
    if (volume == g_music_effect) return;
    g_music_effect = volume;
    settings::setFloat("EffectMusic", volume);
}

float AudioMgr::getDuration(unsigned id) { return audio::duration(int(id)); }

void playTownMusic() { AudioMgr::playBgm("bgm_map_" + std::to_string(g_map_currentID) + "_normal_tolvane.mp3"); }
