/*
 * Puts a proxy between the game's socket and its server, so that the caller decides when bytes
 * pass. After useProxy, each lookup that names a port starts a proxy and, if that reaches the
 * server, goes on with the proxy's port. From then on carry releases the held bytes of each
 * direction that isn't stalled, for the newest proxy only.
 */
#include "driver/Wire.h"

#include "driver/Failure.h"
#include "driver/Proxy.h"
#include "driver/Server.h"

#include <netdb.h>

#include <atomic>
#include <mutex>
#include <thread>

namespace driver::wire {

static std::atomic<bool> isProxyUsed = false;
static bool areCommandsStalled = false;
static bool areAnswersStalled = false;

// Each link has its own, which the thread that connects puts here.
static std::mutex mutex;
static std::shared_ptr<Proxy> newestProxy;

// The shared pointer keeps the proxy alive for the caller even if a new link replaces it
// meanwhile.
static std::shared_ptr<Proxy> currentProxy() {
    const std::lock_guard lock(mutex);
    return newestProxy;
}

// A server that is down refuses the game itself.
static std::string portFor(const std::string& serverPort) {
    auto proxy = std::make_shared<Proxy>(serverPort);
    if (!proxy->reachesServer()) return serverPort;
    // Comes before the port is given away, so that no byte slips through ahead of the first carry.
    proxy->holdEverything();
    const std::lock_guard lock(mutex);
    newestProxy = std::move(proxy);
    return newestProxy->port();
}

static void requireProxy() {
    if (!isProxyUsed) throw Failure("use-proxy is missing");
}

void useProxy() { isProxyUsed = true; }

bool hasProxy() { return currentProxy() != nullptr; }

void stallCommands() {
    requireProxy();
    areCommandsStalled = true;
}

void stallAnswers() {
    requireProxy();
    areAnswersStalled = true;
}

void unstall() { areCommandsStalled = areAnswersStalled = false; }

void cut() {
    requireProxy();
    if (const auto proxy = currentProxy()) proxy->hangUp();
    unstall();
}

void carry(const Server& server) {
    const auto proxy = currentProxy();
    if (!proxy) return;
    if (!areCommandsStalled && proxy->letThrough(Proxy::ToServer)) server.catchUp();
    if (!areAnswersStalled) proxy->letThrough(Proxy::ToGame);
}

void carryDuring(const std::function<void()>& work, const Server& server) {
    if (!hasProxy()) return work();
    // Its destructor asks it to stop and joins it, even if the work throws.
    const std::jthread carrier([&server](const std::stop_token& isOver) {
        while (!isOver.stop_requested()) carry(server);
    });
    work();
}

// The linker leads the game's socket here when it looks its server up. HTTP has a resolver of its own.
extern "C" {

int __real_getaddrinfo(const char* host, const char* port, const addrinfo* hints, addrinfo** found);

int __wrap_getaddrinfo(const char* host, const char* port, const addrinfo* hints, addrinfo** found) {
    // The temporary string lives until the call has returned.
    return __real_getaddrinfo(host, isProxyUsed && port ? portFor(port).c_str() : port, hints, found);
}
}

}
