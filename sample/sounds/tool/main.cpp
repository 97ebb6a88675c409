// dorvalune-sounds OUT FILE...: plays the scores of the files into sound files in the folder OUT. The game asks for
// ".mp3" and plays any format under that name. sample/sounds/README.md shows how a score is written.
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>
#include <stdexcept>

#include "Voices.h"

namespace {

using Words = std::vector<std::string>;

[[noreturn]] void fail(const std::string& reason) { throw std::runtime_error(reason); }

// strtof stops at the first character it can't read, so a word counts only if it was read to its
// end: "12x" fails. An empty word also ends at once and needs its own check.
float number(const std::string& word) {
    char* end = nullptr;
    const float value = std::strtof(word.c_str(), &end);
    if (word.empty() || *end) fail("no number: " + word);
    return value;
}

// "A4" and "F#5", or a plain number of hertz.
float hertz(const std::string& word) {
    static const std::map<char, int> steps{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto step = steps.find(word.empty() ? ' ' : word[0]);
    if (step == steps.end()) return number(word);
    const bool sharp = word.size() > 1 && word[1] == '#';
    const float octave = number(word.substr(sharp ? 2 : 1));
    // Counts half tones from A4, whose step is 9. "A4" gives an exponent of 0 and so 440; "F#5"
    // gives (5 + 1 - 9) / 12 + 5 - 4 = 0.75 and so about 740.
    return 440 * std::exp2((float(step->second) + float(sharp) - 9) / 12 + octave - 4);
}

class Score {
  public:
    // Words without "=" are names and the others options, in any order. The heading is read before
    // any line below it, so `beat` is settled when the first melody line needs it.
    Score(Words heading) : _loops(heading[0] == "tune") {
        for (size_t i = 1; i < heading.size(); ++i) {
            const size_t sign = heading[i].find('=');
            if (sign == std::string::npos)
                addNames(heading[i]);
            else if (heading[i].starts_with("rise="))
                _rise = number(heading[i].substr(sign + 1));
            else if (heading[i].starts_with("beat="))
                _beat = number(heading[i].substr(sign + 1));
            else
                fail("unknown " + heading[i]);
        }
        if (_names.empty()) fail("a sound needs a name");
    }

    void add(const Words& words) {
        if (!isVoice(words[0])) fail("no voice " + words[0]);
        if (words.size() < 5) fail("too few words");
        _loops ? addMelody(words) : addNote(words);
    }

    void write(const std::filesystem::path& folder) const {
        std::string file;
        for (size_t i = 0; i < _names.size(); ++i) {
            // The first name gets the pitches as written and name i is higher by i times _rise
            // half tones: with rise=2 the third name is played at 2^(4/12), about 1.26 times the
            // pitch. Without a rise the bytes of the first name serve for the rest.
            if (i == 0 || _rise != 0) file = asWav(played(std::exp2(_rise * float(i) / 12)));
            if (!(std::ofstream(folder / (_names[i] + ".mp3"), std::ios::binary) << file << std::flush))
                throw std::runtime_error("can't write " + _names[i]);
        }
    }

  private:
    std::vector<float> played(float higher) const {
        // A loop gets its full length up front, as there must be a beginning for late notes to go
        // on from. Other sounds start empty and grow with their notes.
        std::vector<float> sound(_loops ? size_t(_end * Rate) : 0);
        // Works on a copy of each note, since write plays the same notes again for the next name
        // and the factors must not pile up.
        for (Note note : _notes) {
            note.from *= higher;
            note.to *= higher;
            ::add(sound, note, _loops);
        }
        return sound;
    }

    // "combo3..10_x" stands for eight names.
    void addNames(const std::string& word) {
        const size_t dots = word.find("..");
        if (dots == std::string::npos) return _names.push_back(word);
        // For "combo3..10_x" the dots are at 6, `first` is 5 and `rest` is 10, which leaves
        // "combo" before the number and "_x" after it. If digits start the word, npos + 1 wraps to
        // 0, which is right too.
        const size_t first = word.find_last_not_of("0123456789", dots - 1) + 1;
        const size_t rest = std::min(word.find_first_not_of("0123456789", dots + 2), word.size());
        // std::stoi stops at the first character that isn't a digit, so the text behind each
        // number needn't be cut off. A range that runs backwards adds no name.
        for (int i = std::stoi(word.substr(first)); i <= std::stoi(word.substr(dots + 2)); ++i)
            _names.push_back(word.substr(0, first) + std::to_string(i) + word.substr(rest));
    }

    // VOICE START PITCH LENGTH VOLUME [TIMES EVERY]
    void addNote(const Words& words) {
        const size_t glide = words[2].find('>');
        Note note{words[0], number(words[1]), hertz(words[2].substr(0, glide)), 0, number(words[3]), number(words[4])};
        note.to = glide == std::string::npos ? note.from : hertz(words[2].substr(glide + 1));
        // Repeats need both TIMES and EVERY.
        const int times = words.size() > 6 ? int(number(words[5])) : 1;
        for (int i = 0; i < times; ++i) {
            _notes.push_back(note);
            // A single note keeps its exact pitch. In a series even the first one is changed, by a
            // factor of about 1.08.
            if (times == 1) break;
            // Repeats are never quite alike.
            const float change = 1 + .12f * std::sin(2.4f * float(i + 1));
            _notes.back().from *= change;
            _notes.back().to *= change;
            // Only the start adds up from one repeat to the next; the pitch change is made on the
            // stored copy. The first gap is exactly EVERY, later ones differ by up to a fifth.
            note.start += number(words[6]) * (1 + .2f * std::sin(1.7f * float(i)));
        }
    }

    // VOICE BEATS VOLUME PITCH...: goes on where the voice's last line ended. "-" is a rest, "+" joins chords.
    void addMelody(const Words& words) {
        // A reference, so that the loop below moves the voice's own end along. A voice met for the
        // first time starts at 0, which lets several voices play side by side.
        float& time = _ends[words[0]];
        const float step = number(words[1]) * _beat;
        // A rest makes an empty chord: no note is added, but the time still moves on. Notes last
        // two steps and so ring into the next one.
        for (size_t i = 3; i < words.size(); ++i, time += step) {
            std::istringstream chord(words[i] == "-" ? "" : words[i]);
            for (std::string pitch; std::getline(chord, pitch, '+');)
                _notes.push_back({words[0], time, hertz(pitch), hertz(pitch), step * 2, number(words[2])});
        }
        // The voice that ends last sets the length of the loop. What its final notes ring beyond
        // that isn't counted.
        _end = std::max(_end, time);
    }

    bool _loops;
    float _rise = 0;  // half tones from name to name
    float _beat = .3f;
    Words _names;
    std::vector<Note> _notes;
    std::map<std::string, float> _ends;
    float _end = 0;
};

std::vector<Score> read(const std::string& file) {
    std::vector<Score> scores;
    std::ifstream lines(file);
    if (!lines) fail(file + ": can't be read");
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        // A remark needs two spaces before its "#", so the sharp in "F#5" stays part of the note.
        std::istringstream text(line.substr(0, line.find("  #")));
        Words words;
        for (std::string word; text >> word;) words.push_back(word);
        if (words.empty() || words[0].starts_with('#')) continue;
        try {
            if (words[0] == "sound" || words[0] == "tune")
                scores.emplace_back(words);
            else if (scores.empty())
                fail("no sound above");
            else
                scores.back().add(words);
        } catch (const std::exception& error) {
            // Puts the file and line before whatever went wrong below, including what std::stoi
            // throws for a bad range.
            fail(file + ":" + std::to_string(number) + ": " + error.what());
        }
    }
    return scores;
}

}  // namespace

int main(int count, char** words) {
    if (count < 3) {
        std::cerr << "dorvalune-sounds OUT FILE...\n";
        return 2;
    }
    try {
        std::filesystem::create_directories(words[1]);
        // Each file is read as a whole before its sounds are written, so a mistake in it leaves
        // none of its sounds half done; those of earlier files are already there.
        for (int i = 2; i < count; ++i) {
            for (const Score& score : read(words[i])) score.write(words[1]);
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
