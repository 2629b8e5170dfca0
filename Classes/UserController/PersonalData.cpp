/*
 * Updates a player's data from records that may hold only some of the fields, and answers from it
 * whether he is followed, follows, or has stayed away too long. Both directions of following are
 * bits of type_.
 */
#include "Classes/UserController/PersonalData.h"

#include "Classes/Settings/FarmNameDialog.h"
#include "Classes/UserController/UserController.h"

static constexpr int kFollowedBit = 2;
static constexpr int kFollowsMeBit = 4;

static bool isSuperFriend(const PersonalData& person) {
    return person.getUid() == UserController::getSuperFriendId();
}

void PersonalData::updateFromData(const NQ::NQAmfCpp& record) {
    // A key that is absent leaves the field as it was.
    const auto read = [&record](const char* key, int& field) {
        if (record.isSet(key)) field = record.at(key).intValue();
    };
    read("uid", uid_);
    read("level", level_);
    read("exp", exp_);
    if (record.isSet("name")) name_ = record.at("name").toStr();
    read("type", type_);
    if (record.isSet("socialid")) social_ = SocialData(record.at("socialid"));
    read("login_time", loginTime_);
    // This can only set the flag. helpRequests, when present, has the last word: 0 clears it
    // again.
    if (record.at("need_help").intValue() != 0) needsHelp = true;
    if (record.isSet("helpRequests")) needsHelp = record.at("helpRequests").intValue() > 0;
}

std::string PersonalData::getName() const { return FarmNameDialog::guardValidFarmName(name_); }

bool PersonalData::isFollowed() const { return (type_ & kFollowedBit) != 0; }

bool PersonalData::isFollowMe() const { return (type_ & kFollowsMeBit) != 0; }

void PersonalData::setFollowed(bool followed) {
    // Only one bit changes: type 4 becomes 6 when followed, and 4 again afterwards.
    type_ = followed ? type_ | kFollowedBit : type_ & ~kFollowedBit;
}

void PersonalData::setMyFollower(bool follower) {
    type_ = follower ? type_ | kFollowsMeBit : type_ & ~kFollowsMeBit;
}

bool PersonalData::isBadPlayer() const {
    const UserController& user = *UserController::instance();
    // The super friend is exempt, and without a limit or a login time nothing can be judged.
    if (isSuperFriend(*this) || user.getBadPlayerTime() == 0 || loginTime_ == 0) return false;
    return user.getServerTime() - loginTime_ >= user.getBadPlayerTime();
}

bool compareLevel(PersonalData* a, PersonalData* b) {
    // The super friend comes first, then higher levels. Two of them compare as equal, as a sort
    // requires.
    if (isSuperFriend(*a) || isSuperFriend(*b)) return isSuperFriend(*a) && !isSuperFriend(*b);
    return a->getLevel() > b->getLevel();
}
