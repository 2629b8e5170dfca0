/*
 * Reports content that was not found: to the log once per thread and text, to the listener each
 * time, and to neither inside a MayBeMissing scope.
 */
#include "engine/file/Missing.h"

#include "engine/log/Log.h"

#include <set>

namespace engine {

static MissingListener missingListener = nullptr;
// A count, not a flag, so that the end of an inner scope leaves the outer one in force.
static thread_local int optionalLookUps = 0;

void reportMissing(const char* kind, const std::string& name) {
    if (MayBeMissing::holds()) return;
    const std::string what = std::string("Missing ") + kind + " " + name;
    static thread_local std::set<std::string> logged;
    if (logged.insert(what).second) log::warn("content", what);
    if (missingListener) missingListener(what);
}

void setMissingListener(MissingListener listener) { missingListener = listener; }

MayBeMissing::MayBeMissing() { ++optionalLookUps; }

MayBeMissing::~MayBeMissing() { --optionalLookUps; }

bool MayBeMissing::holds() { return optionalLookUps > 0; }

}
