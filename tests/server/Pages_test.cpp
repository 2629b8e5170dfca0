/*
 * Checks the language of the web pages: first the choice from the browser's Accept-Language
 * header, then, on a running server, that no English is left on pages asked for in Russian.
 */
#include "server/services/PagePhrases.h"
#include "tests/server/RunningServer.h"

#include <gmock/gmock.h>
#include <httplib.h>

#include <regex>

TEST(Pages, SpeakTheLanguageThatTheBrowserLikesBest) {
    // The highest q wins, and a missing q counts as 1; q=0 rules a language out. A region is
    // dropped, so es-419 gives es. Where nothing fits the answer is en, and `italiano` isn't taken
    // for Italian.
    const std::pair<const char*, const char*> cases[] = {
        {"", "en"},
        {"de", "de"},
        {"fr-CH, fr;q=0.9, en;q=0.8, de;q=0.7, *;q=0.5", "fr"},
        {"en;q=0.3,it;q=0.8", "it"},
        {"ja, es-419;q=0.2, *;q=0.1", "es"},
        {"ja, *;q=0.5", "en"},
        {"de;q=0, RU-ru ; Q=0.001", "ru"},
        {"de;q=0", "en"},
        {",;q=,-;q=x, italiano", "en"},
    };
    for (const auto& [accepted, language] : cases)
        EXPECT_EQ(server::preferredLanguage(accepted), language) << accepted;
}

// On a Russian page an English sentence shows by its letters, and so does the id of a phrase that is missing.
TEST(Pages, HaveAllTheirTextsTranslated) {
    const TemporaryFolder home;
    const RunningServer running(home.path);
    httplib::Client browser(running.address);
    browser.set_default_headers({{"Accept-Language", "ru"}});
    // An empty form is sent as a GET, another one as a POST. The order counts for the sign-ups:
    // the first with a long enough password creates ann, so the same form once more shows the
    // answer for a taken name.
    const std::pair<const char*, const char*> requests[] = {
        {"/pages/home", ""},
        {"/pages/privacy", ""},
        {"/pages/community", ""},
        {"/pages/redeem", ""},
        {"/pages/redeem", "code=1"},
        {"/pages/rate", ""},
        {"/pages/update", ""},
        {"/pages/feedback", ""},
        {"/pages/feedback", "email=a"},
        {"/pages/feedback", "stars=5"},
        {"/us/signup/", ""},
        {"/us/signup/", "username=a"},
        {"/us/signup/", "username=ann&password=short"},
        {"/us/signup/", "username=ann&password=haystack-42"},
        {"/us/signup/", "username=ann&password=haystack-42"},
        {"/password_reset/", ""},
        {"/password_reset/", "username=ann&password=haystack-42"},
    };
    // What stands in a style or code element goes with its tags. These alternatives have to come
    // before the general tag, which would take the tags alone and leave the CSS in the text.
    const std::regex noText("<style>[^<]*</style>|<code>[^<]*</code>|<[^>]*>|Tillbrook");
    for (const auto& [path, form] : requests) {
        const httplib::Result page =
            *form ? browser.Post(path, form, "application/x-www-form-urlencoded") : browser.Get(path);
        ASSERT_TRUE(page && page->status == 200) << path << ' ' << form;
        EXPECT_THAT(page->body, testing::HasSubstr("<html lang=\"ru\">"));
        EXPECT_THAT(std::regex_replace(page->body, noText, ""),
                    testing::Not(testing::ContainsRegex("[A-Za-z]")))
            << path << ' ' << form;
    }
}
