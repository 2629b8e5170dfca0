#pragma once

#include <algorithm>
#include <string>

// Texts in the mark-up of HtmlLabel.

inline std::string centered(const std::string& text) { return "<center>" + text + "</center>"; }

// Shown as "<", but begins no tag.
constexpr char kPlainLessThan = '\x01';

// For what other people wrote, such as their names.
inline std::string plainText(std::string text) {
    std::replace(text.begin(), text.end(), '<', kPlainLessThan);
    return text;
}

// The colour of what the player lacks.
inline std::string inRed(const std::string& text) { return "<font color=\"#AA0000\">" + text + "</font>"; }

inline std::string inlinePicture(const std::string& name, const std::string& group = "Interface") {
    return "<img=" + name + " batch=" + group + ">";
}
