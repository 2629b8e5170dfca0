#pragma once

#include <string>

namespace server {

// 32 hexadecimal digits from the system's random source.
std::string newSecret();

// SHA-256 in hexadecimal digits: the only form in which a secret is kept.
std::string hashOf(const std::string& secret);

}
