#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/ResourceRequirement/ResourceRequirement.h"
#include "EngineExtensions/CallerManager/BoundCall.h"

#include <map>
#include <string>
#include <vector>

class ButtonText;
class MapObjectDataBase;

// Base of the windows that list what an upgrade needs: goods, and in a last row something that has to be
// earned. One button buys all that is missing of both, and upgrades.
class RequirementsWindow : public HeaderWindow {
public:
    void onUpgradeClick(Node* sender);
    void onBuyResource(Node* button);
    void updateUpgradeButton();

protected:
    // Returns the building's item; null when there is none.
    const NQ::NQAmfCpp* initLayout(const std::string& title, int objectId, BoundCallPtr onDone);
    // Returns the place of the last row.
    engine::Point addGoods(const std::string& heading, const std::map<int, int>& goods);
    // "3 / 5" around that place, with the first in red while it falls short.
    void addCounts(engine::Point place, const std::string& have, const std::string& need, bool isMet);
    // What the upgrade changes in the record, besides its item.
    virtual void upgradeRecord(MapObjectDataBase&) {}

    // From the middle of a row to its icon, and to its button or tick.
    static float rowSpacing();

    // Until it is set, the button does nothing.
    bool canUpgrade = false;
    // What it costs to buy all that is missing in the last row.
    Money shortfallPrice{0, Money::Gold};

private:
    // A sum for each currency in which something is to be paid.
    std::vector<Money> totalPrice() const;
    void pay(const std::vector<Money>& total);

    int objectId_ = 0;
    int nextArtikulId_ = 0;
    BoundCallPtr onDone_;
    ButtonText* upgradeButton_ = nullptr;
    std::map<int, int> goods_;
    std::vector<ResourceRequirement> rows_;
};
