#pragma once

#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"

// Who may use the railway crossing. The train and the car take it only while it is empty.
class CrossingController : public NQSingleton<CrossingController> {
public:
    bool getIsEmpty() const { return !occupied_ && isOpened_; }
    void retainCross() { occupied_ = true; }
    void releaseCross() { occupied_ = false; }

    // Set the barriers moving, if the farm has any.
    void closeCross();
    void openCross();
    // Changes when the barriers have come to rest.
    ACCESSORS(bool, IsOpened, isOpened_)

private:
    bool occupied_ = false;
    bool isOpened_ = true;
};
