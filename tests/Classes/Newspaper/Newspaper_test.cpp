/*
 * Tests the news that NewsHelper keeps and the Newspaper window that shows them along with
 * adverts. The fixture points CONTENT_URL at a local HttpServer, which answers with twelve adverts
 * behind their md5. open shows the paper and completes the queued tasks that deliver the reply;
 * the fake clock and pass move time. A loaded edition is kept in the settings, and its age decides
 * whether a new request goes out.
 */
#include "Classes/Newspaper/Newspaper.h"

#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"
#include "Classes/Newspaper/NewsHelper.h"
#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "NQ/NQMD5.h"
#include "NQ/NQSettings.h"
#include "engine/graphics/TextureCache.h"
#include "tests/support/FakeClock.h"
#include "tests/support/FakeJava.h"
#include "tests/support/HttpServer.h"
#include "tests/support/ProducingFarm.h"
#include "tests/support/QueuedTasks.h"
#include "tests/support/TestAtlas.h"

#include <atomic>

using NQ::NQSettings;
using testing::ElementsAre;

// The server has twelve adverts.
class Paper : public ProducingFarm {
protected:
    // Members are constructed before this body runs, so the server already has its address
    // although it is declared further down.
    Paper() { NQSettings::instance()->setString(server.url(""), "CONTENT_URL"); }

    static Record banner(int id, int end, int type = 1) {
        return {{"id", id},
                {"end_date", end},
                {"type_id", type},
                {"json_data", R"({"localization": {"en": "Rain"}, "data": {"en": "It is wet."}})"}};
    }
    static std::vector<int> currentIds() {
        std::vector<int> ids;
        for (const NewsArticle& article : NewsHelper::instance()->getNews()) ids.push_back(article.id);
        return ids;
    }
    static void open() {
        Newspaper::show(12);
        ASSERT_TRUE(completeQueuedTasks());
    }

    const ErrorLog log;
    FakeClock clock;
    // Declared ahead of the server, whose handler reads it, so that it outlives the server.
    std::atomic<bool> isDamaged = false;
    HttpServer server{[this](const HttpRequest&) {
        const std::string adverts = NQ::NQAmfCpp(List(12, Record{{"user_id", "9"}})).serializeAmf();
        // A sound body begins with the md5 of the rest; a damaged one carries the sum of something
        // else.
        return HttpServer::reply("200 OK", md5(isDamaged ? "" : adverts) + adverts);
    }};
};

TEST_F(Paper, UnreadNewsComeFirstAndEndedOnesGo) {
    // Reading stops at x, which is no number, so only 1 counts as read, and the unread 3 and 2 go
    // ahead of it. Article 4 has ended, and 5 is of a type that is not listed.
    NQSettings::instance()->setString("1 x 2", "read_news_ids_7");
    NewsHelper& news = *NewsHelper::instance();
    news.processNewsAmf(Record{{"a", banner(1, 1100)},
                               {"b", banner(2, 1300)},
                               {"c", banner(3, 1200)},
                               {"d", banner(4, 1000)},
                               {"e", banner(5, 1300, 5)}});
    EXPECT_THAT(currentIds(), ElementsAre(3, 2, 1));
    EXPECT_EQ(news.getNews().front().text, "Rain");
    news.markArticleAsRead(news.getNews().front());
    EXPECT_EQ(news.getUnreadCount(), 1);
    EXPECT_EQ(NQSettings::instance()->stringForKey("read_news_ids_7"), "1 3 ");

    // An empty array leaves the news as they were. At 1200 article 1 has ended, and so has 3,
    // because the end time itself no longer counts; 2 runs until 1300.
    news.processNewsAmf(NQ::NQAmfCpp::ArrayType);
    user.setServerTime(1200);
    EXPECT_THAT(currentIds(), ElementsAre(2));
}

TEST_F(Paper, IsAnnouncedAtTheLetterboxOfTheOwnFarmOnly) {
    stage.addSkeleton("mailbox_alert");
    setTable(&DataHolder::artikuls, Record{{"9", FarmStage::building("newspaper")}});
    setTable(&DataHolder::marketSettings, Record{{"levelMin", 1}});
    NewsHelper::instance()->processNewsAmf(Record{{"a", banner(1, 2000)}});
    const auto partsOfLetterbox = [this] {
        stage.load({FarmStage::object(1, 9, 3, 3)});
        return NewspaperMapObject::existing()->getChildren().count();
    };
    // The announcement is one more child of the letterbox, so on another's farm the count is one
    // lower.
    const int parts = partsOfLetterbox();
    user.setIsUserFarm(false);
    EXPECT_EQ(partsOfLetterbox(), parts - 1);
}

TEST_F(Paper, OpensWithUnreadNewsAndTurnsTwoPagesAtATime) {
    NewsHelper::instance()->processNewsAmf(Record{{"a", banner(1, 1002)}});
    open();
    Newspaper& paper = *Newspaper::existing();
    EXPECT_EQ(paper.getCurrentPage(), 0);
    EXPECT_EQ(NewsHelper::instance()->getUnreadCount(), 0);
    pass(3); // the article ends under the reader's eyes
    std::vector<int> pages;
    // Four turns forward from 0 give 2, 4, 6 and 6 again, as the last page holds; four back give
    // 4, 2, 0 and 0 again.
    for (int turn = 0; turn < 8; ++turn) {
        turn < 4 ? paper.showNextPage() : paper.showPreviousPage();
        pages.push_back(paper.getCurrentPage());
    }
    EXPECT_THAT(pages, ElementsAre(2, 4, 6, 6, 4, 2, 0, 0));
}

TEST_F(Paper, ALinkGetsASchemeOnlyWhenItHasNone) {
    FakeJava java({});
    java.record("ru/quorvo/games/mobile/utils/Utils");
    int id = 0;
    for (const char* const link : {"farm.test/a", "http://farm.test/b", "https://farm.test/c"}) {
        // Each round needs a new id, since opening the paper marks its article as read.
        Record article = banner(++id, 2000);
        article["social_fb"] = link;
        NewsHelper::instance()->processNewsAmf(Record{{"a", article}});
        clock.advance(120);
        open();
        Newspaper& paper = *Newspaper::existing();
        AButton* const button =
            paper.buttonsController->getButtonByTag(static_cast<int>(kssocial::SocialNetwork::Facebook));
        ASSERT_TRUE(button);
        paper.onSocialNetworkClick(button);
        paper.unshow();
    }
    EXPECT_THAT(java.takeCalls(),
                ElementsAre("openOurUrl(http://farm.test/a)", "openOurUrl(http://farm.test/b)",
                            "openOurUrl(https://farm.test/c)"));
}

TEST_F(Paper, OnlyABareNameIsOpenedAsAnArticlesPicture) {
    const std::string package = stage.folders().package;
    const std::string outside = stage.folders().writable + "secret.pvr";
    // Both files hold a real texture, so one that is not loaded was refused for its name. The last
    // two cases name the outer file by its full path and by a way through the parent folder.
    for (const std::string& path : {package + "news.pvr", outside}) writeTexture(path, imageOf({"W"}));
    const std::pair<std::string, bool> cases[] = {
        {"news.pvr", true}, {outside, false}, {"../writable/secret.pvr", false}};
    int id = 0;
    for (const auto& [name, isOpened] : cases) {
        Record article = banner(++id, 2000);
        for (const char* const key : {"icon_big_name", "icon_medium_name", "icon_small_name"})
            article[key] = name;
        NewsHelper::instance()->processNewsAmf(Record{{"a", article}});
        clock.advance(120);
        open();
        EXPECT_EQ(engine::TextureCache::instance().get(name) != nullptr, isOpened) << name;
        Newspaper::existing()->unshow();
    }
}

TEST_F(Paper, AnEditionLastsTwoMinutes) {
    open();
    EXPECT_THAT(server.requests().at(0).firstLine,
                testing::HasSubstr("/proj/pub/market_get_adv.php?level=3&count=12&user_id=7&md5 "));
    Newspaper::existing()->unshow();
    // After 119 seconds the kept edition still serves: twelve adverts show and no second request
    // goes out.
    clock.advance(119);
    open();
    pass(1);
    EXPECT_EQ(Newspaper::existing()->getrealShowUserCount(), 12);
    EXPECT_EQ(server.requests().size(), 1u);

    // Now the edition grows old while the window is open. The next one arrives in place, without
    // closing the paper or leaving the circle behind.
    clock.advance(1);
    pass(2);
    ASSERT_TRUE(completeQueuedTasks());
    EXPECT_EQ(server.requests().size(), 2u);
    EXPECT_TRUE(Newspaper::existing());
    EXPECT_FALSE(LoadingCircle::existing());
}

TEST_F(Paper, AnEditionFromTheFutureIsOld) {
    // The edition is stamped ten years ahead. Once the clock is set back its age is negative,
    // which a plain check for less than two minutes would take as fresh.
    clock.advance(10 * 365 * 86400.0);
    open();
    Newspaper::existing()->unshow();
    clock.advance(-10 * 365 * 86400.0);
    open();
    EXPECT_EQ(server.requests().size(), 2u);
}

TEST_F(Paper, TheNextEditionWaitsForTheWindowAbove) {
    open();
    // The circle lies above the paper and holds back the request although the edition is old
    // enough; once it is hidden, the request follows within two seconds.
    LoadingCircle::show();
    clock.advance(120);
    pass(2);
    ASSERT_TRUE(completeQueuedTasks());
    EXPECT_TRUE(LoadingCircle::existing());
    EXPECT_EQ(server.requests().size(), 1u);

    LoadingCircle::hide();
    pass(2);
    ASSERT_TRUE(completeQueuedTasks());
    EXPECT_EQ(server.requests().size(), 2u);
}

TEST_F(Paper, ADamagedReplyClosesItAndIsNotKept) {
    isDamaged = true;
    open();
    EXPECT_FALSE(Newspaper::existing());
    EXPECT_FALSE(LoadingCircle::existing());
    // With no load time stored, the damaged reply does not pass for a fresh edition.
    EXPECT_FALSE(NQSettings::instance()->isSet("newspaper_last_reload"));
}

TEST_F(Paper, ClosedWhileLoadingItTakesTheCircleAlongAndKeepsTheReply) {
    // Not open(), which would complete the tasks: the window has to close while its reply is still
    // outstanding.
    Newspaper::show(12);
    Newspaper::existing()->unshow();
    EXPECT_FALSE(LoadingCircle::existing());
    pass(1);
    ASSERT_TRUE(completeQueuedTasks());
    // The late reply must not bring the window back, yet its twelve adverts are stored.
    EXPECT_FALSE(Newspaper::existing());
    EXPECT_EQ(NQSettings::instance()->objectForKey("newspaper_result").size(), 12);
}
