/*
 * Keeps a description and a status for each minigame type, takes the price of an attempt on the
 * device and tells the server of each step. The descriptions are built from the "minigames" table
 * in DataHolder, so that has to be loaded before init, and init has to run before parseUserInfo
 * lays the player's progress over them. A game starts in sendStart, which pays and sends the
 * request; the answer comes back through setCurrentGameParams. The two share currentType_, since
 * the answer is handed over without a type. Afterwards takeRewards turns the reward count into
 * resources, or into drops where there is no room.
 */
#include "Classes/Minigames/MinigameManager.h"

#include "Classes/FarmWindow/ShowNew.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/Minigames/Interface/MinigameChests.h"
#include "Classes/Minigames/Mine/MineInfoWindow.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameBase.h"
#include "Classes/Minigames/MinigameProtocol.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

using NQ::NQAmfCpp;

static constexpr const char* kNoDescription =
    "Minigame is missing in description, probably AMF initialization failed";

// The command goes out under both "sq" and "rc". The callers pass the pairs flat, a name and then
// its value, so their number has to be even.
template <class... Pairs>
static void send(const char* command, const Pairs&... pairs) {
    ServerConnection::instance()->requestTemplate("sq", command, "rc", command, pairs...);
}

// Null when it is paid; else why not.
static const char* payForAttempt(MinigameDescription& description, const std::string& paymentType) {
    UserController& user = *UserController::instance();
    // Nothing is deducted here for a free attempt: the count only has to be above 0, so 1 passes
    // and 0 is refused. The deduction is left to useAttempt in sendStart.
    if (paymentType.empty())
        return description.getCurrentAttemptsCount() > 0 ? nullptr : "Minigame no free attempts left";
    if (paymentType == "resource") {
        // Checks and takes in one call, so there is no separate test as there is for money.
        const bool isTaken = user.takeResources(description.getAttemptResourcePrice());
        return isTaken ? nullptr : "Minigame not enough resource for attempt";
    }
    if (paymentType != "money") return "Minigame unknown payment type";
    // Worked out once, so that the sum checked is the sum taken. It depends on the attempts paid
    // before, which is why this has to run before useAttempt.
    const Money price = description.getAttemptMoneyPrice();
    if (!user.checkEnoughMoney(price)) return "Minigame not enough money for attempt";
    user.takeMoney(price);
    return nullptr;
}

void MinigameManager::init() { initMinigame(MinigameMineDescription::getMinigameType()); }

// A second call for a type destroys its old description, so a pointer got from
// getMinigameDescription must not be kept across init. The entry in statuses_ stays as it was.
void MinigameManager::initMinigame(const std::string& type) {
    const NQAmfCpp* const minigames = DataHolder::instance()->minigames;
    if (!minigames) return reportError("Minigames amf is null");
    if (!minigames->isSet(type)) return reportError("Minigame descirption is missing in amf");
    auto description = MinigameDescription::minigameDescriptionWithType(type);
    if (!description) return;
    description->initWithAmf(minigames->at(type));
    // Stored only once it is filled in. The map therefore holds no null, and a null from
    // getMinigameDescription means that the type is missing.
    descriptions_[type] = std::move(description);

    // These two stand beside the records of the types and are static, so they hold for all
    // minigames. A missing key leaves the earlier value.
    if (minigames->isSet("freeAttempts"))
        MinigameDescription::freeAttemptNumber = minigames->at("freeAttempts").intValue();
    if (minigames->isSet("cooldown"))
        MinigameDescription::freeAttemptCooldown = minigames->at("cooldown").intValue();
}

void MinigameManager::parseUserInfo(const NQAmfCpp& minigames) {
    // An unknown type is reported and passed over; the types after it are still read.
    for (const auto& [type, record] : minigames) {
        if (MinigameDescription* const description = getMinigameDescription(type))
            description->parseUserInfo(record);
        else
            reportError(kNoDescription);
    }
}

MinigameDescription* MinigameManager::getMinigameDescription(const std::string& type) const {
    const auto found = descriptions_.find(type);
    return found == descriptions_.end() ? nullptr : found->second.get();
}

MinigameStatus MinigameManager::getMinigameStatus(const std::string& type) const {
    const auto found = statuses_.find(type);
    return found == statuses_.end() ? MinigameStatus::None : found->second;
}

// --- Building and renting ---

void MinigameManager::sendStartBuild(const std::string& type) {
    // Set before the server answers, so whoever asks for the status right after this call already
    // sees Building.
    setMinigameStatus(type, MinigameStatus::Building);
    send("minigameBuild", "type", type);
}

void MinigameManager::sendSpeedUpBuild(const std::string& type) {
    setMinigameStatus(type, MinigameStatus::Ready);
    send("minigameBuildSpeedUp", "type", type);
}

void MinigameManager::sendRentAttempt(const std::string& type, int bundleId) {
    send("minigameRentAttempt", "type", type, "bundleId", bundleId);
}

// --- A game ---

// The type is a copy: the window that asks is gone once the loading circle opens.
void MinigameManager::sendStart(std::string type, int difficulty, const std::string& paymentType) {
    // Remembered for setCurrentGameParams, which returns early while this is empty.
    currentType_ = type;
    MinigameDescription* const description = getMinigameDescription(type);
    if (!description) return reportError(kNoDescription);
    description->setDifficulty(difficulty);
    // A refusal ends the start here: no attempt is used, no observer is told and nothing is sent.
    if (const char* const obstacle = payForAttempt(*description, paymentType)) return reportError(obstacle);
    description->useAttempt();
    // Asked after useAttempt, so that the attempt just spent is taken into account.
    if (description->getTimeForFreeAttempt() >= 1) setMinigameStatus(type, MinigameStatus::Cooldown);

    notifyObservers(&MinigameProtocol::startMinigame, type);
    LoadingCircle::show();
    if (paymentType.empty())
        send("minigameStart", "type", type, "difficulty", difficulty);
    else
        send("minigameStart", "type", type, "difficulty", difficulty, "paymentType", paymentType);
}

void MinigameManager::setCurrentGameParams(const NQAmfCpp& params, bool createGame) {
    // Comes before the early returns, so that an answer without parameters doesn't leave the
    // circle on the screen.
    LoadingCircle::hide();
    if (params.isUndef() || currentType_.empty()) return;
    MinigameDescription* const description = getMinigameDescription(currentType_);
    if (!description) return reportError(kNoDescription);
    description->setGameParams(params);

    // Without createGame only the description is brought up to date. The parameters are set before
    // this point, so initGame can already read them there.
    MinigameBase* const game = createGame ? MinigameBase::createMinigameWithType(currentType_) : nullptr;
    if (!game) return;
    game->initGame();
    showOrDiscard(game);
}

void MinigameManager::sendFinish(int score, const std::vector<int>& events) {
    send("minigameFinish", "score", score, "eventStream",
         NQAmfCpp(NQAmfCpp::Elements(events.begin(), events.end())));
}

void MinigameManager::showRules(const std::string& type) {
    if (type != MinigameMineDescription::getMinigameType()) return;
    auto* const rules = new MineInfoWindow;
    rules->initWindow();
    showOrDiscard(rules);
}

// --- Rewards ---

void MinigameManager::showRewards(const std::string& type) {
    const MinigameDescription* const description = getMinigameDescription(type);
    if (description && description->getRewardCount() >= 1) MinigameChests::show(type);
}

void MinigameManager::takeRewards(const std::string& type) {
    MinigameDescription* const description = getMinigameDescription(type);
    if (!description) return;
    // Starts empty because getRewardChests appends. It has to be called before the reset, as the
    // chests follow from the reward count.
    std::vector<Resource> chests;
    description->getRewardChests(chests);
    // With the count at 0, showRewards no longer opens the chest window for this game.
    description->resetRewardCount();
    for (const Resource& chest : chests) {
        // The server hears of each chest, whether it fits or not. If the last of three finds no
        // room, three messages go out and one drop is added.
        sendOpenChest(type);
        if (!UserController::instance()->addResource(chest.id, chest.count, false))
            description->addDrop(chest);
    }
    notifyObservers(&MinigameProtocol::takeMinigameRewards, type);
}

void MinigameManager::sendOpenChest(const std::string& type) { send("minigameOpenChest", "type", type); }

void MinigameManager::sendDropCollect(const std::string& type, int dropId) {
    MinigameDescription* const description = getMinigameDescription(type);
    // With no drops, neither takeDrop nor the message happens. The dropId is only passed on to the
    // server; takeDrop gets no index.
    if (!description || description->getDropsCount() == 0) return;
    description->takeDrop();
    send("minigameCollectDrop", "type", type, "dropId", dropId);
}
