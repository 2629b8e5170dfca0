/*
 * Builds a horizontally scrolling row of item tiles inside a window's frame. addPrizeStrip sizes
 * the strip from the frame, then walks the ids with a running x that ends up as the width of the
 * scrolled content. The frame must therefore have its final size and position before the call.
 * makeTile builds each tile, in colour or greyed out.
 */
#include "Classes/League/EggsLeague/PrizeStrip.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/Shop/ItemTile.h"
#include "EngineExtensions/Batch/CustomShaders.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "engine/file/Missing.h"

#include <cmath>

using engine::Sprite;

static constexpr int kHintPriority = 100;

static Sprite* makeTile(Batch* shopIcons, const ShopDataItem& item, PrizeLook look) {
    Sprite* icon = nullptr;
    // The guard lives just for this statement, so it covers the lookup of the icon and nothing
    // after it.
    if (const engine::MayBeMissing optional; shopIcons) icon = shopIcons->getSprite(item.icon);
    Sprite* const tile =
        makeItemTile(shopIcons, icon, item.typeChoice == "manufacture" || item.typeChoice == "tree");
    tile->setCascadeOpacityEnabled(true);
    if (look == PrizeLook::Grey) {
        desaturateSprite(tile);
        desaturateSprite(icon);
    }
    return tile;
}

std::vector<int> allEggPrizes() {
    return LeagueUtils::getLockedArtikulsForPlace(1, LeagueType::Gold, RatingType::Eggs);
}

float prizeStripHeight() { return byDevice(380, 190, 85); }

void addPrizeStrip(Window& window, GroupSprite9x& frame, float inset, const std::vector<int>& artikulIds,
                   PrizeLook look) {
    const engine::Size view{frame.getContentSize().width - inset, frame.getContentSize().height - inset};
    ScrollView2* const strip =
        addTo(&window, ScrollView2::create(view, ScrollHorizontal), at(frame.getPosition()));
    Batch* const shopIcons = addBatch(&window, "ShopIcons");
    float x = inset;
    for (const int id : artikulIds) {
        const ShopDataItem* const item = ShopData::instance()->getItemByArtikulId(id);
        // An id without shop data is skipped before x moves, so it leaves no gap.
        if (!item) continue;
        Sprite* const tile = makeTile(shopIcons, *item, look);
        HintButton* const hint = HintButton::createAsArticul(tile, id, kHintPriority);
        for (engine::Node* const node : std::initializer_list<engine::Node*>{tile, hint}) {
            node->setAnchorPoint({0, 0.5f});
            strip->addChildAtPos(node, {x, view.height / 2});
        }
        // Scaling does not alter getContentSize(), so the step below still counts the unscaled
        // width. A tile 100 wide is drawn 90 wide and the next begins 109 further on, which leaves
        // a gap of 19.
        tile->setScale(0.9f);
        x = std::trunc(x + tile->getContentSize().width * 1.09f);
    }
    strip->setContentSize({x, view.height});
}
