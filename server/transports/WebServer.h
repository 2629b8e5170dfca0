#pragma once

#include "server/transports/WebListener.h"

#include <map>
#include <vector>

namespace server {

constexpr const char* kBytes = "application/octet-stream";
constexpr const char* kHtml = "text/html; charset=utf-8";

struct WebRequest {
    std::vector<std::string> captures; // of the groups in the path's pattern
    std::multimap<std::string, std::string> query;
    std::string body;
    std::string acceptedLanguages; // as the browser lists them

    // A field of the query or of a posted form; empty when it is missing.
    std::string field(const std::string& name) const;
    // The same as a number; 0 when it is none.
    int number(const std::string& name) const;
};

// HTTP on threads of its own, for the game and for the pages of this server.
class WebServer {
public:
    // Returns the body of the reply; nothing gives the status 404.
    using Handler = std::function<std::optional<std::string>(const WebRequest&)>;

    // Port 0 is any free one. With a certificate it speaks HTTPS. Throws when the port can't be had.
    WebServer(const std::string& host, int port, const Certificate* certificate = nullptr);
    ~WebServer();

    const std::string& address() const { return address_; }

    // The path is a regular expression, without the slashes at its beginning.
    void get(const std::string& path, Handler handler, const char* contentType = kBytes);
    void post(const std::string& path, Handler handler);
    // Multipart, or as a browser sends it.
    void postForm(const std::string& path, Handler handler, const char* contentType);
    void start() { listener_.start(); }

private:
    class Routes;

    std::string replyTo(const std::string& request) const;

    std::unique_ptr<Routes> routes_;
    WebListener listener_;
    std::string address_;
};

}
