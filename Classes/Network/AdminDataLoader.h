#pragma once

#include <string>

// The game data of the player's language: catalogues, recipes, settings and phrases.
class AdminDataLoader {
public:
    // The file of a data object: the downloaded one, else the packaged one. Empty when there is none.
    static std::string getFilePathForObject(const std::string& name);
};

// "AMF_en_phrases.amf".
std::string getAmfNameForObjectName(const std::string& name);
