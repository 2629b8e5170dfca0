#pragma once

#include <cstdint>
#include <string_view>

// Good enough to notice changes, and fast. The second form goes on from an earlier hash.
std::uint64_t hashOf(std::string_view data);
std::uint64_t hashOf(std::string_view data, std::uint64_t hash);

// The hash of the baker itself: what another baker has made is made again.
std::uint64_t programHash();
