/*
 * Serves the package's data tables, the index that lists them and the neighbours' pictures as
 * bytes. A table is read from disk at each call, and the two that follow the calendar are decoded,
 * given their present dates and serialised again. The index is built from those same served bytes,
 * so that its checksums and stamps fit what a client then fetches. Nothing is cached.
 */
#include "server/services/Content.h"

#include "NQ/NQMD5.h"
#include "server/rules/Bank.h"
#include "server/rules/RatingCalendar.h"
#include "server/rules/Tables.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace server {

// Nothing else can lead out of the package.
static bool isWord(const std::string& text) {
    return std::ranges::all_of(text, [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); });
}

static std::optional<std::string> bytesOf(const std::filesystem::path& path) {
    const std::ifstream file(path, std::ios::binary);
    std::ostringstream bytes;
    // An empty file counts as missing, since inserting a buffer that yields no characters makes
    // the stream fail.
    if (!file || !(bytes << file.rdbuf())) return std::nullopt;
    return std::move(bytes).str();
}

static Value withPresentSeason(Value settings, int now) {
    const Round season = roundAt(Rating::Eggs, settings, now);
    settings["timeStart"] = season.start;
    settings["timeEnd"] = season.end;
    return settings;
}

namespace {
// A table that tells of something that comes round, such as a season or a sale.
struct Dated {
    Value (*atPresent)(Value table, int now);
    const char* startKey;
};
}

static std::optional<Dated> datedTable(const std::string& name) {
    if (name == settingsNameOf(Rating::Eggs)) return Dated{withPresentSeason, "timeStart"};
    if (name == "actionSettings") return Dated{withPresentDiscounts, "bankDiscountsStartTime"};
    return std::nullopt;
}

// Reads the start from the dated table rather than from the clock, so that the stamp belongs to
// the same round as the bytes.
static int startOfRound(const Dated& dated, const std::string& presentTable) {
    return decodeRecord(presentTable).value_or(Value()).at(dated.startKey).intValue();
}

std::optional<std::string> Content::index(const std::string& language) const {
    std::optional<Value> stamps = decodeRecord(table(language, "config").value_or(""));
    if (!stamps) return std::nullopt;
    // With a stamp of 1000 in the config and a season that starts at 5000, the client sees 6000.
    // The next season's start changes the sum although the files on disk stay the same.
    for (auto& [name, entry] : (*stamps)["templates"]) {
        const std::string bytes = table(language, name).value_or("");
        // Clients fetch a table when its stamp is another, and so with each round.
        if (const std::optional<Dated> dated = datedTable(name))
            entry["mtime"] = entry.at("mtime").doubleValue() + startOfRound(*dated, bytes);
        entry["md5"] = md5(bytes);
        entry["path"] = "shr/a/" + language + "/" + name + ".amf";
    }
    return stamps->serializeAmf();
}

std::optional<std::string> Content::table(const std::string& language, const std::string& name) const {
    // Both words become part of a path, so they are checked before the disk is touched.
    if (!isWord(language) || !isWord(name)) return std::nullopt;
    const std::optional<std::string> bytes = bytesOf(tableFile(package_, language, name));
    const std::optional<Dated> dated = datedTable(name);
    if (!bytes || !dated) return bytes;
    return dated->atPresent(decodeRecord(*bytes).value_or(Value()), clock_()).serializeAmf();
}

std::optional<std::string> Content::avatar(int uid) const {
    return bytesOf(package_ / "avatars" / ("avatar_" + std::to_string(uid) + "-med.png"));
}

}
