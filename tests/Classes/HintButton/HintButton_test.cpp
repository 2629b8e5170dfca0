/*
 * Puts hints under a ButtonsController in a running scene, drives them with a simulated finger and
 * reads the outcome from the scene tree. A bubble is a GroupSprite9x hung under the BaseGameNode
 * singleton, so bubble() searches there and texts() then reads the labels inside what it found.
 * Fonts, device type and strings are set up before a test adds its first hint. Where a loop
 * presses a hint, it lifts the finger and removes the hint before the next pass, so that no
 * earlier bubble is left to be found.
 */
#include "Classes/Bank/BankPlatform.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/HintButton/RecipeHint.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "NQ/NQDefine.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Finger.h"
#include "tests/support/GlScreen.h"
#include "tests/support/Products.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace engine;
using testing::Contains;
using testing::Not;

// A hint of 40 x 40 in the middle of the screen.
class HintsTest : public testing::Test {
protected:
    HintsTest() {
        NQDefine::getDeviceType();
        NQDefine::setDeviceType(MediumDevice);
        writeFont("font_default.fnt");
        writeFont("font_description.fnt");
        // The string table is empty; the test of the gifts expects the bare key bank_bonus_title
        // as the title.
        NQStringsFromAmf::instance()->init(new NQ::NQAmfCpp(Record{}));
        root.setPosition(kCentre);
        scene->addChild(&root);
        owner->addChild(controller.get());
        scene->addChild(owner.get());
        covered->setContentSize({40, 40});
    }
    // The root is a singleton that outlives the test. It leaves the scene while the scene member
    // still exists, so the next fixture can add it to its own.
    ~HintsTest() override { root.removeFromParent(); }

    // Hands the hint back as its own type, so a RecipeHint needs no cast at the call.
    template <class Hint>
    Hint* add(Hint* hint) {
        controller->addButton(hint);
        hint->setPosition(kCentre);
        return hint;
    }
    HintButton* addPhrase() { return add(HintButton::createAsPhrase(covered.get(), "Hello", true, 100)); }

    // Null while none is to be seen.
    GroupSprite9x* bubble() const {
        // Only direct children of the root are looked at, and a frame that is merely hidden counts
        // as none.
        for (const auto& child : root.getChildren())
            if (auto* const frame = dynamic_cast<GroupSprite9x*>(child.get()); frame && frame->isVisible())
                return frame;
        return nullptr;
    }
    // Needs a visible bubble, as it goes straight through its children. The labels come in the
    // order of the children, on which the tests rely when they take the first or the last.
    std::vector<HtmlLabel*> texts() const {
        std::vector<HtmlLabel*> found;
        for (const auto& child : bubble()->getChildren())
            if (auto* const label = dynamic_cast<HtmlLabel*>(child.get())) found.push_back(label);
        return found;
    }

    static constexpr Point kCentre{480, 320};
    TestFolders folders;
    GlScreen screen;
    RunningScene scene;
    BaseGameNode& root = *BaseGameNode::instance();
    // Members are built from the top down, so the owner exists when the controller is created from
    // it; the references are dropped the other way round.
    Ref<ButtonsProtocol> owner = makeRef<ButtonsProtocol>();
    Ref<ButtonsController> controller{ButtonsController::create(owner.get(), true, 0)};
    Ref<Node> covered{Node::create()};
    Finger finger;
};

TEST_F(HintsTest, ShowWhileAFingerRestsOnThem) {
    HintButton* const hint = addPhrase();
    // The hint reaches 20 to each side of its middle: an offset of 25 misses it, one of 15 hits.
    // The press itself lands outside, so the bubble first appears on a move.
    finger.press(kCentre + Point{25, 0});
    EXPECT_FALSE(bubble());
    finger.moveTo(kCentre + Point{15, 0});
    ASSERT_TRUE(bubble());
    const Point place = bubble()->getPosition();
    finger.moveTo(kCentre + Point{10, -5});
    EXPECT_EQ(bubble()->getPosition(), place + Point(-5, -5)) << "it follows the finger";
    finger.moveTo(kCentre + Point{25, 0});
    EXPECT_FALSE(bubble());
    finger.moveTo(kCentre);
    EXPECT_TRUE(bubble());
    finger.lift();
    EXPECT_FALSE(bubble());

    finger.press(kCentre);
    EXPECT_TRUE(bubble()) << "at once";
    // A touch that is cancelled must hide the bubble just as a lifted finger does.
    TouchDispatcher::instance().cancelAll();
    EXPECT_FALSE(bubble());

    hint->setIsActive(false);
    finger.press(kCentre);
    EXPECT_FALSE(bubble());
}

TEST_F(HintsTest, ShowNothingWhileTheFingerScrollsAList) {
    addPhrase();
    finger.press(kCentre);
    ASSERT_TRUE(bubble());
    ButtonsController::setAlreadyReacted(true); // as the list does
    // Still within the 20 that the hint reaches, so it is the flag that hides the bubble and not
    // the distance.
    finger.moveTo(kCentre + Point{0, 15});
    EXPECT_FALSE(bubble());
    finger.moveTo(kCentre + Point{0, 25});
    // Coming back onto the hint shows the bubble again in an ordinary touch, but not in one that
    // has already scrolled.
    finger.moveTo(kCentre);
    EXPECT_FALSE(bubble());
    finger.lift();
    // The test does not reset the flag itself: lifting the finger and pressing anew must be
    // enough.
    finger.press(kCentre);
    EXPECT_TRUE(bubble());
}

TEST_F(HintsTest, GrowWithTheWindowsOnALargerScreen) {
    Director::instance().setView({1440, 960});
    addPhrase();
    finger.press(kCentre);
    ASSERT_TRUE(bubble());
    // The middle at (480, 320) belongs to a view 960 wide, and 1440 / 960 = 1.5.
    EXPECT_EQ(bubble()->getScale(), 1.5f);
}

TEST_F(HintsTest, BubblesStandByTheFingerInsideTheScreen) {
    NQDefine::setDeviceType(BigDevice);
    Director::instance().setView({1024, 768});
    // Places count from the middle of the view, (512, 384). In the first case the finger is at
    // (100, -100) from there: 100 - 150 - 60 = -110 and -100 + 100 + 60 = 60, half the bubble plus
    // a gap of 60 each way. In the corners the bubble is held at the edge, as in -512 + 150 =
    // -362.
    const struct {
        int width;
        Point finger;
        Point place;
    } cases[] = {
        {300, {612, 284}, {-110, 60}},    // up to the left of it
        {300, {100, 700}, {-362, 284}},   // in the upper left corner
        {300, {1100, -300}, {362, -284}}, // in the lower right one
        {1200, {512, 284}, {-88, 60}},    // too wide: the right edge is to be seen
    };
    for (const auto& [width, point, place] : cases) {
        HintButton* const hint = addPhrase();
        // Size and finger position are given directly, without a press, because a phrase would set
        // its own width.
        hint->createHintWindow(width, 200);
        hint->placeHint(point);
        EXPECT_EQ(bubble()->getPosition(), place) << width << " " << point.x;
        hint->removeFromParent();
        EXPECT_FALSE(bubble()) << "it goes with its hint";
    }
}

TEST_F(HintsTest, PurgingLeavesThoseThatAreToStayAndThoseOfOtherWindows) {
    HintButton* const kept = addPhrase();
    kept->removeOnPurge = false;
    addPhrase();
    addPhrase();
    // It shares the owner with the first controller, so only the controller handed to purgeHints
    // can tell the hints apart.
    const Ref<ButtonsController> another(ButtonsController::create(owner.get(), true, 0));
    another->addButton(HintButton::createAsPhrase(covered.get(), "Hello", true, 100));
    finger.press(kCentre);
    HintButton::purgeHints(controller.get());
    ASSERT_EQ(controller->getChildren().count(), 1);
    EXPECT_EQ(controller->getChildren().last(), kept);
    EXPECT_EQ(another->getChildren().count(), 1);
    EXPECT_TRUE(bubble());
    finger.lift();
}

TEST_F(HintsTest, RecipesListWhatTheyCost) {
    writeAtlas("Icons", {"W"}, {{"egg.png", {0, 0, 1, 1}}});
    setProducts({{1, "egg"}, {2, "no such picture"}, {3, "egg"}, {4, "egg"}, {5, "egg"}});
    Record recipes;
    Record needed;
    // The costs pile up from pass to pass: recipe 3 needs 5 each of products 1, 2 and 3.
    for (int count = 1; count <= 5; ++count) {
        needed[std::to_string(count)] = 5;
        recipes[std::to_string(count)] = Record{{"id", count}, {"title", "Cake"}, {"costs", needed}};
    }
    const NQ::NQAmfCpp table = recipes;
    RecipeData::instance()->create(&table);
    UserController::instance()->setResources(Record{{"1", 3}, {"2", 4}, {"3", 5}});

    // Columns are 150 apart and rows 85. Four costs break after two and need no more width than
    // two do; five break after three.
    const struct {
        int costs;
        int width;
        std::vector<Point> places; // of the costs, from the first one
    } cases[] = {
        {1, 190, {{}}},
        {2, 330, {{}, {150, 0}}},
        {3, 490, {{}, {150, 0}, {300, 0}}},
        {4, 330, {{}, {150, 0}, {0, -85}, {150, -85}}},
        {5, 490, {{}, {150, 0}, {300, 0}, {0, -85}, {150, -85}}},
    };
    for (const auto& [costs, width, places] : cases) {
        RecipeHint* const hint = add(HintButton::createAsRecipe(covered.get(), costs, 100));
        finger.press(kCentre);
        EXPECT_EQ(bubble()->getContentSize().width, width);
        std::vector<HtmlLabel*> labels = texts();
        EXPECT_STREQ(labels.front()->getString(), "<center>Cake</center>");
        // The title in front and the last label are no costs, so both are cut off.
        labels = {labels.begin() + 1, labels.end() - 1};
        std::vector<Point> found;
        for (const HtmlLabel* const label : labels)
            found.push_back(label->getPosition() - labels.front()->getPosition());
        EXPECT_EQ(found, places);
        // The player owns 3 of product 1 and 5 of product 3, and each costs 5. What is short gets
        // a red count and a smaller picture, what suffices a plain count at full size.
        if (costs == 3) {
            EXPECT_STREQ(labels[0]->getString(),
                         "<img=egg.png batch=Icons><font color=\"#AA0000\">3</font>/5");
            EXPECT_FLOAT_EQ(labels[0]->getInsertedSprites().front()->getScale(), 0.85f);
            EXPECT_STREQ(labels[2]->getString(), "<img=egg.png batch=Icons>5/5");
            EXPECT_EQ(labels[2]->getInsertedSprites().front()->getScale(), 1);
        }
        finger.lift();
        hint->removeFromParent();
    }
}

TEST_F(HintsTest, LongTextsWrapAtAQuarterOfTheScreen) {
    const struct {
        std::string text;
        Size bubble;
    } cases[] = {{"Hello", {5 + 30, 1 + 30}},
                 {std::string(200, 'x').append(" ").append(200, 'x'), {260, 2 + 30}}};
    for (const auto& [text, size] : cases) {
        HintButton* const hint = add(HintButton::createAsPhrase(covered.get(), text, true, 100));
        finger.press(kCentre);
        EXPECT_EQ(bubble()->getContentSize(), size);
        finger.lift();
        hint->removeFromParent();
    }
}

TEST_F(HintsTest, NothingIsShownWithoutData) {
    setProducts({{1, "egg"}});
    // Only product 1 exists, so each of these lacks its data or its text. The casts give the
    // braced list a single element type, without which it could not be looped over.
    for (HintButton* const hint :
         {HintButton::createAsResource(covered.get(), 0, 100),
          HintButton::createAsResource(covered.get(), 2, 100),
          HintButton::createAsArticul(covered.get(), 7, 100),
          static_cast<HintButton*>(HintButton::createAsRecipe(covered.get(), 9, 100)),
          static_cast<HintButton*>(HintButton::createAsPhrase(covered.get(), "", true, 100)),
          HintButton::createAsBankBonus(covered.get(), 0, 100)}) {
        add(hint);
        finger.press(kCentre);
        EXPECT_FALSE(bubble());
        finger.lift();
        hint->removeFromParent();
    }
}

TEST_F(HintsTest, OffersHaveUpToThreeGifts) {
    Record offers;
    for (int count = 1; count <= 4; ++count) {
        const Record coins{{"choice", "changeMoney"}, {"money", count}, {"moneyType", 1}};
        // Offer n holds n gifts of n coins each. Offer 2 thus shows its title and two labels
        // reading x2, while the single coin of offer 1 gets no count.
        const List items(static_cast<std::size_t>(count), Record{{"bonus", coins}});
        offers[std::to_string(count)] = Record{{"id", count}, {"bonusItems", items}};
    }
    BankPlatform::instance()->setBonuses(offers);
    const ErrorLog errors;
    for (int count = 1; count <= 3; ++count) {
        HintButton* const hint = add(HintButton::createAsBankBonus(covered.get(), count, 100));
        finger.press(kCentre);
        // The title, and the counts above one.
        EXPECT_EQ(texts().size(), count == 1 ? 1 : 1 + count);
        EXPECT_STREQ(texts().back()->getString(), count == 1 ? "bank_bonus_title" : count == 2 ? "x2" : "x3");
        finger.lift();
        hint->removeFromParent();
    }
    EXPECT_THAT(errors.messages(), Not(Contains("Incorrect bank rewards count")));
    // Offer 4 has one gift too many and offer 99 does not exist; both end in the same message.
    for (const int count : {4, 99}) {
        add(HintButton::createAsBankBonus(covered.get(), count, 100))->pushButton();
        EXPECT_EQ(errors.entries().back().message, "Incorrect bank rewards count");
        EXPECT_EQ(errors.entries().back().location, "Classes/HintButton/HintButton:470 pushButton");
    }
}
