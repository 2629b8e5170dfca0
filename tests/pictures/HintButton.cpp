/*
 * Draws the hints that come up when a finger presses a cake, and saves one picture for each.
 * setGoods() and setOffers() first lay down the data behind them: products with stock, recipes, a
 * bakery with its shop entry, and bank offers. One helper then takes each hint button through the
 * same round of adding, pressing, saving, lifting and purging. Recipes and offers have the number
 * of their parts as id, which the loops at the end build on.
 */
#include "Classes/Bank/BankPlatform.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/HintButton/RecipeHint.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Finger.h"
#include "tests/support/Products.h"

// Ties the data together: the product, the yield of the recipes, the gift in the offers and the
// bakery's icon all use this id.
static constexpr int kCake = 6;
static constexpr int kBakery = 7;

static void setGoods() {
    const Record described{{"title", "Strawberry cake"},
                           {"description", "Baked in the bakery. The baker's wife takes the first slice."}};
    setProducts({{1, "wheat"},
                 {2, "egg"},
                 {3, "milk"},
                 {4, "butter"},
                 {5, "strawberry"},
                 {kCake, "cake", described}});
    // Set against the costs below, this covers the wheat (12 for 3) and just covers the milk (5
    // for 5), but not the eggs (3 for 6), the butter (0 for 2) or the strawberries (108 for 120).
    // The recipe hints thus show both cases.
    UserController::instance()->setResources(Record{{"1", 12}, {"2", 3}, {"3", 5}, {"4", 0}, {"5", 108}});

    Record recipes;
    const int costs[] = {3, 6, 5, 2, 120};
    // Recipe n costs the first n products, so recipe 2 takes 3 wheat and 6 eggs. Each recipe
    // yields one cake.
    for (int count = 1; count <= 5; ++count) {
        Record record{
            {"id", count}, {"title", "Strawberry cake"}, {"harvestTime", 5400}, {"costs", Record{}}};
        for (int i = 0; i < count; ++i) record["costs"][std::to_string(i + 1)] = costs[i];
        record["production"] = Record{{"resources", List{Record{{"id", kCake}, {"count", 1}}}}};
        recipes[std::to_string(count)] = record;
    }
    const NQ::NQAmfCpp table = recipes;
    RecipeData::instance()->create(&table);

    // The key repeats the value of kBakery as text, so the two have to change together.
    setTable(&DataHolder::artikuls, Record{{"7", Record{{"id", kBakery},
                                                        {"title", "Bakery"},
                                                        {"description", "Turns flour into bread and cake."},
                                                        {"icon", kCake}}}});
    const NQ::NQAmfCpp store = Record{{"1", Record{{"id", 1}, {"artikulId", kBakery}}}};
    // Takes the error that a shop with a single entry raises in create(), so it has to be declared
    // before that call.
    const ErrorLog aboutTheSmallShop;
    ShopData::instance()->create(&store);
}

static void setOffers() {
    const Record coins{{"choice", "changeMoney"}, {"money", 500}, {"moneyType", 1}};
    const Record brilliants{{"choice", "changeMoney"}, {"money", 5}, {"moneyType", 2}};
    const Record cake{{"choice", "changeResource"}, {"resourceId", kCake}, {"count", 1}};
    Record offers;
    // The number of bonuses becomes the offer's id: 1 is the cake alone, 2 adds coins and 3
    // brilliants as well. Two lists of equal length would share a key, and the later would replace
    // the earlier.
    for (const List& bonuses : {List{cake}, List{coins, cake}, List{coins, brilliants, cake}}) {
        List items;
        for (const auto& bonus : bonuses) items.push_back(Record{{"bonus", bonus}});
        const auto id = static_cast<int>(bonuses.size());
        offers[std::to_string(id)] = Record{{"id", id}, {"bonusItems", items}};
    }
    BankPlatform::instance()->setBonuses(offers);
}

// A finger on a cake, seen with each of the hints that may lie over it.
static const Picture hints("hints", [](Stage& stage) {
    setGoods();
    setOffers();
    const auto owner = engine::makeRef<ButtonsProtocol>();
    ButtonsController* const controller = ButtonsController::create(owner.get(), true, 0);
    owner->addChild(controller);
    stage.root().addChild(owner.get());
    engine::Sprite* const cake = Batch::create(owner.get(), "Icons")->addSprite("cake.png");

    const engine::Point place{NQDefine::width() / 4, -NQDefine::height() / 4};
    cake->setPosition(place);
    // The picture is saved while the finger is down, since lifting it may take the hint away.
    // Purging afterwards keeps one hint out of the next one's picture. The button lies exactly on
    // the cake, and the finger meets it there once the screen's centre is added.
    const auto show = [&](const std::string& name, HintButton* hint) {
        controller->addButton(hint);
        hint->setPosition(place);
        Finger finger;
        finger.press(NQDefine::getScreenCenter() + place);
        stage.save(name);
        finger.lift();
        HintButton::purgeHints(controller);
    };
    constexpr int kPriority = 100;
    show("resource", HintButton::createAsResource(cake, kCake, kPriority));
    show("artikul", HintButton::createAsArticul(cake, kBakery, kPriority));
    show("word", HintButton::createAsPhrase(cake, "Cake", true, kPriority));
    show("phrase",
         HintButton::createAsPhrase(
             cake, "In the evening the village dances. Bring a cake, and you are invited!", true, kPriority));
    // The number is the recipe's id and so also how many products it costs: 4 draws wheat, egg,
    // milk and butter and is saved under the step "recipe4".
    for (const int costs : {1, 2, 4, 5})
        show("recipe" + std::to_string(costs), HintButton::createAsRecipe(cake, costs, kPriority));
    for (const int gifts : {1, 2, 3})
        show("bank" + std::to_string(gifts), HintButton::createAsBankBonus(cake, gifts, kPriority));
});
