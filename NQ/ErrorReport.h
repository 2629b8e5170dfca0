#pragma once

#include <source_location>
#include <string>

// The process-wide hook for failed checks. While it is empty nothing is reported.
using ErrorHook = void (*)(const char* location, const char* message);
extern ErrorHook logErrReleaseFunc;

// Reports with the caller's place as "Classes/Shop/ShopData:45 create".
void reportError(const std::string& message,
                 const std::source_location& place = std::source_location::current());

// The same under the path that a class is known by, for classes that are spread over several files.
void reportErrorIn(const char* path, const std::string& message,
                   const std::source_location& place = std::source_location::current());

// The same for places whose line others rely on.
void reportErrorAt(const char* path, int line, const char* function, const std::string& message);
