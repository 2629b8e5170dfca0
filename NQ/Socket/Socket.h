#pragma once

#include <atomic>
#include <chrono>
#include <cstddef>
#include <memory>
#include <string>
#include <system_error>

// A blocking TCP client. What goes wrong is told by the results; SocketErrorDescription keeps the cause.
//
// One thread at a time may use it; isConnected and clearError may be called from any thread.
class Socket {
public:
    // How long connecting may take, and how long the other side may be silent inside a transfer.
    std::chrono::milliseconds connectTimeout{20'000};
    std::chrono::milliseconds transferTimeout{20'000};
    // How long the other side may take to read the rest.
    std::chrono::milliseconds farewellTimeout{1'000};

    Socket();
    ~Socket();
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    // The port is a decimal number.
    bool connectToHost(const std::string& host, const std::string& port);
    void disconnect();
    // Tells the other side that nothing follows, and waits until it hangs up. What it still sends is not
    // read.
    void finishSending();
    // False after an error until that is cleared.
    bool isConnected() const { return connected_ && !error_; }
    void clearError() { error_ = false; }

    // The number of bytes that can be read without waiting.
    int getAvailableBytes() const;
    bool isDataForReadingAvailable() const { return getAvailableBytes() > 0; }
    // Waits for the next bytes and reads size of them at most. Gives their number, or -1 when the
    // connection is broken.
    int readMessage(std::size_t size, char* buffer, std::size_t bufferSize);
    // Writes the whole buffer.
    bool sendMessage(const char* buffer, std::size_t size);

    // Whether the device is online.
    static bool isNetrorkReachable();

private:
    struct Connection;

    void fail(const std::error_code& error);

    std::unique_ptr<Connection> connection_;
    std::atomic<bool> connected_ = false;
    std::atomic<bool> error_ = false;
};
