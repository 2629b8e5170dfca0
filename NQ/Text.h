#pragma once

#include <cstdint>
#include <ctime>
#include <string>
#include <vector>

// 1234567 gives "1 234 567".
std::string formatHugeNumber(std::int64_t number);
// The word form that goes with the count in the device's language. Only Russian has the third.
std::string declension(int count, const std::string& one, const std::string& few, const std::string& many);
// "date" for every time: no format has been agreed on.
std::string formatDate(std::time_t time, const std::string& format);

// Appends the pieces of the text between the separators: "a,,b" has three.
void explode(const std::string& text, const std::string& separator, std::vector<std::string>* parts);
void implode(std::string& out, const std::string& separator, const std::vector<std::string>& parts);

// True when anything was replaced. What a replacement puts in is not searched again.
bool replaceAllOccurrences(std::string& text, const std::string& search, const std::string& replacement);
bool replaceAllOccurrences(std::string& text, const std::string& search, char replacement);
std::string stringReplace(std::string text, const std::string& search, const std::string& replacement);

bool endswith(const std::string& text, const std::string& suffix);
