/*
 * Loads the tables that the index "config" names, all at once when the object is made, and after
 * that only looks things up.
 */
#include "server/rules/Tables.h"

#include "Classes/GameData/TableLimits.h"
#include "server/rules/Refusal.h"

namespace server {

std::filesystem::path tableFile(const std::filesystem::path& package, const std::string& language,
                                const std::string& table) {
    return package / ("AMF_" + language + "_" + table + ".amf");
}

static Value readTable(const std::filesystem::path& package, const std::string& name) {
    const std::string file = tableFile(package, "en", name);
    Value table;
    if (!table.load(file) || !table.isArray())
        throw std::runtime_error("The game data in " + file + " can't be read.");
    limitLengths(table);
    return table;
}

Tables::Tables(const std::filesystem::path& package) {
    Value index = readTable(package, "config");
    for (const auto& [name, stamp] : index["templates"]) tables_[name] = readTable(package, name);
}

const Value& Tables::entry(const char* table, int id) const {
    // An unknown table throws std::out_of_range from the map; only an unknown id becomes a
    // Refusal, which ends just the command.
    const Value& found = (*this)[table].at(keyOf(id));
    if (!found.isArray()) throw Refusal(keyOf(id) + " is not among the " + table);
    return found;
}

}
