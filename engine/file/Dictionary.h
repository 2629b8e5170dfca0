#pragma once

#include "engine/base/Array.h"
#include "engine/base/String.h"

#include <map>
#include <string>

namespace engine {

// Objects by name, as read from a property list: texts, arrays and further dictionaries.
class Dictionary : public Object {
public:
    static Dictionary* create() { return autoreleased(new Dictionary); }
    // Reads a property list; null when the file can't be read. True and false become "1" and "0".
    static Dictionary* createFromFile(const std::string& path);

    Object* get(const std::string& key) const;
    void set(const std::string& key, Object* value) { members_[key] = value; }
    void remove(const std::string& key) { members_.erase(key); }

    // The member of that kind; null, "" and 0 when it is missing or of another kind.
    Dictionary* dictionary(const std::string& key) const;
    Array<>* array(const std::string& key) const;
    std::string text(const std::string& key) const;
    // Numbers are read from their text.
    int integer(const std::string& key) const;
    float number(const std::string& key) const;

    int count() const { return static_cast<int>(members_.size()); }
    auto begin() const { return members_.begin(); }
    auto end() const { return members_.end(); }

private:
    std::map<std::string, Ref<Object>> members_;
};

}
