/*
 * Gives each test a temporary folder of its own in which to run the real baker. Sources go below
 * "content", bake() starts the baker as a separate process that writes to "package", and the
 * reading methods look there. Nothing is baked by write() itself, so a changed source shows after
 * the next bake().
 */
#include "tests/content/Workshop.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>

namespace fs = std::filesystem;

Workshop::Workshop() {
    write(
        "node_modules/@iconify-json/fluent-emoji-flat/icons.json",
        R"({"width": 32, "height": 32, "icons": {"square": {"body": "<path fill='#f00' d='M0 0h32v32H0z'/>"}}})");
}

void Workshop::write(const std::string& source, const std::string& text) const {
    const fs::path path = folder_.path / "content" / source;
    fs::create_directories(path.parent_path());
    // Replaces a file that is there already. The stream closes at the end of the statement, so the
    // text is on disk before a bake.
    std::ofstream(path) << text;
}

void Workshop::remove(const std::string& source) const { fs::remove_all(folder_.path / "content" / source); }

Workshop::Run Workshop::bake() const {
    // Errors go into the same pipe, so output holds both streams.
    const std::string command = "'" BAKER "' '" + (folder_.path / "content").string() + "' '" +
                                (folder_.path / "package").string() + "' 2>&1";
    FILE* const pipe = popen(command.c_str(), "r");
    Run run;
    char buffer[4096];
    for (std::size_t count; (count = fread(buffer, 1, sizeof(buffer), pipe)) > 0;)
        run.output.append(buffer, count);
    // Waits for the baker to end. The result is a wait status and not the exit code, an exit with
    // 1 being 256, so compare it with 0 and nothing else.
    run.status = pclose(pipe);
    return run;
}

std::string Workshop::read(const std::string& file) const {
    std::ifstream stream(packaged(file), std::ios::binary);
    EXPECT_TRUE(stream) << file;
    return {std::istreambuf_iterator<char>(stream), {}};
}

engine::Image Workshop::picture(const std::string& file) const {
    const std::string data = read(file);
    auto image = engine::decodeImage({data.begin(), data.end()});
    EXPECT_TRUE(image) << file;
    return image.value_or(engine::Image());
}

std::string svg(int width, int height, const std::string& elements) {
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(width) + "\" height=\"" +
           std::to_string(height) + "\">" + elements + "</svg>";
}

std::uint32_t pixel(const engine::Image& image, int x, int y) {
    if (x < 0 || y < 0 || x >= image.width || y >= image.height) return 0;
    std::uint32_t value = 0;
    for (int channel = 0; channel < 4; ++channel) {
        // The first channel ends up in the highest byte: 255, 0, 0, 255 becomes 0xff0000ff, red.
        value = value << 8 | image.pixels[(std::size_t(y) * image.width + x) * 4 + channel];
    }
    return value;
}
