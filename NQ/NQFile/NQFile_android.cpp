#include "NQ/ErrorReport.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/java/JavaBridge.h"

static std::string getPackageNameJNI() {
    const auto location = engine::java::callText("ru/quorvo/games/mobile/unique/Unique",
                                                 "getAssetsStorageLocation", "()Ljava/lang/String;");
    if (!location) reportError("Error during requesting method getPackageName from java!");
    return location.value_or("");
}

std::string NQFile::getPackageName(const char*) {
    static std::string location;
    if (location.empty()) location = getPackageNameJNI();
    return location;
}
