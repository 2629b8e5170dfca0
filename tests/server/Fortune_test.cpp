/*
 * Plays the fortune game from his arrival to his leaving. A plan sets the player's level, money
 * and, where needed, a running game with a single reward, which makes the draw certain. Time is
 * moved by hand, and results are read from replies, from the messages collected so far and from
 * the purse.
 */
#include "tests/server/Village.h"

using server::Currency;

namespace {

class Fortune : public Village {
protected:
    // `more` is pasted in behind the level, so it has to begin with a comma.
    void settle(int level, const std::string& more = "") {
        usePlan(R"({"like": "first", "tutorialStep": -1, "money": {"1": 0, "2": 11}, "level": )" +
                std::to_string(level) + more + "}");
        ann = newPlayer("ann");
    }
    // He is there, for a minute more, and has only this to offer.
    void offer(const std::string& bonus, const std::string& session = R"({"bonusTry": 0})") {
        settle(9, R"(, "fortune": {"till": )" + std::to_string(now + 60) + R"(, "session": )" + session +
                      R"(, "rewards": {"1": {"bonus": )" + bonus + "}}}");
    }
    // Goes in steps of 10 seconds, so that what falls due on the way happens near its time and not
    // all at the end.
    void pass(int seconds) {
        for (const int end = now + seconds; now < end;) {
            now += 10;
            game.doWhatIsDue();
        }
    }
    // Really sends the command: when it is not refused, its effects stay.
    bool isRefused(const char* command) { return send(ann, command).at("data").isSet("status"); }
    // Searches all messages from the oldest on, so an undefined result means that the code has
    // never been sent.
    Value told(const char* code) const {
        for (const Value& message : ann->messages) {
            if (!eventIn(message, code).isUndef()) return eventIn(message, code);
        }
        return {};
    }
    int money(Currency currency) { return farmOf(ann->uid).money(currency); }

    static constexpr const char* kCoins = R"({"choice": "changeMoney", "moneyType": 1, "money": 70})";
    Player ann;
};

}

TEST_F(Fortune, HeComesSoonAfterALoginWithNineRewards) {
    settle(9);
    EXPECT_TRUE(isRefused("tryFortuneGame"));
    pass(600);
    EXPECT_EQ(told("newFortune").at("rewards").size(), 9);
}

// Level 8 is one short of the level in the test above. Even when the event is forced, he does not
// come.
TEST_F(Fortune, HeStaysAwayFromBeginners) {
    settle(8);
    pass(600);
    game.happen(ann->uid, "newFortune");
    EXPECT_TRUE(told("newFortune").isUndef());
}

TEST_F(Fortune, ARewardIsDrawnOnceAndPaidOnce) {
    offer(kCoins);
    EXPECT_TRUE(isRefused("claimFortuneReward"));
    EXPECT_EQ(send(ann, "tryFortuneGame").at("data").at("reward").at("bonus").at("money").intValue(), 70);
    EXPECT_TRUE(isRefused("tryFortuneGame"));
    EXPECT_TRUE(isRefused("buyNewFortuneRewards"));
    EXPECT_FALSE(isRefused("claimFortuneReward"));
    EXPECT_EQ(told("newFortuneRewards").at("rewards").size(), 9);
    EXPECT_TRUE(isRefused("claimFortuneReward"));
    // One payment of 70 despite two further claims, and the 11 brilliants are untouched, so the
    // try was free.
    EXPECT_EQ(money(Currency::Coins), 70);
    EXPECT_EQ(money(Currency::Brilliants), 11);
}

TEST_F(Fortune, PaidTriesGrowDearerAndWhatWasWonIsPaidWhenHeLeaves) {
    // The next free try lies far ahead, so this one is paid: after two paid tries it costs 8 of
    // the 11 brilliants.
    offer(kCoins, R"({"paidTry": 2, "freeTryCD": 2000000000})");
    send(ann, "tryFortuneGame");
    EXPECT_EQ(money(Currency::Brilliants), 3);
    pass(200);
    EXPECT_TRUE(told("removeFortune").isUndef());
    pass(110);
    EXPECT_FALSE(told("removeFortune").isUndef());
    // Nothing was claimed; the 70 coins came with his leaving.
    EXPECT_EQ(money(Currency::Coins), 70);
}

TEST_F(Fortune, TheThirdStarBringsOneFreeSuperGame) {
    // Two stars are there already and the claim brings the third. The balance of 11 after the
    // second try shows that the super game costs nothing.
    offer(R"({"choice": "addFortuneSuperGameStar"})", R"({"superGameStar": 2})");
    send(ann, "tryFortuneGame");
    send(ann, "claimFortuneReward");
    EXPECT_EQ(told("newFortuneSuperGame").at("rewards").size(), 9);
    send(ann, "tryFortuneGame");
    EXPECT_EQ(money(Currency::Brilliants), 11);
    send(ann, "claimFortuneReward");
    EXPECT_FALSE(told("newFortuneRewards").isUndef());
}
