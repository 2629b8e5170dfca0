/*
 * Opens the rating question and answers it by calling the button handlers directly. Recorded Java
 * calls show where an answer leads, and a second Rate::show() tells whether the player would be
 * asked again.
 */
#include "Classes/Settings/Rate.h"

#include "Classes/Settings/RateFeedback.h"
#include "tests/support/SocialStage.h"

using testing::ElementsAre;

class Rating : public SocialStage {
protected:
    Rating() {
        java.record("ru/quorvo/nqgservice/NQGSHelper");
        Rate::show();
        stage.run(0.6f);
    }

    bool asksAgain() {
        // A window that is closing needs this time to go away, or haveWindow would find the old
        // question instead of a new one.
        stage.run(0.6f);
        Rate::show();
        return WindowManager::instance()->haveWindow("Rate");
    }
};

TEST_F(Rating, FiveStarsLeadToTheStoreAndEndTheAsking) {
    Rate::existing()->onHighStars(nullptr);
    EXPECT_THAT(takeCalls("gotoRate"), ElementsAre("gotoRate()"));
    EXPECT_FALSE(asksAgain());
}

TEST_F(Rating, WritingToTheSupportIsNoRating) {
    Rate::existing()->onLowStars(nullptr);
    RateFeedback::existing()->onFeedback(nullptr);
    EXPECT_THAT(takeCalls("openFeedback"),
                ElementsAre("openFeedbackWindowWithStrings(rate_feedback_feedback, rate_feedback_title, "
                            "feedback_email, feedback_body, feedback_send, feedback_cancel)"));
    EXPECT_TRUE(asksAgain());
}

TEST_F(Rating, AnOpenQuestionIsNotBuiltASecondTime) {
    Rate::show();
    EXPECT_EQ(Rate::existing()->buttonsController->getChildren().count(), 3);
}
