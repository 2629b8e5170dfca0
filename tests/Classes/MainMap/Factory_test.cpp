// A factory on the map, and its fan.
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingSlotButton.h"
#include "Classes/MainMap/MapObjects/ManufactureMapObject.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/NQDefine.h"
#include "tests/support/Finger.h"
#include "tests/support/ProducingFarm.h"
#include "tests/support/TestFont.h"

using engine::Node;
using engine::Point;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Walks the tree depth first and puts a parent before its children, so tests may rely on the order
// of what is found. The node itself is not among the results.
template <class T>
static std::vector<T*> allBelow(Node* node) {
    std::vector<T*> found;
    for (const engine::Ref<Node>& child : node->getChildren()) {
        if (T* const match = dynamic_cast<T*>(child.get())) found.push_back(match);
        std::ranges::copy(allBelow<T>(child.get()), std::back_inserter(found));
    }
    return found;
}

static std::vector<engine::Sprite*> pictures(Node* node, const std::string& name) {
    std::vector<engine::Sprite*> found = allBelow<engine::Sprite>(node);
    // Keeps just the sprites that show the named picture, in the order of the tree.
    std::erase_if(found, [&](const engine::Sprite* sprite) { return pictureNameOf(*sprite) != name; });
    return found;
}

// It has three slots and can get two more. It makes bread of two wheat, in 100 seconds and for 5 experience.
class FactoryTest : public ProducingFarm {
protected:
    FactoryTest() {
        NQDefine::setDeviceType(MediumDevice);
        // With this node at the middle of the screen, a place within it becomes a screen place by
        // adding the screen centre, as the first drag of the queue test does.
        BaseGameNode::instance()->setPosition(NQDefine::getScreenCenter());
        // In place of the interface's, which tells all buttons that a new touch has begun.
        BaseGameNode::instance()->addChild(ButtonsController::create(nullptr, true, 0));
        FarmStage::writeSquares("Interface", 100,
                                {"item_container", "item_container_blue", "item_arrow", "brill",
                                 "money_shape", "button_accelerate", "big_production_slot", "production_slot",
                                 "buy_slot", "ready_star", "growing_bar_shape", "xp_bar_bar",
                                 "btn_close_window", "header_base", "header_ending"});
        FarmStage::writeSquares("Icons", 72, {"bread"});
        for (const char* const font : {Font::Default, Font::Caption, Font::Description}) writeFont(font);
        // Both recipes name icon 1, and this record gives it the picture that readyShown() counts.
        // Apples at the door are therefore counted like bread.
        setTable(&DataHolder::clientResources, Record{{"1", Record{{"image", "bread.png"}}}});
        // Five brilliants for each hour begun; type 2 is the currency that the slot prices below
        // use too.
        setTable(&DataHolder::settings, Record{{"buildFinishPriceByTime", 5}, {"buildFinishPriceType", 2}});

        // What is made comes out as one apple whatever the recipe, so a collected product can be
        // read off the player's apples.
        const auto recipe = [](int id, int exp) {
            return Record{{"id", id},
                          {"icon", 1},
                          {"harvestTime", 100},
                          {"harvestPrice", 4},
                          {"harvestExp", exp},
                          {"costs", Record{{"1", 2}}},
                          {"production", Record{{"resources", List{Record{{"id", kApple}, {"count", 1}}}}}}};
        };
        const NQ::NQAmfCpp recipes = Record{{"12", recipe(Bread, 5)}, {"13", recipe(FirstApples, 1)}};
        RecipeData::instance()->create(&recipes);
        const auto price = [](int ordinal, int brilliants) {
            return Record{{"count", ordinal}, {"price", brilliants}, {"priceType", 2}};
        };
        // Three slots are there from the start. The fourth costs 3 and the fifth 8, of which a
        // player with 10 can pay for just the first.
        setTable(&DataHolder::artikuls, Record{{"3", producer({{"choice", "manufacture"},
                                                               {"slotsDefault", 3},
                                                               {"slotsMax", 5},
                                                               {"slotsPrice", List{price(1, 3), price(2, 8)}},
                                                               {"recipes", List{int{Bread}}}})}});
        record(Factory).setArtikul(Factory);
        setLevels({0, 10, 50, 1000});
    }

    static ManufactureMapObject& factory() {
        return *MapController::instance()->getObject<ManufactureMapObject>(Factory);
    }
    // Asks for the fan without opening one, so a test can also check that there is none.
    static SowingFan* fan() { return SowingFan::existing(); }
    static std::size_t readyShown() { return pictures(&factory(), "bread.png").size(); }
    static Point placeOf(const std::string& picture) {
        // at(0) throws when the fan does not show the picture, which ends the test instead of
        // tapping at a wrong place.
        return pictures(fan(), picture).at(0)->anchoredToWorld({});
    }
    static std::vector<std::string> texts() {
        std::vector<std::string> all;
        for (const HtmlLabel* const label : allBelow<HtmlLabel>(fan())) all.emplace_back(label->getString());
        return all;
    }

    void tap() {
        factory().onClick(nullptr);
        // Long enough for a fan that has opened to take taps; one that comes too soon is ignored,
        // as the test of the bought slot shows.
        stage.run(1.1f);
    }
    void dragBreadTo(Point place) {
        Finger finger;
        // The first item of the fan is bread, the one recipe that the producer lists.
        finger.press(fan()->getItems().at(0)->anchoredToWorld({}));
        finger.moveTo(place);
        finger.lift();
        stage.run(0.2f);
    }
    // Lets go over the first ordinary slot picture. Which slot is then filled is up to the queue
    // and not to the place.
    void orderBread() { dragBreadTo(placeOf("production_slot.png")); }
};

TEST_F(FactoryTest, EachHourOfBuildingThatHasBegunIsPaidFor) {
    for (const auto& [left, price] :
         {std::pair{1, Money(5, 2)}, {3600, {5, 2}}, {3601, {10, 2}}, {0, {0, 1}}}) {
        // The clock stands at 1000, so left is the time that remains. 3600 seconds are still one
        // hour, 3601 count as two, and 0 cost nothing.
        record(Factory).setFinishBuildingTime(1000 + left);
        EXPECT_EQ(factory().getSpeedupPrice(), price) << left;
    }
    // The last round has left the finishing time at 1000, which is now.
    EXPECT_FALSE(GameLogic::instance()->speedupBuilding(Factory)) << "it is built";
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(FactoryTest, ASiteShowsItsProgressAndIsUnwrappedWhenItsTimeIsUp) {
    record(Factory).setFinishBuildingTime(1010);
    factory().start();
    factory().runBuilding();
    const auto skeletons = [] { return allBelow<SkeletAnimation>(&factory()); };
    // One skeleton is the factory's own, hidden for now, and the second stands for the site.
    ASSERT_EQ(skeletons().size(), 2u);
    EXPECT_FALSE(factory().getAnimation()->isVisible());
    tap();
    EXPECT_TRUE(GrowProgress::existing());
    EXPECT_FALSE(fan());
    EXPECT_EQ(skeletons()[1]->getAnimationId(), "phase_1");

    pass(10);
    EXPECT_EQ(skeletons()[1]->getAnimationId(), "phase_2");
    // The finished site stays wrapped until it is tapped. That tap removes the second skeleton and
    // brings back the factory's own.
    tap();
    EXPECT_EQ(skeletons().size(), 1u);
    EXPECT_TRUE(factory().getAnimation()->isVisible());
}

TEST_F(FactoryTest, DraggedRecipesFillTheQueueFromItsFront) {
    tap();
    // This place is 150 above the fan and over no slot, so letting go there must order nothing.
    dragBreadTo(fan()->getPosition() + NQDefine::getScreenCenter() + Point{0, 150});
    EXPECT_TRUE(record(Factory).isSlotEmpty(1));
    // One order more than there are slots; the fourth finds no room and must leave the queue as it
    // is.
    for (int order = 0; order < 4; ++order) orderBread();
    // Each loaf starts when the one before it ends, so the ends lie 100 seconds apart.
    EXPECT_THAT(record(Factory).getProducts(),
                ElementsAre(productInfo{1100, Bread}, productInfo{1200, Bread}, productInfo{1300, Bread}));
    EXPECT_EQ(user.getResourceCount(kWheat), 4);
    EXPECT_EQ(factory().getAnimation()->getAnimationId(), "phase_2");
    pass(5);
    // At 1005 the first loaf, due at 1100, has 95 seconds left.
    EXPECT_THAT(texts(), Contains("<center>01:35</center>"));

    // It is now 1101 and the first loaf is done. The open fan still shows it as being made, so it
    // has to close.
    pass(96);
    EXPECT_FALSE(fan()) << "its queue is out of date";
    EXPECT_EQ(readyShown(), 1u);
    // At 1301 the last loaf, due at 1300, is done as well. The factory then shows its star and
    // goes back to the animation it has when idle.
    pass(200);
    EXPECT_EQ(readyShown(), 3u);
    EXPECT_EQ(pictures(&factory(), "ready_star.png").size(), 1u);
    EXPECT_EQ(factory().getAnimation()->getAnimationId(), "phase_1");
    // While products lie ready, a tap collects one of them and opens no fan.
    tap();
    EXPECT_FALSE(fan());
    EXPECT_EQ(readyShown(), 2u);
    EXPECT_EQ(user.getResourceCount(kApple), 1);
}

TEST_F(FactoryTest, AnOrderInTheSecondInWhichAProductIsFinishedOutlivesTheFan) {
    slot(Factory) = {1010, Bread};
    tap();
    // Moves the clock without running a frame, so the fan is still open when the loaf in slot 1
    // becomes due.
    user.setServerTime(1010);
    orderBread();
    EXPECT_FALSE(fan());
    // The order starts at 1010 and takes 100 seconds.
    EXPECT_EQ(slot(Factory, 2), (productInfo{1110, Bread}));
}

TEST_F(FactoryTest, NoMoreThanEightProductsLieAtTheDoor) {
    for (int product = 0; product < 10; ++product) {
        // A loaf due at second 1 is long finished. Moving it out of the queue frees slot 1 for the
        // next round, so ten pile up.
        slot(Factory) = {1, Bread};
        record(Factory).removeFinishedProductsFromQueue();
    }
    factory().updatePhases();
    EXPECT_EQ(readyShown(), 8u);
}

TEST_F(FactoryTest, WithoutTheGoodsNothingIsOrdered) {
    // One wheat is too little for a loaf that takes two.
    user.setResources(Record{{"1", 1}});
    tap();
    orderBread();
    EXPECT_TRUE(NotEnoughRes::existing());
    EXPECT_FALSE(fan());
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(FactoryTest, ASpeedUpCollectsTheOldestProductAndRebuildsTheQueue) {
    // At 1000 the apples are done, the first loaf needs 50 more seconds and the second waits for
    // it.
    slot(Factory, 1) = {900, FirstApples};
    slot(Factory, 2) = {1050, Bread};
    slot(Factory, 3) = {1150, Bread};
    user.setSiloCapacity(10);
    tap();
    ASSERT_TRUE(fan()) << "a full silo must not keep the player from the queue";
    // Room in the silo again, since the speed-up is to collect the apples as well.
    user.setSiloCapacity(20);
    const int exp = user.getExp();

    Finger::tap(placeOf("button_accelerate.png"));
    stage.run(4);
    // The speed-up costs the recipe's harvestPrice of 4, out of 10.
    EXPECT_EQ(user.getMoneyBrilliant(), 6);
    // The apples give 1 and bread would give 5, so this tells which of the two was collected.
    EXPECT_EQ(user.getExp(), exp + 1) << "that of the apples, as on the server";
    // The loaf that was sped up now lies at the door, where the apples were.
    EXPECT_THAT(record(Factory).getProduced(), ElementsAre(Bread));
    // The second loaf moves to slot 1 and starts at once: its end was 1150, and the 50 seconds
    // saved make it 1100.
    EXPECT_EQ(slot(Factory), (productInfo{1100, Bread}));
    ASSERT_TRUE(fan());
    EXPECT_THAT(texts(), Contains("The manufacture").Times(1));
    EXPECT_EQ(allBelow<SowingSlotButton>(fan()).size(), 3u);
    // A rebuilt fan that kept its old parts would show these twice.
    for (const char* const once : {"big_production_slot.png", "money_shape.png", "buy_slot.png"})
        EXPECT_EQ(pictures(fan(), once).size(), 1u) << once;
}

TEST_F(FactoryTest, ABoughtSlotTakesThePlaceOfItsOffer) {
    tap();
    Finger::tap(placeOf("buy_slot.png"));
    stage.run(0.1f);
    // The fourth slot cost 3 of 10 brilliants. The next offer costs 8, more than the 7 that are
    // left.
    EXPECT_EQ(user.getMoneyBrilliant(), 7);
    EXPECT_THAT(takeSentCommands(), ElementsAre("buyArtikulManufactureSlot objectId=3"));
    EXPECT_THAT(texts(), Contains("8 <img=brill.png batch=Interface>"));
    EXPECT_FLOAT_EQ(allBelow<SowingSlotButton>(fan()).back()->getPosition().x, 2 * 112);

    Finger::tap(placeOf("buy_slot.png"));
    EXPECT_FALSE(ConfirmGoToBank::existing()) << "that tap was too quick for the new price";
    ASSERT_TRUE(fan());
    // After this wait the tap counts, and as the money is too little it leads to the bank instead
    // of a fifth slot.
    stage.run(1.1f);
    Finger::tap(placeOf("buy_slot.png"));
    EXPECT_TRUE(ConfirmGoToBank::existing());
    EXPECT_EQ(record(Factory).getSlotsCount(), 4);
}
