/*
 * Keeps the settings as one AMF array in memory and mirrors it to a file. The typed setters end in
 * store(), which changes the array and then saves it whole, while the getters read memory only.
 * The display size is kept in the shared instance as two whole numbers.
 */
#include "NQ/NQSettings.h"

#include "engine/file/Files.h"

#include <cstdint>

namespace NQ {

static constexpr const char* kDisplayWidth = "DisplayWidth";
static constexpr const char* kDisplayHeight = "DisplayHeight";

// Despite its name it holds an AMF3 value.
static std::string settingsPath() { return engine::files::writableDirectory() + "NQSettings.plist"; }

NQSettings* NQSettings::instance() {
    // Never deleted, so it stays usable while static objects are destroyed at exit.
    static auto* const settings = new NQSettings;
    return settings;
}

bool NQSettings::loadSettings() { return settings_.load(settingsPath()); }

bool NQSettings::saveSettings() const { return settings_.save(settingsPath()); }

bool NQSettings::store(const std::string& key, NQAmfCpp value) {
    // Memory changes first: if saving fails, the new value is still read back during this run.
    settings_[key] = std::move(value);
    return saveSettings();
}

// The time is kept as the 8 bytes of a 64-bit number, the lowest first.
void NQSettings::setDate(long time, const std::string& key) {
    std::vector<char> bytes;
    // 258 is stored as 2, 1 and six zeros.
    for (int shift = 0; shift < 64; shift += 8) bytes.push_back(char(std::uint64_t(time) >> shift));
    setData(bytes, key);
}

long NQSettings::dateForKey(const std::string& key) const {
    const NQAmfCpp& setting = settings_[key];
    if (setting.type() != NQAmfCpp::ByteArrayType || setting.byteArray().size() != 8) return 0;
    std::uint64_t time = 0;
    // Going through uint8_t keeps a byte of 128 or more from being sign-extended over the higher
    // ones.
    for (int i = 0; i < 8; ++i) time |= std::uint64_t(std::uint8_t(setting.byteArray()[i])) << (8 * i);
    return long(time);
}

bool NQSettings::removeObject(const std::string& key) {
    settings_.unset(key);
    return saveSettings();
}

float NQSettings::DisplayWidth() { return float(instance()->intForKey(kDisplayWidth)); }

float NQSettings::DisplayHeight() { return float(instance()->intForKey(kDisplayHeight)); }

// The fraction is dropped: 1080.5 is kept as 1080.
void NQSettings::setDisplayWidth(float width) { instance()->setInt(long(width), kDisplayWidth); }

void NQSettings::setDisplayHeight(float height) { instance()->setInt(long(height), kDisplayHeight); }

void NQSettings::rotateDisplaySize() {
    const float width = DisplayWidth();
    setDisplayWidth(DisplayHeight());
    setDisplayHeight(width);
}

}
