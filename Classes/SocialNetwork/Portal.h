#pragma once

#include <map>
#include <string>
#include <utility>

// The maker's account portal. Its pages lie on the authorisation server, which also names the address and the
// certificate of the endpoint that takes passwords.
class Portal {
public:
    explicit Portal(std::string authorizationAddress) : site_(std::move(authorizationAddress)) {}

    std::string signUpPage() const;
    std::string passwordResetPage() const { return site_ + "/password_reset/"; }

    // Both wait for the answer, and give an empty text on any failure.
    std::string requestToken(std::string login, const std::string& password) const;
    std::string requestUserId(const std::string& token) const;

private:
    // The text that the reply has under that name.
    std::string ask(const char* path, std::map<std::string, std::string> form, const char* name) const;

    const std::string site_;
};
