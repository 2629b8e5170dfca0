#include "Classes/Market/MarketData.h"

void MarketData::updateFromData(const NQ::NQAmfCpp& record) {
    if (record.isSet("slotCurrentFriendsCnt")) {
        slotCurrentFriendsCnt = record.at("slotCurrentFriendsCnt").intValue();
    }
}
