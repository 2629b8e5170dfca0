#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/GlobalEvent/GlobalEventDescription.h"
#include "NQ/NQSingleton.h"

class ButtonText;
class GlobalEventMapObject;
class HtmlLabel;
class SkeletAnimation;

// The guest's invitation to a global event: join for a price, decline, or let him wait.
class GlobalEventGuestWindow : public FarmWindow, public NQSingleton<GlobalEventGuestWindow> {
public:
    void initInterface(const GlobalEventDescription& description, const NQ::NQAmfCpp& entry, int eventId,
                       GlobalEventMapObject* guest);

    void onClickYep(Node* sender);
    void onClickNope(Node* sender);
    void onClickClose(Node* sender) { clcClose(sender); }

    void clcClose(Node* sender) override;
    void clickOutsideWindow() override { clcClose(this); }
    void windowOpened() override;

private:
    void addAnswers(float x);
    void remainTimeUpdater();
    void closeAndSendGuestAway();
    // From the centre of the screen: the currency's picture on the join button.
    engine::Point getPricePoint() const;

    int endTime_ = 0;
    GlobalEventDescription event_;
    int eventId_ = kNoGlobalEvent;
    GlobalEventMapObject* guest_ = nullptr; // may be gone

    HtmlLabel* timeLabel_ = nullptr;
    ButtonText* joinButton_ = nullptr;
    SkeletAnimation* guestAnimation_ = nullptr;
};
