#pragma once

#include "server/storage/World.h"

#include <array>
#include <filesystem>
#include <optional>
#include <string>

namespace server {

// The languages of the game. Each has its own copy of all tables.
inline constexpr std::array kLanguages{"en", "ru", "de", "es", "fr", "it"};

// The package's tables of game data, for clients whose own are of another day. Those of the egg season and of
// the week of discounts have the dates of the present one, and the shop's has this week's offers.
class Content {
public:
    Content(std::filesystem::path package, Clock clock)
        : package_(std::move(package)), clock_(std::move(clock)) {}

    // The bytes to serve. Nothing for a language or a name that the package doesn't have.
    std::optional<std::string> index(const std::string& language) const;
    std::optional<std::string> table(const std::string& language, const std::string& name) const;
    // A neighbour's picture in the social networks.
    std::optional<std::string> avatar(int uid) const;

private:
    std::filesystem::path package_;
    Clock clock_;
};

}
