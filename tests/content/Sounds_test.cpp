/*
 * Bakes sounds from short JSON scores, decodes the Ogg files with vorbisfile and measures the
 * samples. Loudness tells whether a note sounds at a given time, and comparing a sound with a
 * shifted copy of itself tells its pitch. Both measures take 44100 samples a second for granted,
 * so the tests check the number of samples first.
 */
#include "tests/content/Workshop.h"

#include <gtest/gtest.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>

// The left channel.
static std::vector<float> decode(const Workshop& workshop, const std::string& file) {
    std::vector<float> samples;
    OggVorbis_File sound;
    if (ov_fopen(workshop.packaged(file).c_str(), &sound) != 0) {
        ADD_FAILURE() << file << " is no sound";
        return samples;
    }
    float** channels;
    int section;
    // The count is in samples per channel. Zero at the end and a negative number for an error both
    // end the loop.
    for (long count; (count = ov_read_float(&sound, &channels, 4096, &section)) > 0;) {
        samples.insert(samples.end(), channels[0], channels[0] + count);
    }
    ov_clear(&sound);
    return samples;
}

// The times are in seconds and must lie within the sound, as at() throws beyond its end.
static float loudest(const std::vector<float>& samples, double from, double to) {
    float result = 0;
    for (int i = int(from * 44100); i < int(to * 44100); ++i)
        result = std::max(result, std::abs(samples.at(i)));
    return result;
}

// How like itself the sound is after that many samples.
static double likeness(const std::vector<float>& samples, int shift) {
    double sum = 0;
    // The indexes are not checked: with a shift of 2019 the last one is 15999 + 2019 = 18018, so
    // the sound must be longer than that.
    for (int i = 4000; i < 16000; ++i) sum += samples[i] * samples[i + shift];
    return sum;
}

TEST(Sounds, InstrumentsAreInTune) {
    const Workshop workshop;
    for (const char* const wave : {"tone", "string"}) {
        workshop.write("sounds/" + std::string(wave) + ".json", R"({"length": 1, "peak": 0.6,
            "instruments": {"i": {"decay": 2, "sustain": 1, "wave": ")" +
                                                                    std::string(wave) +
                                                                    R"("}},
            "tracks": [{"instrument": "i", "notes": "A5"}]})");
    }
    ASSERT_EQ(workshop.bake().status, 0);
    for (const char* const file : {"tone.ogg", "string.ogg"}) {
        const std::vector<float> samples = decode(workshop, file);
        ASSERT_EQ(samples.size(), 44100u);
        EXPECT_NEAR(loudest(samples, 0, 1), 0.6, 0.12);
        // 40 waves of 880 Hz; one sample more or less would be 9 hundredths of a semitone.
        int best = 1990;
        // One wave is about 50 samples long and the search spans 30, so it can't settle on the
        // peak of 39 or 41 waves. The right shift is about 2004.5.
        for (int shift = best; shift < 2020; ++shift) {
            if (likeness(samples, shift) > likeness(samples, best)) best = shift;
        }
        EXPECT_NEAR(best, 40 * 44100 / 880., 1) << file;
    }
}

TEST(Sounds, NotesComeInTheirTime) {
    const Workshop workshop;
    // At tempo 120 a beat lasts half a second. The rest of 2 beats ends at 1 s, "twice" sounds at
    // 1 and 1.5 s, the chord at 2 s and E4 from 3.5 to 4 s. As the piece loops, E4's release of
    // 0.3 s is heard at its beginning.
    workshop.write("sounds/tune.json", R"({"tempo": 120, "length": 4, "loops": true,
        "instruments": {"i": {"sustain": 1, "release": 0.3}},
        "patterns": {"twice": "C4:.5 -"},
        "tracks": [{"instrument": "i", "notes": "-:2 twice*2 A3+C4:1 -:2 E4:1"}]})");
    ASSERT_EQ(workshop.bake().status, 0);
    const std::vector<float> samples = decode(workshop, "tune.ogg");
    ASSERT_EQ(samples.size(), 4 * 44100u);
    // The last note ends with the piece, and fades at its start.
    const std::pair<double, bool> sounding[] = {{0.05, true}, {0.5, false}, {1.1, true}, {1.6, true},
                                                {2.2, true},  {3.2, false}, {3.7, true}};
    for (const auto& [time, isHeard] : sounding) {
        EXPECT_EQ(loudest(samples, time, time + 0.05) > 0.02, isHeard) << time;
    }
    workshop.write("sounds/tune.json",
                   R"({"instruments": {"i": {}}, "tracks": [{"instrument": "i", "notes": "H4"}]})");
    EXPECT_NE(workshop.bake().output.find("\"H4\" is neither a note nor a pattern"), std::string::npos);
}
