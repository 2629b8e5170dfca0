#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <string>
#include <vector>

namespace NQ {

// What the device remembers between two runs. Every change writes the whole file at once; the setters
// answer whether that went well.
class NQSettings {
public:
    static NQSettings* instance();
    // A copy of its own of what the file holds.
    NQSettings() { loadSettings(); }

    bool loadSettings();
    bool saveSettings() const;

    bool setInt(long value, const std::string& key) { return store(key, value); }
    bool setInteger(long value, const std::string& key) { return store(key, value); }
    bool setFloat(float value, const std::string& key) { return store(key, double(value)); }
    bool setDouble(double value, const std::string& key) { return store(key, value); }
    bool setBool(bool value, const std::string& key) { return store(key, value); }
    bool setString(const std::string& value, const std::string& key) { return store(key, value); }
    bool setURL(const std::string& value, const std::string& key) { return store(key, value); }
    // A value of any kind.
    bool setArray(const NQAmfCpp& value, const std::string& key) { return store(key, value); }
    bool setObject(const NQAmfCpp& value, const std::string& key) { return store(key, value); }
    bool setDictionary(const NQAmfCpp& value, const std::string& key) { return store(key, value); }
    bool setData(const std::vector<char>& value, const std::string& key) { return store(key, value); }
    void setDate(long time, const std::string& key);

    // A missing setting reads as 0, false, an empty text or an undefined value.
    int intForKey(const std::string& key) const { return settings_[key].intValue(); }
    int integerForKey(const std::string& key) const { return settings_[key].intValue(); }
    float floatForKey(const std::string& key) const { return float(settings_[key].doubleValue()); }
    double doubleForKey(const std::string& key) const { return settings_[key].doubleValue(); }
    bool boolForKey(const std::string& key) const { return settings_[key].intValue() != 0; }
    std::string stringForKey(const std::string& key) const { return settings_[key].stringValue(); }
    std::string URLForKey(const std::string& key) const { return settings_[key].stringValue(); }
    const NQAmfCpp& arrayForKey(const std::string& key) const { return settings_[key]; }
    const NQAmfCpp& objectForKey(const std::string& key) const { return settings_[key]; }
    const NQAmfCpp& dictionaryForKey(const std::string& key) const { return settings_[key]; }
    const NQAmfCpp& mutableDictionaryForKey(const std::string& key) const { return settings_[key]; }
    // Turns a setting of another kind into empty data.
    const std::vector<char>& dataForKey(const std::string& key) const { return settings_[key].byteArray(); }
    long dateForKey(const std::string& key) const;

    bool isSet(const std::string& key) const { return settings_.isSet(key); }
    bool removeObject(const std::string& key);

    // The display's size in pixels.
    static float DisplayWidth();
    static float DisplayHeight();
    static void setDisplayWidth(float width);
    static void setDisplayHeight(float height);
    static void rotateDisplaySize();

private:
    bool store(const std::string& key, NQAmfCpp value);

    NQAmfCpp settings_ = NQAmfCpp::ArrayType;
};

}
