#include "Classes/Network/AdminDataLoader.h"

#include "Classes/Utils/Utils.h"
#include "NQ/NQFile/NQFile.h"

std::string getAmfNameForObjectName(const std::string& name) {
    return "AMF_" + Utils::getLanguage() + "_" + name + ".amf";
}

std::string AdminDataLoader::getFilePathForObject(const std::string& name) {
    return NQFile::fileName(getAmfNameForObjectName(name), false);
}
