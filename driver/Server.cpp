#include "driver/Server.h"

#include "NQ/Curl/NQCurl.h"
#include "driver/Failure.h"

#include <nlohmann/json.hpp>

#include <optional>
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
    if (keepsOwnTime_ || std::exchange(toldTime_, time) == time) return;
    keepsOwnTime_ = ask(address_ + "/driver/clock", std::to_string(time.count())).status == kNotFound;
}

void Server::catchUp() const { ask(address_ + "/driver/clock", std::to_string(toldTime_.count())); }

void Server::happen(int uid, const std::string& what) const {
    bodyOf(ask(address_ + "/driver/happen?uid=" + std::to_string(uid), what));
}

void Server::signUp(const std::string& name, const std::string& password) const {
    NQ::Curl request(address_ + "/us/signup/");
    request.setPostRequestData(
        std::map<std::string, std::string>{{"username", name}, {"password", password}});
    std::string page;
    if (!request.perform(page) || page.find("recovery code") == std::string::npos)
        throw Failure("the portal refuses: " + page);
}

nlohmann::json Server::farm(int uid) const {
    return nlohmann::json::parse(bodyOf(ask(address_ + "/driver/farm?uid=" + std::to_string(uid), {})));
}

}
