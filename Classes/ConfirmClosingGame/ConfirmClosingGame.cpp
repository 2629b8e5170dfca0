/*
 * Asks in a framed window whether the game is to be closed: onYes ends the whole process through
 * the platform layer, while onNo only closes the window and lets the game go on.
 */
#include "Classes/ConfirmClosingGame/ConfirmClosingGame.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/YesNoButtons.h"
#include "engine/director/Platform.h"

ConfirmClosingGame::ConfirmClosingGame() {
    Batch* const batch = addBatch(this, "Interface");
    WindowFrame frame(this, batch, byDevice(1640));
    frame.addOutline(phrase("attention"), frame.width * 44 / 120);
    frame.addInnerFrame();
    addLabel(this, phrase("are_you_sure_to_close_game"), Font::Description, at(0, frame.height / 7.5f));
    // Clear of the frame's lower edge.
    addYesNoButtons(this, batch, frame.height / -2.8f);
}

void ConfirmClosingGame::onYes(Node*) { engine::platform::terminateProcess(); }
