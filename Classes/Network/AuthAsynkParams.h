#pragma once

#include "SocialSDK/KSSocialRecords.h"

#include <string>

// A POST that a background task makes.
struct AuthAsynkParams {
    std::string url;
    std::string body;
    kssocial::SocialNetwork socialNetwork = kssocial::SocialNetwork::Mobile; // whose friends it asks for
};
