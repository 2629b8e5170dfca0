#include "NQ/ErrorReport.h"

#include <string_view>

ErrorHook logErrReleaseFunc = nullptr;

// "void NQ::Value::decode(int) const" gives "decode".
static std::string bareFunctionName(std::string_view signature) {
    const std::string_view qualified = signature.substr(0, signature.find('('));
    return std::string(qualified.substr(qualified.find_last_of(": ") + 1));
}

static std::string withoutExtension(std::string_view path) {
    return std::string(path.substr(0, path.rfind('.')));
}

void reportError(const std::string& message, const std::source_location& place) {
    if (!logErrReleaseFunc) return;
    reportErrorIn(withoutExtension(place.file_name()).c_str(), message, place);
}

void reportErrorIn(const char* path, const std::string& message, const std::source_location& place) {
    if (!logErrReleaseFunc) return;
    reportErrorAt(path, static_cast<int>(place.line()), bareFunctionName(place.function_name()).c_str(),
                  message);
}

void reportErrorAt(const char* path, int line, const char* function, const std::string& message) {
    if (!logErrReleaseFunc) return;
    const std::string location = std::string(path) + ":" + std::to_string(line) + " " + function;
    logErrReleaseFunc(location.c_str(), message.c_str());
}
