/*
 * Checks how long logins hold the static Authorization::authStatus at StatusSocialLogin and how
 * many requests a success makes. The tests run two logins at once because they share that status,
 * and destroy them early to see what their end does to it.
 */
#include "Classes/SocialNetwork/NetworkLogin.h"

#include "Classes/Network/Authorization.h"
#include "tests/support/WayIn.h"

using enum kssocial::SocialNetwork;

class NetworkLogins : public WayIn {
protected:
    static bool isWaiting() { return Authorization::authStatus == Authorization::StatusSocialLogin; }

    std::size_t authorisations() {
        pass(0.2f);
        finishTransfers();
        return requestsTo(kAuthPath).size();
    }
};

TEST_F(NetworkLogins, EachEndsItsOwnWaitOnly) {
    bool isOver = false;
    NetworkLogin first(1, [&] { isOver = true; });
    NetworkLogin second(3);
    first.start(Twitter);
    second.start(Facebook);
    first.fail(Kestro);
    pass(1.1f);
    EXPECT_TRUE(isOver);
    EXPECT_TRUE(isWaiting());
    // The second login gets no answer at all; its wait is over after 1.1 + 2 = 3.1 seconds, just
    // past the 3 it was built with.
    pass(2);
    EXPECT_FALSE(isWaiting());
}

TEST_F(NetworkLogins, TheWaitEndsWithItsWindowButNotWithAPurchase) {
    std::make_unique<NetworkLogin>(1)->start(Twitter);
    EXPECT_FALSE(isWaiting());

    auto login = std::make_unique<NetworkLogin>(1);
    login->start(Twitter);
    // The destructor must leave a status alone that has changed since the login set it.
    Authorization::authStatus = Authorization::StatusExternalScreen;
    login = nullptr;
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusExternalScreen);
    Authorization::authStatus = Authorization::StatusNone;
}

TEST_F(NetworkLogins, AnAnswerThatTwoWindowsHearTwiceAuthorisesOnceAndWithoutThem) {
    {
        NetworkLogin first(1);
        NetworkLogin second(1);
        first.start(Twitter);
        // Each login hears the success twice, and both are destroyed before the requests are
        // counted.
        for (NetworkLogin* const login : {&first, &second, &first, &second}) login->succeed(Twitter);
    }
    EXPECT_TRUE(isWaiting()) << "a return from the network's screen would resume the game";
    EXPECT_EQ(authorisations(), 1u);
    EXPECT_FALSE(isWaiting());
}
