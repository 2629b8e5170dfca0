/*
 * Turns a text of notes into a list of notes with their start and length in seconds. The inner
 * read calls itself for patterns and shares one running time and one result with them, so a
 * pattern begins where the words before it ended.
 */
#include "content/baker/Score.h"

#include <sstream>
#include <stdexcept>

// "Bb3" and the like.
static double pitchOf(const std::string& name) {
    // A letter's index is its distance from C in semitones; the spaces hold the places of the
    // black keys.
    static const std::string letters = "C D EF G A B";
    std::size_t step = name.empty() ? std::string::npos : letters.find(name[0]);
    std::size_t octave = name.find_first_of("0123456789");
    if (step == std::string::npos || octave == std::string::npos) {
        throw std::runtime_error("\"" + name + "\" is neither a note nor a pattern");
    }
    int shift = name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0;
    // For "Bb3" this is 11 - 1 + 12 * 4 = 58.
    return int(step) + shift + 12 * (std::stoi(name.substr(octave)) + 1);
}

std::vector<Note> Score::read(const std::string& notes) const {
    std::vector<Note> result;
    double time = 0;
    read(notes, time, result, 0);
    return result;
}

void Score::read(const std::string& notes, double& time, std::vector<Note>& result, int depth) const {
    if (depth > 10) throw std::runtime_error("a pattern contains itself");
    std::istringstream words(notes);
    // A length holds for the following words until another is given. A pattern starts at one beat
    // again and leaves its caller's length alone.
    double beats = 1;
    for (std::string word; words >> word;) {
        std::size_t star = word.find('*');
        if (auto pattern = patterns_.find(word.substr(0, star)); pattern != patterns_.end()) {
            int times = star == std::string::npos ? 1 : std::stoi(word.substr(star + 1));
            for (int i = 0; i < times; ++i) read(pattern->second, time, result, depth + 1);
            continue;
        }
        if (std::size_t colon = word.find(':'); colon != std::string::npos) {
            beats = std::stod(word.substr(colon + 1));
            word.resize(colon);
        }
        std::istringstream chord(word);
        for (std::string name; word != "-" && std::getline(chord, name, '+');) {
            result.push_back({time, beats * beat_, pitchOf(name), 1});
        }
        // At a tempo of 120, "C4:2 E4" puts the C at 0 and the E at 1 second. A rest adds no note
        // but still takes its time.
        time += beats * beat_;
    }
}
