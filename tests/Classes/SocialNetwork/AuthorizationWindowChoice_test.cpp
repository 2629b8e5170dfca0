#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"

#include "Classes/SocialNetwork/AuthorizationFarmItem.h"
#include "Classes/SocialNetwork/DeleteConfirmDialog.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQSettings.h"
#include "tests/support/GameTables.h"
#include "tests/support/TestFont.h"
#include "tests/support/WayIn.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;
using NQ::NQSettings;
using testing::ElementsAre;

namespace {

Record bound(int uid) { return {{"uid", uid}, {"gp_id", "account"}}; }
Record unbound(int uid) { return {{"uid", uid}, {"mob_id", "phone"}}; }

template <class T>
std::vector<T*> childrenOf(const engine::Node* parent) {
    std::vector<T*> found;
    for (const auto& child : parent->getChildren()) {
        if (auto* const fitting = dynamic_cast<T*>(&*child)) found.push_back(fitting);
    }
    return found;
}

class FarmChoiceTest : public WayIn {
protected:
    FarmChoiceTest() {
        writeFont("font_caption.fnt");
        setTable(&DataHolder::socNet, Record{{"gc", Record{{"slotsMax", 3}}}});
    }

    static AuthorizationWindowChoice* choice() { return AuthorizationWindowChoice::instance(); }
    void open(const List& farms, _AuthorizationType type) {
        resetServer();
        choice()->initWithUsers(farms, type);
        WindowManager::instance()->addWindow(choice());
    }
    static void save(const Record& farm) {
        NQSettings::instance()->setObject(farm, Authorization::kSavedFarmKey);
    }

    static std::vector<AuthorizationFarmItem*> cards() { return childrenOf<AuthorizationFarmItem>(choice()); }
    static AButton* button(const Window* window, int number) {
        return childrenOf<AButton>(window->buttonsController.get()).at(number);
    }
    static void press(AButton* pressed) { pressed->getSelector().call(pressed->getTarget(), pressed); }

    // Action and farm of the one request that was sent.
    std::string request() {
        finishTransfers();
        EXPECT_EQ(requestsTo(kAuthPath).size(), 1u);
        const NQAmfCpp sent = requestsTo(kAuthPath).at(0);
        return sent.isSet("uid") ? sent.at("action").toStr() + " " + sent.at("uid").toStr() : "plain";
    }
};

}

TEST_F(FarmChoiceTest, ACardAsksForItsFarmAsTheSlotsAllow) {
    const std::pair<List, const char*> cases[] = {
        {{bound(1), bound(2)}, "select_user 1"},
        {{bound(2), unbound(3)}, "login 2"},
        {{unbound(3), bound(1)}, "select_user 3"},
        {{unbound(3), bound(4), bound(5), bound(6)}, "plain"},
    };
    for (const auto& [farms, expected] : cases) {
        open(farms, AuthorizationTypeBoundFarms);
        cards().front()->onPlay(nullptr);
        EXPECT_EQ(request(), expected);
        EXPECT_FALSE(AuthorizationWindowChoice::existing());
    }
    EXPECT_EQ(Authorization::getSavedFarm().at("uid").intValue(), 4);
}

TEST_F(FarmChoiceTest, AFarmWithoutANameIsCalledANewOne) {
    for (const std::string name : {"", "<br>"}) {
        open({Record{{"uid", 1}, {"name", name}}}, AuthorizationTypeBoundFarms);
        const HtmlLabel* const title = childrenOf<HtmlLabel>(cards().front()).at(1);
        EXPECT_EQ(title->getString(), name.empty() ? "unnamed_farm" : plainText(name));
    }
}

TEST_F(FarmChoiceTest, TheArrowsGoRoundAndFullSlotsAllowNoNewFarm) {
    open({bound(1), bound(2), bound(3)}, AuthorizationTypeBoundFarms);
    press(button(choice(), 0));
    std::vector<int> uids;
    for (const AuthorizationFarmItem* card : cards())
        uids.insert(uids.end(),
                    {card->getFarm().at("uid").intValue(), card->getOtherFarm().at("uid").intValue()});
    EXPECT_THAT(uids, ElementsAre(3, 1, 1, 3));
    EXPECT_FALSE(button(choice(), 2)->getIsEnabled());
}

TEST_F(FarmChoiceTest, AFarmIsReplacedOnlyWithTheWord) {
    save(unbound(1));
    open({unbound(2)}, AuthorizationTypeDeviceFarms);
    cards().front()->onPlay(nullptr);
    Window* const dialog = WindowManager::instance()->lastStackWindow();
    TextFieldBMFont* const field = childrenOf<TextFieldBMFont>(dialog).at(0);
    const auto accepts = [&](const std::string& text) {
        field->setString("", false);
        field->insertText(text.c_str(), static_cast<int>(text.size()));
        return button(dialog, 1)->getIsEnabled();
    };
    EXPECT_FALSE(button(dialog, 1)->getIsEnabled());
    EXPECT_FALSE(accepts("gxemfj "));
    EXPECT_FALSE(accepts("gxemfjxyzя"));
    EXPECT_STREQ(field->getString(), "gxemfjxyz");
    EXPECT_TRUE(accepts("Gxe\nmfj"));

    press(button(dialog, 1));
    EXPECT_EQ(request(), "select_user 2");
    EXPECT_FALSE(AuthorizationWindowChoice::existing());
}

TEST_F(FarmChoiceTest, PlayingWithoutANetworkLeavesThoseOfTheOtherFarm) {
    NQSettings::instance()->setBool(true, "KestroLoggedIn");
    save({{"uid", 1}, {"mob_id", "phone"}, {"zr_id", "4"}});
    open({Record{{"uid", 2}, {"fb_id", "0"}, {"tw_id", "5"}, {"kt_id", "6"}}}, AuthorizationTypeDeviceFarms);
    java.record("com/kestronet/kssocial/KSSocialCpp");
    press(button(choice(), 0));

    std::vector<std::string> calls = java.takeCalls();
    std::erase_if(calls, [](const std::string& call) { return !call.starts_with("logout"); });
    EXPECT_THAT(calls, ElementsAre("logout(2)"));
    EXPECT_FALSE(KestroAuthViewController::isLoggedIn());
    EXPECT_EQ(request(), "plain");
}

TEST_F(FarmChoiceTest, WithoutASavedFarmThePortalIsLeftTooAndBackWaitsForALink) {
    NQSettings::instance()->setBool(true, "KestroLoggedIn");
    open({unbound(2)}, AuthorizationTypeDeviceFarms);
    EXPECT_EQ(cards().size(), 1u);
    EXPECT_TRUE(choice()->onBackKey());
    ASSERT_EQ(windows(), "LoadingScreen AuthorizationWindowChoice");

    press(button(choice(), 0));
    EXPECT_FALSE(KestroAuthViewController::isLoggedIn());
    EXPECT_EQ(request(), "plain");
}
