/*
 * Keeps the game-design tables and answers look-ups in them. setTable stores each table under a
 * member pointer, while contents_ owns the memory, so pointers that callers got from a look-up
 * survive a replacement. createLevels turns one table into the map levels, from which the
 * questions about experience are answered. Look-ups by id differ in what they give for a missing
 * entry: null from getArtikulById, an undefined record from the others.
 */
#include "Classes/GameData/DataHolder.h"

#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <optional>

using NQ::NQAmfCpp;

void DataHolder::setTable(Table table, std::unique_ptr<NQAmfCpp> content) {
    // Every login reads all tables again, and a replaced one is kept for good.
    const NQAmfCpp* const present = this->*table;
    // Compared by their serialised form. Equal content is dropped here, and the pointers handed
    // out before stay current.
    if (present && content && present->serializeAmf() == content->serializeAmf()) return;
    // The raw pointer is taken before the move empties content. With null content the table
    // becomes null and its predecessor stays in contents_.
    this->*table = content.get();
    contents_.push_back(std::move(content));
}

void DataHolder::createLevels(const NQAmfCpp* table) {
    // Checked before the clearing below, so a bad table leaves the former levels in place.
    if (!table || table->isUndef()) {
        reportErrorAt("Classes/GameData/DataHolder", 54, "createLevels", "Level amf wrong!");
        return;
    }
    levels.clear();
    for (const auto& [key, level] : *table) {
        levels.emplace(level.at("level").intValue(), level.at("exp").intValue());
    }
}

using Level = std::pair<int, int>; // its number and the experience at which it begins

// The first one that begins above the experience. Numbers that the table lacks begin at 0.
static std::optional<Level> levelAbove(const std::map<int, int>& levels, int exp) {
    // With no levels this is -1, the loop doesn't run and the answer is none.
    const int last = levels.empty() ? -1 : levels.rbegin()->first;
    for (int number = 0; number <= last; ++number) {
        const auto found = levels.find(number);
        const int begin = found == levels.end() ? 0 : found->second;
        // With levels 1, 2 and 3 beginning at 0, 100 and 250, an experience of 120 passes 0, 0 and
        // 100 and stops at level 3 with 250. At 250 nothing lies above.
        if (begin > exp) return Level(number, begin);
    }
    return std::nullopt;
}

int DataHolder::getLevelForExp(int exp) const {
    const std::optional<Level> next = levelAbove(levels, exp);
    // The player is on the level before the first one out of reach: in that example 120 gives 3 -
    // 1 = 2.
    return next ? next->first - 1 : BeyondLastLevel;
}

int DataHolder::getExpForNextLevel(int exp) const {
    const std::optional<Level> next = levelAbove(levels, exp);
    return next ? next->second : BeyondLastLevel;
}

int DataHolder::getExpForPrevLevel(int level) const {
    const auto found = levels.find(level == -1 ? UserController::instance()->getLevel() : level);
    return found == levels.end() ? 0 : found->second;
}

const NQAmfCpp* DataHolder::getArtikulById(const std::string& id) const {
    if (!artikuls) {
        reportErrorAt("Classes/GameData/DataHolder", 102, "getArtikulById",
                      "Artikul for id " + id + " is NULL");
        return nullptr;
    }
    // Asks with isSet first, so that an unknown id gives null and adds nothing to the table.
    return artikuls->isSet(id) ? &artikuls->at(id) : nullptr;
}

// Adds the member when the table lacks it.
static const NQAmfCpp& memberOf(NQAmfCpp* table, const std::string& id) {
    // Static, because callers keep the address of what is returned.
    static const NQAmfCpp notLoaded{};
    return table ? (*table)[id] : notLoaded.undefined();
}

const NQAmfCpp* DataHolder::getResourceById(const std::string& id) const { return &memberOf(resources, id); }

const NQAmfCpp* DataHolder::getGuestById(int id) const { return &memberOf(guests, std::to_string(id)); }

const NQAmfCpp* DataHolder::getTileById(int id) const { return &memberOf(tiles, std::to_string(id)); }

std::string DataHolder::getGraphicNameById(const std::string& id) const {
    // An empty id is answered before the look-up, which would otherwise add a member with an empty
    // name.
    return id.empty() ? "" : memberOf(clientResources, id).at("image").toStr();
}

std::string DataHolder::getSoundNameById(const std::string& id) const {
    return id.empty() ? "" : memberOf(clientResources, id).at("soundName").toStr();
}

int settingIn(DataHolder::Table table, const std::string& key) {
    const NQAmfCpp* const settings = DataHolder::instance()->*table;
    return settings ? settings->at(key).intValue() : 0;
}
