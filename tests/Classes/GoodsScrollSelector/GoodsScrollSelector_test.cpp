/*
 * Fills a list of goods from the player's own storage or a neighbour's and follows what a tap on
 * one does. The selector sorts and filters the products and tells its listener about each choice,
 * which the fixture's Listener collects. Filling the list may itself make a choice, so the first
 * entry in that collection often comes without a tap. Other tests draw the list to see where the
 * icon stands, or take away its data to see what is reported.
 */
#include "Classes/GoodsScrollSelector/GoodsScrollSelector.h"

#include "Classes/HintButton/HintButton.h"
#include "NQ/NQDefine.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Finger.h"
#include "tests/support/GlScreen.h"
#include "tests/support/ImageFiles.h"
#include "tests/support/Player.h"
#include "tests/support/Products.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

#include <functional>
#include <utility>

using namespace engine;
using testing::ElementsAre;
using testing::EndsWith;

namespace {

struct Listener : Object {
    void choose(Node* node) {
        chosen.push_back(dynamic_cast<GoodsScrollButton*>(node)->getProductId());
        // Called after the id is stored, so a test can do anything here, even let go of the
        // selector, and still look at the choice.
        onChoice();
    }
    std::vector<int> chosen;
    std::function<void()> onChoice = [] {};
};

// A list of 330 x 300 in the middle of a screen of 960 x 640, with two columns.
struct GoodsTest : testing::Test {
    // The members below are created first, so the selector exists before the fonts, pictures and
    // products that this body provides.
    GoodsTest() {
        NQDefine::getDeviceType();
        NQDefine::setDeviceType(MediumDevice);
        writeFont("font_default.fnt");
        writeAtlas("Icons", Letters(20, std::string(20, 'R')),
                   {{"wheat.png", {0, 0, 20, 20}}, {"shop_item_nopreview.png", {0, 0, 20, 20}}});
        saveFile(encodePng(imageOf(Letters(100, std::string(100, 'W')))),
                 folders.package + "roadshop_selected_item_shape.png");
        // Every product uses the same picture and differs in level, storage and flags, which are
        // all that the order and the filters depend on.
        const auto product = [](int id, int levelMin, const char* storage, int flags = 0) {
            return Product{id, "wheat", {{"levelMin", levelMin}, {"storageType", storage}, {"flags", flags}}};
        };
        setProducts({product(0, 1, "barn"), product(1, 4, "barn"), product(2, 2, "barn"),
                     product(3, 2, "silo"), product(4, 1, "barn", 3), product(5, 1, "silo"),
                     product(6, 9, "barn"), product(10, 2, "barn", 2)});
        setPlayer(5);
        UserController::instance()->setResources(
            Record{{"1", 7}, {"2", 8}, {"3", 9}, {"4", 1}, {"6", 1}, {"10", 2}});
        selector->setPosition(NQDefine::getScreenCenter());
        scene->addChild(selector.get());
    }

    std::vector<GoodsScrollButton*> buttons() const {
        std::vector<GoodsScrollButton*> found;
        // The hints are children of the same node, so the cast is what picks out the buttons.
        for (const auto& child : selector->scrollView->getButtons()->getChildren())
            if (auto* const button = dynamic_cast<GoodsScrollButton*>(child.get())) found.push_back(button);
        return found;
    }
    std::vector<int> products() const {
        std::vector<int> ids;
        for (const GoodsScrollButton* const button : buttons()) ids.push_back(button->getProductId());
        return ids;
    }
    // The tap goes through screen coordinates like a real finger, so the button must lie where it
    // can be touched.
    static void tap(const Node* node) { Finger::tap(node->anchoredToWorld({})); }

    TestFolders folders;
    GlScreen screen;
    RunningScene scene;
    Ref<Listener> listener = makeRef<Listener>();
    Ref<GoodsScrollSelector> selector{
        GoodsScrollSelector::create({330, 300}, listener.get(), &Listener::choose)};
};

}

TEST_F(GoodsTest, ListsWhatThePlayerHasInTheOrderOfLevels) {
    selector->fillFromUsersStorage("");
    // Level comes first, then the id as a number: 2, 3 and 10 share level 2. Product 6 is left out
    // although the player has one, as it needs level 9 and he has 5; 0 and 5 are left out because
    // he has none.
    EXPECT_THAT(products(), ElementsAre(4, 2, 3, 10, 1));
    EXPECT_EQ(buttons().back()->getCount(), 7);
    selector->fillFromUsersStorage("barn");
    EXPECT_THAT(products(), ElementsAre(4, 2, 10, 1));
    selector->setShowRare(false);
    selector->setShowZero(true);
    selector->fillFromUsersStorage("");
    // Product 4 has flags 3 and goes, while 10 with flags 2 stays, so it is the lowest bit that
    // marks a rare one. Product 5 appears with a count of zero.
    EXPECT_THAT(products(), ElementsAre(5, 2, 3, 10, 1));
}

TEST_F(GoodsTest, ListsWhatANeighbourMayHave) {
    UserController& user = *UserController::instance();
    user.setUid(8);
    user.setIsUserFarm(false);
    user.updatePersonalData(Record{{"uid", 8}, {"level", 3}}, PersonalTypeFriend);
    selector->fillFromNeighbourStorage("silo");
    EXPECT_THAT(products(), ElementsAre(5, 3));
    // What a neighbour has is not known, so -1 stands in place of a count.
    EXPECT_EQ(buttons().front()->getCount(), -1);
    selector->fillFromNeighbourStorage("barn");
    EXPECT_THAT(products(), ElementsAre(4, 2, 10)) << "one of the two is below level 4";
}

TEST_F(GoodsTest, ATapChoosesAProduct) {
    selector->fillFromUsersStorage("");
    // Filling the list has chosen the first product without a tap.
    EXPECT_THAT(listener->chosen, ElementsAre(4));
    EXPECT_TRUE(buttons()[0]->getIsActive());
    tap(buttons()[2]);
    EXPECT_THAT(listener->chosen, ElementsAre(4, 3));
    EXPECT_FALSE(buttons()[0]->getIsActive());
    // The mark of the chosen one is taken out of the tree when it is not active, not just hidden.
    EXPECT_EQ(buttons()[0]->getActiveSprite()->getParent(), nullptr);
    EXPECT_EQ(buttons()[2]->getActiveSprite()->getParent(), buttons()[2]->getSprite());

    // This holds back the choice of the first product only for a list without an earlier choice;
    // here product 3 was chosen and is reported once more.
    selector->selectFirst = false;
    selector->fillFromUsersStorage("silo");
    EXPECT_THAT(listener->chosen, ElementsAre(4, 3, 3)) << "there was a choice before";

    // The choice may end the list.
    listener->onChoice = [this] {
        selector->removeFromParent();
        selector = nullptr;
    };
    // The listener drops the selector while the tap is still being handled, so the selector must
    // not touch itself after telling him. From here on buttons() can not be called.
    tap(buttons()[0]);
    EXPECT_FALSE(selector);
}

TEST_F(GoodsTest, TheIconStandsInTheMiddleOfItsFrame) {
    selector->fillFromUsersStorage("");
    screen.draw(scene.get());
    const Point middle = buttons()[0]->getSprite()->anchoredToWorld({});
    const auto colorAt = [&](float x, float y) {
        const ColorAlpha pixel = screen.pixel(static_cast<int>(middle.x + x), static_cast<int>(middle.y + y));
        // The frame is drawn white and the icon red, so red alone tells something from nothing,
        // and green tells the frame from the icon.
        return pixel.r == 0 ? "nothing" : pixel.g == 0 ? "icon" : "frame";
    };
    for (const int side : {-1, 1}) {
        const auto at = [&](float distance) { return distance * static_cast<float>(side); };
        // The icon is 20 wide and reaches 10 from the middle, the frame is 100 high and reaches
        // 50. Testing 2 inside and 2 outside on both sides lets neither be off by more than about
        // two.
        EXPECT_EQ(colorAt(at(8), at(8)), "icon");
        EXPECT_EQ(colorAt(at(12), 0), "frame");
        EXPECT_EQ(colorAt(0, at(48)), "frame");
        EXPECT_EQ(colorAt(0, at(52)), "nothing");
    }
}

TEST_F(GoodsTest, ProductsThatAreOnlyShownCanNotBeTapped) {
    selector->setSelectable(false);
    selector->setShowHint(true);
    selector->fillFromUsersStorage("");
    // The first product is still reported when the list is filled; only the taps have no effect.
    EXPECT_THAT(listener->chosen, ElementsAre(4));
    tap(buttons()[2]);
    EXPECT_THAT(listener->chosen, ElementsAre(4));
    for (const GoodsScrollButton* const button : buttons()) EXPECT_FALSE(button->getIsActive());
    // Five buttons and five hints.
    EXPECT_EQ(selector->scrollView->getButtons()->getChildren().count(), 10) << "each has its hint";
}

TEST_F(GoodsTest, WhatIsMissingIsReported) {
    DataHolder& data = *DataHolder::instance();
    (*data.clientResources)["1"]["image"] = "";
    (*data.clientResources)["2"]["image"] = "no such picture.png";
    const ErrorLog errors;
    selector->fillFromUsersStorage("barn");
    EXPECT_THAT(errors.messages(), ElementsAre("Icon for product 2 not found!"));
    tap(buttons()[1]);
    EXPECT_EQ(listener->chosen.back(), 2) << "it can be chosen all the same";

    const std::vector<int> shown = products();
    // The table is taken out of a holder that outlives the test, so it must be put back at the
    // end. An ASSERT that failed in between would skip that.
    const auto resources = std::exchange(data.resources, nullptr);
    selector->fillFromUsersStorage("");
    EXPECT_THAT(errors.entries().back().location, EndsWith(" fillFromUsersStorage"));
    selector->fillFromNeighbourStorage("");
    EXPECT_THAT(errors.entries().back().location, EndsWith(" fillFromNeighbourStorage"));
    EXPECT_EQ(errors.entries().back().message, "resources is NULL");
    // Both fills give up before clearing anything, so the list from before is still shown.
    EXPECT_EQ(products(), shown);
    data.resources = resources;
}
