#include "server/services/Accounts.h"

#include "server/services/Portal.h"
#include "server/storage/Transaction.h"
#include "tests/server/Requests.h"
#include "tests/server/Village.h"

#include <dlfcn.h>
#include <sodium.h>

#include <algorithm>
#include <cstring>
#include <random>

using server::Portal;
using testing::ElementsAre;

// A story is too long for hashes that are slow on purpose.
static bool isStory = false;

extern "C" int crypto_pwhash_str(char* hash, const char* password, unsigned long long length,
                                 unsigned long long operations, std::size_t memory) {
    if (!isStory)
        return reinterpret_cast<decltype(&crypto_pwhash_str)>(dlsym(RTLD_NEXT, "crypto_pwhash_str"))(
            hash, password, length, operations, memory);
    std::memset(hash, 0, crypto_pwhash_STRBYTES);
    std::memcpy(hash, password, length);
    return 0;
}

extern "C" int crypto_pwhash_str_verify(const char* hash, const char* password, unsigned long long length) {
    if (!isStory)
        return reinterpret_cast<decltype(&crypto_pwhash_str_verify)>(
            dlsym(RTLD_NEXT, "crypto_pwhash_str_verify"))(hash, password, length);
    return std::string(hash) == std::string(password, length) ? 0 : -1;
}

namespace {

// Ann and two others, who sometimes hear her password. Each has a farm, a device and an account of the
// portal.
class AccountStory : public Village {
protected:
    struct Stranger {
        std::string device;
        std::string account;
        std::string heard; // Ann's password at that time
        std::vector<Value> logins;
    };

    AccountStory() {
        isStory = true;
        usePlan(R"({"level": 1, "objects": {}})");
        // Waiting for the disk would take most of the time.
        const server::Transaction transaction(world);
        transaction.database.rollBack();
        transaction.database.run("PRAGMA synchronous = OFF");
    }

    Value with(const std::string& deviceName, const std::string& account, const std::string& password) {
        Value credentials = device(deviceName);
        if (const auto token = portal.issueToken(account, password))
            credentials["kt"] = Members{{"access_token", *token}};
        return credentials;
    }

    void begin(const std::string& name) {
        ann = name;
        hers = "her-password-0";
        code = portal.signUp(ann, hers).recoveryCode;
        farm = registerFarm(with(ann, ann, hers));
        strangers.clear();
        for (const char* who : {"-bob", "-eve"}) {
            strangers.push_back({name + who, name + who, "never-heard", {device(name + who)}});
            portal.signUp(name + who, "his-password");
            registerFarm(with(name + who, name + who, "his-password"));
        }
    }

    // He keeps what he has, or takes what he can get.
    void strangerPlays(Stranger& stranger) {
        const bool usesHers = draw(2) == 0;
        if (usesHers && draw(2) == 0) stranger.heard = hers;
        const std::string place = stranger.device + (draw(4) == 0 ? "-second" : "");
        stranger.logins.push_back(usesHers ? with(place, ann, stranger.heard)
                                           : with(place, stranger.account, "his-password"));
        const std::vector<int> farms = uidsIn(authorize(stranger.logins.back()));
        if (farms.empty()) return void(registerFarm(stranger.logins.back()));
        authorize(stranger.logins.back(), draw(4) == 0 ? "login" : "select_user", farms[draw(farms.size())]);
    }

    std::vector<int> whereTheAccountIs() { return uidsIn(authorize(with(ann + "-unused", ann, hers))); }

    void annPlaysOn(const std::string& deviceName) {
        const Value credentials = with(deviceName, ann, hers);
        const std::vector<int> farms = uidsIn(authorize(credentials));
        if (std::ranges::count(farms, farm))
            authorize(credentials, "select_user", farm);
        else
            authorize(credentials, "login", farms.at(0));
    }

    void annSetsANewPassword() {
        std::vector<int> before = whereTheAccountIs();
        hers = "her-password-" + std::to_string(++changes);
        code = portal.resetPassword(ann, code, hers).recoveryCode;
        before.push_back(farm);
        EXPECT_THAT(whereTheAccountIs(), testing::Contains(farm));
        EXPECT_THAT(whereTheAccountIs(), testing::Each(testing::AnyOfArray(before)));
        EXPECT_THAT(uidsIn(authorize(device(ann))), ElementsAre(farm));
        for (const Stranger& stranger : strangers) {
            for (const Value& login : stranger.logins) {
                EXPECT_THAT(uidsIn(authorize(login)), testing::Not(testing::Contains(farm)));
                EXPECT_FALSE(authorize(login, "login", farm).isSet("key"));
            }
        }
    }

    int draw(std::size_t kinds) { return static_cast<int>(random() % kinds); }

    Portal portal{world, game};
    std::mt19937 random{1};
    std::string ann, hers, code; // her password
    int farm = 0;
    int changes = 0;
    std::vector<Stranger> strangers;
};

}

TEST_F(AccountStory, ANewPasswordBringsBackHerFarmAndNoOtherAndPutsOutTheRest) {
    for (int story = 0; story < 100; ++story) {
        SCOPED_TRACE(story);
        random.seed(story);
        begin("ann" + std::to_string(story));
        for (int day = 0; day < 20; ++day) {
            now += 2000; // the longest pause after wrong passwords
            switch (draw(6)) {
            case 0:
                annSetsANewPassword();
                break;
            case 1:
                annPlaysOn(ann);
                break;
            case 2:
                annPlaysOn(ann + "-tablet");
                break;
            default:
                strangerPlays(strangers[draw(strangers.size())]);
            }
        }
        now += 2000;
        annSetsANewPassword();
        annPlaysOn(ann + "-new");
        annSetsANewPassword();
        EXPECT_THAT(whereTheAccountIs(), ElementsAre(farm));
        if (HasFailure()) return;
    }
}
