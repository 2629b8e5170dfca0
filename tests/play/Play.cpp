#include "tests/play/Play.h"

#include <sys/wait.h>

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <vector>

static std::vector<std::uint8_t> readFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

Play::Play(const std::string& script, const std::string& options) {
    std::ofstream(folder_.path / "script") << script;
    const std::string command = "cd " + folder_.path.string() +
                                " && TILLBROOK_BUILD=" BUILD_FOLDER " " PROJECT_FOLDER
                                "/play --headless script --home home " +
                                options + " > output 2>&1";
    const int result = std::system(command.c_str());
    status_ = WIFEXITED(result) ? WEXITSTATUS(result) : -1;
    const std::vector<std::uint8_t> printed = readFile(folder_.path / "output");
    output_.assign(printed.begin(), printed.end());
}

engine::Image Play::picture(const std::string& file) const {
    return engine::decodeImage(readFile(folder_.path / file)).value_or(engine::Image{});
}

engine::Color pixel(const engine::Image& image, int x, int y) {
    const std::uint8_t* bytes = &image.pixels.at(static_cast<std::size_t>(y * image.width + x) * 4);
    return {bytes[0], bytes[1], bytes[2]};
}
