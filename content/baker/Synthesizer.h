#pragma once

#include <string>
#include <vector>

constexpr int sampleRate = 44100;

// Stereo sound, left and right.
struct Recording {
    std::vector<float> left, right;
};

// Times are in seconds, pitches in semitones.
struct Instrument {
    std::string wave = "tone";           // "tone", "string" (plucked) or "noise" (around the note's pitch)
    std::vector<double> overtones = {1}; // of a tone: how loud its harmonics are, the first one first
    double attack = 0.005;               // until it is at its loudest
    double decay = 0.3;                  // how fast it then gets softer
    double sustain = 0;                  // down to this part of its loudness
    double release = 0.1;                // fading after the end of the note
    double bend = 0;                     // starts that much above the note
    double bendTime = 0.05;
    double vibrato = 0;
    double detune = 0; // two voices that much apart, one on each side
    double volume = 1;
    double pan = 0; // -1 left to 1 right
};

struct Note {
    double start = 0;
    double length = 0;
    double pitch = 0; // 69 is the A of 440 Hz
    double loudness = 1;
};

class Synthesizer {
public:
    explicit Synthesizer(Recording& recording) : recording_(recording) {}

    void play(const Instrument& instrument, const Note& note);

private:
    void playVoice(const Instrument& instrument, const Note& note, double pan);

    Recording& recording_;
};

// The sound of a small room, mixed in.
void addReverb(Recording& recording, double amount);
// Scales the recording so that its loudest sample is at `peak` (1 is the most that can be stored).
void setPeak(Recording& recording, double peak);

std::string encodeOgg(const Recording& recording);
