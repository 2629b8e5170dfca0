#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/FarmWindow/InputField.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "engine/input/TextFieldBase.h"

#include <string>

class ScaleButton;

// Before a farm is chosen in place of another, the player has to type a word.
class DeleteConfirmDialog : public FarmWindow, public engine::TextFieldDelegate {
public:
    static void show(const NQ::NQAmfCpp& farm, const NQ::NQAmfCpp& otherFarm);

    ACCESSORS(NQ::NQAmfCpp, Farm, farm_)
    ACCESSORS(NQ::NQAmfCpp, OtherFarm, otherFarm_)

    // The button with the tick.
    virtual void onTick(Node*);
    void onTextFieldTextChanged(engine::TextFieldBase*, const char* text, int length) override;

private:
    void initialization(const NQ::NQAmfCpp& farm, const NQ::NQAmfCpp& otherFarm);
    // Lets the button be pressed if that is the word.
    void guardMagicWord(std::string text);

    InputField field_;
    ScaleButton* okButton_ = nullptr;
    NQ::NQAmfCpp farm_;
    NQ::NQAmfCpp otherFarm_;
};
