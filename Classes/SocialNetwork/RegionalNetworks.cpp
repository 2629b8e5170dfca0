#include "Classes/SocialNetwork/RegionalNetworks.h"

#include "NQ/UniqData/NQUniqData.h"

std::vector<kssocial::SocialNetwork> networksOfTheRegion() {
    using enum kssocial::SocialNetwork;
    if (NQUniqData::instance()->language() == "ru") return {MyQuorvo, Pelmora, Facebook};
    return {Kestro, Facebook};
}
