#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <string>

// The keys of the record.
namespace NQUniq {
inline constexpr char game_version[] = "version";
inline constexpr char bundle_identifier[] = "NQUniqData:105";
inline constexpr char bundle_display_name[] = "bundleDisplayName";
inline constexpr char system_version[] = "systemVersion";
inline constexpr char language[] = "language";
inline constexpr char device_full_name[] = "device_full_name";
inline constexpr char device_name[] = "device_name";
inline constexpr char device_type[] = "device_type";
inline constexpr char android_id[] = "android_id";
inline constexpr char push_token[] = "pushToken";
inline constexpr char uniq_hash[] = "uniqHash";
// A key of the settings.
inline constexpr char unique_app_key[] = "uniqueAppKey";
}

// What the application knows of itself and of its device, asked from the Java layer on first use.
class NQUniqData {
public:
    static NQUniqData* instance();

    std::string gameVersion() const { return text(NQUniq::game_version); }
    std::string bundleIdentifier() const { return text(NQUniq::bundle_identifier); }
    std::string bundleDisplayName() const { return text(NQUniq::bundle_display_name); }
    std::string uniqHash() const { return text(NQUniq::uniq_hash); }
    // In small letters; "en" when the device doesn't tell.
    std::string language() const { return text(NQUniq::language); }
    std::string systemVersion() const { return text(NQUniq::system_version); }
    std::string deviceFullName() const { return text(NQUniq::device_full_name); }
    std::string deviceName() const { return text(NQUniq::device_name); }
    std::string androidId() const { return text(NQUniq::android_id); }
    std::string uniqueAppKey() const;
    float gameVersionFloat() const;
    float systemVersionFloat() const;
    // The platform's number in messages to the server.
    int deviceType() const { return 2; }
    int getTotalRamSizeInMb() const;
    bool isTestDevice() const { return false; }

    std::string pushToken() const { return text(NQUniq::push_token); }
    void setPushToken(const std::string& token);

    // Changes when the application is installed or updated. Asks the Java layer each time.
    int getAppCreationTime() const;

private:
    NQUniqData() { initPlatformParams(); }
    void initPlatformParams();
    std::string text(const char* key) const { return record_.at(key).toStr(); }

    NQ::NQAmfCpp record_;
};

// The number that the text starts with: "1.0.45" gives 1.0, and no number gives 0.
float versionToFloat(const std::string& text);

// The answer of a static Java method without arguments. A missing one is reported, and gives "" or 0.
std::string getStringFromJni(const std::string& className, const std::string& methodName);
int getIntFromJni(const std::string& className, const std::string& methodName);
