/*
 * Gathers facts about the application and the device in one record. The first call of instance()
 * builds the object, whose constructor asks the Java layer and fills the record, and the getters
 * then read from there. The application key comes from the settings instead, and the creation time
 * from Java at each call.
 */
#include "NQ/UniqData/NQUniqData.h"

#include "NQ/ErrorReport.h"
#include "NQ/NQSettings.h"
#include "engine/director/Platform.h"
#include "engine/java/JavaBridge.h"

#include <algorithm>
#include <sstream>

static constexpr char kBuildVersion[] = "1.0.45";
static constexpr char kTotalRamSize[] = "total_ram_size";
static constexpr char kIdentityClass[] = "ru/quorvo/games/mobile/unique/Unique";
static constexpr char kActivityClass[] = "ru/quorvo/games/android/tillbrook/Tillbrook";

// Made once, even when several threads ask first, and never deleted, so the pointer stays valid
// until the process ends.
NQUniqData* NQUniqData::instance() {
    static auto* const record = new NQUniqData;
    return record;
}

static std::string getLocale() {
    auto language = engine::platform::currentLanguage();
    if (!language) {
        reportError("Failed to get language from java!");
        return "en";
    }
    // The characters go in as unsigned char, since std::tolower is undefined for negative values
    // other than EOF.
    std::transform(language->begin(), language->end(), language->begin(),
                   [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return *language;
}

// Runs once, from the constructor. An answer that Java fails to give is reported and stored as ""
// or 0, and is not asked for again.
void NQUniqData::initPlatformParams() {
    record_[NQUniq::game_version] = kBuildVersion;
    record_[NQUniq::bundle_identifier] = getStringFromJni(kIdentityClass, "getClasspath");
    record_[NQUniq::bundle_display_name] = getStringFromJni(kIdentityClass, "getClasspath");
    record_[NQUniq::system_version] = getStringFromJni(kIdentityClass, "getAndroidVersion");
    record_[NQUniq::language] = getLocale();
    record_[NQUniq::device_full_name] = getStringFromJni(kIdentityClass, "getDeviceName");
    record_[NQUniq::device_name] = "Android";
    record_[kTotalRamSize] = getIntFromJni(kIdentityClass, "getTotalRamSize");
    record_[NQUniq::android_id] = getStringFromJni(kIdentityClass, "getAndroidId");
}

std::string NQUniqData::uniqueAppKey() const {
    // Read from the settings at each call, so a changed key shows at once.
    return NQ::NQSettings::instance()->stringForKey(NQUniq::unique_app_key);
}

float NQUniqData::gameVersionFloat() const { return versionToFloat(gameVersion()); }

float NQUniqData::systemVersionFloat() const { return versionToFloat(systemVersion()); }

int NQUniqData::getTotalRamSizeInMb() const { return record_.at(kTotalRamSize).intValue(); }

void NQUniqData::setPushToken(const std::string& token) { record_[NQUniq::push_token] = token; }

// Gives 0 after reporting when Java has no answer, so callers can't take 0 for a real time.
int NQUniqData::getAppCreationTime() const {
    const auto time = engine::java::callInt(kActivityClass, "getAppCreationTime", "()I");
    if (!time) reportError("Error during requesting getAppCreationTime from java!");
    return time.value_or(0);
}

float versionToFloat(const std::string& text) {
    std::istringstream in(text);
    // Makes the point the decimal sign, whatever the global locale uses.
    in.imbue(std::locale::classic());
    float number = 0;
    in >> number;
    // Reading stops at the second point, and the rest is a decimal fraction: "4.4.2" gives 4.4,
    // and "1.10.3" gives 1.1, the same as "1.1".
    return number;
}

// The default argument is evaluated where this is called, so the report names the getter below and
// not this helper.
static void reportMissing(const std::string& methodName,
                          const std::source_location& place = std::source_location::current()) {
    reportError("Error during requesting method " + methodName + " from java!", place);
}

std::string getStringFromJni(const std::string& className, const std::string& methodName) {
    // The signature stands for no arguments and a String result. It must match the Java method
    // exactly, or the method isn't found.
    const auto answer = engine::java::callText(className.c_str(), methodName.c_str(), "()Ljava/lang/String;");
    if (!answer) reportMissing(methodName);
    return answer.value_or("");
}

int getIntFromJni(const std::string& className, const std::string& methodName) {
    const auto answer = engine::java::callInt(className.c_str(), methodName.c_str(), "()I");
    if (!answer) reportMissing(methodName);
    return answer.value_or(0);
}
