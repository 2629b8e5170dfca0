#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <string>

// The game data of the player's language: catalogues, recipes, settings and phrases.
class AdminDataLoader : public NQSingleton<AdminDataLoader> {
public:
    // The tables that the last known farm is drawn from, before the server answers.
    void preloadAmf();
    // Hands all game data to its owners once every file is current. Nothing is downloaded yet, so the
    // files at hand always are.
    void checkIsAllAmfsLoaded();

    // A data object. Null when there is none.
    static std::unique_ptr<NQ::NQAmfCpp> getAmf(const std::string& name);
    // The file of a data object: the downloaded one, else the packaged one. Empty when there is none.
    static std::string getFilePathForObject(const std::string& name);
};

// "AMF_en_phrases.amf".
std::string getAmfNameForObjectName(const std::string& name);

// Null when the file, packaged or not, can't be read to its end.
std::unique_ptr<NQ::NQAmfCpp> readAmf(const std::string& path);
