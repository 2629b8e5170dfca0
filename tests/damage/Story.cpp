/*
 * Plays a farm's life on the real server within one process and collects what the server says as
 * samples for damaging. playStory() runs the chapters in order; each sends commands, makes things
 * happen, edits the farm or lets time pass, all through Story, whose step() then turns the inbox
 * and the player's record into samples. The set of known names runs through the whole story, so
 * the order of the chapters decides which sample gets a damage. Later steps also build on the farm
 * and the clock that earlier ones have left.
 */
#include "tests/damage/Story.h"

#include "server/farms/Neighbours.h"
#include "server/rules/Bank.h"
#include "server/rules/Calendar.h"
#include "server/rules/Collections.h"
#include "server/rules/Following.h"
#include "server/rules/GlobalEvents.h"
#include "server/rules/Ladder.h"
#include "server/rules/Train.h"
#include "server/rules/Views.h"
#include "server/services/Authorization.h"
#include "server/services/Game.h"
#include "tests/server/Requests.h"
#include "tests/support/TemporaryFolder.h"

#include <functional>
#include <memory>
#include <set>
#include <stdexcept>
#include <utility>

using namespace server;

namespace {

constexpr int kMinute = 60;
constexpr int kAnHour = 60 * kMinute;

// The player's end of the connection: it holds the messages until step() takes them out.
struct Inbox : Link {
    void send(const Value& message) override { messages.push_back(message); }
    void close() override {}

    Elements messages;
};

Value messageOf(const Value& event) { return Members{{"ev", Elements{event}}}; }

// Decorations are told apart by their use, everything else by its choice, so decorations of
// different uses count as different kinds.
std::string kindOf(const FarmObject& object) {
    return object.typeInfo(object.is("decoration") ? "use" : "choice").toStr();
}

void keepOneOfEachKind(Transaction&, Farm& farm) {
    std::set<std::string> kinds;
    Elements kept;
    for (const FarmObject& object : farm.objects()) {
        if (kinds.insert(kindOf(object)).second) kept.push_back(object.record);
    }
    // Replaced only after the loop, which still reads the farm's objects.
    farm.record["objects"] = kept;
}

Downloads downloadsOf(Transaction& transaction) {
    Downloads downloads{eventStateFile(transaction), {}};
    // The order matters: DeafGame finds a rating's tables by its number, so the tables must be
    // added in the order of those numbers.
    for (const Rating rating : {Rating::Week, Rating::Eggs}) {
        const int start = roundAt(rating, settingsOf(transaction, rating), transaction.now).start;
        Value& tables = downloads.leagueTables.add();
        // The keys are the numbers of the leagues, 1 to 3, which the game gets back as its
        // LeagueType.
        for (int league = 1; league <= 3; ++league)
            tables[keyOf(league)] = leagueTable(transaction, rating, start, league, 1);
    }
    return downloads;
}

class Story {
public:
    // Registers a player, then selects the user just created. The answer to the second request is
    // the pass that logIn() shows to the game, and its "eid" is the number of the farm.
    Story() {
        settleNeighbours(world_);
        Authorization authorization(world_, FarmPlan::fromFile(FARMS "/grown.json"));
        Value credentials = device("ann");
        credentials["fb"]["access_token"] = "the-access-token-of-ann";
        const auto ask = [&](const char* action, const Value& uid) {
            return authorization.answer(authRequest(credentials, action, uid), {});
        };
        pass_ = ask("select_user", ask("register", {}).at("user_created").at("uid"));
        uid_ = pass_.at("eid").intValue();
        // Goes to the game directly and not through step(), and before the first login, so no
        // sample is made of the full farm.
        game_.change(
            [this](Transaction& transaction) { keepOneOfEachKind(transaction, transaction.farm(uid_)); });
        logIn();
    }

    void logIn() {
        step([this] { game_.receive(inbox_, loginRequest(pass_, "")); });
    }
    void send(const char* command, Members keys = {}) {
        // The command's name is also its tag. The reply brings the tag back in "sq", where step()
        // reads it as the name of the sample.
        keys["rc"] = keys["sq"] = command;
        step([&] { game_.receive(inbox_, keys); });
    }
    void happen(const char* what) {
        step([&] { game_.happen(uid_, what); });
    }
    // Edits the farm in a transaction and then takes notes as after a command, so keys written by
    // hand get into the samples too.
    void change(const std::function<void(Transaction&, Farm&)>& work) {
        step([&] {
            game_.change([&](Transaction& transaction) { work(transaction, transaction.farm(uid_)); });
        });
    }
    // The clock moves first, because the world reads it through now_. The login kept for the next
    // samples gets the new time as well, or a game brought there by it would start in the past.
    // Only then is done what has come due.
    void pass(int seconds) {
        now_ += seconds;
        login_["ev"][0]["serverTime"] = now_;
        step([this] { game_.doWhatIsDue(); });
    }

    // The server's time bears on all that the farm has now.
    void tellTime(const std::string& name) {
        const Value message = Members{{"tm", now_}};
        note({name, login_, message, damagesOf(message, name, known_)});
    }

    // A copy for looking at, from a transaction of its own. Changes that shall last go through
    // change().
    Farm farm() { return Transaction(world_).farm(uid_); }
    // Throws when there is none, so that a story whose farm lacks something stops there and does
    // not send a wrong id.
    int idOf(const char* kind) {
        Farm own = farm();
        for (const FarmObject& object : own.objects()) {
            if (kindOf(object) == kind) return object.record.at("id").intValue();
        }
        throw std::runtime_error(std::string("the farm has no ") + kind);
    }
    int globalEvent() { return GlobalEvent::at(Transaction(world_).tables, now_).id; }

    std::vector<Sample> samples;

private:
    // Every action goes through here. The inbox is emptied before its messages are read, so each
    // is noted once. The record comes last, because it renews login_: until then the samples carry
    // the login from before the action, which is the state in which a game would hear these
    // messages.
    void step(const std::function<void()>& action) {
        action();
        for (Value& message : std::exchange(inbox_->messages, {})) {
            for (const Value& event : elementsOf(message.at("ev"))) {
                // The record has its own way, through noteRecord(), which treats each object by
                // its kind.
                if (event.at("ec").toStr() != "userInfo") noteEvent(event);
            }
            // The events are noted by now. What is left is the reply itself, and it becomes a
            // sample only if it holds a user or starts one of two games.
            message.unset("ev");
            const std::string tag = message.at("sq").toStr();
            if (message.isSet("user") || tag == "minigameStart" || tag == "tryFortuneGame") {
                note({tag, login_, message, damagesOf(message, tag, known_)});
            }
        }
        noteRecord();
    }

    void noteEvent(const Value& event) {
        const std::string code = event.at("ec").toStr();
        Value keys = event;
        // The code is kept out of the damages but stays in the message, since it says which event
        // this is. The path begins with "ev", "0" because the event travels alone.
        keys.unset("ec");
        note({code, login_, messageOf(event), damagesOf(keys, code, known_, {"ev", "0"})});
    }

    // Objects are alike only when they are of one kind. Their damages come first.
    void noteRecord() {
        Farm own = farm();
        Value record = [&] {
            Transaction transaction(world_);
            return ownersView(transaction, own);
        }();
        record["ec"] = "userInfo";
        login_ = messageOf(record);

        // The list is emptied only after login_ has been made, which keeps the objects. Each
        // object is then damaged under a name with its choice, at its own index: the second one
        // has the path "ev", "0", "objects", "1". The index must therefore rise with every object,
        // even with one that yields no damages.
        record["objects"] = Elements();
        std::vector<Damage> damages = damagesOf(record, "userInfo", known_, {"ev", "0"});
        int index = 0;
        for (const FarmObject& object : own.objects()) {
            const auto more =
                damagesOf(object.record, "userInfo.objects." + object.typeInfo("choice").toStr(), known_,
                          {"ev", "0", "objects", keyOf(index++)});
            damages.insert(damages.begin(), more.begin(), more.end());
        }
        // Has no login before it, as this message is the login.
        note({"userInfo", {}, login_, damages});
    }

    void note(Sample sample) {
        // The first sample of a name is kept even without damages, so each event is heard at least
        // once. Later ones must bring a new damage. The downloads are made only for samples that
        // are kept.
        const bool isFirst = known_.insert(sample.name).second;
        if (!isFirst && sample.damages.empty()) return;
        Transaction transaction(world_);
        sample.downloads = downloadsOf(transaction);
        samples.push_back(std::move(sample));
    }

    int now_ = 1'749'700'800; // a Thursday morning in the first egg season
    // The order of these members matters: the world needs the folder and the time, and the game
    // needs the world. They are destroyed the other way round, so the folder goes after the
    // database in it.
    TemporaryFolder home_;
    World world_{home_.path / "farms.db", PACKAGE, [this] { return now_; }, Chance(1)};
    Game game_{world_};
    const std::shared_ptr<Inbox> inbox_ = std::make_shared<Inbox>();
    Value pass_;
    int uid_ = 0;
    Value login_;
    std::set<std::string> known_;
};

// What the commands on objects expect: a list, here with one object and its first slot.
Elements firstSlotOf(int objectId) { return {Members{{"id", objectId}, {"slot", 1}}}; }

void haveLuck(Story& story) {
    for (const char* what : {"chestDrop", "collectionItemDrop", "newRain", "resourceDrop", "newGuest",
                             "specialOrder", "levelUp", "newFortune"})
        story.happen(what);
    story.send("tryFortuneGame");
    story.send("claimFortuneReward");
    // Written by hand so as not to wait for luck: a session with 100 stars and one more star as
    // its reward, for the next claim.
    story.change([](Transaction&, Farm& farm) {
        farm.record["fortune"]["session"] =
            Members{{"superGameStar", 100},
                    {"reward", Members{{"bonus", Members{{"choice", "addFortuneSuperGameStar"}}}}}};
    });
    story.send("claimFortuneReward");
    story.send("tryFortuneGame");
    story.tellTime("clockInTheRain");
    // Comes last, as the fortune must still be there for the commands and the clock above.
    story.happen("removeFortune");
}

void work(Story& story) {
    story.pass(kDay);
    story.logIn();
    story.send("harvestProduction", {{"objects", firstSlotOf(story.idOf("bed"))}});
    const int tree = story.idOf("tree");
    // Each round sets the product's time to now, so the harvest needs no waiting. The loop ends
    // when the tree has no recipe left, at the latest after nine rounds; help with the tree is
    // asked for only after that.
    for (int harvests = 0; story.farm().object(tree).product(1).recipeId != 0 && harvests < 9; ++harvests) {
        story.change([tree](Transaction& transaction, Farm& farm) {
            farm.object(tree).setProduct(1, {farm.object(tree).product(1).recipeId, transaction.now});
        });
        story.send("harvestProduction", {{"objects", firstSlotOf(tree)}});
    }
    story.send("startProduction", {{"recipeId", 110}, {"objects", firstSlotOf(story.idOf("bed"))}});
    story.send("helpMeWithTree", {{"objectId", tree}});
    story.send("completeOrder", {{"slotId", 1}});
    story.send("dropOrder", {{"slotId", 2}});
    story.send("courierEmploy", {{"employType", 1}});
    story.send("courierCreateOrder", {{"resourceId", 101}});
    // The commands after this hour answer what was begun before it: the courier's search and the
    // call for help with the tree.
    story.pass(kAnHour);
    story.send("courierBuyFoundItem", {{"slotId", 1}});
    story.send("courierTakeBoughtItem");
    story.send("helpMeWithTreeThankYou", {{"objectId", tree}});
    story.send("addMarketItem",
               {{"slotId", 1}, {"resourceId", 101}, {"count", 2}, {"price", 2}, {"advertise", true}});
    story.happen("marketSale");
    // With the hour above, recipe 110 has been in the bed for eleven hours when it is harvested.
    story.pass(10 * kAnHour);
    story.send("harvestProduction", {{"objects", firstSlotOf(story.idOf("bed"))}});
    story.pass(kMinute);
    story.send("startProduction", {{"recipeId", 141}, {"objects", firstSlotOf(story.idOf("manufacture"))}});
    story.send("moveObject", {{"objectId", story.idOf("manufacture")}, {"x", 42}, {"y", 38}, {"rotate", 1}});
    // The new object's id has to be sent along. Adding one to a passing copy of the farm shows
    // which id is next, and leaves the real farm as it was.
    story.send("buyArtikul", {{"objectId", story.farm().addObject(52, 0, 0).record.at("id")},
                              {"artikulId", 52},
                              {"params", Members{{"x", 47}, {"y", 30}}}});
    story.change([](Transaction&, Farm& farm) { farm.record["achievements"]["1"] = 1; });
}

void loadTrain(Story& story) {
    story.send("repairTrain");
    story.send("repairTrainSpeedUp");
    story.pass(kAnHour);
    // Gives just the goods that the first box asks for, so that its order can be completed.
    story.change([](Transaction&, Farm& farm) {
        farm.give(goodsWantedBy(farm.record.at("train").at("boxes").at("1")));
    });
    story.send("completeTrainBoxOrder", {{"boxId", 1}});
    story.send("helpMeWithTrainBox", {{"boxId", 2}});
    story.pass(kAnHour);
}

void dig(Story& story) {
    story.send("minigameBuild", {{"type", "mine"}});
    story.send("minigameBuildSpeedUp", {{"type", "mine"}});
    story.send("minigameRentAttempt", {{"type", "mine"}, {"bundleId", 1}});
    story.send("minigameStart", {{"type", "mine"}, {"difficulty", 1}});
    // Puts a mine without attempts and with a drop into the record. It comes after minigameStart,
    // for then no attempt is left.
    story.change([](Transaction& transaction, Farm& farm) {
        Value& mine = farm.record["minigames"]["mine"];
        mine["regenTime"] = transaction.now + kAnHour;
        mine["attempts"] = 0;
        mine["drops"]["1000000"] = Members{{"resourceId", 171}, {"count", 1}};
    });
    // Copies the running game from the server's notes into the record, with two rewards for the
    // two chests opened below.
    story.change([](Transaction&, Farm& farm) {
        Value& game = farm.record["minigames"]["mine"]["current"] = farm.notes().at("mineGame");
        game["rewardCnt"] = 2;
    });
    story.send("minigameOpenChest", {{"type", "mine"}});
    story.send("minigameOpenChest", {{"type", "mine"}});
}

void meetNeighbours(Story& story) {
    story.send("followUser", {{"userId", "2"}});
    story.change([](Transaction& transaction, Farm& farm) { follow(transaction.farm(3), farm); });
    story.happen("newWish");
    story.send("makeWishForResource",
               {{"userId", "9"}, {"slotId", 1}, {"resourceId", 101}, {"resourceCount", 1}, {"price", 6}});
    story.send("requestCollectionItem", {{"slotId", 0}, {"itemId", 1}});
    story.happen("newCollectionItemGift");
    story.send("takeCollectionItemDrop");
    // Both halves of a gift in one transaction: neighbour 2 asks for an item in slot 0, and the
    // player gives it. The thanks below are for this.
    story.change([](Transaction& transaction, Farm& farm) {
        askForItem(transaction, transaction.farm(2), 0, 1, transaction.now);
        giveItem(transaction, transaction.farm(2), 0, farm);
    });
    story.happen("newCollectionThank");
    story.send("getUserInfo", {{"uid", "2"}});
    story.pass(kAnHour);
    story.change([](Transaction& transaction, Farm& farm) { unfollow(transaction.farm(3), farm); });
}

void runJointFactory(Story& story) {
    const auto hireCrew = [&] {
        for (int uid = 2; uid <= kNeighbourCount; ++uid) {
            if (isSociableNeighbour(uid))
                story.send("inviteFriendToFabric",
                           {{"objectId", story.idOf("fabric")}, {"friendId", keyOf(uid)}});
        }
    };
    hireCrew();
    story.tellTime("clockOfABusyFarm");
    story.happen("fabricUsersBecameInactive");
    // The first crew has just become inactive, so the same neighbours are invited again before the
    // two days pass.
    hireCrew();
    story.pass(2 * kDay);
}

void buy(Story& story) {
    story.change([](Transaction& transaction, Farm& farm) {
        farm.notes()["dailyBonusesTaken"] = 100;
        farm.notes()["purse"] = Members{{"money", 10'000}};
        prepareOffers(transaction.tables, farm);
    });
    // A second change, so that step() takes a sample of the offers before anything is bought.
    story.change([](Transaction& transaction, Farm& farm) {
        payForVideo(transaction.tables, farm);
        for (const char* product : {"brills_4", "gift_brills_1", "welcome_brills"})
            deliverProduct(transaction.tables, farm, product);
    });
}

}

std::vector<Sample> playStory() {
    Story story;
    haveLuck(story);
    story.send("guestEventStart", {{"id", story.globalEvent()}});
    work(story);
    loadTrain(story);
    dig(story);
    meetNeighbours(story);
    runJointFactory(story);
    // The week and the season end, and the discounts begin.
    story.pass(6 * kDay);
    story.logIn();
    // The event is asked for again, since over nine days have passed since the first one was
    // started and another may be running.
    story.send("guestEventDecline", {{"id", story.globalEvent()}});
    buy(story);
    story.happen("newLogin");
    story.happen("serverStop");
    // A member is not moved by itself on return; without std::move all the samples would be
    // copied.
    return std::move(story.samples);
}
