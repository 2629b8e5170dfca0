#include "content/baker/Synthesizer.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>
#include <random>
#include <stdexcept>

using std::numbers::pi;

// One sample after the other; the argument is the present frequency in Hz.
using Source = std::function<double(double frequency)>;

static double frequencyOf(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

// Goes from 0 to 1 without a corner.
static double smoothStep(double x) { return 0.5 - 0.5 * std::cos(pi * std::clamp(x, 0.0, 1.0)); }

static Source tone(const std::vector<double>& overtones) {
    constexpr int length = 4096;
    std::vector<double> wave(length + 1);
    for (int i = 0; i <= length; ++i) {
        for (std::size_t k = 0; k < overtones.size(); ++k) {
            wave[i] += overtones[k] * std::sin(2 * pi * double(k + 1) * i / length);
        }
    }
    return [wave, phase = 0.0](double frequency) mutable {
        phase += frequency / sampleRate;
        phase -= std::floor(phase);
        double at = phase * length;
        int i = int(at);
        return std::lerp(wave[i], wave[i + 1], at - i);
    };
}

static std::function<double()> randomSamples(double pitch) {
    return [random = std::minstd_rand(unsigned(pitch * 100) + 1)]() mutable {
        return 2.0 * random() / std::minstd_rand::max() - 1;
    };
}

// A burst of noise that runs round a loop as long as the wave, and loses its edges on the way.
static Source pluckedString(double pitch, double decay) {
    double period = sampleRate / frequencyOf(pitch);
    // Averaging delays by half a sample; the rest of the exact period is read between two samples.
    double rest = period - 0.5 - std::floor(period - 0.5);
    std::vector<double> loop(std::size_t(period - 0.5) + 1);
    auto random = randomSamples(pitch);
    double last = 0;
    for (double& sample : loop) sample = last = std::lerp(random(), last, 0.6);
    double mean = 0;
    for (double sample : loop) mean += sample / double(loop.size());
    for (double& sample : loop) sample -= mean;
    // What is left after one round, for a sound that is at a third after `decay`.
    double kept = std::exp(-period / sampleRate / decay);
    return [loop, kept, rest, at = std::size_t(0), before = 0.0](double) mutable {
        std::size_t next = at + 1 == loop.size() ? 0 : at + 1;
        double sample = std::lerp(loop[next], loop[at], rest);
        loop[at] = kept * 0.5 * (sample + before);
        before = sample;
        at = next;
        return sample * 2;
    };
}

// Noise in a band around the frequency.
static Source noise(double pitch) {
    return [random = randomSamples(pitch), low = 0.0, band = 0.0](double frequency) mutable {
        double step = 2 * std::sin(pi * std::min(frequency, sampleRate / 6.5) / sampleRate);
        low += step * band;
        band += step * (random() - low - 0.6 * band);
        return band;
    };
}

static Source sourceOf(const Instrument& instrument, double pitch) {
    if (instrument.wave == "tone") return tone(instrument.overtones);
    if (instrument.wave == "string") return pluckedString(pitch, instrument.decay);
    if (instrument.wave == "noise") return noise(pitch);
    throw std::runtime_error("there is no wave \"" + instrument.wave + "\"");
}

void Synthesizer::play(const Instrument& instrument, const Note& note) {
    if (instrument.detune == 0) return playVoice(instrument, note, instrument.pan);
    for (int side : {-1, 1}) {
        Note voice = note;
        voice.pitch += side * instrument.detune / 2;
        voice.loudness *= 0.7;
        playVoice(instrument, voice, std::clamp(instrument.pan + side * 0.6, -1.0, 1.0));
    }
}

void Synthesizer::playVoice(const Instrument& instrument, const Note& note, double pan) {
    Source source = sourceOf(instrument, note.pitch);
    double length = std::max(note.length, instrument.attack) + instrument.release;
    std::size_t start = std::size_t(note.start * sampleRate), count = std::size_t(length * sampleRate);
    if (recording_.left.size() < start + count) {
        recording_.left.resize(start + count);
        recording_.right.resize(start + count);
    }
    double left = std::cos((pan + 1) * pi / 4), right = std::sin((pan + 1) * pi / 4);
    double frequency = 0;
    for (std::size_t i = 0; i < count; ++i) {
        double time = double(i) / sampleRate;
        if (i % 32 == 0) {
            double pitch = note.pitch + instrument.bend * std::exp(-time / instrument.bendTime);
            // Players let a note settle before they add vibrato.
            pitch += instrument.vibrato * smoothStep((time - 0.15) / 0.4) * std::sin(2 * pi * 5.3 * time);
            frequency = frequencyOf(pitch);
        }
        double level =
            smoothStep(time / instrument.attack) * smoothStep((length - time) / instrument.release);
        if (instrument.wave != "string" && time > instrument.attack) {
            level *=
                std::lerp(instrument.sustain, 1.0, std::exp(-(time - instrument.attack) / instrument.decay));
        }
        double sample = source(frequency) * level * note.loudness * instrument.volume;
        recording_.left[start + i] += float(sample * left);
        recording_.right[start + i] += float(sample * right);
    }
}

namespace {

// A delay line whose output goes back into it.
class Echo {
public:
    explicit Echo(int length) : line_(length) {}

    // Loses its high tones with every round.
    double ring(double input) {
        double output = line_[at_];
        dull_ = std::lerp(output, dull_, 0.35);
        store(input + dull_ * 0.8);
        return output;
    }
    // Spreads the sound in time and leaves its tone as it is.
    double spread(double input) {
        double output = line_[at_] - 0.5 * input;
        store(input + 0.5 * output);
        return output;
    }

private:
    void store(double value) {
        line_[at_] = value;
        if (++at_ == line_.size()) at_ = 0;
    }

    std::vector<double> line_;
    std::size_t at_ = 0;
    double dull_ = 0;
};

}

static void addReverb(std::vector<float>& channel, double amount, int shift) {
    // Lengths without common factors, so that the echoes don't fall together.
    std::vector<Echo> rings, spreads;
    for (int length : {1116, 1188, 1277, 1356, 1422, 1491}) rings.emplace_back(length + shift);
    for (int length : {556, 441, 225}) spreads.emplace_back(length + shift);
    for (float& sample : channel) {
        double wet = 0;
        for (Echo& echo : rings) wet += echo.ring(sample) / 6;
        for (Echo& echo : spreads) wet = echo.spread(wet);
        sample = float(sample + amount * wet);
    }
}

void addReverb(Recording& recording, double amount) {
    addReverb(recording.left, amount, 0);
    addReverb(recording.right, amount, 23);
}

void setPeak(Recording& recording, double peak) {
    float loudest = 1e-6f;
    for (auto* channel : {&recording.left, &recording.right}) {
        for (float sample : *channel) loudest = std::max(loudest, std::abs(sample));
    }
    for (auto* channel : {&recording.left, &recording.right}) {
        for (float& sample : *channel) sample *= float(peak) / loudest;
    }
}
