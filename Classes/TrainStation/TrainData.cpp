#include "Classes/TrainStation/TrainData.h"

TrainBox::TrainBox(const NQ::NQAmfCpp& record) : done(record.isSet("helped") || record.isSet("done")) {}

TrainData::TrainData(const NQ::NQAmfCpp& record)
    : arriving(record.at("arriving").intValue()), leaving(record.at("leaving").intValue()),
      buildingTime(record.at("buildingTime").intValue()) {
    for (const auto& [id, box] : record.at("boxes")) boxes.emplace_back(box);
}
