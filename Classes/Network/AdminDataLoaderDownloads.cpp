// Keeps the tables on the device as new as those of the content server.
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/LoadingScreen/ProgressDispatcher.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Network/UrlLoader.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/NQFile/NQFile.h"
#include "NQ/NQMD5.h"
#include "NQ/NQSettings.h"
#include "NQ/Time.h"
#include "NQ/UniqData/NQUniqData.h"
#include "engine/file/Files.h"

#include <cmath>
#include <cstdlib>

using NQ::NQAmfCpp;

// The only names that reach the file system: whatever else the server's index lists is ignored.
// clang-format off
static constexpr const char* kServedTables[] = {
    "mobileBank", "moneyTypes", "resources", "skills", "settings", "artikuls", "clientResources",
    "ordersSettings", "orderCustomers", "guests", "guestsConfig", "courierSettings", "statistics",
    "achievements", "superFriendSettings", "beastSettings", "trainSettings", "tiles", "phrases", "store",
    "recipes", "interfaces", "expansions", "faq", "marketSettings", "promoCodes", "chestSettings",
    "environmentSettings", "levels", "firstPaymentAction", "news", "facebookOpenGraph", "actionSettings",
    "bankDiscounts", "socNet", "minigames", "mineRocks", "ratingSettings", "ratingEggSettings", "guestEvents",
    "guestEventSettings", "bankRewards", "fortuneSettings", "achievementsCategories", "collections",
    "collectionItems", "wishesSettings", "artikulUpgrades", "videoReward",
};
// clang-format on

static constexpr const char* kCreationTimeKey = "CUR_CLIENT_APP_CREATION_TIME";
// Stamps are doubles, so two that differ by no more than this count as the same version: a lag of
// 0.0004 is none, a lag of 1 is a new table.
static constexpr double kStampTolerance = 0.001;
// The parts of the loading bar that the index and the tables take.
static constexpr float kIndexShare = 0.1f;
static constexpr double kTablesShare = 0.4;
static constexpr int kAttempts = 3;
static constexpr float kSecondsBetweenAttempts = 1;

// Each language has its own index. loadConfig() rebuilds one that can't be loaded from the
// packaged tables.
static std::string localIndexPath() {
    return engine::files::writableDirectory() + "AmfFiles_" + Utils::getLanguage() + ".amf";
}

// The query keeps caches on the way from answering.
static UrlLoader::ObjectPtr makeDownload(const std::string& url, const AmfLoadInfo& info) {
    // The query is a random number below 10000 followed directly by the time: 42 and 1700000000
    // give "?421700000000".
    auto download =
        std::make_shared<UrlLoadObject>(formatString("%s?%d%d", url, std::rand() % 10000, NQTime()));
    // The info travels with the request, so that a callback can tell which table, attempt and pass
    // its answer belongs to.
    download->setUserData(std::make_shared<AmfLoadInfo>(info));
    return download;
}

// Undefined when the bytes are no value.
static NQAmfCpp decoded(const std::string& body) {
    NQAmfCpp value;
    if (value.decode(body.data(), static_cast<int>(body.size())) < 0) value.undef();
    return value;
}

// The body is decoded before anything is written, so bytes that are no value leave the older file
// as it was. False makes loadAmfSuccess() try again.
static bool saveAMF(const std::string& body, const std::string& name) {
    const NQAmfCpp table = decoded(body);
    if (table.isUndef()) {
        reportError("Failed to decode amf!");
        return false;
    }
    const bool isSaved = table.save(AdminDataLoader::getWritableFilePathForObject(name));
    // The cached lookup has to go, or the name could still lead to the file that was found before
    // this one was written.
    NQFile::removeFileNameFromCache(getAmfNameForObjectName(name));
    return isSaved;
}

static bool isOnDevice(const std::string& name) {
    return !NQFile::fileName(getAmfNameForObjectName(name), true).empty();
}

// The packaged table stands in for it, but is older.
static bool isDownloadDamaged(const std::string& name) {
    const std::string path = AdminDataLoader::getWritableFilePathForObject(name);
    // A table that was never downloaded is not damaged. One that is there but can't be read is
    // fetched again, even if its stamp matches.
    return engine::files::exists(path) && !readAmf(path);
}

// The tables whose download breaks off a map load that is under way, in
// checkForNewVersionOnServer().
static bool isMapBuiltFrom(const std::string& name) {
    return name == "artikuls" || name == "clientResources" || name == "trainSettings" ||
           name == "expansions" || name == "settings";
}

// Starts a new pass. Raising pass_ makes the answers to earlier requests stale, and currentInfo()
// then keeps them from touching the counters and the index of this pass.
void AdminDataLoader::loadConfig() {
    cancelCalls(this);
    ++pass_;
    NQ::NQSettings& settings = *NQ::NQSettings::instance();
    const int creationTime = NQUniqData::instance()->getAppCreationTime();
    // With another creation time the saved index isn't even read. The new time is stored only
    // after the rebuild, so a rebuild that was cut short is done again at the next call.
    if (settings.intForKey(kCreationTimeKey) != creationTime || !localIndex_.load(localIndexPath())) {
        makeCacheFromLocalConfig();
        settings.setInt(creationTime, kCreationTimeKey);
    }

    contentUrl_ = settings.stringForKey("CONTENT_URL");
    if (contentUrl_.find("-test") != std::string::npos) BaseGameNode::instance()->isTestServer = true;
    // The index has no md5 and no stamp of its own; loadConfigSuccess() checks only that it
    // decodes and holds "templates".
    const auto download = makeDownload(contentUrl_ + "shr/a/config_" + Utils::getLanguage() + ".amf",
                                       {"new_config", "", 0, pass_});
    download->setLoadCallbacks(this, &AdminDataLoader::loadConfigSuccess, &AdminDataLoader::loadConfigFailed,
                               &AdminDataLoader::loadConfigProgress);
    UrlLoader::instance()->loadObject(download);
}

// What an earlier build has downloaded goes, and the packaged tables count again.
void AdminDataLoader::makeCacheFromLocalConfig() {
    const auto packagedIndex = getAmf("config");
    // Starting from an empty array drops the stamps of tables that the package doesn't list.
    localIndex_ = NQAmfCpp::ArrayType;
    for (const auto& [name, entry] : packagedIndex->at("templates")) {
        NQFile::removeFile(getWritableFilePathForObject(name));
        NQFile::removeFileNameFromCache(getAmfNameForObjectName(name));
        // The stamp must describe the file that is now in use. With the download removed that is
        // the packaged one, so a newer server stamp leads to a new download.
        localIndex_[name] = entry.at("mtime").doubleValue();
    }
    localIndex_.save(localIndexPath());
}

// Null for an answer from an earlier pass, which the callbacks then ignore. If a table was
// requested in pass 4 and authoriseAgain() has raised pass_ to 5, its late answer changes nothing.
const AmfLoadInfo* AdminDataLoader::currentInfo(const void* userData) const {
    const auto* const info = static_cast<const AmfLoadInfo*>(userData);
    return info->pass == pass_ ? info : nullptr;
}

// Half of the index puts the bar at 0.05. The tables add their steps to that later.
void AdminDataLoader::loadConfigProgress(float progress, void* userData) {
    if (currentInfo(userData)) ProgressDispatcher::instance()->setLoadingProgress(progress * kIndexShare);
}

void AdminDataLoader::loadConfigSuccess(const std::string& body, void* userData) {
    if (!currentInfo(userData)) return;
    newConfig_ = decoded(body);
    if (!newConfig_.isSet("templates")) {
        reportError("Failed to decode new config!");
        Authorization::instance()->setResultMsg("Failed to download config");
        return authoriseAgain();
    }
    pendingCount_ = 0;
    // Tables that need no download settle inside the loop. Without this flag the first of them
    // would bring pendingCount_ from 1 back to 0 and hand the tables over before the others were
    // checked.
    allRequested_ = false;
    progressStep_ = 0;
    for (const char* const name : kServedTables) loadAmfForObject(name);
    allRequested_ = true;
    // Only the tables that are still pending share this part of the bar: with 8 of them each adds
    // 0.05. Those settled in the loop added a step of 0.
    if (pendingCount_ > 0) progressStep_ = static_cast<float>(kTablesShare / pendingCount_);
    // If nothing had to be downloaded, no callback will follow, so the pass has to end here.
    checkIsAllAmfsLoaded();
}

void AdminDataLoader::loadConfigFailed(const std::string&, void* userData) {
    if (currentInfo(userData)) authoriseAgain();
}

// Ends the pass; the next authorisation starts another.
void AdminDataLoader::authoriseAgain() {
    // Waiting retries are cancelled and answers still on their way become stale, so a pass that
    // was given up can't hand over its tables.
    cancelCalls(this);
    ++pass_;
    callLater(0.1f, BaseGameNode::instance(), &BaseGameNode::requestAuth);
}

// The count goes up before the check, because the check may settle the table at once and lower it
// again.
void AdminDataLoader::loadAmfForObject(const std::string& name) {
    ++pendingCount_;
    checkForNewVersionOnServer(name);
}

void AdminDataLoader::checkForNewVersionOnServer(const std::string& name) {
    const NQAmfCpp& entry = newConfig_.at("templates").at(name);
    const double lag = entry.at("mtime").doubleValue() - localIndex_.at(name).doubleValue();
    // The lag counts in both directions: a local stamp of 100 against 90 on the server also means
    // a download, so the server can go back to an older table. The damage check reads the whole
    // file and therefore comes last, for tables that pass the other two.
    const bool isCurrent = std::abs(lag) <= kStampTolerance && isOnDevice(name) && !isDownloadDamaged(name);
    // If the server doesn't offer a table, the device has the newest there is.
    if (isCurrent || !entry.isSet("path")) return onAMFLoaded(name, 0);

    loadAmf(name, 1);
    MapController& map = *MapController::instance();
    // Only a load that is under way is broken off and its map cleared, since it would go on
    // building from the table that is about to be replaced.
    if (isMapBuiltFrom(name) && map.getIsMapObjectsLoadingAtCurMoment()) {
        map.breakLoading();
        map.cleanupMap();
    }
}

// Looks the entry up by name again, so a retry needs only the name and the number of the attempt,
// which starts at 1.
void AdminDataLoader::loadAmf(const std::string& name, int attempt) {
    const NQAmfCpp& entry = newConfig_.at("templates").at(name);
    const auto download =
        makeDownload(contentUrl_ + entry.at("path").toStr(),
                     {name, entry.at("md5").toStr(), entry.at("mtime").doubleValue(), pass_, attempt});
    download->setLoadCallbacks(this, &AdminDataLoader::loadAmfSuccess, &AdminDataLoader::loadAmfFailed,
                               nullptr);
    UrlLoader::instance()->loadObject(download);
}

void AdminDataLoader::loadAmfSuccess(const std::string& body, void* userData) {
    const AmfLoadInfo* const info = currentInfo(userData);
    if (!info) return;
    const std::string sum = md5(body);
    // The sum is taken over the raw bytes, before they are decoded. The stamp is recorded only
    // after sum and save have both succeeded, so the index doesn't claim a version that was not
    // written.
    if (sum != info->md5) {
        reportError("md5 for " + info->objectName + " not equal! real md5 = '" + sum + "', expected md5 '" +
                    info->md5 + "'");
        retryOrGiveUp(*info);
    } else if (!saveAMF(body, info->objectName)) {
        reportError("file save error! file name " + info->objectName);
        retryOrGiveUp(*info);
    } else {
        onAMFLoaded(info->objectName, info->mtime);
    }
}

void AdminDataLoader::loadAmfFailed(const std::string&, void* userData) {
    const AmfLoadInfo* const info = currentInfo(userData);
    if (!info) return;
    reportError("Admin data loading failed! fileName " + info->objectName);
    retryOrGiveUp(*info);
}

void AdminDataLoader::retryOrGiveUp(const AmfLoadInfo& info) {
    // Attempts 1 and 2 are each followed by another after a second. When the third fails, a copy
    // on the device settles the table; without one the pass can't be completed and authorisation
    // starts over.
    if (info.attempt < kAttempts) {
        callLater(kSecondsBetweenAttempts, this, &AdminDataLoader::loadAmf, info.objectName,
                  info.attempt + 1);
    } else if (isOnDevice(info.objectName)) {
        // The old copy serves. It keeps its stamp, so the next pass tries again.
        onAMFLoaded(info.objectName, 0);
    } else {
        authoriseAgain();
    }
}

// Settles one table, whether it was downloaded, was current or keeps its old copy. An mtime of 0
// means that the file is unchanged and its stamp stays.
void AdminDataLoader::onAMFLoaded(const std::string& name, double mtime) {
    --pendingCount_;
    ProgressDispatcher::instance()->addLoadingProgress(progressStep_);
    if (mtime > 0) {
        localIndex_[name] = mtime;
        // Saving after each table keeps what has been downloaded so far if the pass is cut short.
        localIndex_.save(localIndexPath());
    }
    checkIsAllAmfsLoaded();
}

void AdminDataLoader::checkIsAllAmfsLoaded() {
    if (pendingCount_ > 0 || !allRequested_) return;
    // Lowering the flag first makes the hand-over happen once in a pass.
    allRequested_ = false;
    handOverTables();
    callLater(0.1f, BaseGameNode::instance(), &BaseGameNode::processAuth);
}
