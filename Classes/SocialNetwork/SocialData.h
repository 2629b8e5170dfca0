#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "SocialSDK/KSSocialRecords.h"

#include <map>
#include <vector>

// A player's id in each social network.
class SocialData {
public:
    using Ids = std::map<kssocial::SocialNetwork, std::string>;

    SocialData() = default;
    explicit SocialData(const NQ::NQAmfCpp& ids) { update(ids); }

    // Adds or replaces the ids that stand under the networks' keys; networks without friends are ignored.
    void update(const NQ::NQAmfCpp& ids);
    void clear() { ids_.clear(); }

    bool haveSocialId(kssocial::SocialNetwork network) const { return ids_.contains(network); }
    // In any of them.
    bool haveSocialId(const std::vector<kssocial::SocialNetwork>& networks) const;
    // Empty when there is none.
    std::string getSocialId(kssocial::SocialNetwork network) const;
    Ids getSocIds() const { return ids_; }

private:
    Ids ids_;
};
