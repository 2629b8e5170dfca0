#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <vector>

// One production slot.
struct productInfo {
    int hTime = 0; // server time at which it is finished
    int recipeId = 0;
};

// The record of one object on a farm.
class MapObjectDataBase {
public:
    MapObjectDataBase() = default;
    explicit MapObjectDataBase(const NQ::NQAmfCpp& record);

    int objectId = 0;
    std::string typeChoice; // its kind: "bed", "yard", "decoration" ...
    int artikulFlags = 0;

    int getArtikulId() const { return artikulId_; }
    void setArtikulId(int id) { artikulId_ = id; }
    int getRootArtikulId() const { return rootArtikulId_; }
    bool getIsPaid() const { return isPaid_; }
    void setIsPaid(bool paid) { isPaid_ = paid; }
    void setIsPlaced(bool placed) { isPlaced_ = placed; }
    // Takes over what the catalogue says of the item.
    void setArtikul(int id);
    const NQ::NQAmfCpp* getArtikulData() const;
    bool canDestroyWithResources() const { return (artikulFlags & 4) != 0; }

    // Slots are numbered from 1. Null for no such slot.
    const productInfo* getProductAtSlot(int slot) const;

private:
    int artikulId_ = 0;
    int rootArtikulId_ = 0;
    bool isPaid_ = false;
    bool isPlaced_ = false;
    std::vector<productInfo> products_;
};
