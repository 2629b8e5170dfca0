#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <vector>

struct TrainBox {
    bool done = false; // filled by the player or by a friend

    TrainBox() = default;
    explicit TrainBox(const NQ::NQAmfCpp& record);
};

// One visit of the train. Times are server times.
struct TrainData {
    int arriving = 0;
    int leaving = 0;
    int buildingTime = 0; // the station's building end
    std::vector<TrainBox> boxes;

    TrainData() = default;
    explicit TrainData(const NQ::NQAmfCpp& record);
};
