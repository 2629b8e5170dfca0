#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/ResourceRequirement/ResourceRequirement.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "NQ/NQSingleton.h"

#include <vector>

class BarnMapObject;
class ButtonText;
class SiloMapObject;
class StorageBar;

namespace NQ {
class NQAmfCpp;
}

// The window of the barn and of the silo. One page lists the goods, the other sells the next level.
class BarnSilo : public FarmWindow, public NQSingleton<BarnSilo> {
public:
    using FarmWindow::init;
    // The building's catalogue item, and "barn" or "silo". It begins on the page of the goods.
    void init(int artikulId, const std::string& storageType);
    // The page of the goods, in either storage.
    void initAsSilo();
    void initAsExpand();

    void onClose(Node* sender);
    // Turns to the other page.
    void onClick(Node* sender);
    // The button's tag is its entry's place in the list of costs.
    void onBuyResource(Node* button);
    // Expands the storage.
    void onTickClick(Node* sender);
    void onGoodsSelected(Node*) {}
    void clickOutsideWindow() override { onClose(nullptr); }

    virtual std::string getStorageType() const { return storageType_; }
    void setArticul(int artikulId) { articul_ = artikulId; }
    // The building that it belongs to. There is none for a moment after an expansion.
    virtual SiloMapObject* getCurrentSilo() const;
    virtual void setCurrentSilo(SiloMapObject* silo);
    virtual BarnMapObject* getCurrentBarn() const;
    virtual void setCurrentBarn(BarnMapObject* barn);
    void updateCurrentSilo(int objectId) { siloId_ = objectId; }
    void updateCurrentBarn(int objectId) { barnId_ = objectId; }

private:
    bool isBarn() const { return storageType_ == "barn"; }
    int capacityOf(const NQ::NQAmfCpp& artikul) const;

    void makeBar();
    void switchLabel(bool disabled, const std::string& text);
    void updateContent();
    void addRequirements(const NQ::NQAmfCpp& costs);
    void updateAsExpand();
    void clearAsExpand();
    bool expandBuilding(int objectId);

    std::string storageType_;
    int articul_ = 0;
    int nextArticul_ = 0; // 0 at the last level
    int nextCapacity_ = 0;
    bool isExpandPage_ = false;
    bool expandReady_ = false; // the page of the expansion has been built
    // Ids, because a load may make the objects anew.
    int siloId_ = 0;
    int barnId_ = 0;
    std::vector<ResourceRequirement> requirements_;
    BoundCallPtr pendingUpdate_;

    float barLine_ = 0;
    Batch* batch_ = nullptr;
    Batch* icons_ = nullptr;
    Node* frame_ = nullptr;
    StorageBar* bar_ = nullptr;
    HtmlLabel* capacityLabel_ = nullptr;
    ButtonText* switchButton_ = nullptr;
    // Each is on one of the pages only.
    Node* goods_ = nullptr;
    Node* gainLabel_ = nullptr;
    Node* description_ = nullptr;
    ScaleButton* okButton_ = nullptr;
};
