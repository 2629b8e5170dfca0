// This file is compiled with access to private members, so that the game need not show what is under way.
#include "driver/Leaving.h"

#include "Classes/Collections/CollectionsController.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingSlotButton.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "driver/Commands.h"
#include "driver/Failure.h"
#include "driver/Farm.h"
#include "driver/Game.h"
#include "driver/Pupil.h"
#include "driver/Recovery.h"
#include "driver/Rewards.h"
#include "driver/Screen.h"
#include "driver/WayHome.h"
#include "driver/Wire.h"
#include "driver/Words.h"
#include "engine/file/Files.h"
#include "engine/input/TextInput.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <filesystem>
#include <fstream>

using nlohmann::json;

namespace driver {

// The longest that the game tries by itself to get its link back.
static constexpr double kReturningSeconds = 150;
static constexpr double kNightfallSeconds = 5;
// For what comes as soon as the player is free for it.
static constexpr double kPromiseSeconds = 5;
// From the beginning of a global event to the end of its rewards. Its id is the number of its week.
static constexpr int kEventSeconds = 6 * 24 * 3600;
static constexpr int kWeek = 7 * 24 * 3600;

// --- What he has and has set going ---

// Money and experience are credited when they land.
static void addWhatFlies(json& farm) {
    for (const BoundCallPtr& call : CallerManager::instance()->queue_) {
        if (!call->getOwner()) continue;
        if (const auto* const money = dynamic_cast<BoundCall<DropController, int, int>*>(call.get())) {
            const auto [type, count] = money->arguments_;
            rewards::addMoney(farm, type, count);
        } else if (const auto* const exp = dynamic_cast<BoundCall<DropController, int>*>(call.get())) {
            rewards::addExp(farm, std::get<0>(exp->arguments_));
        }
    }
}

// What he carries stands where it may stand, or else where he has taken it from.
static void putDownWhatHeCarries(json& farm) {
    const MainMap* const map = MainMap::existing();
    BaseMapObject* const object = map ? map->getCurSessionMovingObject() : nullptr;
    CellPlaceholder* const below = object ? map->getCellUnderMovingObject() : nullptr;
    if (!below || map->isMovingNewObject()) return;
    const bool mayStand = object->canPlaceWholeObjectAtPlaceholder(below);
    const CellPlaceholder* const cell = mayStand ? below : map->returnCell_.get();
    const std::string id = std::to_string(object->getObjectId());
    if (!cell || !farm["objects"].contains(id)) return;
    const bool isFlipped = mayStand ? object->getObjectData()->isFlipped : map->savedFlip_;
    farm["objects"][id]["place"] = farm::placeText(cell->getX(), cell->getY(), isFlipped);
}

// At a neighbour's he pays, and gets what he has paid for, when the server has agreed.
static void leaveOutWhatIsTraded(json& farm) {
    const auto& unconfirmed = ServerConnection::instance()->getSendingBuffer().getSendedBuffer();
    if (std::ranges::none_of(unconfirmed, ServerConnection::isOpenRequest)) return;
    farm["gold"] = farm["brilliants"] = 0;
    farm["resources"] = farm["collectionItems"] = json::object();
}

static json presentFarm() {
    json farm = farm::record();
    addWhatFlies(farm);
    putDownWhatHeCarries(farm);
    return farm;
}

// --- What he has just done, and is to see yet ---

static void liftThimble(json& farm) {
    const FortuneData::Reward reward = FortuneData::instance()->getWinReward();
    if (!reward) return;
    farm["fortune"]["hasWon"] = farm["fortune"]["isSuperGame"] = false;
    rewards::add(farm, *reward);
}

// The server has to agree before a slot for collection items is cleared, and paid for.
static void clearSlot(json& farm) {
    const int slot = user().collections_.paidCancelSlot;
    if (slot < 0 || !user().getIsUserFarm()) return;
    const Money price = CollectionsController::instance()->getCancelRequestPrice();
    rewards::addMoney(farm, price.getType(), -price.getCount());
    farm["collectionItemRequests"].erase(std::to_string(slot));
}

// What he holds over a factory goes into it when the game takes his finger away.
static void letGoOfRecipe(json& farm) {
    const SowingFan* const fan = SowingFan::existing();
    const SowingSlotButton* const slot = fan && fan->pressedItem_ ? fan->firstEmptySlotButton() : nullptr;
    if (!slot || !slot->getPreviewSlotImg()) return;
    const Recipe& recipe = *RecipeData::instance()->getRecipeForId(fan->pressedItem_->getRecipeId());
    for (const auto& [id, count] : recipe.getCosts()) rewards::addGoods(farm, id, -count);
    json& factory = farm["objects"][std::to_string(fan->getCurrentObjectId())];
    factory["recipes"].push_back(recipe.getId());
    std::sort(factory["recipes"].begin(), factory["recipes"].end());
    json& times = factory["readyAt"];
    const int begin = times.empty() ? user().getServerTime() : times.back().get<int>();
    times.push_back(begin + recipe.getHarvestTime());
}

// --- What the passing time brings ---

static bool isOver(const json& time) { return time.get<int>() <= user().getServerTime(); }

template <class Condition>
static void eraseIf(json& members, Condition condition) {
    for (auto member = members.begin(); member != members.end();)
        member = condition(*member) ? members.erase(member) : std::next(member);
}

static void eraseTimes(json& members, std::initializer_list<const char*> names) {
    for (const char* const name : names)
        if (members.contains(name) && isOver(members[name])) members.erase(name);
}

// A slot may get its next order.
static bool isOrderOver(const json& order) {
    if (order.contains("waitsSince"))
        return isOver(order["waitsSince"].get<int>() + settingIn(&DataHolder::ordersSettings, "dropCD"));
    return order == "awaited" ||
           (order.contains("expires") && order["expires"] != 0 && isOver(order["expires"]));
}

// The train leaves, and pays for being full.
static void letTrainLeave(json& farm) {
    if (!farm.contains("train")) return;
    json& train = farm["train"];
    eraseTimes(train, {"buildingTime"});
    if (train.value("leaving", 0) == 0 || !isOver(train["leaving"])) return;
    const json prize = train["prize"];
    const auto isWaiting = [](const json& box) {
        return box.is_object() && box.value("done", true) == false;
    };
    if (std::ranges::none_of(train, isWaiting)) {
        rewards::addExp(farm, prize["exp"].get<int>());
        rewards::addMoney(farm, Money::Gold, prize["gold"].get<int>());
        rewards::addGoods(farm, prize["resourceId"].get<int>(), prize["count"].get<int>());
    }
    farm.erase("train");
}

// An object's products ripen, and buildings are finished. Friends may leave a joint factory; its work stays.
static void ripen(json& object) {
    eraseIf(object["readyAt"], isOver);
    eraseTimes(object, {"builtAt"});
    for (const char* const name : {"crew", "crewWorks", "crewHasWorked"}) object.erase(name);
}

// Takes out of the note what time and others may have changed since.
static void letTimePass(json& farm, json& present) {
    eraseTimes(farm["callers"], {"hiredUntil", "restsUntil"});
    eraseIf(farm["orders"], isOrderOver);
    letTrainLeave(farm);
    for (json* const side : {&farm, &present})
        for (json& object : (*side)["objects"]) ripen(object);

    // He leaves when he likes, and pays what was won.
    if (!present["fortune"]["isThere"].get<bool>()) farm.erase("fortune");
    if (farm.contains("globalEvent") && isOver(farm["globalEvent"][0].get<int>() * kWeek + kEventSeconds))
        farm.erase("globalEvent");
    eraseIf(farm["collectionItemRequests"],
            [](const json& request) { return request["sender"] == 0 && isOver(request["timeout"]); });

    json& wishes = farm["wishes"];
    eraseIf(wishes["coolDowns"], isOver);
    eraseIf(wishes["incoming"], [](const json& wish) { return isOver(wish["timeout"]); });

    json& market = farm["market"];
    eraseTimes(market, {"advCooldown"});
    for (auto& [slot, offer] : market.items()) {
        if (!offer.is_object()) continue;
        eraseTimes(offer, {"advTime"});
        // An advert ends with the sale.
        if (present["market"].contains(slot) && present["market"][slot].value("buyer", 0) != 0)
            offer.erase("advTime");
    }
}

// --- What is gone ---

// Whether the path names an amount: he may have more of it than he had.
static bool isAmount(const std::string& path) {
    static const std::vector<std::string> beginnings = {
        "/level",           "/exp",         "/gold",
        "/brilliants",      "/resources",   "/artikulStorage",
        "/collectionItems", "/achievement", "/achievementRating",
        "/statistics",      "/marketSlots"};
    return std::ranges::any_of(beginnings,
                               [&](const std::string& beginning) { return path.starts_with(beginning); });
}

// Whether a value says that there is none yet. Anything may have taken its place meanwhile.
static bool isNothing(const json& value) {
    return value.empty() || value == false || value == 0 || value == "";
}

// Each as early as it was, or earlier. What is ready by now is in neither list.
static bool areNoLater(const json& times, const json& before) {
    return times.size() <= before.size() &&
           std::equal(times.rbegin(), times.rend(), before.rbegin(), std::less_equal());
}

static bool isKept(const std::string& path, const json& before, const json& now) {
    // Nobody but he begins something there.
    if (path.ends_with("/recipes")) return now == before;
    if (isNothing(before)) return true;
    if (path.ends_with("/readyAt")) return now.is_array() && areNoLater(now, before);
    if (before.is_array()) {
        // Such as the players who follow him: more may have come.
        const auto isThere = [&now](const json& one) { return std::ranges::count(now, one) > 0; };
        return std::ranges::all_of(before, isThere);
    }
    return isAmount(path) && now.is_number() ? now >= before : now == before;
}

// An object or an order that is gone is named once.
static void findLosses(const std::string& path, const json& before, const json& now, std::string& losses) {
    if (before.is_object() && now.is_object()) {
        for (const auto& [name, member] : before.items())
            findLosses(path + "/" + name, member, now.value(name, json()), losses);
    } else if (!isKept(path, before, now)) {
        losses += "; " + path.substr(1) + " was " + before.dump() + " and is " +
                  (now.is_null() ? "gone" : now.dump());
    }
}

// What he has cleared away or put into the storage does not come back.
static void findReturned(const json& before, const json& now, std::string& losses) {
    for (const auto& [id, object] : now.items())
        if (!before.contains(id)) losses += "; objects/" + id + " is back: " + object.dump();
}

// --- What he was promised ---

// Each comes by itself in a window whose class's name ends so.
static const std::map<Occasion, std::string> kPromises = {
    {Occasion::LevelUp, "LevelUp"},
    {Occasion::LeagueResult, "LeagueRewardWindow"},
    {Occasion::FactoryStop, "FactoryProductionStoppedWindow"},
};

static std::vector<std::string> promises() {
    std::vector<std::string> windows;
    for (const auto& [occasion, window] : kPromises)
        if (Occasions::instance()->isAwaited(occasion)) windows.push_back(window);
    return windows;
}

static bool isKept(const std::string& promise) {
    const std::vector<std::string> awaited = promises();
    return std::ranges::find(awaited, promise) != awaited.end() ||
           std::ranges::any_of(screen::windows(),
                               [&](const std::string& name) { return name.ends_with(promise); });
}

// --- Leaving ---

static json makeNote() {
    if (!farm::isLoaded()) return json();
    json farm = presentFarm();
    leaveOutWhatIsTraded(farm);
    // One that he has sent off has paid already.
    if (const json& leaving = farm["train"]["leaving"]; leaving != 0 && isOver(leaving)) farm.erase("train");
    json farmThen = farm;
    liftThimble(farmThen);
    clearSlot(farmThen);
    letGoOfRecipe(farmThen);
    return {{"farm", farm}, {"farmThen", farmThen}, {"promises", promises()}};
}

static std::string lossesSince(json before, json now) {
    letTimePass(before, now);
    // What a visitor doesn't know of his farm is no loss.
    eraseIf(now, [](const json& section) { return section.is_null(); });
    std::string losses;
    for (const auto& [section, value] : before.items())
        if (now.contains(section)) findLosses("/" + section, value, now[section], losses);
    findReturned(before["objects"], now["objects"], losses);
    return losses;
}

static void compareWith(Game& game, json note) {
    if (note.is_null()) return;
    std::string losses;
    for (const std::string promise : note["promises"]) {
        if (!game.waitUntil([&] { return isKept(promise); }, kPromiseSeconds))
            losses += "; " + promise + " never came";
    }
    perform(game, "agree");
    const json now = presentFarm();
    const std::string lost = lossesSince(note["farm"], now);
    // What he had just done may have been too late, or it is done by now.
    if (!lost.empty() && !lossesSince(note["farmThen"], now).empty()) losses += lost;
    if (!losses.empty()) throw Fault("he has lost something: " + losses.substr(2));
}

static std::filesystem::path noteFile() {
    return std::filesystem::path(engine::files::writableDirectory()) / "left.json";
}

static void hide(Game& game, double seconds) {
    game.toBackground();
    game.lockstep.wait(game.server);
    game.skip(std::chrono::microseconds(std::llround(seconds * 1e6)));
    game.toForeground();
}

// Night and day close no window. Some close by themselves in the skipped time, but no card, and none that he
// types into.
static void letDayChange(Game& game) {
    const int seconds = user().getTimeBeforeDayChange();
    if (seconds == 0) throw Failure("night and day don't change here");
    const std::string window = screen::topWindow();
    const bool isBusy = engine::input_method::attached() || window == "Card";
    game.skip(std::chrono::seconds(seconds));
    game.wait(kNightfallSeconds);
    if (isBusy && !screen::hasWindow(window)) throw Fault("the change of the day has closed " + window);
}

static void visit(Game& game, int uid) {
    GameLogic::instance()->visitFriend(uid);
    const auto isOn = [](int farm) { return farm::isLoaded() && user().getUid() == farm; };
    if (!game.waitUntil([&] { return isOn(uid); }, kReturningSeconds))
        throw Fault("the visit does not begin");
    WayHome way;
    const auto goOn = [&] {
        for (const std::string& move : way.nextMoves()) perform(game, move);
        return isOn(user().getSelfUid());
    };
    // What comes at home is not to be closed.
    if (!game.waitUntil(goOn, kReturningSeconds)) throw Fault("the visit does not end");
}

void leave(Game& game, Words& words) {
    const std::string way = words.next();
    // He can only set out from the free view.
    if (way == "visit") {
        if (isLessonRunning()) throw Failure("he has a lesson");
        clearView(game);
    }
    const json note = makeNote();
    if (way == "hidden") {
        hide(game, words.number());
    } else if (way == "closed") {
        const double seconds = words.empty() ? 1 : words.number();
        std::ofstream(noteFile()) << note;
        game.close();
        game.skip(std::chrono::microseconds(std::llround(seconds * 1e6)));
        return;
    } else if (way == "cut") {
        wire::cut();
    } else if (way == "nightfall") {
        letDayChange(game);
    } else if (way == "visit") {
        visit(game, static_cast<int>(words.number()));
    } else {
        throw Failure("leave how?");
    }
    recover(game, kReturningSeconds);
    compareWith(game, note);
}

void comeBack(Game& game) {
    recover(game, kReturningSeconds);
    json note;
    std::ifstream(noteFile()) >> note;
    std::filesystem::remove(noteFile());
    compareWith(game, note);
}

}
