#pragma once

#include "server/Value.h"

#include <filesystem>

namespace server {

// The game data, as it is packaged for the client.
class Tables {
public:
    // Throws when the package can't be read.
    explicit Tables(const std::filesystem::path& package);

    const Value& operator[](const char* table) const { return tables_.at(table); }
    int setting(const char* name) const { return (*this)["settings"].at(name).intValue(); }

    // These refuse an id that the table lacks.
    const Value& entry(const char* table, int id) const;
    const Value& artikul(int id) const { return entry("artikuls", id); }
    const Value& recipe(int id) const { return entry("recipes", id); }
    const Value& resource(int id) const { return entry("resources", id); }

    int expForLevel(int level) const { return entry("levels", level).at("exp").intValue(); }
    int highestLevel() const { return (*this)["levels"].size(); }

private:
    std::map<std::string, Value> tables_;
};

std::filesystem::path tableFile(const std::filesystem::path& package, const std::string& language,
                                const std::string& table);

}
