#include "NQ/FormatString.h"

#include "NQ/ErrorReport.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>

// Patterns come from phrase files: a width or precision of four digits is a mistake, or worse.
static bool areModest(const std::string& options) {
    int number = 0;
    for (const char c : options) {
        number = c >= '0' && c <= '9' ? number * 10 + (c - '0') : 0;
        if (number > 999) return false;
    }
    return true;
}

template <class Value>
static bool print(std::string& out, const std::string& pattern, Value value) {
    const int length = std::snprintf(nullptr, 0, pattern.c_str(), value);
    if (length < 0) return false;
    const std::size_t start = out.size();
    out.resize(start + static_cast<std::size_t>(length) + 1);
    std::snprintf(&out[start], static_cast<std::size_t>(length) + 1, pattern.c_str(), value);
    out.pop_back();
    return true;
}

bool FormatValue::appendTo(std::string& out, const std::string& options, char conversion) const {
    const std::string start = "%" + options;
    const auto* integer = std::get_if<Integer>(&value_);
    const auto* number = std::get_if<double>(&value_);
    const auto* text = std::get_if<const char*>(&value_);
    switch (conversion) {
    case 'd':
    case 'i':
        return integer && print(out, start + "lld", integer->number);
    case 'o':
    case 'u':
    case 'x':
    case 'X':
        return integer && print(out, start + "ll" + conversion, integer->bits);
    case 'c':
        return integer && print(out, start + "c", static_cast<int>(integer->number));
    case 'a':
    case 'A':
    case 'e':
    case 'E':
    case 'f':
    case 'F':
    case 'g':
    case 'G':
        return number && print(out, start + conversion, *number);
    case 's':
        return text && print(out, start + "s", *text);
    default:
        return false;
    }
}

std::string formatValues(const std::string& format, std::initializer_list<FormatValue> values) {
    std::string text;
    auto value = values.begin();
    for (const char* at = format.c_str(); *at;) {
        if (*at != '%' || at[1] == '%') {
            text += *at;
            at += *at == '%' ? 2 : 1;
            continue;
        }
        ++at;
        // A translation may change the order of its values: "%2$s".
        if (const std::size_t digits = std::strspn(at, "0123456789"); digits > 0 && at[digits] == '$') {
            const std::size_t number = std::strtoul(at, nullptr, 10);
            value = number > 0 && number <= values.size() ? values.begin() + number - 1 : values.end();
            at += digits + 1;
        }
        const std::string options(at, std::strspn(at, "-+ #0123456789."));
        at += options.size();
        at += std::strspn(at, "hlLjzt"); // the value knows its own size
        if (value == values.end() || !areModest(options) || !value->appendTo(text, options, *at)) {
            reportError("Format '" + format + "' doesn't fit its values");
            return format;
        }
        ++value;
        ++at;
    }
    return text;
}
