#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"
#include "engine/base/Object.h"

#include <memory>
#include <string>

// What a download of the AdminDataLoader is for.
struct AmfLoadInfo {
    std::string objectName;
    std::string md5;
    double mtime = 0;
    int pass = 0;
    int attempt = 1;
};

// The game data of the player's language: catalogues, recipes, settings and phrases. The package has a copy
// of every table, and the content server may have a newer one.
class AdminDataLoader : public engine::Object, public CallerProtocol, public NQSingleton<AdminDataLoader> {
public:
    // The tables that the last known farm is drawn from, before the server answers.
    void preloadAmf();
    // Starts a pass: downloads the tables that have changed, hands all over and lets the root node connect.
    // What an earlier pass still waits for is dropped.
    void loadConfig();
    // Gives every table, as it is on the device, to its owner.
    void handOverTables();

    // A table; never null, but undefined when there is none.
    static std::unique_ptr<NQ::NQAmfCpp> getAmf(const std::string& name);
    // Its file: the downloaded one, else the packaged one. Empty when there is none.
    static std::string getFilePathForObject(const std::string& name);
    static std::string getWritableFilePathForObject(const std::string& name);

private:
    void makeCacheFromLocalConfig();
    // Null for a download of an earlier pass.
    const AmfLoadInfo* currentInfo(const void* userData) const;

    void loadConfigProgress(float progress, void* userData);
    void loadConfigSuccess(const std::string& body, void* userData);
    void loadConfigFailed(const std::string& url, void* userData);
    void authoriseAgain();

    void loadAmfForObject(const std::string& name);
    void checkForNewVersionOnServer(const std::string& name);
    void loadAmf(const std::string& name, int attempt);
    void loadAmfSuccess(const std::string& body, void* userData);
    void loadAmfFailed(const std::string& url, void* userData);
    void retryOrGiveUp(const AmfLoadInfo& info);
    // With the stamp of a new download, else with 0.
    void onAMFLoaded(const std::string& name, double mtime);
    void checkIsAllAmfsLoaded();

    std::string contentUrl_;
    NQ::NQAmfCpp localIndex_; // the stamp of each table on the device
    NQ::NQAmfCpp newConfig_;  // the server's index
    int pass_ = 0;
    int pendingCount_ = 0;
    bool allRequested_ = false;
    float progressStep_ = 0; // of the loading bar, for each download
    // Once in a process: they also hold what the player has achieved.
    bool areAchievementsRead_ = false;
};

// "AMF_en_phrases.amf".
std::string getAmfNameForObjectName(const std::string& name);

// Null when the file, packaged or not, can't be read to its end.
std::unique_ptr<NQ::NQAmfCpp> readAmf(const std::string& path);
