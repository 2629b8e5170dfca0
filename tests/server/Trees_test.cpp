/*
 * Checks how a withered tree is brought back for one more harvest. The owner asks for help,
 * another player waters the tree, and the owner's thanks start the new fruit; each step counts
 * only after the one before it. Results are read from the stored farm and from the event sent to
 * the owner.
 */
#include "tests/server/Village.h"

class Trees : public Village {
protected:
    enum Object { lastFruit = 3, youngTree = 1 };
    static constexpr int kThirdApples = 1213;

    // Ann's third tree has just withered.
    void settle(int level = 7) {
        usePlan(R"({"level": )" + std::to_string(level) + R"(, "objects": {
            "trees": {"artikulId": 61, "columns": 3, "percentDone": 100},
            "barn": {"artikulId": 331}, "silo": {"artikulId": 341}}})");
        ann = newPlayer("ann");
        bob = newPlayer("bob");
        // The plan's three trees are fully grown, and harvesting the third is what leaves it
        // withered. The other two stay as planted.
        send(ann, "harvestProduction", {{"objects", Elements{Members{{"id", int{lastFruit}}, {"slot", 1}}}}});
    }

    void ask(int id = lastFruit) { send(ann, "helpMeWithTree", {{"objectId", id}}); }
    void thank() { send(ann, "helpMeWithTreeThankYou", {{"objectId", int{lastFruit}}}); }
    bool water(const Player& helper) {
        const Members keys{{"userId", std::to_string(ann->uid)}, {"objectId", int{lastFruit}}};
        return send(helper, "helpFriendWithTree", keys).at("data").at("status").intValue() == 1;
    }
    server::Product fruit() { return farmOf(ann->uid).object(lastFruit).product(1); }

    Player ann;
    Player bob;
};

TEST_F(Trees, AWateredTreeBearsOnceMore) {
    settle();
    const int exp = farmOf(bob->uid).exp();
    ask();
    ASSERT_TRUE(water(bob));
    EXPECT_EQ(farmOf(bob->uid).exp(), exp + 10);
    const Value news = eventIn(ann->messages.back(), "friendHelpedMeWithTree");
    EXPECT_EQ(news.at("objectId").intValue(), lastFruit);
    EXPECT_EQ(news.at("helped").at("uid").intValue(), bob->uid);
    EXPECT_FALSE(news.at("helped").at("socialid").isUndef());
    EXPECT_FALSE(water(bob)) << "it is watered already";

    thank();
    EXPECT_EQ(fruit().recipeId, kThirdApples);
    // The fruit is ready two hours after the thanks, not after the watering.
    EXPECT_EQ(fruit().readyAt, now + 7200);

    now += 7200;
    send(ann, "harvestProduction", {{"objects", Elements{Members{{"id", int{lastFruit}}, {"slot", 1}}}}});
    // The extra harvest is used up, so a second round of the same steps changes nothing and the
    // slot stays empty.
    ask();
    EXPECT_FALSE(water(bob));
    thank();
    EXPECT_EQ(fruit().recipeId, 0);
}

TEST_F(Trees, NoStepCanBeLeftOut) {
    settle();
    // The whole record is compared, so even a trace left by asking for a tree that needs no help
    // would show.
    const std::string before = bytesOf(ann->uid);
    ask(youngTree);
    EXPECT_FALSE(water(bob));
    thank();
    EXPECT_EQ(bytesOf(ann->uid), before);

    ask();
    // Ann cannot water her own tree, so the thanks that follow find nothing to start.
    EXPECT_FALSE(water(ann));
    thank();
    EXPECT_EQ(fruit().recipeId, 0);
}

TEST_F(Trees, TheOwnersLevelDecidesWhetherHeCanBeHelped) {
    settle(6);
    ask();
    EXPECT_FALSE(water(bob));
}
