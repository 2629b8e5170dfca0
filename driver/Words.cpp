/*
 * Takes a command apart word by word, from either end, by narrowing a view that is kept trimmed on
 * both sides. The text itself isn't copied, so it has to outlive its Words. Numbers have to fill
 * their whole word and be finite, or they fail.
 */
#include "driver/Words.h"

#include "driver/Failure.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace driver {

static constexpr std::string_view kBlanks = " \t";

static std::string_view trimmed(std::string_view text) {
    // For blanks alone the search gives npos, which is cut to the length here; below, npos + 1
    // wraps to 0, and the result is empty.
    text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
    return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

static double toNumber(std::string_view word) {
    double number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(number))
        throw Failure("a number is missing");
    return number;
}

std::string wordsFor(engine::Point point) {
    return std::to_string(std::lround(point.x)) + " " + std::to_string(std::lround(point.y));
}

Words::Words(std::string_view line) : left_(trimmed(line)) {}

std::string Words::next() {
    if (empty()) throw Failure("something is missing");
    const std::string word(left_.substr(0, left_.find_first_of(kBlanks)));
    left_ = trimmed(left_.substr(word.size()));
    return word;
}

double Words::number() { return toNumber(next()); }

// Braces are evaluated from left to right, so x is taken before y.
engine::Point Words::point() { return {static_cast<float>(number()), static_cast<float>(number())}; }

// With a single word left, npos + 1 is 0 and gives all of it.
std::string_view Words::lastWord() const { return left_.substr(left_.find_last_of(kBlanks) + 1); }

void Words::dropLastWord() { left_ = trimmed(left_.substr(0, left_.size() - lastWord().size())); }

double Words::lastNumber() {
    const double number = toNumber(lastWord());
    dropLastWord();
    return number;
}

int Words::lastOrdinal() {
    if (!lastWord().starts_with('#')) return 1;
    const double ordinal = toNumber(lastWord().substr(1));
    dropLastWord();
    return static_cast<int>(ordinal);
}

std::string Words::rest() {
    if (empty()) throw Failure("something is missing");
    return std::string(std::exchange(left_, {}));
}

}
