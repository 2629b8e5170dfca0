/*
 * Looks up six phrases, two by the caller's ids and four by fixed ones, and hands them to the game
 * services' form.
 */
#include "Classes/Settings/FeedbackForm.h"

#include "NQ/Localization/Phrase.h"
#include "NQ/NQGSCpp/NQGSCpp.h"

void openFeedbackForm(const char* nameId, const char* titleId) {
    NQGSCpp::openFeedbackWindowWithStrings(phrase(nameId), phrase(titleId), phrase("feedback_email"),
                                           phrase("feedback_body"), phrase("feedback_send"),
                                           phrase("feedback_cancel"));
}
