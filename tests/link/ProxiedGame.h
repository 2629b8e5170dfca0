#pragma once

#include "driver/Proxy.h"
#include "tests/Classes/Network/LinkTest.h"
#include "tests/server/RunningServer.h"
#include "tests/support/FakeJava.h"

// The game without its pictures, on a saved farm. It goes its own way in, from the authorisation on, and
// reaches the real server only through proxies.
class ProxiedGame : public LinkTest {
protected:
    ProxiedGame();

    // Over HTTP, the socket is refused.
    void start(TransportType transport);
    // Lets time pass until another login is answered and its farm is loaded.
    void playUntilLoggedIn();
    // Lets time pass until the link is dropped for a silent reconnect.
    void playUntilDropped();
    static bool isAlertShown();

    void killServer();
    void restartServer();

    // The one that commands go through.
    Proxy& link() { return transport_ == TransportTypeSocket ? socket : web; }

private:
    TemporaryFolder home_;
    RunningServer program_;
    const Value firstKeys_;
    TransportType transport_ = TransportTypeSocket;

protected:
    Proxy web;
    Proxy socket;
    FakeJava java;
};
