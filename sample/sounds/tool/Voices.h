// What the sample world's sounds are made of: a few simple instruments that never click.
#pragma once

#include <string>
#include <vector>

constexpr int Rate = 22050;  // samples a second

struct Note {
    std::string voice;
    float start = 0;         // seconds
    float from = 0, to = 0;  // hertz, which it glides between
    float length = 0;        // seconds
    float volume = 0;        // 1 is as loud as can be
};

// Adds the note to a sound that ends with its last note or, with `loops`, goes on from its beginning.
void add(std::vector<float>& sound, const Note& note, bool loops);
bool isVoice(const std::string& name);

// The file's bytes; sounds that would be too loud become quieter as a whole.
std::string asWav(const std::vector<float>& sound);
