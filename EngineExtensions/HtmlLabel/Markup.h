#pragma once

#include <iterator>
#include <string>
#include <string_view>

// Texts in the mark-up of HtmlLabel.

inline std::string centered(const std::string& text) { return "<center>" + text + "</center>"; }

// All mark-up begins with one of these. In a plain text, the characters 1, 2 and 3 stand for them.
constexpr std::string_view kMarkupSigns = "<\\&";

// For what people wrote, such as names: it stays on one line and is shown as it is.
inline std::string plainText(std::string text) {
    for (char& c : text) {
        const std::size_t sign = kMarkupSigns.find(c);
        if (sign != std::string_view::npos) c = static_cast<char>(sign + 1);
        if (c == '\n') c = ' ';
    }
    return text;
}

// Brings the signs of plain texts back, once the mark-up around them is read.
inline std::string withPlainSigns(std::string text) {
    for (char& c : text)
        if (c > 0 && c <= std::ssize(kMarkupSigns)) c = kMarkupSigns[static_cast<std::size_t>(c - 1)];
    return text;
}

// The colour of what the player lacks.
inline std::string inRed(const std::string& text) { return "<font color=\"#AA0000\">" + text + "</font>"; }

inline std::string inlinePicture(const std::string& name, const std::string& group = "Interface") {
    const std::string batch = " batch=" + group;
    return "<img=" + name + batch + '>';
}
