/*
 * Runs the game through the shell and gathers what it leaves. The constructor of Play writes the
 * script and waits for the run to end; the readers then take files from the same folder by name.
 */
#include "tests/play/Play.h"

#include "tests/support/TestFolders.h"

#include <sys/wait.h>

#include <cstdlib>

Outcome runInShell(const std::filesystem::path& folder, const std::string& command) {
    // The folder stands in single quotes, so its path must not contain one. The parentheses send
    // the output of a command with several parts to the one file.
    const std::string start = "cd '" + folder.string() + "'; GAME='" BUILD_FOLDER "/tillbrook'; ";
    const int result = std::system(
        (start + "unset DISPLAY WAYLAND_DISPLAY XDG_RUNTIME_DIR; (" + command + ") > output 2>&1").c_str());
    // A shell that did not exit by itself gives -1, which no exit code can be.
    return {WIFEXITED(result) ? WEXITSTATUS(result) : -1, TestFolders::read(folder / "output")};
}

Play::Play(const std::string& script, const std::string& options) {
    TestFolders::write(folder_.path / "script", script);
    // The options are not quoted, so the shell splits "--size 480x320" into two words.
    outcome_ = runInShell(folder_.path, "\"$GAME\" --headless script --home home " + options);
}

std::string Play::file(const std::string& name) const { return TestFolders::read(folder_.path / name); }

engine::Image Play::picture(const std::string& name) const {
    const std::string bytes = file(name);
    // Bytes that can't be decoded give an empty image, as an absent file does.
    return engine::decodeImage(std::vector<std::uint8_t>(bytes.begin(), bytes.end()))
        .value_or(engine::Image{});
}

engine::Color pixel(const engine::Image& image, int x, int y) {
    // Four bytes for each pixel, row after row: in an image 10 wide, (2, 1) begins at byte 48. A
    // place beyond the pixels throws.
    const std::uint8_t* bytes = &image.pixels.at(static_cast<std::size_t>(y * image.width + x) * 4);
    return {bytes[0], bytes[1], bytes[2]};
}
