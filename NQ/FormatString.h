#pragma once

#include <initializer_list>
#include <string>
#include <type_traits>
#include <variant>

// One value for a printf pattern: a number, an enumerator or a text.
class FormatValue {
public:
    template <class Number>
        requires std::is_integral_v<Number> || std::is_enum_v<Number>
    FormatValue(Number number)
        : value_(Integer{static_cast<long long>(number),
                         static_cast<std::make_unsigned_t<decltype(+number)>>(number)}) {}
    FormatValue(double number) : value_(number) {}
    FormatValue(const char* text) : value_(text) {}
    FormatValue(const std::string& text) : value_(text.c_str()) {}

    // Writes it as "%" + options + conversion say. False when they don't fit.
    bool appendTo(std::string& out, const std::string& options, char conversion) const;

private:
    struct Integer {
        long long number;
        unsigned long long bits; // in the width of its type
    };

    std::variant<Integer, double, const char*> value_;
};

std::string formatValues(const std::string& format, std::initializer_list<FormatValue> values);

// What printf would write. Patterns are phrases from files: one that doesn't fit the values is
// reported, and the text is the pattern itself.
template <class... Values>
std::string formatString(const std::string& format, const Values&... values) {
    return formatValues(format, {FormatValue(values)...});
}
