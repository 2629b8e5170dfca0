#include "server/transports/WebServer.h"

#include "Classes/GameData/ById.h"
#include "server/Log.h"
#include "server/transports/Certificate.h"
#include "server/transports/Frames.h"

#include <httplib.h>

namespace server {

// Every poll that waits takes one.
static constexpr int kThreads = 32;

// The client appends paths with and without a slash to an address that ends in one.
static std::string patternOf(const std::string& path) { return "/{1,2}" + path; }

static void answer(const WebServer::Handler& handler, const httplib::Request& request, std::string body,
                   httplib::Response& response, const char* contentType = kBytes) try {
    httplib::Params fields = request.params;
    for (const auto& [name, part] : request.files) fields.emplace(name, part.content);
    const std::optional<std::string> reply = handler(
        {{std::next(request.matches.begin()), request.matches.end()}, std::move(fields), std::move(body)});
    response.status = reply ? 200 : 404;
    if (reply) response.set_content(*reply, contentType);
} catch (const std::exception& failure) {
    log(std::string("a web request failed: ") + failure.what());
    response.status = 500;
}

static std::unique_ptr<httplib::Server> makeServer(const Certificate* certificate) {
    if (!certificate) return std::make_unique<httplib::Server>();
    auto secure = std::make_unique<httplib::SSLServer>(certificate->file.c_str(), certificate->file.c_str());
    if (!secure->is_valid())
        throw std::runtime_error("The key in " + certificate->file.string() + " is damaged.");
    return secure;
}

std::string WebRequest::field(const std::string& name) const {
    const auto found = query.find(name);
    return found == query.end() ? std::string() : found->second;
}

int WebRequest::number(const std::string& name) const { return readId(field(name)).value_or(0); }

WebServer::WebServer(const std::string& host, int port, const Certificate* certificate)
    : server_(makeServer(certificate)) {
    server_->new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
    server_->set_keep_alive_max_count(1);
    server_->set_tcp_nodelay(true);
    server_->set_payload_max_length(kLongestRequest);
    // The library's own options would let a second server share the port.
    server_->set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    const int bound = port == 0                           ? server_->bind_to_any_port(host)
                      : server_->bind_to_port(host, port) ? port
                                                          : -1;
    if (bound < 0) throw std::runtime_error("The port " + std::to_string(port) + " can't be opened.");
    address_ = (certificate ? "https://" : "http://") + host + ":" + std::to_string(bound);
}

WebServer::~WebServer() {
    server_->stop();
    if (listener_.joinable()) listener_.join();
}

void WebServer::get(const std::string& path, Handler handler, const char* contentType) {
    server_->Get(patternOf(path), [=](const httplib::Request& request, httplib::Response& response) {
        answer(handler, request, {}, response, contentType);
    });
}

void WebServer::postForm(const std::string& path, Handler handler, const char* contentType) {
    server_->Post(patternOf(path), [=](const httplib::Request& request, httplib::Response& response) {
        answer(handler, request, {}, response, contentType);
    });
}

// The body is read here, as the library would take it for a form and allow it only 8 KB.
void WebServer::post(const std::string& path, Handler handler) {
    server_->Post(patternOf(path), [handler](const httplib::Request& request, httplib::Response& response,
                                             const httplib::ContentReader& read) {
        std::string body;
        const auto append = [&body](const char* bytes, std::size_t count) {
            return body.append(bytes, count).size() <= kLongestRequest;
        };
        const bool hasBody = request.has_header("Content-Length") || request.has_header("Transfer-Encoding");
        if (request.is_multipart_form_data() || (hasBody && !read(append))) {
            response.status = 400;
        } else {
            answer(handler, request, std::move(body), response);
        }
    });
}

void WebServer::start() {
    listener_ = std::thread([this] { server_->listen_after_bind(); });
    // Before it runs it can't be stopped.
    while (!server_->is_running()) std::this_thread::yield();
}

}
