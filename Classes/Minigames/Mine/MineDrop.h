#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <string>

// A kind of rock: an entry of the table "mineRocks".
struct MineDrop {
    enum DebuffType : int { NoDebuff = 1, Freeze = 2 };

    explicit MineDrop(const NQ::NQAmfCpp& record)
        : id(record.at("id").intValue()),
          debuffType(record.at("debuff").toStr() == "freeze" ? Freeze : NoDebuff),
          mass(record.at("mass").intValue()), score(record.at("score").intValue()),
          debuffParam(record.at("debuffParam").intValue()), picture(record.at("picture").toStr()),
          title(record.at("title").toStr()) {}

    bool freezes() const { return debuffType == Freeze; }

    int id;
    DebuffType debuffType;
    int mass;
    int score;
    int debuffParam;     // the seconds for which it stops the tram
    std::string picture; // its skeleton
    std::string title;
};
