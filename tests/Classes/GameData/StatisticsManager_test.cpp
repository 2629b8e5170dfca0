/*
 * Checks the counters that StatisticsManager keeps by key and sub-key, and the listeners it tells
 * of a change. Calls to addStatistics raise a counter and setStatistics replaces it; both pass the
 * change on to the registered listeners. Counters and listeners live in one singleton, so a
 * listener that ends must leave the list.
 */
#include "Classes/GameData/StatisticsManager.h"

#include "tests/support/GameTables.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static const NQ::NQAmfCpp noFilter = NQ::NQAmfCpp::NullType;

// Writes down what it is told, with + for an added amount and = for a set value. Making one is
// enough to be told, as the first test does not call addObserver.
struct Listener : StatisticsProtocol {
    std::vector<std::string> heard;

    void addStatistics(const std::string& key, const std::string& subKey, int amount) override {
        heard.push_back(key + " " + subKey + " +" + std::to_string(amount));
    }
    void setStatistics(const std::string& key, const std::string& subKey, int value) override {
        heard.push_back(key + " " + subKey + " =" + std::to_string(value));
    }
};

class StatisticsTest : public testing::Test {
protected:
    StatisticsManager& statistics = *StatisticsManager::instance();
};

TEST_F(StatisticsTest, CountsAndTellsTheListeners) {
    Listener listener;
    statistics.addStatistics("GUEST_DONE", 1);
    statistics.addStatistics("GUEST_DONE", 1);
    statistics.addStatistics("BUY_ARTIKUL_TYPE", "bed", 1);
    // Amounts arrive in order of their ids, 3 before 7, and the id -1 is skipped.
    statistics.addStatistics("RESOURCE_COLLECTED", {{7, 2}, {-1, 9}, {3, 5}});
    statistics.setStatistics("RESOURCE_COLLECTED", 3, 50);
    statistics.addStatistics("RECIPE_START", -1, 1);
    statistics.setStatistics("RECIPE_START", -1, 1);
    EXPECT_EQ(statistics.getStatistics("GUEST_DONE", "0"), 2);
    EXPECT_EQ(statistics.getStatistics("RESOURCE_COLLECTED", "3"), 50);
    // With the sub-key -1 neither adding nor setting leaves a trace, so the key itself does not
    // exist.
    EXPECT_TRUE(statistics.getStatistics("RECIPE_START").isUndef());
    // A call without a sub-key is counted and told under "0".
    EXPECT_THAT(listener.heard, ElementsAre("GUEST_DONE 0 +1", "GUEST_DONE 0 +1", "BUY_ARTIKUL_TYPE bed +1",
                                            "RESOURCE_COLLECTED 3 +5", "RESOURCE_COLLECTED 7 +2",
                                            "RESOURCE_COLLECTED 3 =50"));
    statistics.resetStatistics();
    EXPECT_EQ(statistics.getStatistics("GUEST_DONE", "0"), 0);
}

TEST_F(StatisticsTest, ListenersMayEndWhileTheyAreTold) {
    struct : Listener {
        std::unique_ptr<Listener> next;
        // Ends the other listener in the middle of a round of calls. The second call finds the
        // pointer empty and does nothing.
        void addStatistics(const std::string&, const std::string&, int) override { next.reset(); }
    } first;
    first.next = std::make_unique<Listener>();
    // Making both has registered them already, so these calls enter them a second time. In order
    // of registration, both entries of the one that ends lie between the two of first.
    statistics.addObserver(first.next.get());
    statistics.addObserver(&first);
    statistics.addStatistics("ORDER_DONE", 1);
    statistics.setStatistics("ORDER_DONE", 0, 5);
    EXPECT_THAT(first.heard, ElementsAre("ORDER_DONE 0 =5", "ORDER_DONE 0 =5")) << "it was added twice";
    statistics.removeObserver(&first);
    EXPECT_FALSE(statistics.hasObservers()) << "it leaves altogether";
}

TEST_F(StatisticsTest, SumsAKeyUp) {
    EXPECT_EQ(statistics.getStatisticsSum("RESOURCE_COLLECTED", noFilter), 0);
    statistics.addStatistics("RESOURCE_COLLECTED", {{3, 5}, {7, 2}, {8, 1}});
    EXPECT_EQ(statistics.getStatisticsSum("RESOURCE_COLLECTED", noFilter), 8);
    // The filter may hold text or numbers: "3" and 8 give 5 + 1, and "9" has no counter and adds
    // nothing.
    EXPECT_EQ(statistics.getStatisticsSum("RESOURCE_COLLECTED", List{"3", 8, "9"}), 6);
}

TEST_F(StatisticsTest, NamesACounter) {
    EXPECT_EQ(statistics.getStatisticsCaption("ORDER_DONE"), "ORDER_DONE");
    // ORDER_DONE has a title, and GUEST_DONE a row without one. Where a title, a row or the whole
    // table is lacking, the key itself serves as caption.
    setTable(&DataHolder::statistics,
             Record{{"ORDER_DONE", Record{{"title", "Orders"}}}, {"GUEST_DONE", Record{{"id", 2}}}});
    EXPECT_EQ(statistics.getStatisticsCaption("ORDER_DONE"), "Orders");
    EXPECT_EQ(statistics.getStatisticsCaption("GUEST_DONE"), "GUEST_DONE");
    EXPECT_EQ(statistics.getStatisticsCaption("NEWER_THAN_THE_TABLE"), "NEWER_THAN_THE_TABLE");
}
