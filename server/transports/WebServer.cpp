/*
 * Answers HTTP requests with the library's parser and router but without its sockets. WebListener
 * delivers the bytes of a request, replyTo feeds them to the library through a stream in memory,
 * and what the library writes there is the reply. Before any route is looked up, a check refuses
 * requests that aren't meant for this server. Handlers run on the threads of the answers, several
 * at once, so they must bear that, and paths are to be registered before start.
 */
#include "server/transports/WebServer.h"

#include "Classes/GameData/ById.h"
#include "server/Log.h"
#include "server/transports/Frames.h"

#include <httplib.h>

namespace server {

namespace {

// A request that has arrived, and the reply to it.
class Exchange : public httplib::Stream {
public:
    // Only a view is kept, so the request has to outlive the exchange.
    explicit Exchange(std::string_view request) : request_(request) {}

    std::string reply;

    bool is_readable() const override { return true; }
    bool is_writable() const override { return true; }
    ssize_t read(char* bytes, std::size_t count) override {
        // Copies no more than is left: with 10 bytes left and 4 asked for, it gives 4 and leaves
        // 6. At the end it gives 0, which the library takes for a closed connection.
        const std::size_t taken = request_.copy(bytes, count);
        request_.remove_prefix(taken);
        return static_cast<ssize_t>(taken);
    }
    ssize_t write(const char* bytes, std::size_t count) override {
        reply.append(bytes, count);
        return static_cast<ssize_t>(count);
    }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return 0; }

private:
    std::string_view request_; // what is left of it
};

}

// The library keeps process_request protected; this opens it to replyTo.
class WebServer::Routes : public httplib::Server {
public:
    using httplib::Server::process_request;
};

// The client appends paths with and without a slash to an address that ends in one.
static std::string patternOf(const std::string& path) { return "/{1,2}" + path; }

// Turns the library's request into a WebRequest and the handler's result into a status. An
// exception ends here as status 500, so it reaches neither the library nor the listener.
static void answer(const WebServer::Handler& handler, const httplib::Request& request, std::string body,
                   httplib::Response& response, const char* contentType = kBytes) try {
    httplib::Params fields = request.params;
    // The parts of a multipart form join the other fields, so a handler reads both kinds by name.
    // A name that comes twice keeps both values.
    for (const auto& [name, part] : request.files) fields.emplace(name, part.content);
    // The first match is the whole path and is skipped, so captures[0] is the first group of the
    // pattern.
    const std::optional<std::string> reply =
        handler({{std::next(request.matches.begin()), request.matches.end()},
                 std::move(fields),
                 std::move(body),
                 request.get_header_value("Accept-Language")});
    response.status = reply ? 200 : 404;
    if (reply) response.set_content(*reply, contentType);
} catch (const std::exception& failure) {
    log(std::string("a web request failed: ") + failure.what());
    response.status = 500;
}

// A browser adds the page that asks, and the name under which it has found this machine, which may be
// anybody's. The port can be another's that leads here.
static bool isOwnPageOrGame(const httplib::Request& request, const std::string& host,
                            const std::string& scheme) {
    const std::string asked = request.get_header_value("Host");
    // "localhost:8080" becomes "localhost"; without a colon the whole text is the name.
    const std::string name = asked.substr(0, asked.rfind(':'));
    return (name == host || name == "localhost") &&
           (!request.has_header("Origin") || request.get_header_value("Origin") == scheme + asked);
}

std::string WebRequest::field(const std::string& name) const {
    const auto found = query.find(name);
    return found == query.end() ? std::string() : found->second;
}

int WebRequest::number(const std::string& name) const { return readId(field(name)).value_or(0); }

WebServer::WebServer(const std::string& host, int port, const Certificate* certificate)
    : routes_(std::make_unique<Routes>()),
      listener_(host, port, certificate, [this](const std::string& request) { return replyTo(request); }) {
    const std::string scheme = certificate ? "https://" : "http://";
    // Asked of the listener, since the given port may have been 0.
    address_ = scheme + host + ":" + std::to_string(listener_.port());
    routes_->set_payload_max_length(kLongestRequest);
    // Host and scheme are captured by copy because the handler outlives the constructor. "Handled"
    // ends the request with the status set here, and "Unhandled" lets it go on to the routes.
    routes_->set_pre_routing_handler([=](const httplib::Request& request, httplib::Response& response) {
        if (!isOwnPageOrGame(request, host, scheme))
            response.status = 403;
        else if (request.has_header("Content-Encoding"))
            response.status = 415; // a few bytes can unpack to any number
        else if (request.ranges.size() > 1)
            response.status = 416; // each would be a copy
        else
            return httplib::Server::HandlerResponse::Unhandled;
        return httplib::Server::HandlerResponse::Handled;
    });
}

// Defined here, where Routes is complete, as the pointer to it couldn't be deleted otherwise.
WebServer::~WebServer() = default;

// Each call has an exchange of its own, so several threads can be in here together.
std::string WebServer::replyTo(const std::string& request) const try {
    Exchange exchange(request);
    bool isClosed = false;
    // Newer versions of the library want to be told both ends of the connection.
    const auto process = [&](auto& routes) {
        // The parameter is `auto` so that the branch for the other form of the library is dropped
        // without being compiled. The `true` says that the connection closes after this reply, as
        // the listener takes one request from each.
        if constexpr (requires { routes.process_request(exchange, "", 0, "", 0, true, isClosed, nullptr); })
            routes.process_request(exchange, "", 0, "", 0, true, isClosed, nullptr);
        else
            routes.process_request(exchange, true, isClosed, nullptr);
    };
    process(*routes_);
    return std::move(exchange.reply);
} catch (const std::exception& failure) {
    log(std::string("a web request can't be read: ") + failure.what());
    // An empty reply: the listener then closes the connection without having sent anything.
    return {};
}

// The content type is kept as a pointer, so it must be a string that lasts as long as the server,
// as kBytes and kHtml do.
void WebServer::get(const std::string& path, Handler handler, const char* contentType) {
    routes_->Get(patternOf(path), [=](const httplib::Request& request, httplib::Response& response) {
        answer(handler, request, {}, response, contentType);
    });
}

void WebServer::postForm(const std::string& path, Handler handler, const char* contentType) {
    routes_->Post(patternOf(path), [=](const httplib::Request& request, httplib::Response& response) {
        // The body stays empty, since the library has already taken the form apart into fields.
        answer(handler, request, {}, response, contentType);
    });
}

// The body is read here, as the library would take it for a form and allow it only 8 KB.
void WebServer::post(const std::string& path, Handler handler) {
    routes_->Post(patternOf(path), [handler](const httplib::Request& request, httplib::Response& response,
                                             const httplib::ContentReader& read) {
        std::string body;
        const auto append = [&body](const char* bytes, std::size_t count) {
            // Giving false stops the reading, so a body that doesn't tell its length is limited as
            // well.
            return body.append(bytes, count).size() <= kLongestRequest;
        };
        const bool hasBody = request.has_header("Content-Length") || request.has_header("Transfer-Encoding");
        // Multipart forms belong to postForm. They are refused here before the reader is called,
        // and a body that breaks off or is too long gets the same status.
        if (request.is_multipart_form_data() || (hasBody && !read(append))) {
            response.status = 400;
        } else {
            answer(handler, request, std::move(body), response);
        }
    });
}

}
