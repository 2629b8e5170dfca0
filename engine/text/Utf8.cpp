/*
 * Walks through UTF-8 text by characters without ever rejecting it: next decodes one and moves on
 * by at least a byte until the end, so the loop in length ends on broken text too.
 */
#include "engine/text/Utf8.h"

namespace engine::utf8 {

// Bytes of the character that begins so; 0 for a byte that begins none.
static std::size_t sizeFromLead(unsigned char lead) {
    if (lead < 0x80) return 1;
    // 0xC0 and 0xC1 could only begin overlong forms.
    if (lead >= 0xC2 && lead < 0xE0) return 2;
    if (lead >= 0xE0 && lead < 0xF0) return 3;
    if (lead >= 0xF0 && lead < 0xF5) return 4;
    return 0;
}

unsigned next(const std::string& text, std::size_t& position) {
    if (position >= text.size()) return 0;
    const auto lead = static_cast<unsigned char>(text[position]);
    const std::size_t size = sizeFromLead(lead);
    // Strips the length bits: for C3 A9 the mask is 0x1F, 0x03 remains, and 0x03 << 6 | 0x29 is
    // 0xE9.
    unsigned character = size > 1 ? lead & (0x7Fu >> size) : lead;
    for (std::size_t i = 1; i < size; ++i) {
        const unsigned byte = position + i < text.size() ? static_cast<unsigned char>(text[position + i]) : 0;
        if ((byte & 0xC0) != 0x80) {
            // Only the lead is given up; the bytes behind it are read anew.
            ++position;
            return lead;
        }
        character = character << 6 | (byte & 0x3F);
    }
    position += size > 0 ? size : 1;
    return character;
}

std::size_t length(const std::string& text) {
    std::size_t count = 0;
    for (std::size_t position = 0; position < text.size(); ++count) next(text, position);
    return count;
}

static bool isContinuation(char byte) { return (byte & 0xC0) == 0x80; }

std::size_t lastPosition(const std::string& text) {
    std::size_t position = text.empty() ? 0 : text.size() - 1;
    while (position > 0 && isContinuation(text[position])) --position;
    return position;
}

}
