#include "Classes/Market/ConfirmRemoval.h"

#include "Classes/FarmWindow/Subject.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/YesNoButtons.h"
#include "Classes/Market/MarketData.h"
#include "Classes/Market/MarketGoodsInfo.h"

void ConfirmRemoval::show(const MarketItemData& offer) {
    ConfirmRemoval* const question = instance();
    question->initWithSize(1640, 902);
    question->setTitle(phrase("attention"));
    addLabel(question, centered(phrase("market_remove_warn")), Font::Description,
             at(0, question->getContentSize().height * 0.25f), question->innerSize.width);
    addPicture(addBatch(question, "Icons"), resourceIcon(offer.resourceId), at(0, 0));
    addYesNoButtons(question, question->batch, question->innerSize.height / -3);
    setSubject(question, [] { return MarketGoodsInfo::existing() != nullptr; });
    WindowManager::instance()->addWindow(question);
}

void ConfirmRemoval::onYes(Node* sender) {
    if (MarketGoodsInfo* const window = MarketGoodsInfo::existing()) window->removeOffer();
    clcClose(sender);
}
