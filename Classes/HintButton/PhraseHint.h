#pragma once

#include "Classes/HintButton/HintButton.h"

// Shows a text.
class PhraseHint : public HintButton {
public:
    PhraseHint(const Node* node, int priority, const std::string& text, bool literal);

    void pushButton() override;
    // The text itself, or the phrase of that id.
    virtual void changeText(std::string text, bool literal);

private:
    std::string text_;
};
