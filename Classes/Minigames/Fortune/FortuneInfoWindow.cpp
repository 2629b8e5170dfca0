/*
 * Fills the rules window of the thimble game with a title and four pictures, each beside its
 * phrase. Whoever creates the window must call initWindow before showing it.
 */
#include "Classes/Minigames/Fortune/FortuneInfoWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"

void FortuneInfoWindow::initWindow() {
    initialization(1500, 1100, phrase("fortune_info_title"));
    addItem(makePicture(batch, "info_pic1.png"), phrase("fortune_info_1"), Font::Default);
    addItem(makePicture(batch, "info_pic2.png"), phrase("fortune_info_2"), Font::Description);
    addItem(makePicture(batch, "info_pic3.png"), phrase("fortune_info_3"), Font::Description);
    addItem(makePicture(batch, "info_pic4.png"), phrase("fortune_info_4"), Font::Description);
}
