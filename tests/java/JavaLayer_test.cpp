/*
 * Plays the game to the application's Java layer: the tests call its static methods and check what
 * it reports back. The native entries are bound to functions that add a line to one shared list,
 * "heard". Java posts many of its answers for the render thread, so a test first makes its calls,
 * then runs the posted ones, and only then compares the list. Pages, purchases and pictures meet a
 * local server or a script in place of the real thing.
 */
#include "tests/java/JavaLayer.h"

#include "engine/java/JavaBridge.h"
#include "tests/support/Eventually.h"
#include "tests/support/HttpServer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <string>
#include <vector>

using engine::java::callBool;
using engine::java::callVoid;
using engine::java::toText;
using testing::ElementsAre;
using testing::IsEmpty;

static constexpr const char* kFrameLoop = "ru/quorvo/games/android/tillbrook/FrameLoop";
static constexpr const char* kAdHelper = "ru/quorvo/games/android/tillbrook/AdHelper";
static constexpr const char* kServices = "ru/quorvo/nqgservice/NQGSHelper";
static constexpr const char* kSocial = "com/kestronet/kssocial/KSSocialCpp";

// What the layer told the library, in order.
static std::vector<std::string> heard;

static void toBackground(JNIEnv*, jclass) { heard.emplace_back("background"); }
static void toForeground(JNIEnv*, jclass) { heard.emplace_back("foreground"); }
static void buyFinished(JNIEnv* env, jclass, jboolean success, jstring id) {
    heard.push_back((success ? "bought " : "not bought ") + toText(env, id));
}
// Answers that the card is shown. No window exists, so a test has to end the card itself by
// calling "closed".
static jboolean showCard(JNIEnv* env, jclass, jstring kind, jstring details, jint) {
    heard.push_back("card " + toText(env, kind) + " " + toText(env, details));
    return JNI_TRUE;
}
static void productsLoaded(JNIEnv* env, jclass, jstring result) { heard.push_back(toText(env, result)); }
static void promoCodeFailed(JNIEnv*, jclass, jstring) { heard.emplace_back("no promo code"); }
static void newsArrived(JNIEnv* env, jclass, jstring json) { heard.push_back("news " + toText(env, json)); }
static void loginFailed(JNIEnv* env, jclass, jint network, jobject error) {
    const jclass type = env->GetObjectClass(error);
    // getSimpleName belongs to java.lang.Class. The method is therefore looked up in the class of
    // the class, not in the type of the error.
    const jmethodID getName =
        env->GetMethodID(env->GetObjectClass(type), "getSimpleName", "()Ljava/lang/String;");
    const auto name = static_cast<jstring>(env->CallObjectMethod(type, getName));
    heard.push_back(std::to_string(network) + " " + toText(env, name));
}

static void pictureArrived(JNIEnv* env, jclass, jint network, jstring, jstring data) {
    heard.push_back(std::to_string(network) + " " + toText(env, data));
}

class JavaLayerTest : public testing::Test {
protected:
    JavaLayerTest() {
        // The list is static and may still hold lines of an earlier test. The member "layer" is
        // already built at this point, so the machine is running when the entries are bound.
        heard.clear();
        layer.setEntry(kFrameLoop, "nativeToBackground", "()V", reinterpret_cast<void*>(toBackground));
        layer.setEntry(kFrameLoop, "nativeToForeground", "()V", reinterpret_cast<void*>(toForeground));
        layer.setEntry(kServices, "onBuyFinished", "(ZLjava/lang/String;)V",
                       reinterpret_cast<void*>(buyFinished));
        layer.setEntry(kServices, "productsLoadDidFinish", "(Ljava/lang/String;)V",
                       reinterpret_cast<void*>(productsLoaded));
        layer.setEntry(kServices, "createPromoCodeFailed", "(Ljava/lang/String;)V",
                       reinterpret_cast<void*>(promoCodeFailed));
        layer.setEntry(kServices, "promoBanners", "(Ljava/lang/String;)V",
                       reinterpret_cast<void*>(newsArrived));
        layer.setEntry(kSocial, "onLoginError", "(ILcom/kestronet/kssocial/KSSException;)V",
                       reinterpret_cast<void*>(loginFailed));
    }

    JavaLayer layer;
};

TEST_F(JavaLayerTest, AnswersWithTheNextFrame) {
    callVoid(kServices, "createPromoCode", "(I)V", 5);
    // One text carries several product names, separated by a bar.
    callVoid(kServices, "getProductInfo", "(Ljava/lang/String;)V", "coins1|coins2");
    callVoid(kSocial, "login", "(I)V", 7);
    EXPECT_THAT(heard, IsEmpty()) << "an answer out of the asking call finds a half-built window";

    layer.runPostedCalls();
    // The answers come in the order of the calls.
    EXPECT_THAT(heard, ElementsAre("no promo code", testing::HasSubstr("coins2"), "7 KSSException"));
}

TEST_F(JavaLayerTest, GameServicesLoginStaysUnanswered) {
    // Unlike network 7 above, which gets an exception, number 9 gets no answer at all, not even an
    // error.
    callVoid(kSocial, "login", "(I)V", 9);
    layer.runPostedCalls();
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(JavaLayerTest, ScreensOutsideTheGameSendItAwayAndBack) {
    callVoid(kServices, "openFeedbackWindow", "()V");
    layer.runPostedCalls();
    EXPECT_THAT(heard, ElementsAre("background", "foreground"));
}

TEST_F(JavaLayerTest, AnAnswerDoesNotBringAHiddenGameBack) {
    callVoid(kServices, "openFeedbackWindow", "()V");
    // The game is in the background already, so this call is not reported again. It does change
    // what the posted return may do: only toForeground brings the game back now.
    callVoid(kFrameLoop, "toBackground", "()V");
    layer.runPostedCalls();
    EXPECT_THAT(heard, ElementsAre("background"));
    callVoid(kFrameLoop, "toForeground", "()V");
    EXPECT_EQ(heard.back(), "foreground");
}

TEST_F(JavaLayerTest, SurvivesAMissingEntryOfTheLibrary) {
    // The fixture binds no nativeShow, so running this posted call fails. It comes first to show
    // that the one behind it still runs.
    callVoid(kAdHelper, "showVideoAd", "()V");
    callVoid(kServices, "createPromoCode", "(I)V", 5);
    testing::internal::CaptureStderr();
    layer.runPostedCalls();
    const std::string told = testing::internal::GetCapturedStderr();
    EXPECT_NE(told.find("nativeShow"), std::string::npos) << told;
    EXPECT_THAT(heard, ElementsAre("no promo code"));
}

TEST_F(JavaLayerTest, NewsWaitForTheFirstPlayerState) {
    // The file has to be in the home folder before the layer is asked for news.
    std::ofstream(layer.home() / "news.json") << "{}";
    callVoid(kAdHelper, "init", "()V");
    layer.runPostedCalls();
    callVoid(kAdHelper, "init", "()V");
    layer.runPostedCalls();
    layer.runPostedCalls();
    // Two calls of init and three rounds of posted calls bring the news only once.
    EXPECT_THAT(heard, ElementsAre("news {}"));
}

TEST_F(JavaLayerTest, APurchaseThatCantBePaidOrThatTheServerDoesNotHearOfHasFailed) {
    static constexpr const char* kCards = "ru/quorvo/games/android/tillbrook/Cards";
    layer.setEntry(kCards, "nativeShow", "(Ljava/lang/String;Ljava/lang/String;I)Z",
                   reinterpret_cast<void*>(showCard));
    const HttpServer server([](const HttpRequest& request) {
        // The space after the path makes it match as a whole, so "/store/purses" would not count.
        // Any other request, that of a purchase included, gets a 404.
        const bool isPurse = request.firstLine.starts_with("POST /store/purse ");
        return HttpServer::reply(isPurse ? "200 OK" : "404 Not Found", isPurse ? "199 50" : "");
    });
    const jobject address =
        engine::java::StaticMethod("java/net/URI", "create", "(Ljava/lang/String;)Ljava/net/URI;")
            .callObject({server.url("")});
    // A jobject does not tell its Java type, so the signature of the argument is given along with
    // it.
    engine::java::StaticMethod("ru/quorvo/games/android/tillbrook/Tillbrook", "useServer",
                               "(Ljava/net/URI;)V")
        .callVoid({{address, "Ljava/net/URI;"}});
    callVoid(kServices, "addSamsungProductPrice", "(Ljava/lang/String;D)V", "coins1", 1.99);
    callVoid(kServices, "addSamsungProductPrice", "(Ljava/lang/String;D)V", "coins3", 2.0);
    // The purse holds 199 hundredths and the price is 2,00, one hundredth too much. The card names
    // the price first and then both numbers of the server's answer, and closing it with true still
    // does not buy.
    callVoid(kServices, "buy", "(Ljava/lang/String;)V", "coins3");
    layer.runPostedCalls();
    callVoid(kCards, "closed", "(Z)V", true);
    layer.runPostedCalls();
    EXPECT_THAT(heard, ElementsAre("card purse 2,00 ¤|1,99 ¤|0,50 ¤", "not bought coins3"));
    heard.clear();

    // Here the price is exactly what the purse holds, so the store card opens. coins2 has no price
    // and is refused while that card is still open, which is why its line comes before that of
    // coins1.
    callVoid(kServices, "buy", "(Ljava/lang/String;)V", "coins1");
    callVoid(kServices, "buy", "(Ljava/lang/String;)V", "coins2");
    layer.runPostedCalls();
    callVoid(kCards, "closed", "(Z)V", true);
    // Three rounds leave room for answers that are posted only while an earlier round runs.
    for (int frame = 0; frame < 3; ++frame) layer.runPostedCalls();
    // The buyer agreed, but the server answered the purchase with a 404, so it counts as failed
    // and a last card says so.
    EXPECT_THAT(heard, ElementsAre("card store 1,99 ¤|1,99 ¤|0,50 ¤", "not bought coins2",
                                   "not bought coins1", "card over "));
}

TEST_F(JavaLayerTest, PricesAreWrittenInTheGamesLanguage) {
    using engine::java::StaticMethod;
    static constexpr const char* kLocale = "java/util/Locale";
    callVoid(kServices, "addSamsungProductPrice", "(Ljava/lang/String;D)V", "coins1", 0.99);
    // Only German is expected with a comma. Java would write Arabic and Marathi numbers in their
    // own digits and Polish ones with a comma, yet here all three must come out as "0.99". The
    // first pair is spelled out so that the type of the list can be deduced.
    for (const auto& [system, price] :
         {std::pair{"de-DE", "0,99 ¤"}, {"ar-EG", "0.99 ¤"}, {"mr-IN", "0.99 ¤"}, {"pl-PL", "0.99 ¤"}}) {
        const jobject locale =
            StaticMethod(kLocale, "forLanguageTag", "(Ljava/lang/String;)Ljava/util/Locale;")
                .callObject({system});
        // The default locale belongs to the whole machine, so it is set anew for each case before
        // the price is asked for.
        StaticMethod(kLocale, "setDefault", "(Ljava/util/Locale;)V")
            .callVoid({{locale, "Ljava/util/Locale;"}});
        heard.clear();
        callVoid(kServices, "getProductInfo", "(Ljava/lang/String;)V", "coins1");
        layer.runPostedCalls();
        EXPECT_THAT(heard, ElementsAre(testing::HasSubstr(price))) << system;
    }
}

TEST_F(JavaLayerTest, APageThatNoBrowserOpensIsNamedBeforeTheGameGoesOnOrEnds) {
    static constexpr const char* kCards = "ru/quorvo/games/android/tillbrook/Cards";
    layer.setEntry(kCards, "nativeShow", "(Ljava/lang/String;Ljava/lang/String;I)Z",
                   reinterpret_cast<void*>(showCard));
    // The only program on the search path is now an opener that reports failure.
    layer.useProgram("xdg-open", "exit 3");
    // The method that ends the game comes second, since the first must leave it running.
    for (const char* const method : {"openOurUrl", "openOurUrlWithKillProcess"}) {
        heard.clear();
        callVoid("ru/quorvo/games/mobile/utils/Utils", method, "(Ljava/lang/String;)V",
                 "/pages/feedback?a=1");
        // The script runs as a process of its own and may take a while, so the posted calls are
        // run again and again until the card appears.
        eventually([&] {
            layer.runPostedCalls();
            return !heard.empty();
        });
        // The path has gained the server's address and lost its query, and a line break stands
        // before its last part.
        EXPECT_THAT(heard, ElementsAre("card link http://localhost/pages/\nfeedback"));
        // Even the method that ends the game has to wait until the card with the address is
        // closed.
        EXPECT_EQ(callBool(kFrameLoop, "isEnding", "()Z"), false);
        callVoid(kCards, "closed", "(Z)V", true);
        layer.runPostedCalls();
    }
    EXPECT_EQ(callBool(kFrameLoop, "isEnding", "()Z"), true);
}

TEST_F(JavaLayerTest, TheStoreSellsAtThePricesHandedOver) {
    callVoid(kServices, "addSamsungProductPrice", "(Ljava/lang/String;D)V", "coins1", 1.99);
    callVoid(kServices, "getProductInfo", "(Ljava/lang/String;)V", "coins1");
    layer.runPostedCalls();
    // Only a name and a price were handed over, so the name also serves as title and description.
    // The price is written with the comma of the German game.
    EXPECT_THAT(heard, ElementsAre(R"([{"productId":"coins1","price":"1,99 ¤","title":"coins1",)"
                                   R"("description":"coins1"}])"));
}

TEST_F(JavaLayerTest, PicturesComeAsTextAndMissingOnesEmpty) {
    static constexpr const char* kPictures = "com/kestronet/kssocial/KSSocialImageLoader";
    layer.setEntry(kPictures, "onImageDownloaded", "(ILjava/lang/String;Ljava/lang/String;)V",
                   reinterpret_cast<void*>(pictureArrived));
    const HttpServer server([](const HttpRequest& request) {
        const bool found = request.firstLine.starts_with("GET /face.png ");
        // The missing picture gets the same 60 bytes, so only the status can tell the reader to
        // drop them.
        return HttpServer::reply(found ? "200 OK" : "404 Not Found", std::string(60, '\xff'));
    });
    // Four addresses that must fail, among them an empty one, a local file and a port above 65535,
    // and then one that works.
    const std::string urls[] = {"", "file:///etc/hostname", "http://localhost:99999/",
                                server.url("/missing.png"), server.url("/face.png")};
    // The index goes in as the network number, which later tells whose answer it is.
    for (int i = 0; i < 5; ++i) callVoid(kPictures, "downloadImage", "(ILjava/lang/String;)V", i, urls[i]);
    eventually([&] {
        layer.runPostedCalls();
        return heard.size() == 5;
    });
    // 60 bytes are 480 bits, which make 80 Base64 characters of 6 bits. All bits are set, and the
    // value 63 is written as a slash. The downloads may end in any order.
    EXPECT_THAT(heard, testing::UnorderedElementsAre("0 ", "1 ", "2 ", "3 ", "4 " + std::string(80, '/')));
}
