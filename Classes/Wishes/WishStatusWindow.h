#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/GameLogic/Money.h"
#include "NQ/NQSingleton.h"

struct WishReqData;

// On a friend's farm: how the player's wish to him stands, or when he can be asked again.
class WishStatusWindow : public HeaderWindow, public NQSingleton<WishStatusWindow> {
public:
    enum Status { Nothing = 0, Waiting = 1, Refused = 2, Granted = 3, TimedOut = 4, CoolingDown = 5 };

    static void show();
    // False when it is built already; also without a picture of the good, and then the window is discarded.
    bool initWishStatusWindow();

    static Status getWishStatus();
    // For cancelling the wish, or without one for ending the cool-down.
    static Money getResetPrice();

    void onResetWish(Node* button);
    void onTakeWishResult(Node* button);
    void updateResetTimer();
    void updateState();
    void updateResultNode();
    void showReqWindow();

private:
    struct Page {
        Node* content = nullptr;
        HtmlLabel* text = nullptr;
        ScaleButton* button = nullptr;

        void setVisible(bool visible) const;
    };

    // The place that lies those shares of the inner frame's width and height from its middle.
    engine::Point spot(float across, float up) const;
    // Without its button.
    Page makePage(const char* font, engine::Point textPlace);
    ScaleButton* addResetButton(const char* caption);
    void addWaitingPage(const WishReqData& wish, engine::Sprite* good);
    void addResultPage(bool hasPlate);
    void addCoolDownPage();

    bool isBuilt_ = false;
    Status drawnResult_ = Nothing;
    Batch* icons_ = nullptr;
    Page waitingPage_;
    Page resultPage_;
    Page coolDownPage_;
    // Null for an unknown good.
    engine::Sprite* resultPlate_ = nullptr;
    HtmlLabel* resultCount_ = nullptr;
};
