/*
 * Checks the helpers of Utils: language, durations, dates, prices, random choices, stopping of
 * scheduled work, line sprites, sound panning and the fitting of labels. They are mostly plain
 * functions of their arguments, and what they take from outside is replaced by a fake Java side, a
 * hand-ticked CallerManager, a small screen and a test font. The pseudo-random helpers share
 * pseudoRandomBase, which changes with each draw, so those tests set it before they compare
 * numbers.
 */
#include "Classes/Utils/Utils.h"

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "engine/action/Composition.h"
#include "engine/director/Director.h"
#include "engine/sprite/Sprite.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Utils, TakesTheLanguageOfTheDevice) {
    const FakeJava java = FakeJava::speaking("DE");
    EXPECT_EQ(Utils::getLanguage(), "de");
}

TEST(Utils, TakesEnglishForALanguageThatTheGameDoesNotSpeak) {
    const FakeJava java = FakeJava::speaking("fi");
    EXPECT_EQ(Utils::getLanguage(), "en");
}

TEST(Utils, WritesDurationsWithTwoUnitsAtMost) {
    auto* phrases = new NQ::NQAmfCpp;
    for (const std::string id : {"day", "hour", "min", "sec", "day_very_short", "hour_short"}) {
        (*phrases)[id]["phrase"] = "<" + id + ">";
    }
    NQStringsFromAmf::instance()->init(phrases);
    const auto text = [](int seconds) { return Utils::getTimeStr(seconds, false); };
    EXPECT_EQ(text(0), "0 <sec>");
    EXPECT_EQ(text(59), "59 <sec>");
    EXPECT_EQ(text(60), "1 <min>");
    EXPECT_EQ(text(61), "1 <min> 1 <sec>");
    EXPECT_EQ(text(3600), "1 <hour>");
    // The second unit can only be the one right below the first: the minutes are 0, so the 59
    // seconds are left out.
    EXPECT_EQ(text(2 * 3600 + 59), "2 <hour>");
    // 86399 seconds are 23 hours and 3599 seconds, that is 59 minutes; the last 59 seconds are
    // cut, not rounded up to a day.
    EXPECT_EQ(text(86399), "23 <hour> 59 <min>");
    EXPECT_EQ(text(86400), "1 <day>");
    EXPECT_EQ(text(86400 + 3600 + 60 + 1), "1 <day> 1 <hour>");
    EXPECT_EQ(Utils::getTimeStr(86400 + 7200, true), "1 <day_very_short> 2 <hour_short>");
}

TEST(Utils, WritesDurationsAsAClock) {
    EXPECT_EQ(Utils::getTimeStrCompact(0, false), "00:00");
    EXPECT_EQ(Utils::getTimeStrCompact(65, false), "01:05");
    // The flag forces the hours to show when they are 0. Hours above 0 appear without it, and then
    // without a leading zero.
    EXPECT_EQ(Utils::getTimeStrCompact(65, true), "00:01:05");
    EXPECT_EQ(Utils::getTimeStrCompact(3725, true), "1:02:05");
    EXPECT_EQ(Utils::getTimeStrCompact(36000, false), "10:00:00");
}

TEST(Utils, WritesDatesWithSixDigits) {
    EXPECT_EQ(Utils::getDate(1709596800), "050324");
    // The parts are day, month and years since 2000, and time zero lies thirty years before that.
    EXPECT_EQ(Utils::getDate(0), "0101-30");
}

TEST(Utils, DrawsTheSameNumbersFromTheSameSeed) {
    Utils::pseudoRandomBase = 0;
    // The expected numbers fit a base of (base * 16807 + 16807) % 127773, which is then scaled to
    // the range asked for.
    EXPECT_EQ(Utils::getPseudoRandom(0, 127773), 16807);
    EXPECT_EQ(Utils::pseudoRandomBase, 16807);
    EXPECT_EQ(Utils::getPseudoRandom(10, 20), 19); // 10 + 10 * 113726 / 127773
    // The base is now 53382, and -20 + 10 * 53382 / 127773 is -15.8. Results are rounded to the
    // nearest number, not cut, as with the 18.9 above.
    EXPECT_EQ(Utils::getPseudoRandom(-20, -10), -16);
    Utils::pseudoRandomBase = 200000; // its product overflows 32 bits
    Utils::getPseudoRandom(0, 1);
    // 200000 * 16807 + 16807 wraps to -933550489, and the remainder keeps the sign.
    EXPECT_EQ(Utils::pseudoRandomBase, -40951);
}

TEST(Utils, ChoosesByWeight) {
    // The points are 2, 5, 3, 5, 3, 3, 4 of 5.
    Utils::pseudoRandomBase = 0;
    // Points run from 1 to the sum of the weights: 1 to 3 give index 0, 4 and 5 give index 2, and
    // index 1 with its weight of 0 has no point.
    for (const int expected : {0, 2, 0, 2, 0, 0, 2}) {
        EXPECT_EQ(Utils::getRandomIndexInArrayOfWeight({3, 0, 2}, true), expected);
    }
    Utils::pseudoRandomBase = 0;
    // An empty list yields 0 but still uses up a draw, which shifts the numbers that follow.
    EXPECT_EQ(Utils::getRandomIndexInArrayOfWeight({}, true), 0);
    EXPECT_EQ(Utils::pseudoRandomBase, 16807);

    std::srand(1);
    std::vector<int> counts(4);
    for (int i = 0; i < 4000; ++i) {
        ++counts[static_cast<std::size_t>(Utils::getRandomIndexInArrayOfWeight({0, 3, 0, 1}, false))];
    }
    EXPECT_EQ(counts[0] + counts[2], 0);
    // Three of four points belong to index 1. The spread of 4000 draws is about 27, so 150 leaves
    // ample room.
    EXPECT_NEAR(counts[1], 3000, 150);
}

TEST(Utils, KeepsTheDigitsOfAPrice) {
    EXPECT_EQ(Utils::formatPrice("1 234,56 €"), "1234,56");
    // The first separator is taken for the decimal one, and two digits are kept after it.
    EXPECT_EQ(Utils::formatPrice("1.234.56"), "1.23");
    EXPECT_EQ(Utils::formatPrice("12.3456"), "12.34");
    EXPECT_EQ(Utils::formatPrice(",5"), ",5");
    EXPECT_EQ(Utils::formatPrice("free"), "");
    EXPECT_EQ(Utils::removeNbsp("1\u00A0234\u00A0₽"), "1 234 ₽");
}

TEST(Utils, StopsWhatAnObjectHasScheduled) {
    class Owner : public engine::Node, public CallerProtocol {
    public:
        void call() { ++calls; }
        int calls = 0;
    };
    const auto owner = engine::makeRef<Owner>();
    const auto queueCall = [&] {
        CallerManager::instance()->addFunc(BoundCallCreator::create(owner.get(), &Owner::call), 0);
    };

    queueCall();
    owner->runAction(engine::Delay::create(1));
    // The first argument stops actions and the second drops queued calls, so here the call still
    // runs.
    Utils::stopAllForTraget(owner.get(), nullptr);
    EXPECT_EQ(owner->getRunningActionCount(), 0);
    CallerManager::instance()->tick(0.1f);
    EXPECT_EQ(owner->calls, 1);

    queueCall();
    owner->runAction(engine::Delay::create(1));
    // The other way round: the action goes on, and the queued call is dropped, so the counter
    // stays at 1.
    Utils::stopAllForTraget(nullptr, owner.get());
    EXPECT_EQ(owner->getRunningActionCount(), 1);
    CallerManager::instance()->tick(0.1f);
    EXPECT_EQ(owner->calls, 1);
}

TEST(Utils, DrawsLinesWithAPixel) {
    GlScreen screen(40, 40);
    const auto white = engine::makeRef<engine::Texture>();
    ASSERT_TRUE(white->init(engine::Image{1, 1, false, {255, 255, 255, 255}}));
    engine::Node* lines = engine::Node::create();
    const auto drawLine = [&](engine::Point from, engine::Point to) {
        engine::Sprite* line = engine::Sprite::createWithTexture(white.get());
        Utils::batchedLineFromTo(line, from, to);
        lines->addChild(line);
    };
    drawLine({10, 10}, {10, 30});
    drawLine({20, 10}, {30, 10});
    screen.draw(lines);
    const auto isPainted = [&](int x, int y) { return screen.pixel(x, y).r == 255; };
    // The line lies on the right-hand side of its direction: the one going up fills column 10, and
    // the one going right fills row 9, just below. The end point is not painted, so 20 units cover
    // rows 10 to 29.
    EXPECT_TRUE(isPainted(10, 10) && isPainted(10, 29));
    EXPECT_FALSE(isPainted(10, 9) || isPainted(10, 30) || isPainted(11, 20) || isPainted(9, 20));
    EXPECT_TRUE(isPainted(20, 9) && isPainted(29, 9));
    EXPECT_FALSE(isPainted(19, 9) || isPainted(30, 9) || isPainted(25, 10) || isPainted(25, 8));
}

TEST(Utils, PansSoundsByTheirPlaceOnTheMap) {
    engine::Director::instance().setView({200, 100});
    NQSingleton<MainMap>::instance()->setPosition({20, 40});
    EXPECT_EQ(Utils::getSoundPan(nullptr), 0);

    const auto object = engine::makeRef<BaseMapObject>();
    object->setPosition({100, 40});
    EXPECT_FLOAT_EQ(Utils::getSoundPan(object.get()), 0.5f); // (120, 80) / 2 is (0.3, 0.4) of the window
    const auto cell = engine::makeRef<CellPlaceholder>();
    cell->setPosition({-100, 120});
    object->setCellPlaceholder(cell.get());
    // The place of the cell is added to that of the object and the map: (100 - 100 + 20, 40 + 120
    // + 40) is (20, 200), and half of it is (0.05, 1) of the window.
    EXPECT_FLOAT_EQ(Utils::getSoundPan(object.get()), std::hypot(0.05f, 1.0f));
}

class LabelsThatAreTooWide : public testing::Test {
protected:
    // One unit a character; Cyrillic ones take no room.
    LabelsThatAreTooWide() { writeFont("pixels.fnt"); }

    // Both members exist before the constructor body writes the font.
    const TestFolders folders;
    const GlScreen screen;
};

TEST_F(LabelsThatAreTooWide, AreCut) {
    const auto cut = [](const std::string& text, float width) -> std::string {
        HtmlLabel* const label = HtmlLabel::create(text, "pixels.fnt");
        Utils::stripLabelContent(label, width);
        return label->getString();
    };
    EXPECT_EQ(cut("Anna Maria", 10), "Anna Maria");
    // The dots count towards the width: six characters and three dots make 9.
    EXPECT_EQ(cut("Anna Maria", 9), "Anna M...");
    // Letters of no width stay, and the dots use up all 3 units, so the cut comes before the first
    // Latin letter.
    EXPECT_EQ(cut("яяabяcd", 3), "яя...");
    EXPECT_EQ(cut(std::string(40, 'a'), 39), std::string(29, 'a').append("..."));
    // One character is kept even where the dots alone are too wide.
    EXPECT_EQ(cut("Anna", 1), "A...");
}

TEST_F(LabelsThatAreTooWide, ShrinkFirstButNotPastReading) {
    const struct {
        float width;
        float parentScale;
        float scale;
        // The text is 14 units wide. 10.5 / 14 gives a scale of 0.75, but 7 / 14 would be below
        // 0.7, so the scale stops there and the text is cut to 7 / 0.7 = 10 units. The limit holds
        // for what is seen on screen: with a parent at 0.8 the label may go down to 0.7 / 0.8 =
        // 0.875, and a parent at 0.5 makes the text fit unchanged.
        const char* text;
    } cases[] = {{14, 1, 1, "Anna Maria Lou"},
                 {10.5f, 1, 0.75f, "Anna Maria Lou"},
                 {7, 1, 0.7f, "Anna Ma..."},
                 {7, 0.5f, 1, "Anna Maria Lou"},
                 {5.6f, 0.8f, 0.875f, "Anna..."}};
    for (const auto& [width, parentScale, scale, text] : cases) {
        HtmlLabel* const label = HtmlLabel::create("Anna Maria Lou", "pixels.fnt");
        Utils::fitLabelContent(label, width, parentScale);
        EXPECT_FLOAT_EQ(label->getScale(), scale);
        EXPECT_STREQ(label->getString(), text);
    }
}
