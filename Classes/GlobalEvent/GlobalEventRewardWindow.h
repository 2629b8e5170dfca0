#pragma once

#include "Classes/GlobalEvent/GlobalEventFrame.h"
#include "Classes/UserController/PersonalData.h"
#include "NQ/NQSingleton.h"

#include <deque>
#include <optional>
#include <string>

class GlobalEventMapObject;
class ScrollView2;

// An event that is over: what all have handed in, the best farms, and the reward of the player's place.
class GlobalEventRewardWindow : public NQSingleton<GlobalEventRewardWindow>, public GlobalEventFrame {
public:
    void initInterface(const NQ::NQAmfCpp& entry, const GlobalEventDescription& description,
                       GlobalEventMapObject* guest);

    void takeReward(Node* button);
    void winnerClicked(Node* avatar);
    // While a winner's gift is held, the avatar below it can't be tapped.
    void hintTouched(Node* hint);
    void hintReleased();
    void touchesEnded(const engine::TouchSet& touches) override;
    // For a player who did not join, the event ends with it.
    void clcClose(Node* sender) override;

    // The largest int for one who is not among the winners.
    static int getSelfPlace(const NQ::NQAmfCpp& entry);

private:
    void addCommonResult(int score);
    void addOwnReward(int place);
    void addWinners(const NQ::NQAmfCpp& winners);
    void addWinnerIcon(const PersonalData& data, _PersonalType type, int index, const std::string& score,
                       int place);
    BoxRewardRect getRewardForPlace(int place);

    // False when a missing picture stops it; the next call goes on from there.
    bool payOut(GlobalEventBox& unpaid) const;
    void completeEvent();

    GlobalEventMapObject* guest_ = nullptr; // may be gone
    int eventId_ = 0;
    bool notJoined_ = false;
    // What is still to be granted. Nothing for a place without a reward.
    std::optional<GlobalEventBox> unpaid_;
    // The avatars point to them.
    std::deque<PersonalData> winners_;

    Node* rewardPicture_ = nullptr;
    ScrollView2* winnersView_ = nullptr;
    ButtonsController* winnersButtons_ = nullptr;
};
