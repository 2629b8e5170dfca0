#pragma once

#include "engine/graphics/Image.h"
#include "tests/support/TemporaryFolder.h"

#include <string>

// A folder of sources for the baker to work on. It has an icon set with one icon, a red "square".
class Workshop {
public:
    Workshop();

    void write(const std::string& source, const std::string& text) const;
    void remove(const std::string& source) const;

    struct Run {
        int status = 0;
        std::string output;
    };
    Run bake() const;

    std::filesystem::path packaged(const std::string& file) const { return folder_.path / "package" / file; }
    bool has(const std::string& file) const { return std::filesystem::exists(packaged(file)); }
    std::string read(const std::string& file) const;
    // Four bytes each; the test fails when there is no such picture.
    engine::Image picture(const std::string& file) const;

private:
    TemporaryFolder folder_;
};

// An SVG file of that size with the given elements.
std::string svg(int width, int height, const std::string& elements);
// A pixel as 0xRRGGBBAA; 0 outside the picture.
std::uint32_t pixel(const engine::Image& image, int x, int y);

constexpr std::uint32_t red = 0xff0000ff, green = 0x00ff00ff, blue = 0x0000ffff, clear = 0;
