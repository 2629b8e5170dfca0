/*
 * Starts the server as a child process and speaks to it over HTTP and over plain TCP sockets.
 * start passes the options, ties the child's streams to pipes and a file, and waits for the line
 * with the address, on which port and all requests depend. Ending goes through askToEnd and end,
 * and end also collects the exit code. A restart needs the former process to have been ended,
 * since start overwrites process_ and input_, and it takes the port from the address of the last
 * run.
 */
#include "tests/server/RunningServer.h"

#include "server/transports/Frames.h"

#include <fcntl.h>
#include <httplib.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <fstream>

static constexpr int kPatience = 40; // seconds

RunningServer::RunningServer(const std::filesystem::path& home, std::vector<std::string> options,
                             Starter starter)
    : home_(home), starter_(starter) {
    start(std::move(options));
}

void RunningServer::start(std::vector<std::string> options) {
    options.insert(options.begin(), {SERVER, "--home", home_});
    if (starter_ == Game) options.emplace_back("--end-with-input");
    std::vector<char*> words;
    // The words point into the strings of options, which must stay unchanged until the program is
    // spawned.
    for (std::string& option : options) words.push_back(option.data());
    words.push_back(nullptr);

    int input[2], output[2];
    // Without O_CLOEXEC the child would inherit the writing end of its own input and wouldn't
    // notice when it is closed here. The copies that dup2 makes for the child lose the flag and
    // stay open.
    if (pipe2(input, O_CLOEXEC) != 0 || pipe2(output, O_CLOEXEC) != 0) throw std::runtime_error("no pipes");
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, input[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, output[1], STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&files, STDERR_FILENO, (scratch_.path / "errors").c_str(),
                                     O_WRONLY | O_CREAT, 0600);
    // posix_spawn returns its error number and doesn't report it through errno.
    const int failure = posix_spawn(&process_, SERVER, &files, nullptr, words.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    if (failure) throw std::runtime_error("the server can't be started");
    // The child has its own copies of these ends. If output[1] stayed open here, the read below
    // would wait forever for a child that died without a word.
    close(input[0]);
    close(output[1]);
    input_ = input[1];

    address.clear();
    // Stops at the end of the line or of the stream, so a child that ends at once leaves the
    // address empty.
    for (char letter = 0; read(output[0], &letter, 1) == 1 && letter != '\n';) address += letter;
    close(output[0]);
}

static RunningServer::Reply transfer(const std::string& address, const char* method, const std::string& path,
                                     const std::string& body) {
    // The client writes on when the server has refused a long request and gone.
    std::signal(SIGPIPE, SIG_IGN);
    httplib::Client client(address);
    client.set_read_timeout(kPatience);
    // The path goes out as the test wrote it: an escape such as %3C must not be encoded again.
    client.set_url_encode(false);
    httplib::Request request;
    request.method = method;
    request.path = path.starts_with(address) ? path.substr(address.size()) : path;
    request.body = body;
    // As curl calls every body.
    if (request.method == "POST") request.set_header("Content-Type", "application/x-www-form-urlencoded");
    const httplib::Result result = client.send(request);
    return result ? RunningServer::Reply{result->status, result->body} : RunningServer::Reply();
}

RunningServer::Reply RunningServer::get(const std::string& path) const {
    return transfer(address, "GET", path, "");
}

RunningServer::Reply RunningServer::post(const std::string& path, const std::string& body) const {
    return transfer(address, "POST", path, body);
}

// Takes two requests: the first creates the farm, the second selects it by its new uid and brings
// the pass. The game port is kept for kill, which has to hold it as well.
Value RunningServer::registerFarm(const std::string& deviceName) {
    const auto ask = [this](const Value& request) {
        return server::decodeRecord(post("/proj/auth.php", request.serializeAmf()).body).value();
    };
    const Value created = ask(authRequest(device(deviceName), "register"));
    Value pass = ask(authRequest(device(deviceName), "select_user", created.at("user_created").at("uid")));
    gamePort_ = pass.at("port").toStr();
    return pass;
}

void RunningServer::signal(int number) const {
    // A pid of 0 would send the signal to the whole process group, the tests included.
    if (process_ != 0) ::kill(process_, number);
}

// The ports can be held only after end has waited for the process, which owns them until then.
void RunningServer::kill() {
    signal(SIGKILL);
    end();
    heldPorts_.emplace_back(port());
    if (!gamePort_.empty()) heldPorts_.emplace_back(gamePort_);
}

// port() has to be read before start clears the address. The held ports are released once the
// program has given its first line.
void RunningServer::restart(std::vector<std::string> options) {
    options.insert(options.end(), {"--port", port()});
    start(std::move(options));
    heldPorts_.clear();
}

void RunningServer::askToEnd() {
    // The exchange makes a second call harmless. Closing the same number twice could hit a file
    // that was opened in between.
    if (input_ >= 0) close(std::exchange(input_, -1));
    if (starter_ == Person) signal(SIGTERM);
}

// May be called again, as the destructor does: process_ is then 0 and the kept exit code is
// returned.
int RunningServer::end() {
    if (process_ == 0) return exitCode_;
    askToEnd();
    int status = 0;
    waitpid(std::exchange(process_, 0), &status, 0);
    return exitCode_ = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

std::string RunningServer::standardError() const {
    std::ostringstream text;
    text << std::ifstream(scratch_.path / "errors").rdbuf();
    return text.str();
}

GameSocket::GameSocket(const Value& pass) : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const timeval patience = {kPatience / 2, 0};
    // After 20 seconds without data recv fails with EAGAIN, which receiveAll turns into an
    // exception.
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    sockaddr_in peer{};
    peer.sin_family = AF_INET;
    peer.sin_port = htons(static_cast<std::uint16_t>(pass.at("port").intValue()));
    peer.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (connect(socket_, reinterpret_cast<sockaddr*>(&peer), sizeof peer) != 0)
        throw std::runtime_error("the game socket doesn't answer");
}

GameSocket::~GameSocket() { close(socket_); }

void GameSocket::sendBytes(const std::string& bytes) const {
    ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
}

void GameSocket::send(const Value& request) const { sendBytes(server::frameOf(request)); }

// False when the connection ends before all the bytes have come.
static bool receiveAll(int socket, void* bytes, std::size_t count) {
    const ssize_t received = recv(socket, bytes, count, MSG_WAITALL);
    if (received < 0 && errno == EAGAIN) throw std::runtime_error("the server is silent");
    return received == static_cast<ssize_t>(count);
}

Value GameSocket::receive() const {
    server::FrameHeader header;
    if (!receiveAll(socket_, header.data(), header.size())) return {};
    std::string body(server::lengthIn(header), '\0');
    return receiveAll(socket_, body.data(), body.size()) ? server::decodeRecord(body).value() : Value();
}

// Peeking takes nothing from the stream. EAGAIN means open and quiet, 0 bytes mean closed, and a
// waiting byte gives false too.
bool GameSocket::isOpen() const {
    char ignored = 0;
    return recv(socket_, &ignored, 1, MSG_DONTWAIT | MSG_PEEK) < 0 && errno == EAGAIN;
}

// Takes the next message for the answer, so anything that was sent earlier must have been received
// before.
Value GameSocket::ask(const Value& request) const {
    send(request);
    return receive();
}
