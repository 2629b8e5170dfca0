#pragma once

#include "engine/geometry/Color.h"

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

enum TextJustierung : int {
    JustifyFromOrigin = 0,
    JustifyRightInBox = 1,
    JustifyLeftInBox = 2,
    JustifyCenterOnOrigin = 3,
};

// A text without its mark-up, and what the mark-up said. Places in the text are counted in bytes.
struct HtmlText {
    struct Picture {
        // Where in the text the blank is that stands for the picture.
        std::size_t position = 0;
        // A frame of the group, or a file when there is no group.
        std::string image;
        std::string batch;
        float scale = 1;
        // 0 means that of the picture.
        int width = 0;
        int height = 0;
    };

    std::string text;
    // None when the text does not say.
    std::optional<TextJustierung> justierung;
    std::vector<Picture> pictures;

    engine::Color colorAt(std::size_t position, engine::Color textColor) const {
        return colors.empty() ? textColor : colors[position].value_or(textColor);
    }
    // One for each byte, once there is a font tag.
    std::vector<std::optional<engine::Color>> colors;
};

HtmlText parseHtml(const std::string& markup);
