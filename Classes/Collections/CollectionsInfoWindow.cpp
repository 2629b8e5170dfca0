/*
 * Sizes and titles the help window, then adds three chapters in order, each a picture with its
 * text, with the pictures drawn from one shared batch that has to be made before them.
 */
#include "Classes/Collections/CollectionsInfoWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"

void CollectionsInfoWindow::initInterface() {
    initialization(1500, 1100, phrase("collections_help_title"));
    setVerticalIndent(byDevice(18));
    Batch* const pictures = addBatch(this, "Collections");
    addItem(makePicture(pictures, "collections_info_pic1.png"), phrase("collections_help_chapter_1"),
            Font::Description);
    addItem(makePicture(pictures, "collections_info_pic2.png"), phrase("collections_help_chapter_2"),
            Font::Description);
    addItem(makePicture(pictures, "collections_info_pic3.png"), phrase("collections_help_chapter_3"),
            Font::Description);
}
