#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <string>

// The texts that the game shows, in the player's language.
class NQStringsFromAmf : public NQSingleton<NQStringsFromAmf> {
public:
    // Takes over a table: an array of records by phrase id, each with its text as "phrase".
    void init(NQ::NQAmfCpp* phrases) { phrases_.reset(phrases); }
    // The next text is looked up in a table that is loaded anew.
    void clearBuffer() { phrases_.reset(); }

    // The text, or the id itself when there is none. Copy it to keep it: it lives no longer than the
    // table or the id that was passed.
    const char* getString(const std::string& id);
    const char* getString(const char* id);

private:
    void load();

    // Null until it is needed.
    std::unique_ptr<NQ::NQAmfCpp> phrases_;
};
