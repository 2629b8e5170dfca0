/*
 * Plays random but repeatable stories about an account of the portal. Ann moves between devices
 * and farms, while two strangers log in with their own password or with one of hers that they have
 * heard. Village supplies the server and its clock, the portal issues the tokens, and the number
 * of the story decides its events. Whenever Ann sets a new password, her farm has to be hers
 * again, and the logins that the strangers have gathered must no longer open it. During the
 * stories, two functions of libsodium are replaced by quick ones.
 */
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
using testing::AllOf;
using testing::AnyOfArray;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;

// Stories have no time for hashes that are slow on purpose.
static bool isStory = false;

// A definition in the program goes before that of the shared library, so it catches the server's
// calls as well. RTLD_NEXT finds the library's own function; a call by name would come back here
// without end.
extern "C" int crypto_pwhash_str(char* hash, const char* password, unsigned long long length,
                                 unsigned long long operations, std::size_t memory) {
    if (!isStory)
        return reinterpret_cast<decltype(&crypto_pwhash_str)>(dlsym(RTLD_NEXT, "crypto_pwhash_str"))(
            hash, password, length, operations, memory);
    // The zeros end the copied password, which the check below reads as a C string. A password has
    // to be shorter than the buffer: Ann's grows by one sign with each reset, to 30 at the most.
    std::memset(hash, 0, crypto_pwhash_STRBYTES);
    std::memcpy(hash, password, length);
    return 0;
}

extern "C" int crypto_pwhash_str_verify(const char* hash, const char* password, unsigned long long length) {
    if (!isStory)
        return reinterpret_cast<decltype(&crypto_pwhash_str_verify)>(
            dlsym(RTLD_NEXT, "crypto_pwhash_str_verify"))(hash, password, length);
    // The password need not end with a zero, so its length is used. As in the library, 0 means a
    // match and -1 none.
    return std::string(hash) == std::string(password, length) ? 0 : -1;
}

namespace {

// Ann and two others, who hear her password now and then. Each has a farm, a device and an account of the
// portal under his name.
class AccountStory : public Village {
protected:
    // The logins of a stranger are all kept, as those from before a reset have to be tried again
    // after it.
    struct Stranger {
        std::string name;
        std::string heard; // the password that Ann had at the time
        std::vector<Value> logins;
    };

    AccountStory() {
        isStory = true;
        usePlan(R"({"level": 1, "objects": {}})");
        // Waiting for the disk would take most of the time.
        const server::Transaction transaction(world);
        // SQLite does not let this setting be changed inside a transaction, so the open one is
        // ended first.
        transaction.database.rollBack();
        transaction.database.run("PRAGMA synchronous = OFF");
    }

    // Gives 0 to kinds - 1; kinds must not be 0. Every choice takes from the same generator, so
    // one draw more or less changes the rest of the story.
    int draw(std::size_t kinds) { return static_cast<int>(random() % kinds); }

    Value logInToPortal(const std::string& deviceName, const std::string& name, const std::string& password) {
        Value credentials = device(deviceName);
        // A wrong password yields no token. The login is then tried with the device alone, as if
        // no account had been named.
        if (const auto token = portal.issueToken(name, password))
            credentials["kt"] = Members{{"access_token", *token}};
        return credentials;
    }
    // All stories share one world, so her name keeps the devices apart, as in "phone-of-ann3".
    Value annOn(const std::string& deviceName) {
        return logInToPortal(deviceName + "-of-" + ann, ann, annsPassword);
    }
    // She plays on this device in no story, so the farms that it is offered come from the account.
    std::vector<int> farmsOfAnnsAccount() { return uidsIn(authorize(annOn("unused device"))); }

    void begin(int story) {
        // The same number brings the same events, so a story that failed can be played again.
        random.seed(story);
        ann = "ann" + std::to_string(story);
        annsPassword = "haystack";
        code = portal.signUp(ann, annsPassword).recoveryCode;
        annsDevice = "phone";
        annsFarm = registerFarm(annOn(annsDevice));
        strangers.clear();
        for (const std::string& name : {"bob" + std::to_string(story), "eve" + std::to_string(story)}) {
            portal.signUp(name, "his-password");
            // "a guess" is not her password. He gets no token for her account until he has heard
            // the true one.
            strangers.push_back({name, "a guess", {logInToPortal(name, name, "his-password")}});
            registerFarm(strangers.back().logins[0]);
        }
    }

    void annPlaysOn(const std::string& deviceName) {
        const std::vector<int> farms = uidsIn(authorize(annOn(deviceName)));
        // Strangers may have changed what the account leads to. She takes her own farm if it is
        // offered, else the first; without any farm, at(0) throws.
        const bool hasHers = std::ranges::count(farms, annsFarm) > 0;
        authorize(annOn(deviceName), "select_user", hasHers ? annsFarm : farms.at(0));
    }

    // Her first device, too, leaves the old farm for that of a new one.
    void annMovesToANewFarm(const std::string& newDevice) {
        // The farm is registered by the device alone and only then chosen for the account. The old
        // device follows last, so annsDevice must keep its old value until then.
        annsFarm = registerFarm(device(newDevice + "-of-" + ann));
        authorize(annOn(newDevice), "select_user", annsFarm);
        authorize(annOn(annsDevice), "select_user", annsFarm);
        annsDevice = newDevice;
    }

    // He keeps what he has, or takes what he can get.
    void play(Stranger& stranger) {
        const std::string place = stranger.name + (draw(4) == 0 ? "'s tablet" : "");
        // He remembers what he hears, so after her next reset he goes on trying the old password.
        if (draw(4) == 0) stranger.heard = annsPassword;
        stranger.logins.push_back(draw(2) == 0 ? logInToPortal(place, ann, stranger.heard)
                                               : logInToPortal(place, stranger.name, "his-password"));
        // The reference holds only until the next login is added to the vector.
        const Value& login = stranger.logins.back();
        const std::vector<int> farms = uidsIn(authorize(login));
        if (farms.empty()) {
            registerFarm(login);
        } else {
            // One time in four he uses "login", which may be refused as a conflict; otherwise he
            // chooses the farm outright.
            authorize(login, draw(4) == 0 ? "login" : "select_user", farms[draw(farms.size())]);
        }
    }

    void annSetsANewPassword() {
        // Has to be asked before the reset. If the account offered 7 and 9 and her farm is 12, it
        // may offer any of these afterwards, but has to offer 12 and must not offer 30.
        std::vector<int> expected = farmsOfAnnsAccount();
        expected.push_back(annsFarm);
        annsPassword += '!';
        // Each reset takes the last code and returns the one for the next, so the code has to be
        // replaced here.
        code = portal.resetPassword(ann, code, annsPassword).recoveryCode;

        EXPECT_THAT(farmsOfAnnsAccount(), AllOf(Contains(annsFarm), Each(AnyOfArray(expected))));
        // Without the account, her device leads to her farm and to nothing else.
        EXPECT_THAT(uidsIn(authorize(device(annsDevice + "-of-" + ann))), ElementsAre(annsFarm));
        for (const Stranger& stranger : strangers) {
            // Goes through old and new logins alike, whether they were made with her password or
            // with his.
            for (const Value& login : stranger.logins)
                EXPECT_EQ(authorize(login, "login", annsFarm).at("error").toStr(), "Incorrect login uid");
        }
    }

    Portal portal{world, game};
    std::mt19937 random;
    std::string ann;
    std::string annsPassword;
    std::string code;
    int annsFarm = 0;
    std::string annsDevice; // which had the farm before the account
    std::vector<Stranger> strangers;
};

}

TEST_F(AccountStory, ANewPasswordBringsHerFarmBackAndNoOtherAndPutsStrangersOut) {
    // Stops after the first story that fails; the trace names its number.
    for (int story = 0; story < 25 && !HasFailure(); ++story) {
        SCOPED_TRACE(story);
        begin(story);
        for (int day = 0; day < 20; ++day) {
            now += 2000; // more than any pause after wrong passwords
            // Of seven numbers, 0 sets a password, 1 and 2 let her play, 3 is a move in one case
            // of four, and 4 to 6 are visits of a stranger.
            const int event = draw(7);
            if (event == 0) annSetsANewPassword();
            if (event == 1) annPlaysOn(annsDevice);
            if (event == 2) annPlaysOn("tablet");
            if (event == 3 && draw(4) == 0) annMovesToANewFarm("device " + std::to_string(day));
            if (event > 3) play(strangers[draw(strangers.size())]);
        }
        // The end is stricter than a reset within the story. She chooses her farm between two
        // resets, and after the second the account must offer this one alone.
        now += 2000;
        annSetsANewPassword();
        annPlaysOn("new phone");
        annSetsANewPassword();
        EXPECT_THAT(farmsOfAnnsAccount(), ElementsAre(annsFarm));
    }
}
