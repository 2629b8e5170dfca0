/*
 * Asks the player to type a given word before a farm is chosen in place of another, and sends the
 * choice once the tick is pressed. Each change of the text runs through guardMagicWord, which
 * alone decides whether the tick can be pressed, so onTick itself checks nothing. Both farms are
 * copied into the dialog, but the request carries farm_.
 */
#include "Classes/SocialNetwork/DeleteConfirmDialog.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "NQ/NQDefine.h"
#include "engine/text/Utf8.h"

#include <cmath>

static constexpr const char* kMagicWord = "GXEMFJ";
static constexpr std::size_t kMostBytes = 10;

void DeleteConfirmDialog::show(const NQ::NQAmfCpp& farm, const NQ::NQAmfCpp& otherFarm) {
    auto* const dialog = new DeleteConfirmDialog;
    dialog->initialization(farm, otherFarm);
    WindowManager::instance()->addWindow(dialog);
}

void DeleteConfirmDialog::initialization(const NQ::NQAmfCpp& farm, const NQ::NQAmfCpp& otherFarm) {
    farm_ = farm;
    otherFarm_ = otherFarm;
    topMode = 1;

    Batch* const batch = addBatch(this, "Interface", 10);
    WindowFrame frame(this, batch, static_cast<int>(byDevice(1640)));
    const float width = std::trunc(frame.width);
    frame.addOutline(phrase("error"), std::trunc(width / 4));
    frame.addInnerFrame();

    // Half of the plank and two margins below the middle: a margin of 20 and a plank of 100 give
    // -70.
    const float y = (2 * frame.margin + frame.plankHeight) / -2;
    okButton_ = addButton(this, &DeleteConfirmDialog::onTick, batch, "btn_ok.png",
                          at(width / 2 - 3 * frame.margin, y).anchor(1, 0.5f).z(11));
    addLabel(this, phrase("auth_replace_desc") + " " + kMagicWord, Font::Description,
             at(4 * frame.margin - width / 2, y).anchor(0, 0.5f), width / 2.2f);
    field_.create(this, this, "...", 0.33f * width, {width / 6, y});
    // Nothing is typed yet, so this starts the button grey and disabled. It needs okButton_ to
    // exist already.
    guardMagicWord("");
    field_->setString("", false);

    // At the top, clear of the keyboard.
    const float screenHeight = std::trunc(NQDefine::height() / getWindowScale());
    setPosition({0, screenHeight / 2 - std::trunc(width / 8) - 0.1f * frame.height});
}

// Line breaks are dropped and a to z raised to capitals in a copy, so "gxemfj" passes too while
// the field keeps what was typed.
void DeleteConfirmDialog::guardMagicWord(std::string text) {
    std::erase(text, '\n');
    for (char& letter : text) {
        if (letter >= 'a' && letter <= 'z') letter += 'A' - 'a';
    }
    const bool isRight = text == kMagicWord;
    okButton_->setIsEnabled(isRight);
    okButton_->setColor(isRight ? engine::Color{255, 255, 255} : engine::Color{128, 128, 128});
}

void DeleteConfirmDialog::onTextFieldTextChanged(engine::TextFieldBase*, const char* text, int) {
    std::string typed = text;
    guardMagicWord(typed);
    // The word has 6 bytes, so it fits well within the 10. Longer text is shortened at the
    // position of its last character, not at a fixed byte, which would split a letter of several
    // bytes.
    if (typed.size() <= kMostBytes) return;
    while (typed.size() > kMostBytes) typed.resize(engine::utf8::lastPosition(typed));
    field_->setString(typed, false);
}

void DeleteConfirmDialog::onTick(Node*) {
    // The dialog can also stand without the choice window; then just the request is sent.
    if (AuthorizationWindowChoice* const choice = AuthorizationWindowChoice::existing())
        choice->clcClose(this);
    Authorization::instance()->sendAuth(AuthorizationActionSelectUser, farm_);
    clcClose(this);
}
