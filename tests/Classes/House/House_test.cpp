/*
 * Runs the achievements window on a small table whose conditions are met by setting the statistic
 * DONE. open() hands the House singleton to the WindowManager, and the other helpers reach it
 * through House::existing(), so open() has to come first. The list holds items only for the rows
 * in view, which is why shownIds() tells both what is scrolled to and what the filter lets
 * through. toggle() and claim() call the window's handlers directly with the button a tap would
 * have passed.
 */
#include "Classes/House/House.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/House/AchievItem.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"

#include <gmock/gmock.h>

#include <map>
#include <set>
#include <stdexcept>

using testing::ElementsAre;
using testing::IsEmpty;

// Nine achievements of two levels each. The first three are of one category, the others of a second.
class AchievementList : public testing::Test {
protected:
    AchievementList() {
        setPlayer(5);
        setTable(&DataHolder::achievementsCategories,
                 Record{{"1", Record{{"id", 1}, {"code", "a"}}}, {"2", Record{{"id", 2}, {"code", "b"}}}});
        const List levels{Record{{"value", 1}, {"reward", Record{{"exp", 5}}}},
                          Record{{"value", 2}, {"reward", Record{{"exp", 30}}}}};
        Record table;
        for (int id = 1; id <= 9; ++id) {
            // The id is also the parameter of the condition, so setting DONE for 5 advances
            // achievement 5 alone.
            table[std::to_string(id)] =
                Record{{"id", id},
                       {"category", id <= 3 ? 1 : 2},
                       {"condition", Record{{"choice", "DONE"}, {"paramList", List{id}}}},
                       {"levels", levels}};
        }
        setTable(&DataHolder::achievements, table);
        AchievementController::instance()->initController();
        FarmStage::writeSquares("Achievments", 8, {"long_horiz_line"});
        stage.load({});
        ServerConnection::instance();
        // Drops what was sent during the set-up, so that a test sees only the commands it caused.
        takeSentCommands();
    }

    static void open() { WindowManager::instance()->addWindow(House::instance()); }
    static ScrollView2& list() {
        for (const auto& child : House::existing()->getChildren()) {
            if (auto* const view = dynamic_cast<ScrollView2*>(child.get())) return *view;
        }
        throw std::logic_error("the window has no list");
    }
    static std::map<int, AchievItem*> rowsById() {
        std::map<int, AchievItem*> rows;
        for (const auto& item : *list().getItems()) {
            auto* const row = static_cast<AchievItem*>(item.get());
            rows[row->getAchievInfo()->id] = row;
        }
        return rows;
    }
    static std::set<int> shownIds() {
        std::set<int> ids;
        for (const auto& [id, row] : rowsById()) ids.insert(id);
        return ids;
    }
    // The close button comes first.
    static void toggle(int category) {
        // With the close button at index 0, the id of a category is also the index of its filter
        // button.
        House::existing()->onFilterAchievements(
            House::existing()->buttonsController->getChildren().at(category));
    }
    // The row has to be in view, otherwise at() throws. The reward buttons sit in the list's own
    // controller and carry the achievement's id as their tag.
    static void claim(int id) { rowsById().at(id)->onGetReward(list().getButtons()->getButtonByTag(id)); }

    FarmStage stage;
    const ErrorLog log;
    UserController& user = *UserController::instance();
};

TEST_F(AchievementList, OpensAtTheWaitingRewardAndItsFourRowsFollowTheScrolling) {
    StatisticsManager::instance()->setStatistics("DONE", 5, 1);
    open();
    EXPECT_THAT(shownIds(), ElementsAre(5, 6, 7, 8));
    const auto scrollTo = [](float row) {
        const float offset = row * AchievItem::height() - list().getContentSize().height;
        House::existing()->scrollViewDidScroll(&list(), {0, offset});
    };
    scrollTo(8);
    EXPECT_THAT(shownIds(), ElementsAre(6, 7, 8, 9));
    // A negative row lies beyond the start of the list; the first four rows must stay.
    scrollTo(-1.5f);
    EXPECT_THAT(shownIds(), ElementsAre(1, 2, 3, 4));
    // The one waiting reward belongs to row 5, which is out of view, so its button has to be gone
    // too.
    EXPECT_EQ(list().getButtons()->getChildren().count(), 0);
}

TEST_F(AchievementList, TheLastLevelAddsNothingToTheRating) {
    StatisticsManager::instance()->setStatistics("DONE", 1, 1);
    open();
    claim(1);
    // The levels give 5 and 30 exp. The rating is 30 after the first claim and still 30 after the
    // second, although two rewards count as taken.
    EXPECT_EQ(user.getAchievementRating(), 30);

    StatisticsManager::instance()->setStatistics("DONE", 1, 2);
    House::existing()->updateRaiting();
    claim(1);
    EXPECT_EQ(user.getAchievementRating(), 30);
    EXPECT_THAT(takeSentCommands(), testing::Each("getAchievementReward achievementId=1"));
    EXPECT_EQ(AchievementController::instance()->getCountTaken(), 2);
}

TEST_F(AchievementList, TheFilterIsKeptOnlyByTheCloseButton) {
    open();
    toggle(2);
    EXPECT_THAT(shownIds(), ElementsAre(1, 2, 3));
    House::existing()->onClose(nullptr);

    open();
    // Category 2 is still hidden from the first visit, so hiding category 1 as well leaves
    // nothing.
    toggle(1);
    EXPECT_THAT(shownIds(), IsEmpty());
    House::existing()->clcClose(nullptr);

    open();
    // clcClose dropped the second change and not the first: category 2 is hidden, category 1 is
    // back.
    EXPECT_THAT(shownIds(), ElementsAre(1, 2, 3));
}
