#pragma once

#include <string>

// The reply tag of a login.
inline constexpr char kLoginTag[] = "authRequest";

// Where the game server is.
struct ConnectParams {
    std::string host;
    std::string port;
    double connectTimeout = 0; // seconds that the socket has, before HTTP is tried
    std::string httpUrl;
};

enum TransportType : int {
    TransportTypeSocket = 0,
    TransportTypeHttp = 1,
    TransportTypeNone = 2,
};

// How the metrics name a transport.
inline int metricValue(TransportType type) {
    if (type == TransportTypeNone) return -1;
    return type == TransportTypeHttp ? 1 : 2;
}
