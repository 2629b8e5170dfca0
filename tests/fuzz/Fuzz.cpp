/*
 * Runs a reader over saved inputs and then over randomly damaged copies of them. Each input is
 * written to a file before the reader gets it, so that it is still there if the reader ends the
 * process. The order of the inputs and the seed are fixed, which makes the runs repeatable. At the
 * end the peak memory of the process is checked.
 */
#include "tests/fuzz/Fuzz.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <random>
#include <set>

static constexpr long mostMemory = 1 << 20; // KiB

static std::vector<std::string> savedInputs(const std::string& folder) {
    std::set<std::filesystem::path> paths;
    // A directory is listed in no particular order. The set sorts the paths, as the random indexes
    // would otherwise pick different files on another machine.
    for (const auto& entry : std::filesystem::directory_iterator(SAVED_INPUTS "/" + folder))
        paths.insert(entry);
    std::vector<std::string> inputs;
    for (const auto& path : paths) {
        std::ifstream file(path, std::ios::binary);
        inputs.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
    }
    return inputs;
}

// Keeps only a reference, so the inputs must outlive it, and there must be at least one: with an
// empty list anyInput() would still ask for element 0.
class Changer {
public:
    explicit Changer(const std::vector<std::string>& inputs) : inputs_(inputs) {}

    std::string next() {
        std::string bytes = anyInput();
        for (int changes = 1 + below(4); changes > 0; --changes) change(bytes);
        return bytes;
    }

private:
    // The engine's numbers are the same everywhere, those of the library's distributions are not.
    int below(std::size_t limit) { return static_cast<int>(random_() % std::max<std::size_t>(limit, 1)); }
    const std::string& anyInput() { return inputs_[below(inputs_.size())]; }

    void change(std::string& bytes) {
        // The place may be just past the end, where insert, erase and replace are still allowed; a
        // replace then appends.
        const int place = below(bytes.size() + 1);
        const int count = below(16);
        const std::string& other = anyInput();
        switch (below(6)) {
        case 0:
            bytes.insert(place, 1, static_cast<char>(random_()));
            break;
        case 1:
            bytes.replace(place, 1, 1, static_cast<char>(random_()));
            break;
        case 2:
            // Five bytes are chosen from, at indexes 0 to 4, so the literal's own closing zero is
            // never reached.
            bytes.replace(place, 1, 1, "\0\1\x7F\x80\xFF"[below(5)]);
            break;
        case 3:
            bytes.erase(place, count);
            break;
        case 4:
            bytes.insert(place, bytes.substr(below(bytes.size()), count));
            break;
        case 5:
            bytes.replace(place, count, other.substr(below(other.size()), count));
            break;
        }
    }

    const std::vector<std::string>& inputs_;
    std::mt19937 random_{1};
};

void fuzz(const std::string& folder, void (*read)(const std::vector<char>& bytes), int changedInputs) {
    const std::string lastInput = "fuzz-" + folder;
    std::ofstream file(lastInput, std::ios::binary);
    const auto keepAndRead = [&](const std::string& bytes) {
        file.seekp(0) << bytes << std::flush;
        // Cuts off what a longer input left behind: after 10 bytes, an input of 4 would otherwise
        // keep 6 old ones.
        std::filesystem::resize_file(lastInput, bytes.size());
        read({bytes.begin(), bytes.end()}); // of its exact size, so that the sanitizers see a read past it
    };
    const std::vector<std::string> inputs = savedInputs(folder);
    ASSERT_FALSE(inputs.empty());
    for (const std::string& bytes : inputs) keepAndRead(bytes);
    Changer changer(inputs);
    // Stops at the first failure, so that the file still holds the input that caused it.
    for (int i = 0; i < changedInputs && !testing::Test::HasFailure(); ++i) keepAndRead(changer.next());

    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    EXPECT_LT(usage.ru_maxrss, mostMemory);
}
