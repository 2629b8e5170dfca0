/*
 * Damages, delays or loses single messages between the game and a real server, and checks that
 * each purchase still counts as it should. A test begins with a confirmed purchase of 1, then arms
 * a fault on the proxy and buys again, so that the fault strikes the message with kMark in it. It
 * then plays through the drop or the alert and the new login, and at last compares the wheat with
 * the sum of the purchases. The fault functions change the bytes in place and return what the
 * proxy is to do with them.
 */
#include "tests/link/ProxiedGame.h"

static constexpr int kWheat = 101;
// In the command and in its confirmation.
static const std::string kMark = "buyResource";

// Behind the headers of HTTP, when they came in the same piece.
static std::size_t startOfContent(const std::string& bytes) {
    // Without a blank line the piece has no headers, as on the socket, and its content starts at
    // 0.
    const std::size_t gap = bytes.find("\r\n\r\n");
    return gap == std::string::npos ? 0 : gap + 4;
}

// Ends the message just before the mark, which must be in the bytes: resize throws for a position
// that find didn't find.
static Proxy::Fate cut(std::string& bytes) {
    bytes.resize(bytes.find(kMark));
    return Proxy::PassAndHangUp;
}

static Proxy::Fate hold(std::string&) { return Proxy::Hold; }

// Eight bytes replace eight, so a length that HTTP has announced still holds. The damage starts at
// the frame's own header, so its length is spoilt too.
static Proxy::Fate garble(std::string& bytes) {
    bytes.replace(startOfContent(bytes), 8, 8, '\xFF');
    return Proxy::Pass;
}

// Leaves the frame's header whole: the receiver can still tell where the frame ends and read the
// next one, but not what is inside.
static Proxy::Fate garbleBehindLength(std::string& bytes) {
    bytes.replace(startOfContent(bytes) + frame::kHeaderSize, 8, 8, '\xFF');
    return Proxy::Pass;
}

// Highest byte first, 03 93 87 00 is 60,000,000. The count is passed along because the text ends
// in a zero byte, which would otherwise be taken for its end and shorten the message.
static Proxy::Fate claimSixtyMegabytes(std::string& bytes) {
    bytes.replace(startOfContent(bytes), frame::kHeaderSize, "\x03\x93\x87\x00", frame::kHeaderSize);
    return Proxy::PassAndHangUp;
}

// Each purchase is of another power of two, so their sum tells which were applied, and how often. The game
// doesn't count them itself: what it holds, the server has told it.
class Purchases : public ProxiedGame {
protected:
    // The stock is noted before the first purchase, so that the 1 is part of each later sum. Its
    // confirmation is awaited here, or a fault armed afterwards could strike it instead of the
    // purchase that is meant.
    void begin(TransportType transport) {
        ASSERT_NO_FATAL_FAILURE(start(transport));
        atStart_ = user.getResourceCount(kWheat);
        buyAndBeConfirmed(1);
    }

    void buy(int count) {
        server.buyResource(kWheat, count);
        pass(0.6f);
    }
    // Waits for the earlier count, not for zero, since an older purchase may still lack its
    // confirmation. With one such waiting, the count goes from 1 to 2 and back to 1.
    void buyAndBeConfirmed(int count) {
        const std::size_t waiting = unconfirmed();
        buy(count);
        ASSERT_TRUE(await([&] { return unconfirmed() == waiting; }));
    }
    // The fault is armed before the purchase so that it can't miss it. On return the strike has
    // happened, which tests rely on when they kill the server next.
    void buyAndBeStruck(int count, Proxy::Direction direction, Proxy::Fault fault) {
        const int before = link().strikesAt(kMark);
        link().strike(direction, kMark, std::move(fault));
        buy(count);
        ASSERT_TRUE(await([&] { return link().strikesAt(kMark) > before; }));
    }

    // Asks the server for the farm first, so that the comparison is with the server's count. A sum
    // of 3 where 7 is expected means that the purchase of 4 was lost, and 9 that the 2 was applied
    // twice. The link must then hold without another drop or alert.
    void expectToPlayOnWith(int bought) {
        server.getMyInfo();
        ASSERT_TRUE(sendsAll());
        EXPECT_EQ(user.getResourceCount(kWheat) - atStart_, bought);
        EXPECT_FALSE(drops(20));
        EXPECT_FALSE(isAlertShown());
    }

    // Goes in half seconds of game time and stops at the first alert. When none comes, the whole
    // time has passed: 90 seconds are 180 steps.
    bool isAlertShownWithin(int seconds) {
        for (int step = 0; step < 2 * seconds && !isAlertShown(); ++step) {
            pass(0.5f);
            settle();
        }
        return isAlertShown();
    }

    std::size_t unconfirmed() const { return server.getSendingBuffer().getSendedBuffer().size(); }

private:
    int atStart_ = 0;
};

static std::string nameOf(TransportType transport) {
    return transport == TransportTypeHttp ? "Http" : "Socket";
}

struct Damage {
    const char* name;
    Proxy::Fault fault;
    TransportType transport;
    // Tells whether a damaged confirmation brings up an alert instead of a silent drop. Only
    // DamagedConfirmation reads it.
    bool isNoticedAtOnce = false;
};

// The test names are made from this output, such as CutSocket, so it must be unique within a suite
// and hold only letters, digits and underscores.
static void PrintTo(const Damage& damage, std::ostream* out) {
    *out << damage.name << nameOf(damage.transport);
}

class DamagedCommand : public Purchases, public testing::WithParamInterface<Damage> {};

// The purchase of 4 after the new login shows that the order of commands has survived the
// repetition: 1 + 2 + 4 makes 7.
TEST_P(DamagedCommand, IsSentAgainAndAppliedOnce) {
    ASSERT_NO_FATAL_FAILURE(begin(GetParam().transport));
    buyAndBeStruck(2, Proxy::ToServer, GetParam().fault);
    playUntilDropped();
    playUntilLoggedIn();
    ASSERT_TRUE(sendsAll());
    buyAndBeConfirmed(4);
    expectToPlayOnWith(1 + 2 + 4);
}

INSTANTIATE_TEST_SUITE_P(By, DamagedCommand,
                         testing::Values(Damage{"Cut", cut, TransportTypeSocket},
                                         Damage{"Cut", cut, TransportTypeHttp},
                                         Damage{"Garbage", garble, TransportTypeSocket},
                                         Damage{"Garbage", garble, TransportTypeHttp},
                                         Damage{"HugeLength", claimSixtyMegabytes, TransportTypeSocket}),
                         testing::PrintToStringParamName());

class DamagedConfirmation : public Purchases, public testing::WithParamInterface<Damage> {};

// Here the server has already received the command and only its answer is spoilt. If the repeated
// command were applied again, the sum would be 5 instead of 3.
TEST_P(DamagedConfirmation, LeavesItsCommandAppliedOnce) {
    ASSERT_NO_FATAL_FAILURE(begin(GetParam().transport));
    buyAndBeStruck(2, Proxy::ToGame, GetParam().fault);
    if (GetParam().isNoticedAtOnce) {
        ASSERT_TRUE(await(isAlertShown));
    } else {
        playUntilDropped();
    }
    playUntilLoggedIn();
    expectToPlayOnWith(1 + 2);
}

INSTANTIATE_TEST_SUITE_P(By, DamagedConfirmation,
                         testing::Values(Damage{"Cut", cut, TransportTypeSocket, true},
                                         Damage{"Cut", cut, TransportTypeHttp},
                                         Damage{"Garbage", garble, TransportTypeSocket, true},
                                         Damage{"Garbage", garble, TransportTypeHttp, true},
                                         Damage{"GarbageInside", garbleBehindLength, TransportTypeSocket},
                                         Damage{"GarbageInside", garbleBehindLength, TransportTypeHttp},
                                         Damage{"HugeLength", claimSixtyMegabytes, TransportTypeSocket, true},
                                         Damage{"HugeLength", claimSixtyMegabytes, TransportTypeHttp}),
                         testing::PrintToStringParamName());

class TroubledServer : public Purchases, public testing::WithParamInterface<TransportType> {
protected:
    // A fatal failure in here keeps the test's body from running.
    void SetUp() override { begin(GetParam()); }
};

// The first answer comes late but before the game gives up, so the link stays. The second is held
// past the drop and let go only after the new login, when the purchase must not count again.
TEST_P(TroubledServer, ThatIsSlowIsWaitedForAndThenAskedAgain) {
    buyAndBeStruck(2, Proxy::ToGame, hold);
    EXPECT_FALSE(drops(3));
    link().release();
    ASSERT_TRUE(await([this] { return server.isIdle(); }));

    buyAndBeStruck(4, Proxy::ToGame, hold);
    playUntilDropped();
    playUntilLoggedIn();
    link().release();
    expectToPlayOnWith(1 + 2 + 4);
}

// The held command is released between the drop and the login, so the server may get it as well as
// its repetition.
TEST_P(TroubledServer, ThatGetsACommandOnlyDuringTheReconnectAppliesItOnce) {
    buyAndBeStruck(2, Proxy::ToServer, hold);
    playUntilDropped();
    link().release();
    playUntilLoggedIn();
    expectToPlayOnWith(1 + 2);
}

// The answer is already held when the server is killed, so the server had dealt with the purchase
// and must still know of it after the restart.
TEST_P(TroubledServer, ThatIsKilledBeforeItsAnswerArrivesConfirmsAfterItsRestart) {
    buyAndBeStruck(2, Proxy::ToGame, hold);
    killServer();
    restartServer();
    playUntilDropped();
    playUntilLoggedIn();
    expectToPlayOnWith(1 + 2);
}

// The damage spares the frame's length, so the confirmation of 4 can be read while that of 2 is
// still missing.
TEST_P(TroubledServer, WhoseConfirmationIsLostBetweenTwoOthersSendsItAgain) {
    buyAndBeStruck(2, Proxy::ToGame, garbleBehindLength);
    buyAndBeConfirmed(4);
    playUntilDropped();
    playUntilLoggedIn();
    expectToPlayOnWith(1 + 2 + 4);
}

// The two waits add up to 110 seconds without an alert. Purchases made meanwhile are kept and sent
// after the restart, which makes 15.
TEST_P(TroubledServer, ThatIsDownForTwoMinutesAtMostMissesNothing) {
    buyAndBeStruck(2, Proxy::ToGame, hold);
    killServer();
    buy(4);
    EXPECT_FALSE(isAlertShownWithin(90));
    buy(8);
    EXPECT_FALSE(isAlertShownWithin(20));
    restartServer();
    playUntilLoggedIn();
    expectToPlayOnWith(1 + 2 + 4 + 8);
}

// The 2 had reached the server before it was killed. The 4 was bought while it was down, and once
// the alert has come it isn't expected to count, so the sum is 3 and not 7.
TEST_P(TroubledServer, ThatStaysDownIsToldOfAndFoundAgain) {
    buyAndBeStruck(2, Proxy::ToGame, hold);
    killServer();
    buy(4);
    ASSERT_TRUE(isAlertShownWithin(130));
    pass(3);
    EXPECT_TRUE(isAlertShown());
    restartServer();
    playUntilLoggedIn();
    expectToPlayOnWith(1 + 2);
}

INSTANTIATE_TEST_SUITE_P(Over, TroubledServer, testing::Values(TransportTypeSocket, TransportTypeHttp),
                         [](const auto& run) { return nameOf(run.param); });
