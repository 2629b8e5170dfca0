/*
 * Tests the calls from C++ into static Java methods: their answers, texts in both directions and
 * what happens when a call cannot succeed. A call that gives a value answers with an empty
 * optional on failure, and one without a value with false. Each test that needs the virtual
 * machine makes a JavaLayer first.
 */
#include "engine/java/JavaBridge.h"

#include "engine/director/Platform.h"
#include "tests/java/JavaLayer.h"

#include <gtest/gtest.h>

#include <thread>

using namespace engine;

static constexpr const char* kUnique = "ru/quorvo/games/mobile/unique/Unique";

TEST(JavaBridge, CallsStaticMethods) {
    const JavaLayer layer;
    EXPECT_EQ(java::callText(kUnique, "getClasspath", "()Ljava/lang/String;"),
              "ru.quorvo.games.android.tillbrook");
    EXPECT_GT(java::callInt(kUnique, "getTotalRamSize", "()I"), 100);
    EXPECT_EQ(java::callBool("ru/quorvo/nqgservice/NQGSHelper", "isGoogleBilling", "()Z"), true);
}

TEST(JavaBridge, SurvivesWhatIsMissing) {
    const JavaLayer layer;
    testing::internal::CaptureStdout();
    EXPECT_EQ(java::callText("ru/quorvo/Missing", "getClasspath", "()Ljava/lang/String;"), std::nullopt);
    EXPECT_EQ(java::callInt(kUnique, "missing", "()I"), std::nullopt);
    // The return type is part of the signature, so asking for "()V" does not find the method
    // declared as "()I".
    EXPECT_FALSE(java::callVoid(kUnique, "getTotalRamSize", "()V")) << "that one gives a number";
    const std::string told = testing::internal::GetCapturedStdout();

    EXPECT_NE(told.find("ru/quorvo/Missing.getClasspath"), std::string::npos);
    EXPECT_NE(told.find("Unique.missing()I"), std::string::npos);
    // A failed lookup leaves a Java exception pending, and most JNI calls are not allowed until it
    // is cleared.
    EXPECT_FALSE(java::environment()->ExceptionCheck());
}

TEST(JavaBridge, SurvivesAnExceptionInTheMethod) {
    const JavaLayer layer;
    EXPECT_EQ(java::callInt("java/lang/Integer", "parseInt", "(Ljava/lang/String;)I", "seven"), std::nullopt);
    // The same method works right after its exception, so nothing of the failure has stuck to the
    // thread.
    EXPECT_EQ(java::callInt("java/lang/Integer", "parseInt", "(Ljava/lang/String;)I", "7"), 7);
}

TEST(JavaBridge, CarriesTextsBeyondTheBasicPlane) {
    const JavaLayer layer;
    const std::string text = "Ферма \U0001F404";
    // The five letters and the space take one UTF-16 unit each, so the cow begins at index 6. It
    // needs two units there, and four bytes in UTF-8, a form that JNI's own modified UTF-8 does
    // not use.
    EXPECT_EQ(java::callInt("java/lang/Character", "codePointAt", "(Ljava/lang/CharSequence;I)I", text, 6),
              0x1F404);
    EXPECT_EQ(java::callText("java/lang/String", "valueOf", "(Ljava/lang/Object;)Ljava/lang/String;", text),
              text);
}

TEST(JavaBridge, WorksOnEveryThread) {
    const JavaLayer layer;
    std::optional<std::string> answer;
    // A new thread is not known to the virtual machine until it is attached, and a JNIEnv belongs
    // to one thread alone. The join makes the answer ready to read.
    std::thread([&] { answer = java::callText(kUnique, "getDeviceName", "()Ljava/lang/String;"); }).join();
    EXPECT_EQ(answer, "Linux desktop");
}

// No JavaLayer is made here, because it would start a machine that stays for the rest of the
// process.
TEST(JavaBridge, HasNoAnswersWithoutAVirtualMachine) { EXPECT_EQ(platform::currentLanguage(), std::nullopt); }
