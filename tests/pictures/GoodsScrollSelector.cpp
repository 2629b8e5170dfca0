/*
 * Fills the product table and the player's stock, then draws two selectors side by side, each in a
 * frame of its own. The left one lists the player's storage with counts, the right one a
 * neighbour's barn without counts, where nothing can be selected but hints are on. A tap on the
 * left and a press on the right then bring out the chosen product and the hint.
 */
#include "Classes/GoodsScrollSelector/GoodsScrollSelector.h"

#include "EngineExtensions/Skins/GroupSprite9x.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/support/Finger.h"
#include "tests/support/Player.h"
#include "tests/support/Products.h"

// Products with their counts, one of them chosen, and beside them those of a neighbour.
static const Picture goods("goods", [](Stage& stage) {
    std::vector<Product> products;
    Record stock;
    for (const char* const name :
         {"wheat", "corn", "carrot", "egg",    "milk",   "tomato", "strawberry", "feather",
          "jam",   "wool", "butter", "cheese", "honey",  "bread",  "cake",       "pie",
          "apple", "pear", "cherry", "grapes", "cookie", "soup",   "juice",      "scarf"}) {
        // Read before the product is pushed, so ids start at 1. The stock uses the same ids, as
        // text, for its keys.
        const int id = static_cast<int>(products.size()) + 1;
        products.push_back(
            {id, name, Record{{"title", name}, {"description", "Grown and made on the farm."}}});
        // Gives uneven counts from 1 to 173 that are the same in each run: id 6 has 216 % 173 + 1
        // = 44.
        stock[std::to_string(id)] = id * id * id % 173 + 1;
    }
    setProducts(products);
    setPlayer(1);
    UserController::instance()->setResources(stock);

    const auto add = [&](float x, float width, bool showCount) {
        // Both x and width are fractions of the screen's width. The left frame reaches from -0.475
        // to 0.075 and the right one from 0.125 to 0.475, so they do not touch.
        const engine::Size size{width * NQDefine::width(), 0.8f * NQDefine::height()};
        GroupSprite9x* const frame = GroupSprite9x::createWithGroupName("wndw_frame", size);
        frame->setPosition({x * NQDefine::width(), 0});
        stage.root().addChild(frame);
        GoodsScrollSelector* const selector = GoodsScrollSelector::create(size, nullptr, nullptr);
        selector->showCount = showCount;
        frame->addChild(selector);
        return selector;
    };
    add(-0.2f, 0.55f, true)->fillFromUsersStorage("");
    GoodsScrollSelector* const neighbours = add(0.3f, 0.35f, false);
    neighbours->setSelectable(false);
    neighbours->setShowHint(true);
    neighbours->fillFromNeighbourStorage("barn");

    const engine::Point centre = NQDefine::getScreenCenter();
    // Touches need the screen's centre added, while nodes on the stage already count from it.
    Finger::tap(centre + engine::Point{-0.4f * NQDefine::width(), 0});
    Finger finger;
    // Not lifted here, because the hint belongs to a finger that stays down.
    finger.press(centre + engine::Point{0.4f * NQDefine::width(), 0});
});
