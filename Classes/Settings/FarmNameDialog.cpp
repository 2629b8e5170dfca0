#include "Classes/Settings/FarmNameDialog.h"

#include "NQ/Text.h"
#include "engine/text/Utf8.h"

#include <algorithm>

static bool isAllowed(unsigned character) {
    struct Range {
        unsigned first;
        unsigned last;
    };
    static constexpr Range allowed[]{
        {0x09, 0x0A},   {0x20, 0x7E},     {0xA0, 0xA1},     {0xAB, 0xAB},     {0xBB, 0xBB},   {0xBF, 0xC4},
        {0xC8, 0xCA},   {0xCC, 0xCE},     {0xD1, 0xD6},     {0xD9, 0xDD},     {0xDF, 0xE4},   {0xE7, 0xEF},
        {0xF1, 0xF6},   {0xF9, 0xFD},     {0xFF, 0xFF},     {0x153, 0x153},   {0x401, 0x401}, {0x410, 0x44F},
        {0x451, 0x451}, {0x2026, 0x2026}, {0x2116, 0x2116}, {0xD55C, 0xD55C},
    };
    return std::any_of(std::begin(allowed), std::end(allowed), [character](const Range& range) {
        return character >= range.first && character <= range.last;
    });
}

std::string FarmNameDialog::guardValidFarmName(const std::string& name) {
    constexpr int mostRemoved = 30;
    const std::string text = stringReplace(name, "\n", "");
    std::string valid;
    int removed = 0;
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t begin = position;
        if (isAllowed(engine::utf8::next(text, position)) || removed == mostRemoved) {
            valid.append(text, begin, position - begin);
        } else {
            ++removed;
        }
    }
    return valid;
}
