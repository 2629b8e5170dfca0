/*
 * Speaks HTTP with a server at one address, in two ways. The calls under /driver/ go through
 * ask(), and those that need a good answer pass it to bodyOf(), which throws on anything but a
 * 200. The pages for players go through submit(), which keeps the recovery code that a later
 * resetPassword() sends back.
 */
#include "driver/Server.h"

#include "NQ/Curl/NQCurl.h"
#include "driver/Failure.h"

#include <nlohmann/json.hpp>

#include <optional>
#include <regex>
#include <utility>

namespace driver {

static constexpr long kOk = 200;
static constexpr long kNotFound = 404;
static constexpr double kLongestRequest = 120;

struct Answer {
    // 0 when none came.
    long status = 0;
    std::string body;
};

static Answer ask(const std::string& url, const std::optional<std::string>& posted) {
    NQ::Curl request(url);
    request.setMaxRequestTime(kLongestRequest);
    if (posted) request.setPostRequestData(*posted, "Content-Type: text/plain");
    Answer answer;
    request.perform(answer.body);
    answer.status = request.getHttpCode();
    return answer;
}

static std::string bodyOf(const Answer& answer) {
    if (answer.status == 0) throw Failure("the server does not answer");
    if (answer.status != kOk)
        throw Failure("the server refuses with " + std::to_string(answer.status) + " " + answer.body);
    return answer.body;
}

void Server::setClock(std::chrono::seconds time) {
    // The exchange stores the new second and compares the old one with it in one step, so many
    // calls within a second cost one request.
    if (keepsOwnTime_ || std::exchange(toldTime_, time) == time) return;
    const Answer answer = ask(address_ + "/driver/clock", std::to_string(time.count()));
    // After a 404 the server is not told the time by this method again.
    keepsOwnTime_ = answer.status == kNotFound;
    // If 100 was told and the server answers 130, the lead is 30 and timeOnFarms() gives 130.
    if (answer.status == kOk) lead_ = std::chrono::seconds(std::stoll(answer.body)) - time;
}

// Tells the second that was told last, for the sake of waiting: ask() blocks until the request is
// over.
void Server::catchUp() const { ask(address_ + "/driver/clock", std::to_string(toldTime_.count())); }

void Server::happen(int uid, const std::string& what) const {
    bodyOf(ask(address_ + "/driver/happen?uid=" + std::to_string(uid), what));
}

void Server::signUp(const std::string& name, const std::string& password) {
    submit("/us/signup/", {{"username", name}, {"password", password}});
}

void Server::resetPassword(const std::string& name, const std::string& password) {
    submit("/password_reset/", {{"username", name}, {"password", password}, {"code", recoveryCodes_[name]}});
}

void Server::submit(const std::string& page, std::map<std::string, std::string> form) {
    NQ::Curl request(address_ + page);
    request.setPostRequestData(form);
    std::string answer;
    std::smatch code;
    if (!request.perform(answer) || !std::regex_search(answer, code, std::regex("<code>(.*)</code>")))
        throw Failure("the portal refuses: " + answer);
    // Each success replaces the code kept for that name, so the next reset sends the newest one.
    recoveryCodes_[form["username"]] = code[1];
}

nlohmann::json Server::farm(int uid) const {
    return nlohmann::json::parse(bodyOf(ask(address_ + "/driver/farm?uid=" + std::to_string(uid), {})));
}

}
