/*
 * Checks the slot that shows how much of a resource is in stock and needed, with a plus button to
 * buy the rest and a tick once there is enough. Owner is the window around it, and the button
 * calls back into the window, which passes the purchase on to the slot. place() sets the stock and
 * then builds the slot, and the tests look at the labels, buttons and batches it leaves in the
 * window.
 */
#include "Classes/ResourceRequirement/ResourceRequirement.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "tests/support/Finger.h"
#include "tests/support/GlScreen.h"
#include "tests/support/Player.h"
#include "tests/support/Products.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gtest/gtest.h>

using namespace engine;

// Has to match the key "5" under which place() sets the stock.
static constexpr int kPlank = 5;

namespace {

// The slot takes a method of its window as the button's callback, so the test needs a window class
// that has one.
struct Owner : Window {
    void buy(Node*) { slot.onBuyResource(); }
    ResourceRequirement slot;
};

// Ten planks are needed, at three coins each.
struct RequirementTest : testing::Test {
    RequirementTest() {
        NQDefine::getDeviceType();
        NQDefine::setDeviceType(MediumDevice);
        writeFont("font_default.fnt");
        writeAtlas("Icons", {"W"}, {{"plank.png", {0, 0, 1, 1}}});
        // One sheet of 200 by 40, just large enough for the widest and the tallest picture. The
        // regions overlap, since only their sizes matter here.
        writeAtlas("Interface", Letters(40, std::string(200, 'W')),
                   {{"btn_plus.png", {0, 0, 40, 40}},
                    {"tick.png", {0, 0, 40, 40}},
                    {"money_shape.png", {0, 0, 200, 30}},
                    {"gold_coin.png", {0, 0, 20, 20}}});
        setProducts({{kPlank, "plank", {{"price", 3}, {"priceType", 1}}}});
        setPlayer(1);
        scene->addChild(WindowManager::instance());
        window->retain();
        WindowManager::instance()->addWindow(window.get());
        window->getWindowNode()->setPosition(NQDefine::getScreenCenter());
        batch = Batch::create(window.get(), "Interface");
        icons = Batch::create(window.get(), "Icons");
    }
    // Windows opened on top, such as the way to the bank, go first, then the test's own. The
    // manager is a shared instance that outlives the test, so it leaves the scene before the scene
    // member is destroyed.
    ~RequirementTest() override {
        WindowManager::instance()->achtungDeleteAllWindowsAfterFirst();
        window->safeRemove();
        WindowManager::instance()->removeFromParent();
    }

    // The stock must be set first because the slot reads it while it is being placed. The last
    // argument, 3, becomes the tag of the buy button.
    void place(int stock) {
        user.setResources(Record{{"5", stock}});
        slot.place({kPlank, 10, window.get(), &Owner::buy, batch, icons, 0, 50, 80, 3});
    }
    // What can be seen of the window's texts, from its first one on.
    std::string texts() const {
        std::string all;
        for (const auto& child : window->getChildren())
            if (const auto* const label = dynamic_cast<HtmlLabel*>(child.get())) all += label->getString();
        return all;
    }
    // Relies on the tick being the last thing the slot adds to the Interface batch.
    const Node* tick() const { return batch->getBatchNode()->getChildren().last(); }

    // Members are destroyed in reverse order, so the window goes before the scene, the screen and
    // the folders. The slot reference has to stay below the window it points into.
    TestFolders folders;
    GlScreen screen;
    RunningScene scene;
    UserController& user = *UserController::instance();
    Ref<Owner> window = makeRef<Owner>();
    ResourceRequirement& slot = window->slot;
    Batch* batch;
    Batch* icons;
};

}

TEST_F(RequirementTest, ThePlusButtonBuysWhatIsMissing) {
    user.updateMoney(20, 0);
    place(4);
    EXPECT_EQ(texts(), "<font color=\"#AA0000\">4 </font>/ 10");
    // Six planks are missing at 3 coins each.
    EXPECT_EQ(slot.getPrice(), Money(18, Money::Gold));
    EXPECT_FALSE(slot.check());
    EXPECT_FALSE(tick()->isVisible());
    EXPECT_EQ(slot.getBuyButton()->getTag(), 3);

    // A real tap, so the way through the window's callback is tested as well; it leaves 20 - 18 =
    // 2 gold.
    Finger::tap(slot.getBuyButton()->anchoredToWorld({}));
    EXPECT_EQ(texts(), "10 / 10");
    EXPECT_TRUE(slot.check());
    EXPECT_EQ(user.getMoneyGold(), 2);
    EXPECT_EQ(user.getResourceCount(kPlank), 10);
    const SendingBuffer::Request command = ServerConnection::instance()->getSendingBuffer().takeForSend();
    EXPECT_EQ(command->at("rc").toStr(), "buyResource");
    EXPECT_EQ(command->at("count").intValue(), 6);
    EXPECT_FALSE(slot.getBuyButton()->isVisible());

    EXPECT_TRUE(tick()->isVisible());
    scene.frames(4);
    EXPECT_GT(tick()->getScaleX(), 1);
    // Called while the tick is still growing. It must not start the animation over, which would
    // leave the scale off 1 or an action running ten frames later.
    slot.update();
    scene.frames(10);
    EXPECT_EQ(tick()->getScaleX(), 1) << "it is not squashed again";
    EXPECT_EQ(tick()->getRunningActionCount(), 0);

    slot.onBuyResource();
    EXPECT_EQ(user.getMoneyGold(), 2);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), window.get()) << "nothing is left to pay for";
}

TEST_F(RequirementTest, APlayerWithoutTheMoneyIsSentToTheBank) {
    // One coin short of the price of 18. The 100 brilliants don't help, as the price is in gold.
    user.updateMoney(17, 100);
    place(4);
    slot.onBuyResource();
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), ConfirmGoToBank::existing());
    EXPECT_EQ(user.getResourceCount(kPlank), 4);
    EXPECT_TRUE(ServerConnection::instance()->getSendingBuffer().empty());
}

TEST_F(RequirementTest, WhatIsThereNeedsNoPlusButton) {
    place(10);
    EXPECT_EQ(slot.getPrice().getCount(), 0);
    EXPECT_TRUE(tick()->isVisible());
    // The tick is animated only when the goods arrive while the slot is on show, not when they
    // were there from the start.
    EXPECT_EQ(tick()->getRunningActionCount(), 0);
    EXPECT_FALSE(slot.getBuyButton()->isVisible());
}

TEST_F(RequirementTest, LeavesNothingButItsHint) {
    place(4);
    place(12);
    EXPECT_EQ(texts(), "12 / 10") << "a slot that is placed again replaces itself";
    slot.remove();
    EXPECT_EQ(texts(), "");
    EXPECT_TRUE(batch->getBatchNode()->getChildren().empty());
    EXPECT_TRUE(icons->getBatchNode()->getChildren().empty());
    // Two placements and a removal leave a single hint button, so the hints don't pile up either.
    ASSERT_EQ(window->buttonsController->getChildren().count(), 1);
    EXPECT_TRUE(dynamic_cast<HintButton*>(window->buttonsController->getChildren().last()));
}

TEST_F(RequirementTest, ThePriceStandsOnAPlateOfItsLength) {
    // Finds the first sprite two levels below the button. Without one it returns an empty
    // rectangle, which fails the comparison.
    const auto plate = [this] {
        for (const auto& child : slot.getBuyButton()->getChildren())
            for (const auto& part : child->getChildren())
                if (const auto* const sprite = dynamic_cast<Sprite*>(part.get()))
                    return sprite->getTextureRect();
        return Rect();
    };
    place(4);
    // "18", two blanks and the coin, and 0.4 of the button: the right end of the picture.
    EXPECT_EQ(plate(), Rect(160, 0, 40, 30));
}
