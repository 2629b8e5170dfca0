/*
 * Serves clients of a LoopbackServer: serve() reads a request, stores it under the lock and sends
 * back what the answer function makes of it.
 */
#include "tests/support/HttpServer.h"

HttpServer::HttpServer(Answer answer)
    : answer_(std::move(answer)), server_([this](LoopbackServer::Stream& client) { serve(client); }) {}

std::string HttpServer::url(const std::string& path) const {
    return "http://127.0.0.1:" + server_.port() + path;
}

std::vector<HttpRequest> HttpServer::requests() const {
    const std::lock_guard lock(mutex_);
    return requests_;
}

std::string HttpServer::reply(const std::string& status, const std::string& body,
                              const std::string& headerLines) {
    // Extra header lines must bring their own "\r\n", as the empty line that ends the headers
    // follows them directly.
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\n" + headerLines + "\r\n" + body;
}

void HttpServer::serve(LoopbackServer::Stream& client) {
    HttpRequest request;
    std::size_t bodyLength = 0;
    std::getline(client, request.firstLine);
    // std::getline removes only the "\n", so the empty line after the headers arrives as "\r".
    for (std::string line; std::getline(client, line) && line != "\r";) {
        request.headers += line + "\n";
        static const std::string lengthHeader = "Content-Length: ";
        if (line.starts_with(lengthHeader)) bodyLength = std::stoul(line.substr(lengthHeader.size()));
    }
    request.body.resize(bodyLength);
    client.read(request.body.data(), static_cast<std::streamsize>(bodyLength));
    {
        const std::lock_guard lock(mutex_);
        requests_.push_back(request);
    }
    // Called without the lock, so the function may ask for requests() itself.
    client << answer_(request) << std::flush;
}
