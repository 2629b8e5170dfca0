#include "NQ/Localization/Phrase.h"

#include "NQ/Localization/NQStringsFromAmf.h"

std::string phrase(const std::string& id) { return NQStringsFromAmf::instance()->getString(id); }
