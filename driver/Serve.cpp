// The game's side of the talk with the process that plays the script; see GameProcess.java.
#include "driver/Clock.h"
#include "driver/Commands.h"
#include "driver/Game.h"
#include "driver/Reports.h"
#include "engine/base/Living.h"
#include "engine/java/JavaBridge.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <iostream>

using std::chrono::microseconds;

namespace driver {

// Keeps the standard output for the answers; the game's log goes to the file from now on.
static int takeOutput(const std::string& logFile) {
    const int output = dup(STDOUT_FILENO);
    const int log = open(logFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC, S_IRUSR | S_IWUSR);
    dup2(log >= 0 ? log : STDERR_FILENO, STDOUT_FILENO);
    if (log >= 0) close(log);
    std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);
    return output;
}

// Why the command failed, in one line; empty when it didn't.
static std::string attempt(Game& game, microseconds time, const std::string& command) {
    try {
        // Time has gone on while another device was played.
        if (time > clock::now()) game.skip(time - clock::now());
        perform(game, command);
        return "";
    } catch (const std::exception& failure) {
        std::string reason = failure.what();
        std::ranges::replace_if(reason, [](char c) { return c == '\n' || c == '\r'; }, ' ');
        return reason;
    }
}

extern "C" JNIEXPORT void JNICALL Java_ru_quorvo_games_driver_HeadlessGame_nativeServe(
    JNIEnv* env, jclass, jlong startTime, jstring server, jstring logFile, jboolean skipLogin) {
    // A play that is killed takes its games along, also in the middle of a command.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    const int answers = takeOutput(engine::java::toText(env, logFile));
    clock::advance(microseconds(startTime));
    reports::listen();
    engine::living::keepRoll();
    Game game(engine::java::toText(env, server), skipLogin);

    long long time = 0;
    std::string command;
    while (std::cin >> time && std::getline(std::cin, command)) {
        const std::string reason = attempt(game, microseconds(time), command);
        dprintf(answers, "%lld %s\n", static_cast<long long>(clock::now().count()), reason.c_str());
    }
}

}
