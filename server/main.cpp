#include "Classes/GameData/ById.h"
#include "server/Server.h"
#include "server/storage/Database.h"

#include <unistd.h>

#include <csignal>
#include <iostream>
#include <thread>

static constexpr const char* kUsage =
    "usage: server --home DIR [--package DIR] [--port N] [--end-with-input]\n"
    "              [--for-driver [--farm FILE] [--clock SECONDS]]\n";

// The exit code by which the game knows what to ask of the player.
static constexpr int kDiskFull = 3;

struct Arguments {
    server::Options options;
    bool endsWithInput = false;
};

static std::optional<Arguments> readArguments(int count, char** words) {
    Arguments arguments;
    server::Options& options = arguments.options;
    options.package = PACKAGE;
    for (int i = 1; i < count; ++i) {
        const std::string_view word = words[i];
        const bool hasValue = i + 1 < count;
        if (word == "--end-with-input") {
            arguments.endsWithInput = true;
        } else if (word == "--for-driver") {
            options.isForDriver = true;
        } else if (word == "--home" && hasValue) {
            options.home = words[++i];
        } else if (word == "--package" && hasValue) {
            options.package = words[++i];
        } else if (word == "--farm" && hasValue) {
            options.farm = words[++i];
        } else if (word == "--clock" && hasValue) {
            options.clock = readId(words[++i]);
            if (options.clock < 1) return std::nullopt;
        } else if (word == "--port" && hasValue) {
            options.port = readId(words[++i]).value_or(-1);
        } else {
            return std::nullopt;
        }
    }
    if (options.home.empty() || options.port < 0 || options.port > 65535) return std::nullopt;
    if ((!options.farm.empty() || options.clock) && !options.isForDriver) return std::nullopt;
    return arguments;
}

static constexpr int kInputEnded = SIGUSR1;

// The input closes also when whoever started the server is killed.
static void awaitEndOfInput() {
    char ignored[256];
    ssize_t count = 0;
    do {
        count = read(STDIN_FILENO, ignored, sizeof ignored);
    } while (count > 0 || (count < 0 && errno == EINTR));
    kill(getpid(), kInputEnded);
}

// A log-out, a shutdown and Ctrl-C reach the game and its server at once, and the game still has something to
// tell the server then. So these signals are left to the game.
static void endWithInput(server::Options& options) {
    for (const int signal : {SIGHUP, SIGINT, SIGQUIT, SIGTERM}) std::signal(signal, SIG_IGN);
    options.endSignals = {kInputEnded};
    std::thread(awaitEndOfInput).detach();
}

int main(int count, char** words) try {
    std::optional<Arguments> arguments = readArguments(count, words);
    if (!arguments) {
        std::cerr << kUsage;
        return 2;
    }
    std::signal(SIGPIPE, SIG_IGN);
    if (arguments->endsWithInput) endWithInput(arguments->options);
    server::serve(arguments->options);
} catch (const server::DiskFull& failure) {
    std::cerr << failure.what() << '\n';
    return kDiskFull;
} catch (const std::exception& failure) {
    std::cerr << failure.what() << '\n';
    return 1;
}
