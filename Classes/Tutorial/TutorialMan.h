#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/Tutorial/DemoMode.h"
#include "EngineExtensions/Windows/WindowManager/SharesScreen.h"

#include <string>

class GroupSpriteBalloon;
class HtmlLabel;
class SkeletAnimation;

// The tutor. He stands on the map, and his words in a window without a shade, which tells the tutorial of
// touches. A touch on himself opens a longer explanation.
class TutorialMan : public FarmWindow, public SharesScreen {
public:
    // It is open then; null when the stack refuses it.
    static TutorialMan* create(const char* animationName, engine::Point cell, int guestId);
    ~TutorialMan() override;
    void addSpeaker(const char* animationName, engine::Point cell, int guestId);
    void moveMan(engine::Point cell);
    void removeMan();

    // The longer text is for the demo window of that mode, or with DemoNone for a bubble.
    void setWords(const std::string& text, int touchKind, const std::string& moreText, DemoMode mode);
    void hideWords();

    // At once.
    void clcClose(Node* sender) override;
    void safeRemove() override;
    void addWindowBackground() override {}
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void update(float seconds) override;
    bool onBackKey() override { return false; }

private:
    TutorialMan();
    void createBubble();
    void placeBalloon();
    void moveWordsTo(engine::Point place);
    // On the screen; empty while he is not on the map.
    engine::Rect figureRect() const;
    void showMoreText();

    engine::Ref<SkeletAnimation> figure_;
    GroupSpriteBalloon* balloon_ = nullptr;
    HtmlLabel* label_ = nullptr;
    engine::Point wordsPlace_; // while no tool lies there
    int touchKind_ = 0;        // 0 without words
    std::string moreText_;
    DemoMode mode_ = DemoNone;
    int guestId_ = 0;
    // False for a touch that began on him, or was meant for a bubble or the demo window.
    bool tellsTouchEnd_ = false;
};
