/*
 * Follows a factory that two friends have to staff, from the first invitation through production
 * to the reward and the crew's rest. The tests act through the game logic, the manager or the
 * window, as a tap or a server message would, and then compare the sent commands, the factory's
 * own record and the lists in the window. Server time stands at 1000 until a test moves it, so
 * remaining seconds and ends of cooldown are exact numbers. A yes or no to an invitation carries
 * no uid, so it can only belong to the one invitation that is pending.
 */
#include "Classes/BrillianceFactory/BrillianceFactoryManager.h"
#include "Classes/BrillianceFactory/BrillianceFactoryWindow.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BrillianceFactoryMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQSettings.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/ServerClock.h"
#include "tests/support/TextsBelow.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A factory for two at server time 1000. The player's level is 10; of his friends, 24 is in no network.
class JointFactory : public testing::Test {
protected:
    static constexpr int kId = 1;

    // The item's settings are in the table before the stage loads the factory that is made from
    // them. With the player's clock call cancelled, running the stage does not move the server
    // time by itself.
    JointFactory() {
        setPlayer(10);
        const Record settings{{"choice", "fabric"},
                              {"friendsCount", 2},
                              {"productionTime", 3600},
                              {"friendsMaxAbsence", 500},
                              {"friendsUsageCooldown", 60}};
        setTable(&DataHolder::artikuls, Record{{"1", FarmStage::item(settings)}});
        cancelCalls(&user); // its clock
        user.setServerTime(1000);
        stage.load({FarmStage::object(kId, 1, 28, 16)});

        std::vector<kssocial::KSSocialUser> inNetwork;
        const std::array<int, 3> friends[] = {
            {20, 10, 900}, {21, 3, 500}, {22, 2, 900}, {23, 1, 499}, {24, 1, 900}};
        // The rows are uid, level and login time. With 500 seconds of absence allowed at time
        // 1000, friend 21 (500) is just active, while 23 (499) has been away one second too long.
        for (const auto& [uid, level, loginTime] : friends) {
            const std::string id = std::to_string(uid);
            user.updatePersonalData(Record{{"uid", uid},
                                           {"level", level},
                                           {"login_time", loginTime},
                                           {"socialid", Record{{"fb", id}}}},
                                    PersonalTypeFriend);
            if (uid != 24) inNetwork.emplace_back().userId = id;
        }
        user.socialFriendsReceived(kssocial::SocialNetwork::Facebook, inNetwork);
        ServerConnection::instance();
        // Drops what the setup itself has sent, so that a test sees only its own commands.
        takeSentCommands();
    }

    static BrillianceFactoryMapObject& building() {
        return *MapController::instance()->getObject<BrillianceFactoryMapObject>(kId);
    }
    // Still finds the factory while the player visits another farm. building() looks on the
    // current map and may only be used while the factory stands there.
    static MapObjectDataBase& record() { return *GameLogic::findOwnRecord(kId); }
    void invite(int uid) { logic.inviteFriendToBrillFactory(kId, user.getFriendByUid(std::to_string(uid))); }
    void leaveHome() {
        user.setIsUserFarm(false);
        user.setMapObjects(List{}, true);
    }
    // The keys in uids carry no meaning; only the values are read as uids.
    void loseWorkers(const Record& uids) {
        manager.onFabricUsersBecameInactive(Record{{"objectId", kId}, {"userIds", uids}});
    }

    // Needs a factory without a waiting reward: a click would then take the reward, open no window
    // and leave existing() null.
    static BrillianceFactoryWindow& open() {
        building().onClick(nullptr);
        return *BrillianceFactoryWindow::existing();
    }
    static std::vector<int> listed(FriendGroupType type) {
        std::vector<int> uids;
        for (const FriendItemNode& row : BrillianceFactoryWindow::existing()->getGroups()[type].rows)
            uids.push_back(row.info.uid);
        return uids;
    }

    // Members are initialised from top to bottom, so the stage stands before the singletons below
    // are fetched.
    FarmStage stage;
    UserController& user = *UserController::instance();
    GameLogic& logic = *GameLogic::instance();
    BrillianceFactoryManager& manager = *BrillianceFactoryManager::instance();
};

}

// While 21 has not answered, the invitation of 22 is not sent. After the refusal both are invited
// again and say yes, 22 first, which is also their order in the crew. The factory starts with the
// second yes, and 20 finds no place, so three commands were sent: 21, 22 and 21.
TEST_F(JointFactory, StartsWithTheLastYesAndTakesOneInvitationAtATime) {
    invite(21);
    invite(22);
    logic.inviteFriendToFabricComplete(false);
    for (const int uid : {22, 21}) {
        EXPECT_EQ(building().getFactoryState(), FactoryStopped);
        invite(uid);
        logic.inviteFriendToFabricComplete(true);
    }
    invite(20);
    EXPECT_EQ(takeSentCommands().size(), 3u);
    EXPECT_THAT(record().getFabricUsers(), ElementsAre(22, 21));
    EXPECT_EQ(building().getFactoryState(), FactoryRunning);
    EXPECT_EQ(record().getFabricStartTime(), 1000);
}

// The answer names its command but has neither a status nor data. It must still release the
// pending invitation, or the one for 22 would not be sent and the count would stay at 1.
TEST_F(JointFactory, AnAnswerWithoutAStatusIsARefusal) {
    invite(21);
    ServerConnection::instance()->parseTovanCommand(
        std::make_shared<NQ::NQAmfCpp>(Record{{"sq", "inviteFriendToFabric"}}));
    invite(22);
    EXPECT_EQ(takeSentCommands().size(), 2u);
    EXPECT_THAT(record().getFabricUsers(), IsEmpty());
}

TEST_F(JointFactory, AnInvitationLostWithTheLinkDoesNotBlockTheNext) {
    BrillianceFactoryWindow& window = open();
    window.onInviteFriend(window.getGroups()[ActiveFriends].rows[0].button);
    ServerConnection& connection = *ServerConnection::instance();
    // A new login means that the old answer will not come, so the loading circle goes at once. The
    // window follows when the login itself is answered.
    connection.authOutput(Record{});
    EXPECT_FALSE(LoadingCircle::existing());
    connection.parseTovanCommand(std::make_shared<NQ::NQAmfCpp>(Record{{"sq", kLoginTag}}));
    EXPECT_FALSE(BrillianceFactoryWindow::existing()) << "its crew may be out of date";

    takeSentCommands();
    invite(21);
    EXPECT_THAT(takeSentCommands(), ElementsAre("inviteFriendToFabric friendId=21 objectId=1"));
}

// Of 3600 seconds 599.5 were produced before the stop and 1000 since the new start, which leaves
// 2000.5, given as 2000. At 4100 the sum is past the end, and the result is 0 rather than
// negative.
TEST_F(JointFactory, WhatWasProducedBeforeAStopCounts) {
    manager.onFabricProductionStopped(
        Record{{"object", Record{{"id", kId}, {"progress", Record{{"produced", 599.5}}}}}});
    record().setFabricStartTime(1000);
    user.setServerTime(2000);
    EXPECT_EQ(building().calculateRemainsProductionTime(), 2000);
    user.setServerTime(4100);
    EXPECT_EQ(building().calculateRemainsProductionTime(), 0);
}

// The rest ends at 1000 + 60. Friend 22 has an old entry that is renewed where it stands, and 21
// is added behind it, so a uid has one entry at most.
TEST_F(JointFactory, TheEndSendsTheCrewToRestAndTheRewardIsTakenOnce) {
    record().setFabricUsers({21, 22});
    record().setFabricUsersCooldown({{22, 5}});
    manager.onFabricProductionIsFinished(Record{{"object", Record{{"id", kId}}}});
    EXPECT_THAT(record().getFabricUsers(), IsEmpty());
    using testing::FieldsAre;
    EXPECT_THAT(record().getFabricUsersCooldown(), ElementsAre(FieldsAre(22, 1060), FieldsAre(21, 1060)));

    // The first click takes the reward and opens nothing; the second finds no reward left and
    // opens the window. Only one command may go out for the two.
    building().onClick(nullptr);
    EXPECT_FALSE(BrillianceFactoryWindow::existing());
    building().onClick(nullptr);
    EXPECT_TRUE(BrillianceFactoryWindow::existing());
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeFabricProductionReward objectId=1"));
}

// The refusal has already ended the invitation, so the later yes has nobody to hire. It is ignored
// without an error in the log.
TEST_F(JointFactory, ALateAnswerToAForgottenInvitationChangesNothing) {
    const ErrorLog errors;
    invite(21);
    logic.inviteFriendToFabricComplete(false);
    logic.inviteFriendToFabricComplete(true);
    EXPECT_THAT(record().getFabricUsers(), IsEmpty());
    EXPECT_THAT(errors.messages(), IsEmpty());
}

// The yes of 21 completes the crew while the map shows another farm, and production starts in the
// own record all the same.
TEST_F(JointFactory, WhatTheServerSaysDuringAVisitReachesTheOwnRecord) {
    record().setFabricUsers({22});
    invite(21);
    leaveHome();
    logic.inviteFriendToFabricComplete(true);
    EXPECT_EQ(record().getFabricStartTime(), 1000);
    // Friend 22 is named twice, once as a number and once as text, and gets a single cooldown
    // entry. The value that is no number is passed over. The news waits, since the player is not
    // at home.
    loseWorkers({{"a", 22}, {"b", "22"}, {"c", "nobody"}});
    EXPECT_THAT(record().getFabricUsers(), ElementsAre(21));
    EXPECT_EQ(record().getFabricUsersCooldown().size(), 1u);
    EXPECT_FALSE(WindowManager::instance()->haveWindow("FactoryProductionStoppedWindow"));

    // The saved objects come back before the farm is marked as the player's own; a moment later
    // the waiting window appears.
    user.exchangeMapObjects(user.getSavedMapObjects(), false);
    user.setIsUserFarm(true);
    stage.run(0.2f);
    EXPECT_TRUE(WindowManager::instance()->haveWindow("FactoryProductionStoppedWindow"));
}

// Friend 21 is no longer in the crew and has a cooldown until 1010. The event still opens the
// window, but must not start a new rest that would last until 1060.
TEST_F(JointFactory, WhoLeftWhileThePlayerWasAwayIsOnlyNamedAsTheRecordKnowsIt) {
    record().setFabricUsersCooldown({{21, 1010}});
    const Record left{
        {"ec", "fabricUsersLeft"}, {"objectId", kId}, {"userIds", Record{{"21", 21}}}, {"wasRunning", 1}};
    ServerConnection::instance()->parseTovanCommand(
        std::make_shared<NQ::NQAmfCpp>(Record{{"ev", List{left}}}));
    stage.run(0.2f);
    EXPECT_TRUE(WindowManager::instance()->haveWindow("FactoryProductionStoppedWindow"));
    EXPECT_EQ(record().getFabricUsersCooldown().front().cooldownEnd, 1010);
}

TEST_F(JointFactory, TellsOfEachWhoHasLeftInAWindowOfItsOwn) {
    const auto isTold = [] {
        return WindowManager::instance()->haveWindow("FactoryProductionStoppedWindow");
    };
    for (const int uid : {21, 22}) loseWorkers({{"a", uid}});
    // One round for each message. The pause gives the window closed in the round before time to go
    // and the next one time to come. The assertion guards the dereference of the top window.
    for ([[maybe_unused]] const int uid : {21, 22}) {
        stage.run(0.6f);
        ASSERT_TRUE(isTold());
        dynamic_cast<FarmWindow&>(*WindowManager::instance()->lastStackWindow()).clcClose(nullptr);
    }
    stage.run(0.6f);
    EXPECT_FALSE(isTold());
}

// Uid 99 has a cooldown but is no friend, so no list shows him. Friend 22 rests until 1002, and
// after two seconds the end itself counts as rested: he moves behind 20 without the window being
// opened again.
TEST_F(JointFactory, TheWindowSortsTheFriendsAndMovesThoseWhoHaveRested) {
    record().setFabricUsersCooldown({{22, 1000 + 2}, {99, 2000}});
    const BrillianceFactoryWindow& window = open();
    EXPECT_THAT(listed(ActiveFriends), ElementsAre(21, 20));
    EXPECT_THAT(listed(InactiveFriends), ElementsAre(23));
    EXPECT_THAT(listed(WaitingFriends), ElementsAre(22));
    EXPECT_FALSE(window.getGroups()[ActiveFriends].rows[1].button->getIsEnabled()) << "of the player's level";

    pass(2);
    EXPECT_THAT(listed(ActiveFriends), ElementsAre(21, 20, 22));
    EXPECT_THAT(listed(WaitingFriends), IsEmpty());
}

// A run of 3600 seconds from 1000 ends at 4600. The jump to 4540 leaves 60, and one more second
// leaves the 59 that the open window must show.
TEST_F(JointFactory, TheWindowStaysOpenAfterASleepAndShowsTheTimeThatIsLeft) {
    record().setFabricStartTime(1000);
    building().startProduction();
    const BrillianceFactoryWindow& window = open();
    EXPECT_THAT(textsBelow(window), Contains("1:00:00"));
    user.setServerTime(1000 + 3540);
    ObserversContainer<ReconnectProtocol>::notify(&ReconnectProtocol::onCaughtUp);
    pass(1);
    ASSERT_TRUE(BrillianceFactoryWindow::existing());
    EXPECT_THAT(textsBelow(window), Contains("00:00:59"));
}

// Each wait is shorter than the timeout. If the first invitation's timer went on after its answer,
// it would have counted seven seconds by the second check and could have taken the loading circle
// away from the second invitation.
TEST_F(JointFactory, TheTimeOutOfAnAnsweredInvitationDoesNotEndTheNext) {
    BrillianceFactoryWindow& window = open();
    for (const int seconds : {3, 4}) {
        window.onInviteFriend(window.getGroups()[ActiveFriends].rows[0].button);
        pass(seconds);
        EXPECT_TRUE(WindowManager::instance()->haveWindow("LoadingCircle"));
        logic.inviteFriendToFabricComplete(true);
    }
    EXPECT_THAT(listed(ActiveFriends), ElementsAre(20));
}

// A stored 3 opens the window with both groups hidden. Closing writes the choice back as -5, so
// the number read and the number written differ for the same filter.
TEST_F(JointFactory, TheFilterIsRemembered) {
    NQ::NQSettings& settings = *NQ::NQSettings::instance();
    settings.setInt(3, "brilliance_factory_filter");
    BrillianceFactoryWindow& window = open();
    EXPECT_FALSE(window.getIsShowActiveFriends() || window.getIsShowInactiveFriends());
    window.clcClose(nullptr);
    EXPECT_EQ(settings.intForKey("brilliance_factory_filter"), -5);
}
