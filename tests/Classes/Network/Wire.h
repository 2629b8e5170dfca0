/*
 * Turns test messages into frames and back, so that a test's server can speak the same framing as
 * the client.
 */
#pragma once

#include "Classes/Network/Frame.h"
#include "tests/support/Eventually.h"
#include "tests/support/GameTables.h"
#include "tests/support/LoopbackServer.h"

#include <optional>

// What the peers of the link's tests speak.

inline std::string framed(const Record& message) { return frame::encode(message); }

inline NQ::NQAmfCpp decoded(const std::string& body) {
    NQ::NQAmfCpp value;
    value.decode(body.data(), static_cast<int>(body.size()));
    return value;
}

// None once the client has gone.
inline std::optional<NQ::NQAmfCpp> readFrame(LoopbackServer::Stream& client) {
    char header[frame::kHeaderSize];
    // Header and body must each arrive whole; a stream that ends within either gives none.
    if (!client.read(header, sizeof header)) return std::nullopt;
    std::string body(frame::readLength(header), '\0');
    if (!client.read(body.data(), std::ssize(body))) return std::nullopt;
    return decoded(body);
}
