/*
 * Tests the holder of the game's static tables: levels by experience, and records by id. Tables
 * are filled through the support helpers or createLevels() and read back through the getters. Much
 * of it concerns bad input, namely what comes back for unknown ids, what is logged, and whether a
 * mere lookup adds an entry.
 */
#include "Classes/GameData/DataHolder.h"

#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

static DataHolder& data() { return *DataHolder::instance(); }

TEST(Levels, AreFoundByExperience) {
    // Level 1 starts at 0, level 2 at 10 and level 3 at 30. So 29 is still level 2 with 30 to
    // reach, while 30 reaches the last level and gives BeyondLastLevel both times. Below 0 the
    // level is -1 and the next threshold 0.
    setLevels({0, 10, 30});
    constexpr int none = DataHolder::BeyondLastLevel;
    const struct {
        int exp, level, next;
    } cases[] = {{-5, -1, 0}, {0, 1, 10}, {9, 1, 10}, {10, 2, 30}, {29, 2, 30}, {30, none, none}};
    for (const auto& [exp, level, next] : cases) {
        EXPECT_EQ(data().getLevelForExp(exp), level) << exp;
        EXPECT_EQ(data().getExpForNextLevel(exp), next) << exp;
    }
    EXPECT_EQ(data().getExpForPrevLevel(2), 10);
    EXPECT_EQ(data().getExpForPrevLevel(7), 0);
    // Asking for level 7 must not have added it.
    EXPECT_EQ(data().levels.size(), 3u);
    setPlayer(3);
    // -1 means the player's own level, here 3, which begins at 30.
    EXPECT_EQ(data().getExpForPrevLevel(-1), 30);
}

TEST(Levels, StayWhenTheirDataIsMissing) {
    EXPECT_EQ(data().getLevelForExp(0), DataHolder::BeyondLastLevel);
    // Both records claim level 2; the first one, with 10, is kept.
    const NQ::NQAmfCpp twice =
        Record{{"a", Record{{"level", 2}, {"exp", 10}}}, {"b", Record{{"level", 2}, {"exp", 20}}}};
    data().createLevels(&twice);
    // Logging starts after the good load, so the two entries belong to the null and the undefined
    // table.
    const ErrorLog errors;
    data().createLevels(nullptr);
    const NQ::NQAmfCpp undefined{};
    data().createLevels(&undefined);
    EXPECT_THAT(data().levels, ElementsAre(Pair(2, 10)));
    ASSERT_EQ(errors.entries().size(), 2u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/DataHolder:54 createLevels");
    EXPECT_EQ(errors.entries()[0].message, "Level amf wrong!");
}

TEST(Tables, GiveRecordsById) {
    setTable(&DataHolder::artikuls, Record{{"5", Record{{"title", "Bed"}}}});
    setTable(&DataHolder::resources, Record{{"5", Record{{"title", "Wheat"}}}});
    setTable(&DataHolder::guests, Record{{"5", Record{{"model", "Smith"}}}});
    setTable(&DataHolder::tiles, Record{{"5", Record{{"fileName", "grass"}}}});
    setTable(&DataHolder::clientResources, Record{{"5", Record{{"image", "a.png"}, {"soundName", "moo"}}}});
    EXPECT_EQ(data().getArtikulById("5")->at("title").toStr(), "Bed");
    EXPECT_EQ(data().getResourceById(5)->at("title").toStr(), "Wheat");
    EXPECT_EQ(data().getGuestById(5)->at("model").toStr(), "Smith");
    EXPECT_EQ(data().getTileById(5)->at("fileName").toStr(), "grass");
    EXPECT_EQ(data().getGraphicNameById(5), "a.png");
    EXPECT_EQ(data().getSoundNameById("5"), "moo");
}

TEST(Tables, AnswerForUnknownIds) {
    const ErrorLog errors;
    // Runs twice, without tables and with empty ones. Callers have to tell the results apart: an
    // unknown artikul is a null pointer, while the other records are valid pointers to an
    // undefined value.
    const auto expectNothing = [] {
        EXPECT_EQ(data().getArtikulById(12), nullptr);
        EXPECT_TRUE(data().getResourceById(12)->isUndef());
        EXPECT_TRUE(data().getGuestById(12)->isUndef());
        EXPECT_TRUE(data().getTileById(12)->isUndef());
        EXPECT_EQ(data().getGraphicNameById(12), "");
        EXPECT_EQ(data().getGraphicNameById(""), "");
        EXPECT_EQ(data().getSoundNameById("12"), "");
    };
    expectNothing(); // before anything is loaded
    EXPECT_THAT(errors.messages(), ElementsAre("Artikul for id 12 is NULL"));
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/DataHolder:102 getArtikulById");

    for (const auto table : {&DataHolder::artikuls, &DataHolder::resources, &DataHolder::guests,
                             &DataHolder::tiles, &DataHolder::clientResources}) {
        setTable(table, Record{});
    }
    expectNothing();
    // Still one: with the table loaded, an unknown artikul is not logged.
    EXPECT_EQ(errors.entries().size(), 1u);
    EXPECT_FALSE(data().artikuls->isSet("12"));
    // Here the lookup does leave an entry behind, unlike for artikuls.
    EXPECT_TRUE(data().resources->isSet("12"));
    EXPECT_FALSE(data().clientResources->isSet(""));
}

TEST(Tables, ThatAreReadAgainUnchangedTakeNoMoreRoom) {
    const NQ::NQAmfCpp beds = Record{{"5", Record{{"title", "Bed"}}}};
    setTable(&DataHolder::artikuls, beds);
    const NQ::NQAmfCpp* const bed = data().getArtikulById(5);
    setTable(&DataHolder::artikuls, beds);
    // The same address shows that equal data did not replace the record, so pointers handed out
    // earlier stay current.
    EXPECT_EQ(data().getArtikulById(5), bed);

    setTable(&DataHolder::artikuls, Record{{"5", Record{{"title", "Field"}}}});
    EXPECT_EQ(data().getArtikulById(5)->at("title").toStr(), "Field");
    // After a real change the old pointer stays readable but keeps the old data, so the record
    // must be fetched again to see the new title.
    EXPECT_EQ(bed->at("title").toStr(), "Bed") << "others may still point into the old one";
}
