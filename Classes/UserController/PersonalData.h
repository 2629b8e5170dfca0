#pragma once

#include "Classes/SocialNetwork/SocialData.h"

enum _PersonalType : int {
    PersonalTypeFriend = 0,
    PersonalTypeFollower = 1,
    PersonalTypeBadPlayer = 2, // has not logged in for long
    PersonalTypeNone = 3,
};

// The profile of one player.
class PersonalData {
public:
    PersonalData() = default;
    explicit PersonalData(const NQ::NQAmfCpp& record) { updateFromData(record); }
    void clear() { *this = PersonalData(); }
    // Changes what the record holds.
    void updateFromData(const NQ::NQAmfCpp& record);

    int getUid() const { return uid_; }
    int getLevel() const { return level_; }
    int getExp() const { return exp_; }
    // Relation bits, see isFollowed and isFollowMe.
    int getType() const { return type_; }
    int getLoginTime() const { return loginTime_; }
    _PersonalType getPersonalType() const { return personalType_; }
    std::string getPersonalId() const { return personalId_; }
    // Without what a farm's name may not hold.
    std::string getName() const;
    SocialData& getSocial() { return social_; }
    const SocialData& getSocial() const { return social_; }
    bool isFollowed() const; // by the player
    bool isFollowMe() const;
    bool getIsFriend() const { return personalType_ == PersonalTypeFriend; }
    bool isBadPlayer() const;

    void setLevel(int level) { level_ = level; }
    void setExp(int exp) { exp_ = exp; }
    void setName(const std::string& name) { name_ = name; }
    void setPersonalId(const std::string& id) { personalId_ = id; }
    void setLoginTime(int time) { loginTime_ = time; }
    void setPersonalType(_PersonalType type) { personalType_ = type; }
    void setAsFriend() { personalType_ = PersonalTypeFriend; }
    void setFollowed(bool followed);
    void setMyFollower(bool follower);

    bool needsHelp = false;

private:
    int uid_ = 0;
    int level_ = 0;
    std::string name_;
    int type_ = 0;
    int exp_ = 0;
    SocialData social_;
    _PersonalType personalType_ = PersonalTypeNone;
    std::string personalId_;
    int loginTime_ = 0;
};

// The super friend first, then the higher levels.
bool compareLevel(PersonalData* a, PersonalData* b);
