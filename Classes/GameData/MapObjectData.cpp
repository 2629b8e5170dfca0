#include "Classes/GameData/MapObjectData.h"

#include "Classes/GameData/DataHolder.h"

MapObjectDataBase::MapObjectDataBase(const NQ::NQAmfCpp& record)
    : objectId(record.at("id").intValue()), isPaid_(true), isPlaced_(true) {
    setArtikul(record.at("artikulId").intValue());
    const NQ::NQAmfCpp& production = record.at("production");
    for (int i = 1; i <= production.assocSize(); ++i) {
        const NQ::NQAmfCpp& slot = production.at(std::to_string(i));
        products_.push_back({slot.at("hTime").intValue(), slot.at("recipeId").intValue()});
    }
}

void MapObjectDataBase::setArtikul(int id) {
    artikulId_ = id;
    const NQ::NQAmfCpp* const artikul = getArtikulData();
    if (!artikul) return;
    artikulFlags = artikul->at("flags").intValue();
    typeChoice = artikul->at("typeInfo").at("choice").toStr();
    rootArtikulId_ = artikul->at("upgrade").at("rootArtikulId").intValue();
}

const NQ::NQAmfCpp* MapObjectDataBase::getArtikulData() const {
    return DataHolder::instance()->getArtikulById(artikulId_);
}

const productInfo* MapObjectDataBase::getProductAtSlot(int slot) const {
    return slot >= 1 && slot <= std::ssize(products_) ? &products_[slot - 1] : nullptr;
}
