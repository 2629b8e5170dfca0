/*
 * Opens the settings windows on a stage and calls their click handlers directly, then looks at
 * what follows: the window stack, the login status, the buttons or the calls recorded for the Java
 * side. Tables and logins have to be set before the page or the click that reads them. Some
 * effects come late, so the stage runs for a moment before they are checked.
 */
#include "Classes/NewSettings/NewSettings.h"

#include "Classes/Network/Authorization.h"
#include "Classes/NewSettings/NewAccounts.h"
#include "Classes/NewSettings/NewAdvanced.h"
#include "Classes/NewSettings/NewCommunity.h"
#include "Classes/NewSettings/NewCustomerCare.h"
#include "Classes/NewSettings/NewFAQ.h"
#include "Classes/NewSettings/NewSound.h"
#include "Classes/NewSettings/PromoCodes.h"
#include "Classes/NewSettings/SetSwitch.h"
#include "Classes/SoundController/SoundController.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "tests/support/SocialStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

class SettingsPages : public SocialStage {
protected:
    SettingsPages() {
        java.record("ru/quorvo/games/mobile/utils/Utils");
        java.record("ru/quorvo/nqgservice/NQGSHelper");
    }

    template <class Page>
    Page& open() {
        Page::show();
        stage.run(0.6f);
        // The page must be on top of the stack; with another window there the cast to a reference
        // throws std::bad_cast.
        return dynamic_cast<Page&>(*WindowManager::instance()->lastStackWindow());
    }
    static ScrollView2& listOf(const Window& page) {
        return dynamic_cast<ScrollView2&>(**page.getButtonsStateObservers().begin());
    }
    // The close button is the first.
    static AButton& button(const Window& page, int number) {
        return dynamic_cast<AButton&>(*page.buttonsController->getChildren().at(number));
    }
    std::vector<std::string> openedLinks() {
        // Gives a delayed opening time to happen. takeCalls hands out a call once, so a later
        // check sees only new ones.
        stage.run(0.2f);
        return takeCalls("openOurUrl");
    }
};

TEST_F(SettingsPages, OnlyTheOwnFarmCanBeRenamed) {
    user.setIsUserFarm(false);
    stage.open(NewSettings::instance());
    // Counting starts at 1 because child 0 is the close button; row 4 is the one that renames.
    for (int row = 1; row <= 6; ++row)
        EXPECT_EQ(button(*NewSettings::instance(), row).getIsEnabled(), row != 4);
}

TEST_F(SettingsPages, WhileOtherMusicPlaysTheSwitchesChangeNothing) {
    SoundController& sound = *SoundController::instance();
    sound.setMusicEnabled(true);
    sound.setMusicPlaybackState(MusicPlaybackByOtherApp);
    NewSound& page = open<NewSound>();
    page.onMusicToggle(nullptr);
    // The switch shows off although the stored setting stays on.
    EXPECT_FALSE(dynamic_cast<SetSwitch&>(button(page, 1)).getState());
    EXPECT_TRUE(sound.isMusicEnabled());
}

TEST_F(SettingsPages, PlayingWithFriendsAsksForANetworkOrInvitesInFacebook) {
    NewAdvanced& page = open<NewAdvanced>();
    const WindowManager& windows = *WindowManager::instance();
    // With network 2 alone nothing opens, with 1 the invitation does, and with none the choice of
    // a network. The silent case goes first because it expects this page on top.
    logins = {2};
    page.onPlay(nullptr);
    EXPECT_EQ(windows.lastStackWindow(), &page);
    logins = {1};
    page.onPlay(nullptr);
    EXPECT_TRUE(windows.haveWindow("SocialFriendInviteWindow"));
    logins = {};
    page.onPlay(nullptr);
    EXPECT_TRUE(windows.haveWindow("ChoiceNetworkWindow"));
}

TEST_F(SettingsPages, TheLoginStatusEndsWithTheTimeOutOrWithThePage) {
    NewAccounts& page = open<NewAccounts>();
    engine::Node* const facebook = listOf(page).getButtons()->getChildByTag(1);
    page.onSocClick(facebook);
    stage.run(5);
    EXPECT_THAT(takeCalls("login"), ElementsAre("login(1)"));
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusSocialLogin);
    // The status holds at 5 seconds and is gone at 5.4, so the time out lies between.
    stage.run(0.4f);
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusNone);

    page.onSocClick(facebook);
    stage.run(1);
    // Closing comes after 1 second, long before the time out, so it must be the closing that
    // clears the status.
    page.clcClose(nullptr);
    stage.run(0.4f);
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusNone);
}

TEST_F(SettingsPages, LinksComeFromTheGameData) {
    NewCustomerCare& care = open<NewCustomerCare>();
    // No settings table is set yet: the click logs an error and opens nothing.
    care.onWeb(nullptr);
    EXPECT_THAT(openedLinks(), IsEmpty());
    EXPECT_THAT(log.messages(), testing::Contains("settings is NULL"));

    setTable(&DataHolder::settings, Record{{"privacyPolicyUrl", "/privacy"}, {"jxCommUrl", "/tea"}});
    care.onPrivacy(nullptr);
    EXPECT_THAT(openedLinks(), ElementsAre("openOurUrl(/privacy)"));
    NewCommunity& community = open<NewCommunity>();
    // Three buttons are clicked, but just one finds its address in the table.
    for (const int place : {0, 1, 2}) community.onSocClick(community.buttonsController->getChildByTag(place));
    EXPECT_THAT(openedLinks(), ElementsAre("openOurUrl(/tea)"));
}

TEST_F(SettingsPages, QuestionsStandInTheirOrderAndEachOrderOnce) {
    const auto entry = [](int order, const char* text) {
        return Record{{"order", order}, {"title", ""}, {"text", text}};
    };
    // Orders compare as numbers, 9 before 10; as text 10 would come first. Entry c repeats order
    // 10 and is dropped, which leaves b and a.
    setTable(&DataHolder::faq, Record{{"1", entry(10, "a")}, {"2", entry(9, "b")}, {"3", entry(10, "c")}});
    std::string texts;
    for (const auto& item : *listOf(open<NewFAQ>()).getItems())
        texts += dynamic_cast<HtmlLabel&>(*item).getString();
    EXPECT_EQ(texts, "ba");
}

TEST_F(SettingsPages, OnlyAnUnusedPromoCodeLeadsToItsOffer) {
    setTable(&DataHolder::promoCodes, Record{{"1", Record{{"promoLevel", 4}, {"url", "/first"}}},
                                             {"2", Record{{"promoLevel", 4}, {"url", "/second"}}}});
    NQGSCpp::loadServerDataDidFinished(
        R"({"Promos": [{"id": 1, "promo_level": 3, "status": 2}, {"id": 2, "promo_level": 4}]})");
    PromoCodes& window = open<PromoCodes>();
    ButtonsController& buttons = *listOf(window).getButtons();
    // Buttons carry the promo level as their tag. Level 3 came with status 2 and has none; level 4
    // came without a status and has one, which takes the url of the first of its two rows.
    EXPECT_FALSE(buttons.getChildByTag(3));
    window.onPlayClick(buttons.getChildByTag(4));
    EXPECT_THAT(openedLinks(), ElementsAre("openOurUrl(/first)"));
}
