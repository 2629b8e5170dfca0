/*
 * Checks four paths through NQGSCpp: JSON text into NQAmfCpp values, promo codes from a server
 * reply into the settings, a created code to whoever asked for it, and events with their
 * parameters to Java. The promo tests depend on state kept between static calls, so the order of
 * the calls is part of what they check.
 */
#include "NQ/NQGSCpp/NQGSCpp.h"

#include "Classes/UserController/UserController.h"
#include "NQ/NQSettings.h"
#include "tests/support/FakeJava.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;
using testing::ElementsAre;

TEST(NQGSCpp, TurnsJsonIntoValuesOfTheSameKinds) {
    const NQAmfCpp value =
        NQGSCpp::createAmfFromJson(R"({"list": [null, true, 5000000000, 1.5, "é"], "none": {}})");
    const NQAmfCpp& list = value.at("list");
    // Stops the test here if the size is wrong, since the lines below index the list.
    ASSERT_EQ(list.size(), 5);
    EXPECT_TRUE(list[0].isUndef());
    EXPECT_EQ(list[1].type(), NQAmfCpp::TrueType);
    // 5000000000 does not fit into 32 bits, so a parser that used int would lose it.
    EXPECT_EQ(list[2].longValue(), 5'000'000'000);
    EXPECT_EQ(list[3].doubleValue(), 1.5);
    EXPECT_EQ(list[4].toStr(), "é");
    EXPECT_TRUE(value.at("none").isArray());
    // Text that breaks off gives an undefined value, not the part read so far.
    EXPECT_TRUE(NQGSCpp::createAmfFromJson(R"({"cut": )").isUndef());
}

TEST(NQGSCpp, SurvivesJsonWithoutABottom) {
    // Code that called itself once per level could run out of stack at 100,000 levels, both while
    // parsing and while destroying the value.
    EXPECT_TRUE(NQGSCpp::createAmfFromJson(std::string(100'000, '[') + std::string(100'000, ']')).isArray());
}

TEST(NQGSCpp, PromoCodesAreReplacedOnlyByOthers) {
    const TestFolders folders;
    NQGSCpp::loadServerDataDidFinished(R"({"Promos": [{"id": 5}]})");
    NQGSCpp::loadServerDataDidFinished(R"({"Promos": [{"id": 7, "code": "HAY"}, {"id": "x"}]})");
    // An empty list, a wrong kind, a missing list and unreadable text must leave the stored codes
    // alone.
    for (const char* const nothing : {R"({"Promos": []})", R"({"Promos": 3})", "{}", "no JSON"}) {
        NQGSCpp::loadServerDataDidFinished(nothing);
    }
    const NQAmfCpp stored = NQ::NQSettings().objectForKey("PROMO_STORAGE");
    EXPECT_EQ(stored.assocSize(), 2);
    // The numeric id 7 has become the text key "7".
    EXPECT_EQ(stored.at("7").at("code").toStr(), "HAY");
}

TEST(NQGSCpp, PromoCodesGoToTheLastWhoAskedWhileHeLives) {
    std::string heard;
    const CallerProtocol first;
    auto second = std::make_unique<CallerProtocol>();
    NQGSCpp::createPromoCode(
        1, first, [&](const NQAmfCpp& answer) { heard += answer.isSet("error") ? "error " : "code "; });
    NQGSCpp::createPromoCode(1, *second, [&](const NQAmfCpp& code) { heard += code.toStr(); });
    NQGSCpp::promoCodeDidArrive("a");
    NQGSCpp::promoCodeDidArrive("b");
    // The callback is tied to the life of the caller object: "c" arrives after its end and is
    // dropped. Until then one request can be answered repeatedly, as "a" and "b" show.
    second.reset();
    NQGSCpp::promoCodeDidArrive("c");
    EXPECT_EQ(heard, "error ab");
}

TEST(NQGSCpp, EventsCarryTheLevel) {
    const TestFolders folders;
    FakeJava java({});
    java.record("ru/quorvo/nqgservice/NQGSHelper");
    const std::string level = std::to_string(UserController::instance()->getLevel());
    NQGSCpp::flurryEvent("Buy", {{"Step", "3"}, {"Item", ""}});
    NQGSCpp::flurryEventStart("Lesson");
    // Names and values travel as two strings with "---" after each item. Item comes before Step
    // although it was given second, and its empty value leaves just the separator, so names and
    // values still match by position.
    EXPECT_THAT(java.takeCalls(),
                ElementsAre("flurryEventWithParams(Buy, Item---Step---UserLevel---, ---3---" + level + "---)",
                            "flurryEventStartWithParams(Lesson, UserLevel---, " + level + "---)"));
}
