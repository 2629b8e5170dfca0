/*
 * Reads the game's tables from the device and gives them to the parts that use them. getAmf picks
 * a file, readAmf decodes it and the lengths are limited before anyone sees the value. Plain
 * tables go into DataHolder through load, while the others are handed straight to their owners.
 * preloadAmf does this for a few tables, handOverTables for all; both fill DataHolder first,
 * because MinigameManager and the settings are read from there.
 */
#include "Classes/Network/AdminDataLoader.h"

#include "Ads/AdManager.h"
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/Bank/BankPlatform.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/GameData/TableLimits.h"
#include "Classes/GlobalEvent/GlobalEventController.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Sale/DeviceDiscountsManager.h"
#include "Classes/Sale/DiscountsHelper.h"
#include "Classes/Sale/GoogleDiscountsManager.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/file/Files.h"

#include <span>

using NQ::NQAmfCpp;

namespace {

// Ties the name of a table to the member that receives it. TABLE(tiles) gives "tiles" and
// &DataHolder::tiles, so in English load reads AMF_en_tiles.amf into that member.
struct DataTable {
    const char* name;
    DataHolder::Table member;
};

}

// Under one name in the files and in DataHolder.
#define TABLE(name)                                                                                          \
    DataTable { #name, &DataHolder::name }

// "minigames" has to be among these, since preloadAmf goes on to MinigameManager::init, which
// reports an error without it.
static constexpr DataTable startTables[] = {
    TABLE(artikuls), TABLE(clientResources), TABLE(trainSettings), TABLE(expansions),      TABLE(settings),
    TABLE(tiles),    TABLE(minigames),       TABLE(socNet),        TABLE(artikulUpgrades),
};

// Repeats the start tables, so that a newer download replaces what preloadAmf read. handOverTables
// dereferences settings, environmentSettings and socNet, so these three must stay in the list.
static constexpr DataTable allTables[] = {
    TABLE(mobileBank),
    TABLE(moneyTypes),
    TABLE(resources),
    TABLE(skills),
    TABLE(settings),
    TABLE(artikuls),
    TABLE(clientResources),
    TABLE(ordersSettings),
    TABLE(orderCustomers),
    TABLE(guests),
    TABLE(guestsConfig),
    TABLE(courierSettings),
    TABLE(statistics),
    TABLE(achievements),
    TABLE(superFriendSettings),
    TABLE(beastSettings),
    TABLE(trainSettings),
    TABLE(tiles),
    TABLE(interfaces),
    TABLE(expansions),
    TABLE(faq),
    TABLE(marketSettings),
    TABLE(promoCodes),
    TABLE(chestSettings),
    TABLE(environmentSettings),
    TABLE(firstPaymentAction),
    TABLE(news),
    TABLE(facebookOpenGraph),
    TABLE(socNet),
    TABLE(ratingSettings),
    TABLE(ratingEggSettings),
    TABLE(minigames),
    TABLE(mineRocks),
    TABLE(guestEventSettings),
    TABLE(achievementsCategories),
    TABLE(wishesSettings),
    TABLE(artikulUpgrades),
};

#undef TABLE

static void load(std::span<const DataTable> tables) {
    for (const auto& [name, member] : tables) {
        // Ownership moves to DataHolder. A table that can't be read arrives as an undefined value
        // and not as null.
        DataHolder::instance()->setTable(member, AdminDataLoader::getAmf(name));
    }
}

static void handOverOffers() {
    const auto actions = AdminDataLoader::getAmf("actionSettings");
    DiscountsHelper::instance()->initWithAmf(*actions);
    // There may be no map interface yet; then there is nothing to refresh.
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->checkDiscounts(nullptr);
    // Not the table of the same name below: this is a key within actionSettings that decides
    // whether the Google discounts are set up, while the table goes to DeviceDiscountsManager in
    // any case.
    if (actions->isSet("bankDiscounts")) {
        GoogleDiscountsManager::instance()->initWithAmf(*actions);
        if (MainMapInterface* const hud = MainMapInterface::existing()) hud->refreshGoogleDiscounts();
    }
    DeviceDiscountsManager::instance()->init(*AdminDataLoader::getAmf("bankDiscounts"));
}

static void applySettings(const NQAmfCpp& settings) {
    // The map size is read without a test, so settings has to contain it. The two settings after
    // it are optional, and without them the earlier values stay.
    BaseMapObject::mapWidth = settings.at("mapSize").at("width").intValue();
    BaseMapObject::mapHeight = settings.at("mapSize").at("height").intValue();
    if (settings.isSet("dailyBonus5dayBrill")) {
        // A setting of 3 becomes a money bonus with money 3 and moneyType 2.
        DailyBonusHelper::instance()->setBrillBonus(
            BonusCreator::create(NQAmfCpp::Members{{"choice", BonusCreator::BONUS_MONEY},
                                                   {"money", settings.at("dailyBonus5dayBrill").intValue()},
                                                   {"moneyType", 2}}));
    }
    if (settings.isSet("lostPlayerTime")) {
        UserController::instance()->setBadPlayerTime(settings.at("lostPlayerTime").intValue());
    }
}

void AdminDataLoader::preloadAmf() {
    load(startTables);
    MinigameManager::instance()->init();
}

void AdminDataLoader::handOverTables() {
    DataHolder& data = *DataHolder::instance();
    // Has to come first: the minigames, the environment, the settings and the login bonuses below
    // are read from DataHolder.
    load(allTables);
    // release gives the phrases away for good. The tables passed with get() or by reference die at
    // the end of their statement, so their receivers must copy what they want to keep.
    NQStringsFromAmf::instance()->init(getAmf("phrases").release());
    ShopData::instance()->create(getAmf("store").get());
    RecipeData::instance()->create(getAmf("recipes").get());
    data.createLevels(getAmf("levels").get());
    FortuneData::instance()->setSettings(*getAmf("fortuneSettings"));
    handOverOffers();
    GlobalEventController::instance()->setEventAmf(getAmf("guestEvents").get());
    BankPlatform::instance()->setBonuses(*getAmf("bankRewards"));
    AdManager::instance()->initWithData(*getAmf("videoReward"));
    // Builds the descriptions anew from the table just loaded, so the player's progress has to be
    // parsed again after this.
    MinigameManager::instance()->init();
    BankPlatform::instance()->loadProductsInfo();

    UserController& user = *UserController::instance();
    user.addSuperFriend();
    user.setEnvConfig(*data.environmentSettings);
    applySettings(*data.settings);
    // exchange returns the old value and sets the new one: the first run gets false and
    // initialises, later runs get true and skip it.
    if (!std::exchange(areAchievementsRead_, true)) AchievementController::instance()->initController();
    CollectionsController::instance()->initWithAmf(
        getAmf("collections").get(), getAmf("collectionItems").get(), getAmf("collectionsSettings").get());
    user.initRequestsSlots();
    Authorization::instance()->parseLoginBonuses(*data.socNet);
}

std::unique_ptr<NQAmfCpp> AdminDataLoader::getAmf(const std::string& name) {
    // Null here covers both a file that is missing and one that doesn't decode to its end.
    auto value = readAmf(getFilePathForObject(name));
    // A damaged download doesn't hide the packaged file.
    if (!value) value = readAmf(getAmfNameForObjectName(name));
    if (value) {
        // Done for downloaded and packaged tables alike, as both come through here.
        limitLengths(*value);
        return value;
    }
    reportError("Can't read amf file for object " + name);
    // The callers dereference the result without a test, so a failure has to give an empty object
    // and not null.
    return std::make_unique<NQAmfCpp>();
}

std::string AdminDataLoader::getWritableFilePathForObject(const std::string& name) {
    // Joined without a separator, so the writable directory has to end with one.
    return engine::files::writableDirectory() + getAmfNameForObjectName(name);
}

std::string AdminDataLoader::getFilePathForObject(const std::string& name) {
    return NQFile::fileName(getAmfNameForObjectName(name), false);
}

std::string getAmfNameForObjectName(const std::string& name) {
    // The language is part of the name, so after a change of language the same table is looked for
    // in another file.
    return "AMF_" + Utils::getLanguage() + "_" + name + ".amf";
}

std::unique_ptr<NQAmfCpp> readAmf(const std::string& path) {
    const auto bytes = engine::files::read(path);
    if (!bytes) return nullptr;
    auto value = std::make_unique<NQAmfCpp>();
    const int size = static_cast<int>(bytes->size());
    // decode has to use up exactly the whole file. If the value ends after 90 of 100 bytes, the
    // result is null, just as for a file that was cut short.
    return value->decode(reinterpret_cast<const char*>(bytes->data()), size) == size ? std::move(value)
                                                                                     : nullptr;
}
