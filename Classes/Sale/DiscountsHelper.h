#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <string>

// The announcement of a time for speeding up harvests. Times are the server's.
class DiscountsHelper : public NQSingleton<DiscountsHelper> {
public:
    void initWithAmf(const NQ::NQAmfCpp& actionSettings);
    // While it runs, until the player has read it.
    bool isActionActive() const;
    void markActionAsInactive();
    // The setting that tells whether he has.
    std::string getActionMark() const;

    int getEndTime() const { return endTime_; }
    const std::string& getTitle() const { return title_; }
    const std::string& getDescription() const { return description_; }

private:
    int startTime_ = -1;
    int endTime_ = -1;
    std::string title_;
    std::string description_;
};
