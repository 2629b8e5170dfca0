/*
 * Builds a train's visit and its boxes out of AMF records and searches the boxes by id. Each box
 * takes its id from its key in the "boxes" record, and the searches compare that id alone.
 */
#include "Classes/TrainStation/TrainData.h"

#include "Classes/GameData/ById.h"

#include <algorithm>

TrainBox::TrainBox(const NQ::NQAmfCpp& record)
    : resourceId(record.at("resourceId").intValue()), count(record.at("count").intValue()),
      exp(record.at("exp").intValue()), money(record.at("money").intValue(), Money::Gold),
      helpMe(record.isSet("helpMe")), done(record.isSet("done")) {
    // A helper's record also sets done, so such a box counts as filled even when "done" is not
    // set.
    if (record.isSet("helped")) setHelped(record.at("helped"));
}

void TrainBox::setHelped(const NQ::NQAmfCpp& helper) {
    done = true;
    helpedUid = helper.at("uid").intValue();
    helpedSocialId = helper.at("socialid");
}

TrainData::Reward::Reward(const NQ::NQAmfCpp& record)
    : exp(record.at("exp").intValue()), money(record, "money"),
      resourceId(record.at("resourceId").intValue()), resourceAmount(record.at("resourceAmount").intValue()),
      rating(record.at("rating").intValue()) {}

TrainData::TrainData(const NQ::NQAmfCpp& record)
    : arriving(record.at("arriving").intValue()), leaving(record.at("leaving").intValue()),
      buildingTime(record.at("buildingTime").intValue()) {
    if (record.isSet("reward")) reward = Reward(record.at("reward"));
    for (const auto& [id, box] : record.at("boxes")) boxes.emplace_back(box).id = readId(id).value_or(0);
}

bool TrainData::haveBox(int id) const { return std::ranges::find(boxes, id, &TrainBox::id) != boxes.end(); }

// An unknown id gives a reference to the one shared blankBox_. Whatever is written there stays for
// the next failed search, so ask haveBox before changing the result.
TrainBox& TrainData::getBoxById(int id) {
    const auto found = std::ranges::find(boxes, id, &TrainBox::id);
    return found == boxes.end() ? blankBox_ : *found;
}

bool TrainData::isAskingForHelp() const { return std::ranges::any_of(boxes, &TrainBox::isAskingForHelp); }
