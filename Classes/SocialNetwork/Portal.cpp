#include "Classes/SocialNetwork/Portal.h"

#include "NQ/Curl/NQCurl.h"
#include "NQ/Curl/UrlEncode.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

static json replyTo(NQ::Curl& request) {
    std::string body;
    return request.perform(body) ? json::parse(body, nullptr, false) : json();
}

static std::string textIn(const json& reply, const char* name) {
    return reply.contains(name) && reply[name].is_string() ? reply[name].get<std::string>() : std::string();
}

std::string Portal::signUpPage() const {
    return site_ + "/us/signup/?continue=" + urlencode(site_ + "/pages/home");
}

std::string Portal::requestToken(std::string login, const std::string& password) const {
    // A phone number in its international form.
    if (login.size() >= 2 && login.front() == '+') login.erase(0, 1);
    return ask("/token", {{"grant_type", "password"}, {"password", password}, {"username", login}},
               "access_token");
}

std::string Portal::requestUserId(const std::string& token) const {
    return ask("/check", {{"access_token", token}}, "user_id");
}

std::string Portal::ask(const char* path, std::map<std::string, std::string> form, const char* name) const {
    NQ::Curl inquiry(site_ + "/portal.json");
    const json endpoint = replyTo(inquiry);
    const std::string address = textIn(endpoint, "address");
    if (!address.starts_with("https://")) return {}; // no password travels in the clear

    NQ::Curl request(address + path);
    if (const std::string certificate = textIn(endpoint, "certificate"); !certificate.empty())
        request.trustOnly(certificate);
    form["client_id"] = "Tillbrook";
    request.setPostRequestData(form, "user-agent: Tillbrook");
    return textIn(replyTo(request), name);
}
