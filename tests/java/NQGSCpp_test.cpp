/*
 * Calls the C++ helper functions against the Java layer. The first test goes through many of them
 * and searches the printed output for a missing method; the second checks that answers find their
 * way back to an observer and a callback. Those answers arrive when the posted calls are run.
 */
#include "NQ/NQGSCpp/NQGSCpp.h"

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQGSCpp/NQGSProtocol.h"
#include "tests/java/JavaLayer.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

static constexpr const char* kHelper = "ru/quorvo/nqgservice/NQGSHelper";

TEST(NQGSCpp, FindsEveryMethodInTheJavaLayer) {
    const TestFolders folders;
    const JavaLayer layer;
    testing::internal::CaptureStdout();
    NQGSCpp::authorizeUser("id");
    NQGSCpp::getGoogleAccountPrimary();
    NQGSCpp::openFeedbackWindow();
    NQGSCpp::openFeedbackWindowWithStrings("a", "b", "c", "d", "e", "f");
    NQGSCpp::rateItWithStrings("a", "b", "c", "d");
    NQGSCpp::gotoRate();
    // The last number stays just below 2,147,483,647, the largest that a signed 32-bit integer
    // holds.
    NQGSCpp::addLocalPush("Ripe", 1000, 2'147'000'000);
    NQGSCpp::removeLocalPush(1000);
    NQGSCpp::setShowcaseTitle("a");
    for (const auto act : {NQGSCpp::loadData, NQGSCpp::open, NQGSCpp::close, NQGSCpp::release})
        act(BannetBanner);
    NQGSCpp::flurryEvent("a");
    NQGSCpp::flurryEventStart("a");
    NQGSCpp::addMetric(357, 1, 0, 2);
    NQGSCpp::shouldShowCCPAButton();
    NQGSCpp::setUserChangedCCPAPrefrences(true);
    // Relies on the line before, which stored true.
    EXPECT_TRUE(NQGSCpp::getCurrentCCPAUserPrefrences());
    EXPECT_EQ(NQGSCpp::getNQGSOpenUDID().size(), 32u);
    EXPECT_EQ(NQGSCpp::getModelName(), "Linux desktop");
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::Not(testing::HasSubstr("missing")));
}

TEST(NQGSCpp, HearsTheAnswersOfTheJavaLayer) {
    struct Viewer : NQGSProtocol {
        void onNqgsAdvertisingLoaded() override { heard += "loaded "; }
        void onNqgsAdvertisingFinished() override { heard += "finished "; }
        std::string heard;
    } viewer;
    const JavaLayer layer;
    EXPECT_THAT(layer.connectEntries(kHelper), testing::IsEmpty());
    Observer<NQGSProtocol>::add(&viewer);
    const CallerProtocol owner;
    NQGSCpp::showNqgsAd();
    NQGSCpp::createPromoCode(1, owner,
                             [&](const NQ::NQAmfCpp& result) { viewer.heard += result.at("error").toStr(); });
    layer.runPostedCalls();
    // Both answers land in one text, so it also checks their order and that no "loaded " came for
    // the advertisement.
    EXPECT_EQ(viewer.heard, "finished no promo codes here");
}
