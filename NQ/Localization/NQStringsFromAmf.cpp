#include "NQ/Localization/NQStringsFromAmf.h"

#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"
#include "NQ/UniqData/NQUniqData.h"
#include "engine/file/Missing.h"

using NQ::NQAmfCpp;

const char* NQStringsFromAmf::getString(const std::string& id) { return getString(id.c_str()); }

const char* NQStringsFromAmf::getString(const char* id) {
    if (!phrases_) load();
    const NQAmfCpp& record = phrases_->at(id);
    if (record.isUndef()) {
        if (!engine::MayBeMissing::holds()) reportError("String with id " + std::string(id) + " not found");
        return id;
    }
    return record.isSet("phrase") ? record.at("phrase").getConstCharWithoutConversion() : id;
}

void NQStringsFromAmf::load() {
    phrases_ = std::make_unique<NQAmfCpp>();
    if (phrases_->load(AdminDataLoader::getFilePathForObject("phrases"))) return;
    for (const std::string& language : {NQUniqData::instance()->language(), Utils::getLanguage()}) {
        if (auto packaged = readAmf("AMF_" + language + "_phrases.amf")) {
            phrases_ = std::move(packaged);
            return;
        }
    }
}
