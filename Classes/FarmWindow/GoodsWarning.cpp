/*
 * Fills a yes/no warning with the text in its upper half, the picture at its centre and the
 * answers below. The window is sized first, because that sets the batch, innerSize and content
 * size used afterwards.
 */
#include "Classes/FarmWindow/GoodsWarning.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/YesNoButtons.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"

void GoodsWarning::initWarning(const std::string& text, int resourceId) {
    initWarning(text, "Icons", resourceIcon(resourceId));
}

void GoodsWarning::initWarning(const std::string& text, const char* group, const std::string& picture) {
    initWithSize(1640, 902);
    setTitle(phrase("attention"));
    addLabel(this, centered(text), Font::Description, at(0, getContentSize().height * 0.25f),
             innerSize.width);
    addPicture(addBatch(this, group), picture, at(0, 0));
    markAsPriced(addYesNoButtons(this, batch, innerSize.height / -3));
}
