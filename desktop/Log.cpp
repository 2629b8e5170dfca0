#include "engine/java/JavaBridge.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>

// Where the two streams went before the log took them.
static int formerOutput = -1;
static int formerErrors = -1;

static void leadStreams(int output, int errors) {
    std::fflush(nullptr);
    dup2(output, STDOUT_FILENO);
    dup2(errors, STDERR_FILENO);
}

extern "C" {

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Log_nativeBegin(JNIEnv* env, jclass, jstring file) {
    const int log = open(engine::java::toText(env, file).c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND,
                         S_IRUSR | S_IWUSR);
    if (log < 0) return;
    formerOutput = dup(STDOUT_FILENO);
    formerErrors = dup(STDERR_FILENO);
    leadStreams(log, log);
    close(log);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Log_end(JNIEnv*, jclass) {
    if (formerOutput >= 0) leadStreams(formerOutput, formerErrors);
}
}
