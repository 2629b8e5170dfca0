/*
 * Turns JSON descriptions into Ogg sounds. Each .json file below "sounds" gets a task that reads
 * its settings, performs them and encodes the result. In a performance the score turns the text of
 * each track into notes, and the synthesizer adds these to one shared recording. Reverb, cutting
 * and scaling then work on that recording in place, so their order matters.
 */
#include "content/baker/Score.h"
#include "content/baker/Task.h"

#include <cmath>
#include <random>

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Instrument, wave, overtones, attack, decay, sustain, release,
                                                bend, bendTime, vibrato, detune, volume, pan)

namespace {

struct Track {
    std::string instrument;
    std::string notes;
    double volume = 1;
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Track, instrument, notes, volume)

struct SoundSettings {
    std::string name;  // of the packaged file, where it is not the source's
    double tempo = 60; // beats a minute
    std::map<std::string, Instrument> instruments;
    std::map<std::string, std::string> patterns;
    std::vector<Track> tracks;
    double looseness = 0; // notes come that many seconds early or late at most, and differ in loudness
    double reverb = 0;
    double peak = 0.7;
    double length = 0;  // in seconds; 0: until the last note is over
    bool loops = false; // what rings on after the end is heard at the start
};

// Members left out of a file keep their defaults. readSettings also turns the struct back into
// JSON and refuses what it lacks, so a field missing from this list could not be set.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SoundSettings, name, tempo, instruments, patterns, tracks,
                                                looseness, reverb, peak, length, loops)

}

// Pads a shorter channel with silence. For a loop the surplus is first added to the beginning: at
// 2 seconds, or 88200 samples, sample 88300 goes onto sample 100.
static void cutTo(std::vector<float>& channel, double seconds, bool loops) {
    std::size_t length = std::size_t(std::lround(seconds * sampleRate));
    if (loops) {
        for (std::size_t i = length; i < channel.size(); ++i) channel[i % length] += channel[i];
    }
    channel.resize(length);
}

static Recording perform(const SoundSettings& settings) {
    Recording recording;
    Synthesizer synthesizer(recording);
    Score score(settings.patterns, settings.tempo);
    // Starts from the default seed, so the same settings drift the same way each time.
    std::minstd_rand random;
    auto drift = [&] { return 2.0 * random() / std::minstd_rand::max() - 1; };
    for (const Track& track : settings.tracks) {
        auto instrument = settings.instruments.find(track.instrument);
        if (instrument == settings.instruments.end()) {
            throw std::runtime_error("there is no instrument \"" + track.instrument + "\"");
        }
        for (Note note : score.read(track.notes)) {
            note.loudness = track.volume;
            if (settings.looseness > 0) {
                // Not below 0, as the synthesizer makes an unsigned sample index of it. The
                // loudness then varies between 0.85 and 1.15 of the track's volume.
                note.start = std::max(0.0, note.start + drift() * settings.looseness);
                note.loudness *= 1 + 0.15 * drift();
            }
            synthesizer.play(instrument->second, note);
        }
    }
    if (settings.reverb > 0) {
        double tail = 1.2;
        // The synthesizer ends the recording with the last note's release; without more room the
        // echoes would break off there.
        for (auto* channel : {&recording.left, &recording.right}) {
            channel->resize(channel->size() + std::size_t(tail * sampleRate));
        }
        addReverb(recording, settings.reverb);
    }
    if (settings.length > 0) {
        cutTo(recording.left, settings.length, settings.loops);
        cutTo(recording.right, settings.length, settings.loops);
    }
    // Comes last, because reverb and the folding of a loop change the loudest sample.
    setPeak(recording, settings.peak);
    return recording;
}

// content/sounds: instruments and notes become a sound or a piece of music.
std::vector<Task> soundTasks(Sources& sources) {
    std::vector<Task> tasks;
    for (const std::string& path : sources.filesBelow("sounds")) {
        if (!path.ends_with(".json")) continue;
        tasks.push_back({path, {path}, [&sources, path] {
                             auto settings = sources.readSettings<SoundSettings>(path);
                             if (settings.name.empty()) settings.name = nameBelowFirstFolder(path);
                             return std::vector<PackagedFile>{
                                 {settings.name + ".ogg", encodeOgg(perform(settings))}};
                         }});
    }
    return tasks;
}
