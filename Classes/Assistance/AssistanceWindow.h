#pragma once

#include "Classes/Assistance/AssistanceManager.h"
#include "Classes/FarmWindow/HeaderWindow.h"

class SkeletAnimation;

// Says that the barn or the silo is full, and leads to its expansion.
class AssistanceWindow : public HeaderWindow, public NQSingleton<AssistanceWindow> {
public:
    // Unless it is open already.
    static void show(AssistanceType type);
    void initWithType(AssistanceType type);

    void onButton(Node* sender);
    void windowOpened() override;
    void clcClose(Node* sender) override;

private:
    bool isSilo() const { return assistanceType_ == AssistanceSilo; }
    // As tall as the room between them.
    void addBuilding(float bottom, float top);

    AssistanceType assistanceType_ = AssistanceSilo;
    engine::WeakRef<SkeletAnimation> storageAnimation_; // moves only while the window stands still
};
