/*
 * Plays through what the accounts of the portal do for the farms: sign-up, tokens, new passwords,
 * and which logins a new password ends. A `login` with credentials that already open a farm links
 * the rest of them to it, and `select_user` can move an account or a device to another farm. The
 * server remembers by what means a link came about. resetPassword goes by that: it ends what came
 * in by the account, also by way of others, and leaves what was there before. Two tests repeat
 * this on a database turned back to an older version.
 */
#include "server/services/Portal.h"

#include "tests/server/Requests.h"
#include "tests/server/Village.h"

using server::Portal;
using Problem = Portal::Problem;

namespace {

void turnIntoVersion7(server::Database& file) {
    // The order matters: both copies are taken before accounts is dropped, and links can take over
    // its name after that. Closed links go to left_farms, open ones keep their order, and the
    // empty `means` loses how they came about. With user_version set back, opening the file again
    // brings it up to date.
    for (const char* statement :
         {"CREATE TABLE left_farms AS SELECT public_id AS portal_id, uid, x'' AS means FROM accounts "
          "WHERE NOT is_open",
          "CREATE TABLE links AS SELECT network, secret_hash, public_id, uid, x'' AS means FROM accounts "
          "WHERE is_open ORDER BY id",
          "DROP TABLE account_means", "DROP TABLE pass_means", "DROP TABLE accounts",
          "ALTER TABLE links RENAME TO accounts",
          "ALTER TABLE passes ADD COLUMN means BLOB NOT NULL DEFAULT x''",
          "ALTER TABLE logged_out RENAME COLUMN secret_hash TO device_hash", "PRAGMA user_version = 7"})
        file.run(statement);
}

class PortalTest : public Village {
protected:
    Value withToken(const std::string& deviceName, const std::string& token) {
        Value credentials = device(deviceName);
        credentials["kt"] = Members{{"id", portal.check(token).value_or("")}, {"access_token", token}};
        return credentials;
    }

    // Members are set up in the order of their declaration, and the sign-up needs the portal. So
    // each test begins with one account, signed up as `+Ann`, which also goes by `ann`.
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
    // While a pause runs the right password is turned down too: at second 0 after three wrong
    // guesses, and at second 2 after the guess of second 1. At second 3 it counts again.
    for (int attempt = 0; attempt < 3; ++attempt) EXPECT_FALSE(portal.issueToken("ann", "guess"));
    EXPECT_FALSE(portal.issueToken("ann", "haystack-42"));
    ++now;
    EXPECT_FALSE(portal.issueToken("ann", "guess"));
    ++now;
    EXPECT_FALSE(portal.issueToken("ann", "haystack-42"));
    ++now;
    EXPECT_TRUE(portal.issueToken("ann", "haystack-42"));
}

TEST_F(PortalTest, ANewPasswordEndsWhatCameByTheOldOneAndTellsTheDevices) {
    const Value phone = withToken("phone", portal.issueToken("ann", "haystack-42").value());
    const int uid = registerFarm(phone);
    const Player ann = logIn(authorize(phone, "login", uid));
    const Members oneWheat = {{"resourceId", 101}, {"count", 1}};
    send(ann, "buyResource", oneWheat);
    Value tablet = withToken("tablet", portal.issueToken("ann", "haystack-42").value());
    tablet["fb"]["access_token"] = "the-access-token-of-the-tablet";
    const Player second = logIn(authorize(tablet, "login", uid));

    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    EXPECT_TRUE(second->isClosed);
    // Both passes came by the old token, so the phone's ends like the tablet's, and whoever
    // connects with one of them is told so.
    for (const Player& player : {second, logIn(second->pass), logIn(ann->pass)})
        EXPECT_FALSE(eventIn(player->messages.back(), "passEnded").isUndef());

    const int wheat = farmOf(uid).stock(101);
    const Value phonesReply = authorize(phone, "login", uid);
    // The new pass names the old one as its former key. So the server knows that the first
    // purchase was done under it, and the wheat grows by 0 and then by 1.
    const Player annAgain = logIn(phonesReply, {{"formerKeys", ann->pass}});
    for (const int bought : {0, 1}) { // the first had been confirmed before
        send(annAgain, "buyResource", oneWheat);
        EXPECT_EQ(farmOf(uid).stock(101), wheat + bought);
    }
    EXPECT_TRUE(phonesReply.isSet("key"));
    // The phone founded the farm, so it still opens it by itself. The flag tells it that its token
    // has ended; credentials without a token get no flag.
    EXPECT_TRUE(phonesReply.isSet("portal_login_ended"));
    EXPECT_FALSE(authorize(device("phone")).isSet("portal_login_ended"));

    EXPECT_EQ(authorize(tablet, "login", uid).at("error").toStr(), "Incorrect login uid");
    // Without a uid the tablet learns the reason. It had been let in by the account, so the device
    // alone opens nothing either.
    for (const Value& credentials : {tablet, device("tablet")})
        EXPECT_EQ(authorize(credentials).at("error").toStr(), "ERROR_NEW_PASSWORD");
    portal.signUp("eve", "haystack-42");
    EXPECT_EQ(
        authorize(withToken("tablet", portal.issueToken("eve", "haystack-42").value())).at("error").toStr(),
        "ERROR_ACCOUNT_WITHOUT_FARM");
    tablet["kt"] = withToken("tablet", portal.issueToken("ann", "scarecrow-7").value()).at("kt");
    const Value again = authorize(tablet, "login", uid);
    EXPECT_TRUE(again.isSet("key"));
    EXPECT_FALSE(again.isSet("portal_login_ended"));
    // The login with the new token has linked the device again, so it now finds the farm without
    // the account.
    EXPECT_EQ(authorize(device("tablet")).at("users").size(), 1);
}

TEST_F(PortalTest, ANewPasswordFindsWhatWasLinkedBeforeTheAccountWasMovedAway) {
    const Value phone = withToken("phone", portal.issueToken("ann", "haystack-42").value());
    const int anns = registerFarm(phone);
    const std::string stolen = portal.issueToken("ann", "haystack-42").value();
    portal.signUp("eve", "haystack-42");
    // The credentials are taken by value, which leaves the caller's alone. One request then
    // carries a device and an account, and the one that is linked lets the other in.
    const auto with = [](Value credentials, const Value& more) {
        credentials.merge(more);
        return credentials;
    };
    // By the account Eve links a device, by that one her own account, and by this one another device.
    const Value evesLogin =
        Members{{"kt", withToken("", portal.issueToken("eve", "haystack-42").value()).at("kt")}};
    authorize(withToken("laptop", stolen), "login", anns);
    authorize(with(device("laptop"), evesLogin), "login", anns);
    authorize(with(device("watch"), evesLogin), "login", anns);
    const Player watch = logIn(authorize(device("watch"), "login", anns));
    // Without this the later refusals would prove nothing: the watch has to be in before the
    // password changes.
    ASSERT_FALSE(eventIn(watch->messages.back(), "userInfo").isUndef());
    // Then she moves the account to a farm of her own, and the laptop too.
    const int eves = registerFarm(device("eve"));
    authorize(withToken("eve", stolen), "select_user", eves);
    authorize(device("laptop"), "select_user", registerFarm(device("laptop")));

    // Ann's account and the laptop belong to other farms by now, so the present links of Ann's
    // farm no longer show how the watch came in. The reset has to go by what was recorded. The
    // phone, which founded the farm, stays.
    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    EXPECT_TRUE(watch->isClosed);
    for (const Value& credentials : {device("laptop"), device("watch"), with(device("watch"), evesLogin)})
        EXPECT_EQ(authorize(credentials, "login", anns).at("error").toStr(), "Incorrect login uid");
    EXPECT_TRUE(authorize(device("phone"), "login", anns).isSet("key"));
    // The account opens Ann's farm again, from everywhere.
    EXPECT_TRUE(
        authorize(withToken("tablet", portal.issueToken("ann", "scarecrow-7").value()), "select_user", anns)
            .isSet("key"));
}

TEST_F(PortalTest, ANewPasswordOpensTheFarmFromWhichTheAccountWasMovedAway) {
    const int anns = registerFarm(withToken("phone", portal.issueToken("ann", "haystack-42").value()));
    const int eves = registerFarm(device("eve"));
    const std::string evesCode = portal.signUp("eve", "haystack-42").recoveryCode;
    const std::string evesToken = portal.issueToken("eve", "haystack-42").value();
    // Eve lets her own account into Ann's farm, and then moves both to hers.
    const std::string stolen = portal.issueToken("ann", "haystack-42").value();
    authorize(withToken("laptop", stolen), "login", anns);
    authorize(withToken("laptop", evesToken), "login", anns);
    // Neither account is linked to Ann's farm after this, and the resets have to tell them apart
    // by how they had come in.
    for (const std::string& token : {stolen, evesToken})
        authorize(withToken("eve", token), "select_user", eves);

    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    portal.resetPassword("eve", evesCode, "scarecrow-7");
    const auto choose = [&](const char* name) {
        const std::string token = portal.issueToken(name, "scarecrow-7").value();
        return authorize(withToken("new", token), "select_user", anns);
    };
    // Eve's account had come in by way of Ann's, so her own new password doesn't bring it back.
    EXPECT_EQ(choose("eve").at("error").toStr(), "Incorrect login uid");
    EXPECT_TRUE(choose("ann").isSet("key"));
}

TEST_F(PortalTest, AnAccountThatHadMovedToHerFarmGetsItsOwnBack) {
    const int anns = registerFarm(withToken("phone", portal.issueToken("ann", "haystack-42").value()));
    portal.signUp("sam", "haystack-42");
    const std::string samsToken = portal.issueToken("sam", "haystack-42").value();
    const int sams = registerFarm(withToken("sam", samsToken));
    authorize(withToken("laptop", portal.issueToken("ann", "haystack-42").value()), "login", anns);
    // Sam's account gets in through the laptop, which Ann's account had let in, and with
    // select_user it leaves its own farm.
    authorize(withToken("laptop", samsToken), "select_user", anns);
    EXPECT_THAT(uidsIn(authorize(withToken("new", samsToken))), testing::ElementsAre(anns));

    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    // Sam has changed nothing, so his token still holds. The way through Ann's account has ended,
    // and the farm that his account had left is open to it again.
    EXPECT_THAT(uidsIn(authorize(withToken("new", samsToken))), testing::ElementsAre(sams));
}

TEST_F(PortalTest, AnAccountThatWasFirstTriedOnABorrowedFarmKeepsItsOwn) {
    const std::string bobsCode = portal.signUp("bob", "haystack-42").recoveryCode;
    const std::string bobsToken = portal.issueToken("bob", "haystack-42").value();
    const int bobs = registerFarm(withToken("bob", bobsToken));
    const int anns = registerFarm(device("phone"));
    authorize(withToken("tablet", bobsToken), "login", bobs);
    // Ann logs in on the tablet, and then plays her own farm. Who opens the tablet again chooses Bob's.
    const std::string annsToken = portal.issueToken("ann", "haystack-42").value();
    // The tablet had been let in by Bob's account and now lets in Ann's. Her own farm opens to her
    // account through the phone that founded it.
    for (const auto& [name, uid] : {std::pair("tablet", bobs), {"phone", anns}, {"tablet", bobs}})
        EXPECT_TRUE(authorize(withToken(name, annsToken), "select_user", uid).isSet("key"));

    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    const Value ann = withToken("new", portal.issueToken("ann", "scarecrow-7").value());
    EXPECT_THAT(uidsIn(authorize(ann)), testing::ElementsAre(bobs, anns));
    // Bob's new password ends the tablet's link and, through it, Ann's way to his farm. Her token
    // was issued after her own reset and stays valid.
    portal.resetPassword("bob", bobsCode, "scarecrow-7");
    EXPECT_THAT(uidsIn(authorize(ann)), testing::ElementsAre(anns)) << "he lends his no longer";
}

// Nobody knows by what means the links in an older file have come about, but those before them are on record.
TEST_F(PortalTest, InAnOlderDatabaseOlderLinksKeepTheirFarm) {
    const Value phone = withToken("phone", portal.issueToken("ann", "haystack-42").value());
    const int uid = registerFarm(phone);
    const Value tablet = withToken("tablet", portal.issueToken("ann", "haystack-42").value());
    const Player player = logIn(authorize(tablet, "login", uid));
    const std::string samsCode = portal.signUp("sam", "haystack-42").recoveryCode;
    authorize(withToken("phone", portal.issueToken("sam", "haystack-42").value()), "login", uid);
    server::Database file(home.path / "farms.db");
    // The helper leaves a file of version 7, and the statements below take it on from there to 6,
    // so they can't come first.
    turnIntoVersion7(file);
    for (const char* statement :
         {"ALTER TABLE accounts DROP COLUMN means", "ALTER TABLE passes DROP COLUMN means",
          "DROP TABLE logged_out", "DROP TABLE left_farms", "PRAGMA user_version = 6"})
        file.run(statement);
    const server::Database renewed(home.path / "farms.db");
    const auto opensByAccount = [&](const char* name, const char* password) {
        const std::string token = portal.issueToken(name, password).value();
        return authorize(withToken("new", token)).at("users").size() == 1;
    };

    EXPECT_FALSE(eventIn(logIn(player->pass)->messages.back(), "userInfo").isUndef());
    EXPECT_TRUE(authorize(tablet, "login", uid).isSet("key"));
    // Sam's account is the latest link, so its reset ends neither Ann's account nor the tablet,
    // which are older.
    portal.resetPassword("sam", samsCode, "scarecrow-7");
    EXPECT_TRUE(opensByAccount("ann", "haystack-42"));
    EXPECT_TRUE(authorize(device("tablet"), "login", uid).isSet("key"));
    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    EXPECT_FALSE(eventIn(logIn(player->pass)->messages.back(), "passEnded").isUndef());
    // The phone founded the farm and keeps it, while the tablet was linked after Ann's account and
    // loses it.
    EXPECT_TRUE(authorize(device("phone"), "login", uid).isSet("key"));
    EXPECT_EQ(authorize(device("tablet"), "login", uid).at("error").toStr(), "Incorrect login uid");
}

TEST_F(PortalTest, AnOlderDatabaseKnowsWhichFarmAnAccountWasTakenFrom) {
    const std::string samsCode = portal.signUp("sam", "haystack-42").recoveryCode;
    const int anns = registerFarm(withToken("phone", portal.issueToken("ann", "haystack-42").value()));
    const int sams = registerFarm(withToken("sam", portal.issueToken("sam", "haystack-42").value()));
    const int friends = registerFarm(device("friend"));
    // Ann's account leaves her farm for the friend's, and the older file will tell that it has
    // left but not by what means.
    authorize(withToken("friend", portal.issueToken("ann", "haystack-42").value()), "select_user", friends);
    server::Database file(home.path / "farms.db");
    // Afterwards Sam's account is entered as having left both the friend's farm and his own,
    // though it is linked to his own. accounts also holds devices, so the statement picks out the
    // ids that the portal knows.
    turnIntoVersion7(file);
    // Sam's account has been there, too, and is back.
    for (const int left : {sams, friends})
        file.run("INSERT INTO left_farms SELECT public_id, ?, x'' FROM accounts "
                 "WHERE uid = ? AND public_id IN (SELECT id FROM portal_users)",
                 {left, sams});
    const server::Database renewed(home.path / "farms.db");

    portal.resetPassword("ann", recoveryCode, "scarecrow-7");
    portal.resetPassword("sam", samsCode, "scarecrow-7");
    const auto farmsOfAccount = [&](const char* name) {
        return uidsIn(authorize(withToken("new", portal.issueToken(name, "scarecrow-7").value())));
    };
    // Ann gets her farm back beside the friend's. Sam finds his own once, and the friend's, which
    // his account has left, isn't given back to him.
    EXPECT_THAT(farmsOfAccount("ann"), testing::ElementsAre(anns, friends));
    EXPECT_THAT(farmsOfAccount("sam"), testing::ElementsAre(sams));
}

TEST_F(PortalTest, TheRecoveryCodeSetsOneNewPasswordAndEndsTheTokens) {
    const std::string token = portal.issueToken("ann", "haystack-42").value();
    // A wrong code changes nothing, so the token goes on working.
    EXPECT_EQ(portal.resetPassword("ann", "", "scarecrow-7").problem, Problem::WrongCode);
    EXPECT_TRUE(portal.check(token));

    EXPECT_EQ(portal.resetPassword("ann", recoveryCode, "scarecrow-7").problem, Problem::None);
    EXPECT_FALSE(portal.check(token));
    EXPECT_FALSE(portal.issueToken("ann", "haystack-42"));
    EXPECT_TRUE(portal.issueToken("ann", "scarecrow-7"));
    // The code is used up by its first success, and the second use fails like a wrong one.
    EXPECT_EQ(portal.resetPassword("ann", recoveryCode, "third-password").problem, Problem::WrongCode);
}
