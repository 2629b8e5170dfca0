#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "SocialSDK/KSSocialRecords.h"

#include <map>

// A player's id in each social network.
class SocialData {
public:
    using Ids = std::map<kssocial::SocialNetwork, std::string>;

    SocialData() = default;
    // From the networks' keys; those without friends are ignored.
    explicit SocialData(const NQ::NQAmfCpp& ids);

    Ids getSocIds() const { return ids_; }
    void clear() { ids_.clear(); }

private:
    Ids ids_;
};
