#pragma once

#include "SocialSDK/KSSocialRecords.h"

#include <vector>

// The networks that are offered where the device's language is spoken.
std::vector<kssocial::SocialNetwork> networksOfTheRegion();
