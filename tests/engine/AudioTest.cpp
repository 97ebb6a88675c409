/*
 * Checks that sounds end after their length in game time, that this length is read from MP3, WAV
 * and Ogg data, and that volume and stopping can be heard. The fixture puts a decoded tone into a
 * temporary folder and makes that folder the search path, so play finds it by its bare name. The
 * first test moves time with audio::step, while the last one lets SDL write to a file and waits
 * for samples. Sound state and search paths are shared by the process, so the fixture resets them
 * after each test.
 */
#include "engine/sound/Audio.h"

#include <openssl/evp.h>

#include <thread>

#include "engine/system/Files.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

// Nine frames of a tone, 16 kHz.
constexpr std::string_view Tone =
    "//MoxAANAE75v0MIAq5AZLv//wA7u7u7uSJET3AAQMYPg+D5/KHMuD/KbuX6QxwTP4nBDUAz+TBDgM/pDHLv7ulMQU1FAAAA//MoxAAOGOqwAZ"
    "SoABZwhbwt+D9fCw0CF2EbcI2wNFAUAoEhkUGITBiExyhmhliZ/yKkVMi8Xv/RRMUga/EoSBpv5U6DSYgg//MoxAAOoHpUAd5IAP///VabnYBd"
    "Qu8YAICQGAbMCgDUwXAzTFQGZMUDPc4mjETLIG9MKwCswCgEDBHA6EgGmVgoAF1REBrQ//MoxAAHUgIkALgLwH//8I/soMkEv//V//9T///f//"
    "1P//1Df//q/1/60xBTUUzLjEwMAAAAAAAAAAAAAAAAAAAAAAAAAAAA//MoxAAHUgIkALgLwH//8I/soMkEv//V//9T///f//1P//1Df//q/1/6"
    "0xBTUUzLjEwMAAAAAAAAAAAAAAAAAAAAAAAAAAAA//MoxAAHUgIkALgLwH//8I/soMkEv//V//9T///f//1P//1Df//q/1/60xBTUUzLjEwMAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAA//MoxAAN0H5YAV5IAP///9RixE1A36QYMBwCIBAAmA2EOYrY/pi/26mqYNyFxBjDcBuMEIDYwAAFTAbAHLNs"
    "ibwQGW9TEFNA//MoxAAM6Nq0AZSgAPD4BBDycC/kIy1hOaDbAAiKDOGDODQNYjAkHK/+MuM2bk3/5Pm5mX0/xOPD/8TvD//LvJpiCmooAAAA//"
    "MoxAANwHqwGckQACnL/JZEKgsCQJCllYLAGAEAIAQawiBINPIRSKRSBCnWCoKg1WCoLZUFT2CoLcFQ7lTvBVnaDWtMQU1F";
// 576 samples a frame, so 0.324 seconds: still playing after a step of 0.3, over after 0.1 more.
constexpr float ToneSeconds = 9 * 576 / 16000.f;

std::string tone() {
    // Four characters decode to three bytes, so the encoded size is room enough until the resize
    // below.
    std::string data(Tone.size(), '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(data.data()),
                                       reinterpret_cast<const unsigned char*>(Tone.data()), int(Tone.size()));
    data.resize(size_t(length));
    return data;
}

std::string repeated(const std::string& text, int times) {
    std::string result;
    while (times--) result += text;
    return result;
}

struct Audio : testing::Test {
    Audio() {
        files::setSearchPaths({folder.path});
        folder.put("tone.mp3", tone());
    }
    ~Audio() override {
        audio::stopAll();
        audio::setAudible(false);
        files::setSearchPaths({""});
    }
    TemporaryFolder folder;
};

}  // namespace

TEST_F(Audio, EndsByGameTime) {
    const int once = audio::play("tone.mp3"), loop = audio::play("tone.mp3", true), stopped = audio::play("tone.mp3");
    EXPECT_GE(once, 1);
    audio::stop(stopped);
    EXPECT_FALSE(audio::isPlaying(stopped));
    audio::step(0.3f);
    EXPECT_TRUE(audio::isPlaying(once));
    audio::step(0.1f);
    EXPECT_FALSE(audio::isPlaying(once));
    EXPECT_TRUE(audio::isPlaying(loop));

    EXPECT_EQ(audio::play("missing.mp3"), 0);
    audio::stop(0);
    audio::setVolume(0, 1);
    EXPECT_FALSE(audio::isPlaying(0));
    EXPECT_EQ(audio::duration(0), -1);
}

TEST_F(Audio, KnowsHowLongFilesPlay) {
    // A header and 413 zeros make 417 bytes, which is 144 * 128000 / 44100 rounded down.
    const std::string frame = "\xff\xfb\x90\x64" + std::string(413, '\0');  // 128 kbit/s at 44.1 kHz
    std::string index = frame;
    // The mark lies behind 4 header and 32 side information bytes. Such a frame holds no sound, so
    // only the 100 frames after it count.
    index.replace(36, 4, "Info");
    const auto number = [](uint32_t value) { return std::string(reinterpret_cast<const char*>(&value), 4); };
    // One channel of 16 bits at 8000 Hz takes 16000 bytes a second, so 24000 bytes last 1.5
    // seconds. The chunk of size 1 is padded to two bytes, and a reader that forgets this misses
    // "data".
    const std::string wav = "RIFF" + number(0) + "WAVEfmt " + number(16) + number(0x10001) + number(8000) +
                            number(16000) + number(0x100002) + "odd " + number(1) + "xx" + "data" + number(24000) +
                            std::string(24000, '\0');
    // The last page ends at sample 33075, and 33075 / 22050 is 1.5 seconds.
    const std::string ogg = "OggS" + std::string(24, '\0') + "\x01vorbis" + number(0) + "\x01" + number(22050) +
                            std::string(90, '\0') + std::string("OggS\0\4", 6) + number(33075) + number(0);
    // The size has seven bits a byte: 1 * 128 + 2 = 130. The \xff filling resembles the start of a
    // frame, so it has to be skipped by that size.
    const std::string title = std::string("ID3\3\0\0\0\0\1\2", 10) + std::string(130, '\xff');
    const struct {
        std::string data;
        float seconds;
    } cases[] = {{tone(), ToneSeconds},
                 {title + index + repeated(frame, 100) + "TAG", 100 * 1152 / 44100.f},
                 {wav, 1.5f},
                 {ogg, 1.5f},
                 {"no sound at all", -1},
                 {"", -1},
                 {"RIFF", -1},
                 {"ID3", -1}};
    for (const auto& row : cases) {
        folder.put("sound.mp3", row.data);
        EXPECT_NEAR(audio::duration(audio::play("sound.mp3")), row.seconds, 0.001f) << row.data.substr(0, 4);
    }
}

// The sound card is a file here: what would be heard can be read.
TEST_F(Audio, IsHeardUntilItIsStopped) {
    const std::string heard = folder.path + "heard";
    // SDL reads these when it opens the device, so they must be set before setAudible(true).
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "2", 1);
    // The loudest of the newest samples, once `count` further ones have come.
    const auto loudness = [&](long count = 20000) {
        // The size is -1 until the file exists.
        const long before = std::max(files::size(heard), 0L);
        for (int tries = 0; tries < 2000 && files::size(heard) < before + 2 * count; ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        const std::string data = files::read(heard);
        int loudest = 0;
        // Here `count` is taken in bytes: the wait is for 40000 new bytes, but only the last 20000
        // are looked at, which leaves out the older half. Rounding to an even size keeps the
        // samples aligned.
        for (size_t at = data.size() / 2 * 2 - std::min(data.size() / 2 * 2, size_t(count)); at + 1 < data.size();
             at += 2) {
            int16_t sample;
            std::memcpy(&sample, &data[at], 2);
            loudest = std::max(loudest, std::abs(int(sample)));
        }
        return loudest;
    };
    // Sound that is already buffered still arrives after a change, so it measures up to 50 times.
    // The -1 lies outside the ranges asked for and forces a first measurement.
    const auto becomes = [&](int least, int most) {
        int now = -1;
        for (int tries = 0; tries < 50 && !(now >= least && now <= most); ++tries) now = loudness();
        return now >= least && now <= most;
    };

    folder.put("long.mp3", repeated(tone(), 70));
    audio::setAudible(true);
    for (const char* file : {"tone.mp3", "long.mp3"}) {
        SCOPED_TRACE(file);
        audio::preload(file);
        const int id = audio::play(file, true);
        EXPECT_TRUE(becomes(15000, 32767));
        audio::setVolume(id, 0.25f);
        EXPECT_TRUE(becomes(3000, 8000));
        audio::stop(id);
        EXPECT_TRUE(becomes(0, 0));
    }
    audio::setAudible(false);
    for (const char* name : {"SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE", "SDL_DISKAUDIODELAY"}) unsetenv(name);
}
