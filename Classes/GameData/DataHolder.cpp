#include "Classes/GameData/DataHolder.h"

#include "NQ/ErrorReport.h"

using NQ::NQAmfCpp;

void DataHolder::createLevels(const NQAmfCpp* table) {
    if (!table || table->isUndef()) {
        reportErrorAt("Classes/GameData/DataHolder", 54, "createLevels", "Level amf wrong!");
        return;
    }
    levels.clear();
    for (const auto& [key, level] : *table) {
        levels.emplace(level.at("level").intValue(), level.at("exp").intValue());
    }
}

int DataHolder::getLevelForExp(int exp) const {
    const int last = levels.empty() ? -1 : levels.rbegin()->first;
    for (int level = 0; level <= last; ++level) {
        const auto found = levels.find(level);
        if ((found == levels.end() ? 0 : found->second) > exp) return level - 1;
    }
    return 99999;
}

const NQAmfCpp* DataHolder::getArtikulById(int id) const {
    const std::string key = std::to_string(id);
    if (!artikuls) {
        reportErrorAt("Classes/GameData/DataHolder", 102, "getArtikulById",
                      "Artikul for id " + key + " is NULL");
        return nullptr;
    }
    return artikuls->isSet(key) ? &artikuls->at(key) : nullptr;
}

const NQAmfCpp* DataHolder::getResourceById(int id) const {
    static const NQAmfCpp none{};
    return resources ? &(*resources)[std::to_string(id).c_str()] : &none;
}
