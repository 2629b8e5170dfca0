/*
 * Prints the pieces of a transfer to standard error as libcurl hands them over. traceTransfer
 * writes informational text as it comes; other kinds get a heading with their size, followed by
 * rows from writeRows. Kinds without a heading are skipped.
 */
#include "NQ/Curl/CurlTrace.h"

#include <algorithm>
#include <cstdio>
#include <string>
#include <string_view>

static const char* headingOf(curl_infotype kind) {
    switch (kind) {
    case CURLINFO_HEADER_IN:
        return "<= Recv header";
    case CURLINFO_HEADER_OUT:
        return "=> Send header";
    case CURLINFO_DATA_IN:
        return "<= Recv data";
    case CURLINFO_DATA_OUT:
        return "=> Send data";
    case CURLINFO_SSL_DATA_IN:
        return "<= Recv SSL data";
    case CURLINFO_SSL_DATA_OUT:
        return "=> Send SSL data";
    default:
        return nullptr;
    }
}

static void writeRows(std::string_view bytes) {
    static constexpr std::size_t width = 64;
    for (std::size_t start = 0; start < bytes.size();) {
        const std::size_t lineEnd = bytes.find("\r\n", start);
        // A line break at most 64 bytes ahead ends the row and is swallowed: "Host: a\r\n" prints
        // 7 characters, and the next row starts at offset 9.
        const bool endsInRow = lineEnd != std::string_view::npos && lineEnd - start <= width;
        std::string row(bytes.substr(start, endsInRow ? lineEnd - start : width));
        std::replace_if(row.begin(), row.end(), [](char c) { return c < ' ' || c > '~'; }, '.');
        std::fprintf(stderr, "%4.4lx: %s\n", static_cast<unsigned long>(start), row.c_str());
        start = endsInRow ? lineEnd + 2 : start + width;
    }
}

int traceTransfer(CURL*, curl_infotype kind, char* data, std::size_t size, void*) {
    if (kind == CURLINFO_TEXT) {
        // The data has no terminating zero, so the size must bound the output.
        std::fprintf(stderr, "== Info: %.*s", static_cast<int>(size), data);
    } else if (const char* heading = headingOf(kind)) {
        std::fprintf(stderr, "%s, %10.10ld bytes (0x%8.8lx)\n", heading, static_cast<long>(size),
                     static_cast<unsigned long>(size));
        writeRows({data, size});
    }
    // libcurl requires 0 from this callback.
    return 0;
}
