/*
 * Feeds mouse moves to SDL and counts what the Java window hands out for them. With the way
 * wanted, the three moves come singly; otherwise they come as one event.
 */
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"

#include <SDL.h>
#include <gtest/gtest.h>

static constexpr const char* kWindow = "ru/quorvo/games/desktop/Window";

static void moveMouseTo(int x) {
    SDL_Event event{};
    event.type = SDL_MOUSEMOTION;
    event.motion.windowID = 1;
    event.motion.x = x;
    SDL_PushEvent(&event);
}

// Asks until Java answers null, so counting also empties the queue.
static int countEvents(bool isWayWanted) {
    JNIEnv* const env = engine::java::environment();
    const jclass window = env->FindClass(kWindow);
    const jmethodID next = env->GetStaticMethodID(window, "nextEvent", "(Z)Lru/quorvo/games/desktop/Event;");
    int count = 0;
    while (env->CallStaticObjectMethod(window, next, isWayWanted)) ++count;
    return count;
}

TEST(Events, TheWayOfTheMouseBetweenTwoFramesIsToldWhereItIsWanted) {
    const JavaLayer layer;
    ASSERT_TRUE(engine::java::callVoid(kWindow, "reachDisplay", "(Z)V", false));
    ASSERT_TRUE(engine::java::callVoid(kWindow, "open", "(IIZ)V", 960, 640, false));
    // Throws away what opening the window has queued, which would otherwise be counted with the
    // first moves.
    countEvents(true);
    for (const bool isWayWanted : {false, true}) {
        for (const int x : {100, 200, 300}) moveMouseTo(x);
        EXPECT_EQ(countEvents(isWayWanted), isWayWanted ? 3 : 1);
    }
}
