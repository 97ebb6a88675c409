#include "engine/sound/SoundLength.h"

namespace engine {

namespace {

uint32_t littleEndian(std::string_view data, size_t at) {
    uint32_t value = 0;
    for (size_t i = 4; i-- > 0;) value = value << 8 | (at + i < data.size() ? uint8_t(data[at + i]) : 0);
    return value;
}

uint32_t bigEndian(std::string_view data, size_t at) {
    uint32_t value = 0;
    for (size_t i = 0; i < 4; ++i) value = value << 8 | (at + i < data.size() ? uint8_t(data[at + i]) : 0);
    return value;
}

float wavLength(std::string_view data) {
    uint32_t bytesPerSecond = 0;
    for (size_t at = 12; at + 8 <= data.size();) {
        const uint32_t size = littleEndian(data, at + 4);
        if (data.substr(at, 4) == "fmt ") bytesPerSecond = littleEndian(data, at + 16);
        if (data.substr(at, 4) == "data" && bytesPerSecond > 0) return float(size) / float(bytesPerSecond);
        at += 8 + size_t(size) + (size & 1);
    }
    return -1;
}

float oggLength(std::string_view data) {
    // The last page tells at which sample it ends.
    const size_t page = data.rfind("OggS");
    const double samples = littleEndian(data, page + 6) + 4294967296.0 * littleEndian(data, page + 10);
    const size_t head = data.substr(0, 100).find("\x01vorbis");
    const uint32_t rate = head == data.npos ? 48000 : littleEndian(data, head + 12);
    return rate > 0 ? float(samples / rate) : -1;
}

struct Mp3Frame {
    uint32_t samples, rate;
    size_t bytes;
};

std::optional<Mp3Frame> mp3Frame(uint32_t head) {
    constexpr uint32_t Rates[] = {44100, 48000, 32000};
    constexpr uint32_t Kilobits[2][15] = {{0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320},
                                          {0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160}};
    const uint32_t version = head >> 19 & 3, layer = head >> 17 & 3, bits = head >> 12 & 15, rate = head >> 10 & 3;
    if (head >> 21 != 0x7ff || version == 1 || layer != 1 || bits == 0 || bits == 15 || rate == 3) return {};
    const bool isFull = version == 3;  // the other versions have half or a quarter of the rate, and half the samples
    Mp3Frame frame;
    frame.samples = isFull ? 1152 : 576;
    frame.rate = Rates[rate] >> (isFull ? 0 : version == 2 ? 1 : 2);
    frame.bytes = frame.samples / 8 * Kilobits[!isFull][bits] * 1000 / frame.rate + (head >> 9 & 1);
    return frame;
}

float mp3Length(std::string_view data) {
    size_t at = 0;
    if (data.starts_with("ID3")) {  // a title, a picture: its size has seven bits a byte
        const uint32_t size = bigEndian(data, 6);
        at = 10 + (size >> 24 << 21 | (size >> 16 & 127) << 14 | (size >> 8 & 127) << 7 | (size & 127));
    }
    constexpr uint32_t Kind = 0xfffe0c00;  // these bits are alike in all frames of a file
    uint32_t kind = 0;
    double seconds = 0;
    while (at + 4 <= data.size()) {
        const uint32_t head = bigEndian(data, at);
        const auto frame = mp3Frame(head);
        if (!frame || (kind && (head & Kind) != kind)) {
            ++at;
            continue;
        }
        const std::string_view start = data.substr(at, 64);
        const bool isIndex = !kind && (start.find("Xing") != start.npos || start.find("Info") != start.npos);
        if (!isIndex) seconds += double(frame->samples) / frame->rate;
        kind = head & Kind;
        at += frame->bytes;
    }
    return kind ? float(seconds) : -1;
}

}  // namespace

float soundLength(std::string_view data) {
    if (data.starts_with("RIFF")) return wavLength(data);
    if (data.starts_with("OggS")) return oggLength(data);
    return mp3Length(data);
}

}  // namespace engine
