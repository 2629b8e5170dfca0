#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/ResourceRequirement/ResourceRequirement.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <vector>

// Shows what a locked area costs, sells what the player lacks of that, and buys the area.
class ExpandFarm : public HeaderWindow, public NQSingleton<ExpandFarm> {
public:
    // The area's object, and counts by resource id.
    void initExpandFarm(int objectId, const std::map<int, int>& costs);

    void onExpandClick(Node* sender);
    // The button's tag is its row.
    void onBuyResource(Node* button);
    // The OK button works only when nothing is short.
    void updateInterface();

    // What the OK button calls.
    virtual NodeSelector getSelector() const { return selector_; }
    virtual void setSelector(NodeSelector selector) { selector_ = selector; }

private:
    int objectId_ = 0;
    std::map<int, int> costs_;
    std::vector<ResourceRequirement> rows_;
    AButton* okButton_ = nullptr;
    NodeSelector selector_;
};
