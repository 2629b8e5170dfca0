#include "server/services/Portal.h"

#include "tests/server/Requests.h"
#include "tests/server/Village.h"

using server::Portal;
using Problem = Portal::Problem;

namespace {

class PortalTest : public Village {
protected:
    Value withToken(const std::string& deviceName, const std::string& token) {
        Value credentials = device(deviceName);
        credentials["kt"] = Members{{"id", portal.check(token).value_or("")}, {"access_token", token}};
        return credentials;
    }

    Portal portal{world, game};
    const std::string recoveryCode = portal.signUp("+Ann", "haystack-42").recoveryCode;
};

}

TEST_F(PortalTest, RefusesUnsoundSignUps) {
    EXPECT_EQ(portal.signUp("ANN", "another-password").problem, Problem::NameTaken);
    EXPECT_EQ(portal.signUp("a b", "haystack-42").problem, Problem::BadName);
    EXPECT_EQ(portal.signUp("eve", "short").problem, Problem::BadPassword);
    EXPECT_FALSE(portal.issueToken("ann", "another-password"));
}

TEST_F(PortalTest, EveryTokenOfAnAccountOpensItsFarmAndTheIdAloneDoesNot) {
    const Value phone = withToken("phone", portal.issueToken("ann", "haystack-42").value());
    const int uid = registerFarm(phone);
    const Value tablet = withToken("tablet", portal.issueToken("ann", "haystack-42").value());
    EXPECT_TRUE(authorize(tablet, "login", uid).isSet("host"));

    Value thief = device("eve");
    thief["kt"] = Members{{"id", phone.at("kt").at("id")}, {"access_token", phone.at("kt").at("id")}};
    EXPECT_EQ(authorize(thief, "login", uid).at("error").toStr(), "Incorrect login uid");
}

TEST_F(PortalTest, WrongPasswordsMakeEverLongerPauses) {
    for (int attempt = 0; attempt < 3; ++attempt) EXPECT_FALSE(portal.issueToken("ann", "guess"));
    EXPECT_FALSE(portal.issueToken("ann", "haystack-42"));
    ++now;
    EXPECT_FALSE(portal.issueToken("ann", "guess"));
    ++now;
    EXPECT_FALSE(portal.issueToken("ann", "haystack-42"));
    ++now;
    EXPECT_TRUE(portal.issueToken("ann", "haystack-42"));
}

TEST_F(PortalTest, ANewPasswordLeavesTheFarmToItsFirstDeviceAlone) {
    const Value phone = withToken("phone", portal.issueToken("ann", "haystack-42").value());
    const int uid = registerFarm(phone);
    const Player ann = logIn(authorize(phone, "login", uid));
    Value eves = withToken("eve", portal.issueToken("ann", "haystack-42").value());
    eves["fb"]["access_token"] = "the-access-token-of-eve";
    const Player eve = logIn(authorize(eves, "login", uid));

    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    EXPECT_TRUE(eve->isClosed);
    EXPECT_EQ(logIn(eve->pass)->messages.back().at("err").toStr(), "Wrong key");
    EXPECT_EQ(authorize(eves, "login", uid).at("error").toStr(), "Incorrect login uid");
    EXPECT_FALSE(eventIn(logIn(ann->pass)->messages.back(), "userInfo").isUndef());
    EXPECT_TRUE(authorize(device("phone"), "login", uid).isSet("key"));

    const Value tablet = withToken("tablet", portal.issueToken("ann", "scarecrow-7").value());
    EXPECT_TRUE(authorize(tablet, "login", uid).isSet("key"));
}

TEST_F(PortalTest, TheRecoveryCodeSetsOneNewPasswordAndEndsTheTokens) {
    const std::string token = portal.issueToken("ann", "haystack-42").value();
    EXPECT_EQ(portal.resetPassword("ann", "", "scarecrow-7").problem, Problem::WrongCode);
    EXPECT_TRUE(portal.check(token));

    EXPECT_EQ(portal.resetPassword("ann", recoveryCode, "scarecrow-7").problem, Problem::None);
    EXPECT_FALSE(portal.check(token));
    EXPECT_FALSE(portal.issueToken("ann", "haystack-42"));
    EXPECT_TRUE(portal.issueToken("ann", "scarecrow-7"));
    EXPECT_EQ(portal.resetPassword("ann", recoveryCode, "third-password").problem, Problem::WrongCode);
}
