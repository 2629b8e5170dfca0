/*
 * Collects what exactly this level brings and makes for each find a tile marked as new, with a
 * hint button of its own. Shop items come first, then the goods from the table of resources. The
 * caller has to place both cell and hint, and keep them together.
 */
#include "Classes/LevelUp/UnlockedItems.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/Shop/ItemTile.h"
#include "Classes/Shop/Shop.h"
#include "Classes/UserController/UserController.h"
#include "engine/file/Missing.h"

using engine::Sprite;

static Sprite* findPicture(Batch* group, const std::string& name) {
    // It works through its lifetime, so it has to stand before the lookup and stay until the
    // return.
    const engine::MayBeMissing optional;
    return group ? group->getSprite(name) : nullptr;
}

static Sprite* makeCell(Batch* shopIcons, bool isBig, Sprite* picture) {
    Sprite* const cell = makeItemTile(shopIcons, picture, isBig);
    const auto [width, height] = cell->getContentSize();
    addPicture(cell, shopIcons, "shop_mark_new.png", at(width, height).anchor(1, 1));
    return cell;
}

std::vector<UnlockedItem> makeUnlockedItems(int level, Batch* shopIcons, Batch* icons, int hintPriority) {
    std::vector<UnlockedItem> items;
    const ShopData& shop = *ShopData::instance();
    for (const int id : shop.getItemIdsByExactUserLevel(level)) {
        const ShopDataItem* const item = shop.getItemByArtikulId(id);
        // What has to be won is not for sale yet.
        if (!item || (item->isLocked && !UserController::instance()->isArtikulUnlocked(id))) continue;
        Shop::restoreNew(id);
        // Items of these three tabs get the big tile; the goods below are always shown on the
        // small one.
        const bool isBig = item->tab == "manufactures" || item->tab == "typeChoice" || item->tab == "trees";
        Sprite* const cell = makeCell(shopIcons, isBig, findPicture(shopIcons, item->icon));
        items.push_back({cell, HintButton::createAsArticul(cell, id, hintPriority)});
    }

    const NQ::NQAmfCpp* const resources = DataHolder::instance()->resources;
    // Without the table of resources the shop's items are still shown.
    if (!resources) return items;
    for (const auto& [key, resource] : *resources) {
        if (resource.at("levelMin").intValue() != level) continue;
        const int id = resource.at("id").intValue();
        // The tile comes from the shop's batch, but the picture of a resource from the other one.
        Sprite* const cell = makeCell(shopIcons, false, findPicture(icons, resourceIcon(id)));
        items.push_back({cell, HintButton::createAsResource(cell, id, hintPriority)});
    }
    return items;
}
