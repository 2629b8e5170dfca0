#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/FarmWindow/InputField.h"
#include "engine/input/TextFieldBase.h"

#include <string>

// Names the player's farm.
class FarmNameDialog : public HeaderWindow, public engine::TextFieldDelegate {
public:
    // Null when the stack refuses it.
    static FarmNameDialog* show();
    ~FarmNameDialog() override;
    void initialization();

    // The name without line breaks and, up to the thirtieth, without characters that no farm name may
    // hold.
    static std::string guardValidFarmName(const std::string& name);
    // Whether the name has 4 to 20 characters.
    static bool isFarmNameGood(const std::string& name);

    void windowOpened() override;
    virtual void onTick(Node* sender);
    void onTextFieldTextChanged(engine::TextFieldBase* field, const char* text, int length) override;
    bool onTextFieldAttachWithIME(engine::TextFieldBase* field) override;

private:
    FarmNameDialog();
    void addField(engine::Point middle, float width);

    ScaleButton* okButton_ = nullptr;
    InputField field_;
};
