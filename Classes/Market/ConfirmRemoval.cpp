/*
 * Puts the price of dropping an offer into a yes-or-no question and hands a yes to the open
 * MarketGoodsInfo, which does the removal.
 */
#include "Classes/Market/ConfirmRemoval.h"

#include "Classes/FarmWindow/Subject.h"
#include "Classes/GameData/Icons.h"
#include "Classes/Market/MarketData.h"
#include "Classes/Market/MarketGoodsInfo.h"
#include "Classes/Market/MarketSettings.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/Phrase.h"

void ConfirmRemoval::show(const MarketItemData& offer) {
    ConfirmRemoval* const question = instance();
    question->initWarning(phrase("market_remove_warn", priceText(marketPrice("dropPrice"))),
                          offer.resourceId);
    setSubject(question, [] { return MarketGoodsInfo::existing() != nullptr; });
    WindowManager::instance()->addWindow(question);
}

void ConfirmRemoval::onYes(Node* sender) {
    // The details are looked up again, as they may be gone by now; then a yes just closes the
    // question.
    if (MarketGoodsInfo* const window = MarketGoodsInfo::existing()) window->removeOffer();
    clcClose(sender);
}
