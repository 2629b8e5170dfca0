#pragma once

#include "content/baker/Synthesizer.h"

#include <map>

// Reads notes written as words: "C4:2 E4 - F#4+A4:.5" is a C of two beats, an E of two, a rest of two and
// two notes together for half a beat. A word can also be the name of a pattern, and "NAME*3" plays it
// three times.
class Score {
public:
    Score(std::map<std::string, std::string> patterns, double tempo)
        : patterns_(std::move(patterns)), beat_(60 / tempo) {}

    std::vector<Note> read(const std::string& notes) const;

private:
    void read(const std::string& notes, double& time, std::vector<Note>& result, int depth) const;

    std::map<std::string, std::string> patterns_;
    double beat_; // in seconds
};
