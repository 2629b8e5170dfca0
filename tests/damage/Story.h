#pragma once

#include "tests/support/Damage.h"

#include <string>
#include <vector>

// What the game would download at the time.
struct Downloads {
    NQ::NQAmfCpp globalEvents;
    NQ::NQAmfCpp leagueTables; // by the numbers of the rating and the league
};

// Something that the server has said to a player.
struct Sample {
    std::string name;            // the code of an event, or the tag of a reply
    NQ::NQAmfCpp login;          // the message that brings a game to where the player was before
    NQ::NQAmfCpp message;        // as it was sent, with that one event
    std::vector<Damage> damages; // those that no earlier sample has had
    Downloads downloads = {};
};

// Plays some weeks of the farm "grown" on the real server, in which every event is sent and every key of the
// player's record comes to be. The farm keeps one object of each kind.
std::vector<Sample> playStory();
