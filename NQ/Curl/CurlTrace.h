#pragma once

#include <curl/curl.h>

#include <cstddef>

// A debug callback for libcurl that writes all that is sent and received to standard error.
int traceTransfer(CURL* handle, curl_infotype kind, char* data, std::size_t size, void* unused);
