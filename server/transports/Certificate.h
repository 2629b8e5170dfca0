#pragma once

#include <filesystem>
#include <string>

namespace server {

// A private key, and a certificate for it that is signed by nobody else. Clients must be told to trust it.
class Certificate {
public:
    // Both are made for that IP address when the file doesn't exist yet. Throws when it is damaged.
    Certificate(const std::filesystem::path& pemFile, const std::string& host);

    const std::filesystem::path file;
    // In PEM, without the key.
    const std::string& text() const { return text_; }

private:
    std::string text_;
};

}
