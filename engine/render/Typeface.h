// The letters of a font: how wide they are, where lines may break beside them, and their pictures, which all texts
// share. Everything is measured for a font size of 1.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

class Texture;
struct FontFile;

// Where a letter's picture is in its page, and how it lies beside the pen, in pixels with y upwards.
struct GlyphPicture {
    Texture* page = nullptr;  // null when there is nothing to see
    Rect uv;                  // from the top left
    Rect box;
};

class Typeface {
  public:
    // By the name of the font's file. The installed font with Chinese, Japanese and Korean letters stands in for a
    // missing file, and for letters that a font lacks. The stored setting "fallbackFont" may name another one.
    static Typeface& find(const std::string& file);

    float ascent() const { return _ascent; }  // from the baseline to the top of the line
    float lineHeight() const { return _lineHeight; }

    enum Trait : uint8_t {
        Wide = 1,     // Chinese and Japanese: a line may break on both sides
        Space = 2,    // a line may break after it
        NoStart = 4,  // never begins a line
        NoEnd = 8,    // never ends one
        NewLine = 16,
    };
    struct Letter {
        float advance = 0;
        uint8_t traits = 0;
        const FontFile* file = nullptr;  // null: nothing to see
        uint32_t glyph = 0;              // its number in that file
    };
    // Letters are known by a number of this typeface's own.
    uint32_t number(char32_t code) {
        const size_t block = code >> 8;
        if (block < _numbers.size() && _numbers[block]) {
            if (const uint32_t known = (*_numbers[block])[code & 255]) return known;
        }
        return learn(code);
    }
    const Letter& operator[](uint32_t number) const { return _letters[number]; }

    // The pictures for one size and outline width in pixels. Good until the next frame.
    class Pictures {
      public:
        Pictures(const Typeface& typeface, float size, float outline)
            : _typeface(typeface), _size(size), _outline(outline) {}
        // Small letters are there for several places of the pen within a pixel, so that they stand evenly.
        int steps() const { return _size < 24 ? 4 : 1; }
        const GlyphPicture& at(uint32_t number, int step) {
            const size_t index = size_t(number) * size_t(steps()) + size_t(step);
            if (index >= _known.size() || !_known[index].painted) paint(number, step);
            return _known[index].picture;
        }

      private:
        struct Entry {
            GlyphPicture picture;
            bool painted = false;
        };
        void paint(uint32_t number, int step);
        const Typeface& _typeface;
        float _size, _outline;
        std::vector<Entry> _known;
    };
    Pictures& pictures(float size, float outline = 0);
    static void nextFrame();  // the pictures that were handed out so far have been drawn

    explicit Typeface(const FontFile* file, bool standIn);

  private:
    uint32_t learn(char32_t code);

    const FontFile* _file;
    bool _standIn;
    float _ascent, _lineHeight;
    std::vector<Letter> _letters{1};
    std::vector<std::unique_ptr<std::array<uint32_t, 256>>> _numbers;  // by code; 0: not learnt yet
    std::unordered_map<uint64_t, Pictures> _pictures;
};

}  // namespace engine
