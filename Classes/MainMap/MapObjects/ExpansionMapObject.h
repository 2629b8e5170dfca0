#pragma once

#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapObjects/ExpansionOutline.h"

#include <map>

class Batch;
namespace NQ {
class NQAmfCpp;
}

// An area of land that the player can buy. Until he does, it holds its cells, overgrown and fenced in.
class ExpansionMapObject : public BaseMapObject {
public:
    static ExpansionMapObject* create() { return engine::autoreleased(new ExpansionMapObject); }
    ExpansionMapObject();
    ~ExpansionMapObject() override;

    ACCESSORS(int, ExpansionId, expansionId_)
    // Builds it on the map from its entry of the table "expansions".
    void setData(const NQ::NQAmfCpp& data);
    // He has reached its level, and it isn't his yet.
    bool isForSale() const;
    engine::Point getMiddleCell() const;
    // What the land costs: counts by resource id.
    const std::map<int, int>& getExpansionResources() const { return resources_; }

    // It is for sale, or it was bought.
    void showExpansion();
    void hideExpansion();

    void onClick(engine::Touch* touch) override;
    bool isLand() const override { return true; }
    engine::Rect visibleFrame() override { return visibleFrame_; }
    // Its outline says where it lies, not the cell.
    bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell) override;
    void removeFromMap() override;
    void drawBranch() override;

private:
    void createPolygon(const NQ::NQAmfCpp& polygon);
    void takeCells();
    void addGrass();
    void addEdge(const ExpansionOutline::Edge& edge);
    void showPictures(bool show);
    void removePictures();

    int expansionId_ = 0;
    int levelMin_ = 95;
    std::map<int, int> resources_;
    ExpansionOutline outline_;
    engine::Rect visibleFrame_;
    Batch* grass_ = nullptr; // null on a device with little memory
    // The pieces of the fence, each on its cell, so that it is sorted with what stands around it.
    std::vector<engine::Ref<Batch>> borders_;
    bool isBought_ = false;
    bool arePicturesShown_ = false;
    bool areThoseOfNight_ = false;
};
