#pragma once

#include "Classes/GameData/DataHolder.h"

// A record with named members: Record{{"id", 5}, {"title", "Wheat"}}.
using Record = NQ::NQAmfCpp::Members;
// A record with elements.
using List = NQ::NQAmfCpp::Elements;

// Puts a table into the game data, where it stays: setTable(&DataHolder::resources, Record{...}).
inline void setTable(DataHolder::Table table, const NQ::NQAmfCpp& content) {
    DataHolder::instance()->setTable(table, std::make_unique<NQ::NQAmfCpp>(content));
}

inline void setLevels(const List& experiences) {
    NQ::NQAmfCpp levels;
    for (std::size_t i = 0; i < experiences.size(); ++i) {
        levels[std::to_string(i + 1)] = Record{{"level", i + 1}, {"exp", experiences[i]}};
    }
    DataHolder::instance()->createLevels(&levels);
}
