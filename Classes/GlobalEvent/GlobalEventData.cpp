/*
 * Turns the AMF table of event templates into GlobalEventDescription records and answers questions
 * about them by id. updateEvents fills events_ and has to run before a lookup can find anything,
 * since an unknown id gives an empty record and not an error. The boxes and the rewards by place
 * come in the same shape, so both go through fillBoxFromAmf.
 */
#include "Classes/GlobalEvent/GlobalEventData.h"

#include "Classes/UserController/ServerTime.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

static GlobalEventDescription readEvent(const NQAmfCpp& record) {
    const auto number = [&record](const char* key) { return record.at(key).intValue(); };
    // A text may be absent and is then empty; a number is read without such a check.
    const auto text = [&record](const char* key) { return record.isSet(key) ? record.at(key).toStr() : ""; };
    GlobalEventDescription event;
    event.title = text("title");
    event.description = text("description");
    event.endDescription = text("global_event_end_descr_phrase");
    event.duration = number("duration");
    event.entryPrice = Money(number("entryPrice"), number("entryPriceType"));
    event.id = number("id");
    event.levelMax = number("levelMax");
    event.levelMin = number("levelMin");
    event.resourceGlobalGoal = number("resourceGlobalGoal");
    event.resourceId = number("resourceId");
    event.rewardDuration = number("rewardDuration");

    const NQAmfCpp& boxes = record.at("boxes");
    // A list longer than kBoxCount is cut, and after a shorter one the remaining boxes keep their
    // zeros.
    for (int i = 0; i < std::min(boxes.size(), GlobalEventDescription::kBoxCount); ++i) {
        event.boxes[i] = GlobalEventData::fillBoxFromAmf(boxes[i].at("reward"));
        event.boxes[i].resourceCount = boxes[i].at("resourceCount").intValue();
    }
    const NQAmfCpp& rewards = record.at("rewards");
    // The key is the place and not the index, so the order of the list does not matter, and the
    // later of two rewards for one place wins.
    for (int i = 0; i < rewards.size(); ++i)
        event.rewards[rewards[i].at("place").intValue()] = GlobalEventData::fillBoxFromAmf(rewards[i]);
    return event;
}

void GlobalEventData::updateEvents(const NQAmfCpp* table) {
    if (!table) return reportError("amf == nullptr");
    // Cleared only after the null check: a missing table leaves the former events in use.
    events_.clear();
    for (const auto& [key, record] : *table) events_.push_back(readEvent(record));
}

GlobalEventBox GlobalEventData::fillBoxFromAmf(const NQAmfCpp& reward) {
    // Each kind of reward comes as a list, of which only the first element is used.
    const auto first = [&reward](const char* list, const char* key) {
        return reward.at(list)[0].at(key).intValue();
    };
    return {.artikulId = first("changeArtikul", "artikulId"),
            .artikulCount = first("changeArtikul", "count"),
            .exp = reward.at("changeExp").intValue(),
            .rewardResourceId = first("changeResource", "resourceId"),
            .rewardResourceCount = first("changeResource", "count"),
            .moneyType = first("changeMoney", "moneyType"),
            .money = first("changeMoney", "money")};
}

GlobalEventDescription GlobalEventData::getEventById(int id) const {
    const auto event = std::ranges::find(events_, id, &GlobalEventDescription::id);
    return event == events_.end() ? GlobalEventDescription() : *event;
}

int GlobalEventData::secondsLeft(const NQAmfCpp& entry) const {
    // With a start at 1000, a duration of 600 and a server time of 1200 this gives 400. For an
    // unknown template the duration is 0.
    return entry.at("startTime").intValue() - serverTime() +
           getEventById(entry.at("eventId").intValue()).duration;
}

std::string GlobalEventData::completedSetting(int eventId) {
    return "GlobalEventGuestEventCompleted_" + std::to_string(eventId);
}
