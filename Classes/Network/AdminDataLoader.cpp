#include "Classes/Network/AdminDataLoader.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/file/Files.h"

#include <span>

using NQ::NQAmfCpp;

namespace {

struct DataTable {
    const char* name;
    DataHolder::Table member;
};

}

// Under one name in the files and in DataHolder.
#define TABLE(name)                                                                                          \
    DataTable { #name, &DataHolder::name }

static constexpr DataTable startTables[] = {
    TABLE(artikuls), TABLE(clientResources), TABLE(trainSettings), TABLE(expansions),      TABLE(settings),
    TABLE(tiles),    TABLE(minigames),       TABLE(socNet),        TABLE(artikulUpgrades),
};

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
        DataHolder::instance()->setTable(member, AdminDataLoader::getAmf(name));
    }
}

static void loadCollections() {
    const auto collections = AdminDataLoader::getAmf("collections");
    const auto items = AdminDataLoader::getAmf("collectionItems");
    const auto settings = AdminDataLoader::getAmf("collectionsSettings");
    if (!collections || !items || !settings) return;
    CollectionsController::instance()->initWithAmf(collections.get(), items.get(), settings.get());
}

void AdminDataLoader::preloadAmf() { load(startTables); }

void AdminDataLoader::checkIsAllAmfsLoaded() {
    load(allTables);
    NQStringsFromAmf::instance()->init(getAmf("phrases").release());

    DataHolder& data = *DataHolder::instance();
    ShopData::instance()->create(getAmf("store").get());
    if (const auto recipes = getAmf("recipes")) RecipeData::instance()->create(recipes.get());
    if (const auto levels = getAmf("levels")) data.createLevels(levels.get());

    UserController& user = *UserController::instance();
    user.addSuperFriend();
    if (data.environmentSettings) user.setEnvConfig(*data.environmentSettings);
    if (data.settings) user.setBadPlayerTime(data.settings->at("lostPlayerTime").intValue());
    AchievementController::instance()->initController();
    loadCollections();
    user.initRequestsSlots();
}

std::unique_ptr<NQAmfCpp> AdminDataLoader::getAmf(const std::string& name) {
    auto value = readAmf(getFilePathForObject(name));
    // A damaged download doesn't hide the packaged file.
    if (!value) value = readAmf(getAmfNameForObjectName(name));
    if (!value) reportError("Can't read amf file for object " + name);
    return value;
}

std::string AdminDataLoader::getFilePathForObject(const std::string& name) {
    return NQFile::fileName(getAmfNameForObjectName(name), false);
}

std::string getAmfNameForObjectName(const std::string& name) {
    return "AMF_" + Utils::getLanguage() + "_" + name + ".amf";
}

std::unique_ptr<NQAmfCpp> readAmf(const std::string& path) {
    const auto bytes = engine::files::read(path);
    if (!bytes) return nullptr;
    auto value = std::make_unique<NQAmfCpp>();
    const int size = static_cast<int>(bytes->size());
    return value->decode(reinterpret_cast<const char*>(bytes->data()), size) == size ? std::move(value)
                                                                                     : nullptr;
}
