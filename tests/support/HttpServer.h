#pragma once

#include "tests/support/LoopbackServer.h"

#include <mutex>
#include <vector>

struct HttpRequest {
    // "POST /path HTTP/1.1"
    std::string firstLine;
    std::string headers;
    std::string body;
};

// Answers every request with what the function returns and keeps the requests.
class HttpServer {
public:
    using Answer = std::function<std::string(const HttpRequest&)>;

    explicit HttpServer(Answer answer);

    std::string url(const std::string& path = "/") const;
    std::vector<HttpRequest> requests() const;

    // A whole reply: reply("200 OK", "text").
    static std::string reply(const std::string& status, const std::string& body,
                             const std::string& headerLines = "");

private:
    void serve(LoopbackServer::Stream& client);

    Answer answer_;
    mutable std::mutex mutex_;
    std::vector<HttpRequest> requests_;
    LoopbackServer server_;
};
