#pragma once

#include <string>

// Content that the game asks for and does not have. The look-ups go on without it.
namespace engine {

// Warns in the log, once for each thing: "Missing picture barn.png".
void reportMissing(const char* kind, const std::string& name);

// Hears the same words, each time. Null for none.
using MissingListener = void (*)(const std::string& what);
void setMissingListener(MissingListener listener);

// While one lives, what this thread looks up is optional: not finding it is not reported.
class MayBeMissing {
public:
    MayBeMissing();
    ~MayBeMissing();
    MayBeMissing(const MayBeMissing&) = delete;
    MayBeMissing& operator=(const MayBeMissing&) = delete;

    // For look-ups that have a report of their own.
    static bool holds();
};

}
