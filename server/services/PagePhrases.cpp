/*
 * Chooses a language from the browser's header and looks page texts up in that language's phrases
 * table.
 */
#include "server/services/PagePhrases.h"

#include "server/services/Content.h"
#include "server/transports/WebServer.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <sstream>

namespace server {

std::string preferredLanguage(std::string accepted) {
    std::erase_if(accepted, [](unsigned char character) { return std::isspace(character); });
    for (char& letter : accepted)
        letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));

    std::string preferred = "en";
    double highest = 0;
    std::istringstream entries(accepted);
    for (std::string entry; std::getline(entries, entry, ',');) { // "de-at;q=0.8"
        const std::string language = entry.substr(0, entry.find_first_of("-;"));
        const std::size_t quality = entry.find(";q=");
        const double weight = quality == entry.npos ? 1 : std::strtod(&entry[quality + 3], nullptr);
        // For "fr;q=0.8,de,en", fr is taken at 0.8 and then de at 1; en only equals that, so the
        // earlier one stays. A weight of 0 is never taken.
        if (weight <= highest || std::ranges::find(kLanguages, language) == kLanguages.end()) continue;
        preferred = language;
        highest = weight;
    }
    return preferred;
}

// `language_` is declared before `phrases_` and so is set first, which the second initialiser
// relies on.
PagePhrases::PagePhrases(const Content& content, const WebRequest& request)
    : language_(preferredLanguage(request.acceptedLanguages)),
      phrases_(decodeRecord(content.table(language_, "phrases").value_or("")).value_or(Value())) {}

std::string PagePhrases::operator()(const std::string& id) const {
    const Value& record = phrases_.at(id);
    return record.isSet("phrase") ? record.at("phrase").toStr() : id;
}

}
