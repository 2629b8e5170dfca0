#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/Minigames/MinigameProtocol.h"
#include "Classes/ResourceRequirement/ResourceRequirement.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <deque>

// The goods that a game costs. What is missing can be bought here.
class MinigameResources : public HeaderWindow,
                          public NQSingleton<MinigameResources>,
                          public MinigameProtocol {
public:
    static bool show(const std::string& type, int difficulty);
    using HeaderWindow::init;
    // False for a type without a description.
    bool init(const std::string& type, int difficulty);

    void onPlayPressed(Node* button);
    void onBuyResource(Node* button);
    virtual void windowShown() { checkPlayButton(); }
    void startMinigame(const std::string&) override { clcClose(this); }

private:
    void checkPlayButton();

    std::string minigameType_;
    int difficulty_ = 0;
    ScaleButton* playButton_ = nullptr;
    // The tag of a buy button is its place here.
    std::deque<ResourceRequirement> requirements_;
    Listening<MinigameProtocol> minigameListening_{this};
};
