/*
 * Checks which farms a set of credentials opens, a set being a device with or without accounts of
 * networks. A request without an action says whether to register or to log in and lists the farms;
 * "register", "login" and "select_user" then act on such an answer. The credentials are made anew
 * for each request, so what ties a device or an account to a farm is what the server has stored.
 * The helpers that send the requests come from Village.
 */
#include "server/farms/Neighbours.h"
#include "tests/server/Village.h"

using server::Currency;
using testing::ElementsAre;

// Changes its own copy of the credentials. The secret depends on the owner alone, so two devices
// given "ann" share one account. The key differs by network: "access_token" for fb, "oauth_token"
// for tw and "id" for gp.
static Value with(Value credentials, const char* network, const std::string& owner,
                  const char* key = "access_token") {
    credentials[network][key] = "secret-of-the-account-" + owner;
    return credentials;
}

using Authorizing = Village;

TEST_F(Authorizing, AFirstStartRegistersAndTheNextFindsTheFarm) {
    // Asking creates nothing. The farm comes only with the "register" of the next request.
    EXPECT_EQ(authorize(device("ann")).at("action").toStr(), "register");
    const Value card = authorize(device("ann"), "register").at("user_created");
    EXPECT_EQ(card.at("reg_time").intValue(), now);

    // The reply to a chosen farm is the pass with which logIn opens the game.
    const Value pass = authorize(device("ann"), "select_user", card.at("uid"));
    EXPECT_EQ(pass.at("stime").intValue(), now);
    EXPECT_THAT(pass.at("content_url").toStr(), testing::EndsWith("/"));
    EXPECT_EQ(eventIn(logIn(pass)->messages.at(0), "userInfo").at("uid").intValue(),
              card.at("uid").intValue());

    const Value again = authorize(device("ann"));
    EXPECT_EQ(again.at("action").toStr(), "login");
    EXPECT_THAT(uidsIn(again), ElementsAre(card.at("uid").intValue()));
    // The same device gets a new key with each login.
    EXPECT_NE(authorize(device("ann"), "login", card.at("uid")).at("key").toStr(), pass.at("key").toStr());
}

TEST_F(Authorizing, NothingThatOthersCanKnowOpensAFarm) {
    server::settleNeighbours(world);
    const int ann = registerFarm(with(device("ann"), "fb", "ann"));
    const Value card = authorize(device("ann")).at("users")[0];
    registerFarm(device("eve"));

    // The ids that the server itself shows on a card are tried as if they were secrets, both for
    // the network and for the device.
    for (const std::string& known :
         {card.at("fb_id").toStr(), card.at("mob_id").toStr(), std::string("neighbour-2"),
          std::string("none:neighbour-2"), std::string()}) {
        Value credentials = device("eve");
        credentials["fb"]["access_token"] = known;
        credentials["mob"]["device_android_id"] = known;
        for (const char* action : {"login", "select_user"}) {
            // The error is the same for Ann's farm as for the other two numbers, so it does not
            // tell them apart.
            for (const int uid : {ann, 2, 99999})
                EXPECT_EQ(authorize(credentials, action, uid).at("error").toStr(), "Incorrect login uid")
                    << known;
        }
    }
}

TEST_F(Authorizing, ASecretThatCanBeGuessedIsNoAccount) {
    // A device id of "0" does not count as one, and nothing else is given, so there is nobody to
    // register.
    EXPECT_TRUE(authorize(Members{{"mob", Members{{"nqgsId", "0"}}}}, "register").isSet("error"));

    Value ann = device("ann"), eve = device("eve");
    // Both give the same id and the same token. If either counted as an account, Eve would be
    // offered Ann's farm below instead of "register".
    for (Value* credentials : {&ann, &eve}) {
        (*credentials)["gp"]["id"] = "ann.appleby@example.org";
        (*credentials)["fb"]["access_token"] = "token";
    }
    registerFarm(ann);
    EXPECT_EQ(authorize(eve).at("action").toStr(), "register");
}

TEST_F(Authorizing, ANetworksAccountBringsItsFarmToASecondDeviceAndPaysItsBonusOnce) {
    const int uid = registerFarm(device("phone"));
    const int before = farmOf(uid).money(Currency::Brilliants);
    // The farm was registered by the phone alone. This login ties the account to it and pays the
    // bonus.
    authorize(with(device("phone"), "fb", "ann"), "login", uid);
    EXPECT_EQ(farmOf(uid).record.at("socialLinkBonuses").at("fb").intValue(), 1);

    EXPECT_THAT(uidsIn(authorize(with(device("tablet"), "fb", "ann"))), ElementsAre(uid));
    EXPECT_TRUE(authorize(with(device("tablet"), "fb", "ann"), "login", uid).isSet("key"));
    // Another account of the same network pays nothing more: after three logins the farm has 5
    // more than before, not 10 or 15.
    authorize(with(device("tablet"), "fb", "another"), "login", uid);
    EXPECT_EQ(farmOf(uid).money(Currency::Brilliants), before + 5);
    // After its logins the tablet finds the farm without any account.
    EXPECT_THAT(uidsIn(authorize(device("tablet"))), ElementsAre(uid));
}

TEST_F(Authorizing, TwoFarmsAreAConflictUntilOneIsChosen) {
    const int networks = registerFarm(with(device("phone"), "tw", "ann", "oauth_token"));
    const int tablets = registerFarm(device("tablet"));
    // The account leads to one farm and the tablet to the other. Both are listed, that of the
    // account first.
    const Value both = with(device("tablet"), "tw", "ann", "oauth_token");
    EXPECT_THAT(uidsIn(authorize(both)), ElementsAre(networks, tablets));

    // A plain login is refused even for the tablet's own farm. The reply names the other farm and
    // carries no key.
    const Value conflict = authorize(both, "login", tablets);
    EXPECT_EQ(conflict.at("error").toStr(), "ERROR_USER_LOGIN_CONFLICT");
    EXPECT_EQ(conflict.at("user_conflict_id").intValue(), networks);
    EXPECT_EQ(conflict.at("action").toStr(), "login");
    EXPECT_FALSE(conflict.isSet("key"));

    // Choosing settles it for the account and the tablet together, and the phone keeps its farm.
    EXPECT_TRUE(authorize(both, "select_user", networks).isSet("key"));
    EXPECT_THAT(uidsIn(authorize(both)), ElementsAre(networks));
    EXPECT_THAT(uidsIn(authorize(device("phone"))), ElementsAre(networks));
}

TEST_F(Authorizing, ANewFarmTakesNoOtherAway) {
    // The first farm is registered without the account, the other two with it. All three stay on
    // the list in this order, and the account is not tied to the first one afterwards.
    const Value credentials = with(device("phone"), "gp", "ann", "id");
    const int first = registerFarm(device("phone"));
    const int second = registerFarm(credentials);
    const int third = registerFarm(credentials);
    const Value reply = authorize(credentials);
    EXPECT_THAT(uidsIn(reply), ElementsAre(first, second, third));
    EXPECT_FALSE(reply.at("users")[0].isSet("gp_id"));
    EXPECT_TRUE(reply.at("users")[1].isSet("gp_id"));
}

TEST_F(Authorizing, WhoHasEightFarmsHasToChooseOne) {
    const auto credentialsOf = [](const std::string& deviceName) {
        return with(device(deviceName), "gp", "ann", "id");
    };
    for (int i = 0; i < 8; ++i) registerFarm(device("ann"));
    // A ninth "register" answers with the eight farms to choose from.
    EXPECT_EQ(uidsIn(authorize(device("ann"), "register")).size(), 8u);
    EXPECT_EQ(uidsIn(authorize(device("ann"))).size(), 8u);

    // Ten devices share one account here. The device "bob" has no farm of its own, so the eight
    // come by the account.
    for (int i = 0; i < 10; ++i) registerFarm(credentialsOf("bob" + std::to_string(i)));
    EXPECT_EQ(uidsIn(authorize(credentialsOf("bob"))).size(), 8u);
}

TEST_F(Authorizing, AClientThatIsTooOldIsSentToUpdate) {
    server::Authorization authorization(world, server::FarmPlan::builtIn("first"));
    // The parts of a version are compared as numbers. As text, "1.0.100" would stand before
    // "1.0.9" and be refused too.
    for (const auto& [version, error] : {std::pair("1.0.9", "ERROR_BAD_CLIENT_VERSION"), {"1.0.100", ""}}) {
        Value request = authRequest(device("ann"));
        request["version"] = version;
        EXPECT_EQ(authorization.answer(request, {}).at("error").toStr(), error);
    }
}
