/*
 * Formats numbers and word forms for display, and splits, joins and replaces text. The replacing
 * functions all end in the one that takes two strings. The joining and replacing functions build
 * their result apart and assign it at the end, so the inputs stay intact while they are read.
 */
#include "NQ/Text.h"

#include "NQ/UniqData/NQUniqData.h"

#include <locale>
#include <sstream>

// Groups digits by three, with a blank between the groups.
template <class Character>
class MyFacet : public std::numpunct<Character> {
protected:
    Character do_thousands_sep() const override { return ' '; }
    // One byte of value 3. The last group size given is repeated, so it holds for all higher
    // groups too.
    std::string do_grouping() const override { return "\3"; }
};

std::string formatHugeNumber(std::int64_t number) {
    // The locale owns the facet and deletes it, so it must come from new.
    static const std::locale grouped(std::locale::classic(), new MyFacet<char>);
    std::ostringstream text;
    text.imbue(grouped);
    text << number;
    return text.str();
}

// In Russian 1 and 21 take one, 2 and 34 take few, and 0, 5, 12 and 111 take many. The last two
// digits are checked first, or 12 would pass for a 2.
std::string declension(int count, const std::string& one, const std::string& few, const std::string& many) {
    if (NQUniqData::instance()->language() != "ru") return count == 1 ? one : few;
    const int lastTwo = count % 100;
    const int last = count % 10;
    if ((lastTwo >= 10 && lastTwo <= 20) || last == 0 || last > 4) return many;
    return last == 1 ? one : few;
}

std::string formatDate(std::time_t, const std::string&) { return "date"; }

// Pieces are added behind those already in the vector. An empty separator gives the whole text as
// one piece, and an empty text gives one empty piece.
void explode(const std::string& text, const std::string& separator, std::vector<std::string>* parts) {
    if (!parts) return;
    std::size_t start = 0;
    while (!separator.empty()) {
        const std::size_t end = text.find(separator, start);
        if (end == std::string::npos) break;
        parts->push_back(text.substr(start, end - start));
        start = end + separator.size();
    }
    parts->push_back(text.substr(start));
}

void implode(std::string& out, const std::string& separator, const std::vector<std::string>& parts) {
    std::string joined;
    for (const std::string& part : parts) {
        // Compares addresses and not contents, so a later part equal to the first still gets its
        // separator.
        if (&part != &parts.front()) joined += separator;
        joined += part;
    }
    out = joined;
}

bool replaceAllOccurrences(std::string& text, const std::string& search, const std::string& replacement) {
    if (search.empty()) return false;
    std::string result;
    std::size_t start = 0;
    // Matches don't overlap: replacing "aa" by "b" in "aaa" gives "ba".
    for (std::size_t found; (found = text.find(search, start)) != std::string::npos;) {
        result.append(text, start, found - start) += replacement;
        start = found + search.size();
    }
    // A match moves start by at least one, as the search text isn't empty, so 0 means that nothing
    // was found.
    if (start == 0) return false;
    text = result.append(text, start);
    return true;
}

bool replaceAllOccurrences(std::string& text, const std::string& search, char replacement) {
    return replaceAllOccurrences(text, search, std::string(1, replacement));
}

std::string stringReplace(std::string text, const std::string& search, const std::string& replacement) {
    replaceAllOccurrences(text, search, replacement);
    return text;
}

bool endswith(const std::string& text, const std::string& suffix) { return text.ends_with(suffix); }
