/*
 * Keeps the player's promo codes in the device's settings and shows them as a list. The static
 * methods work on the stored codes without a window: askForMissing() compares them with the offers
 * in the DataHolder and requests those that are lacking. The window joins both sources, as each
 * stored code becomes a row whose title, text and link come from the offer of the same level.
 */
#include "Classes/NewSettings/PromoCodes.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/ScrollView2/AddToList.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "NQ/WebView/WebView.h"

using NQ::NQAmfCpp;
using NQ::NQSettings;

static constexpr const char* kCodesSetting = "PROMO_STORAGE";

// Reads the whole collection, changes one entry and writes it all back. Codes are filed by their
// id, so one that arrives twice replaces itself.
void PromoCodes::keep(const NQAmfCpp& code) {
    NQAmfCpp codes = NQSettings::instance()->objectForKey(kCodesSetting);
    codes[code.at("id").toStr()] = code;
    NQSettings::instance()->setObject(codes, kCodesSetting);
}

void PromoCodes::forgetAll() { NQSettings::instance()->removeObject(kCodesSetting); }

// Stored codes spell the key "promo_level", while the offers spell it "promoLevel".
static bool hasCodeOf(int promoLevel) {
    for (const auto& [id, code] : NQSettings::instance()->objectForKey(kCodesSetting))
        if (code.at("promo_level").intValue() == promoLevel) return true;
    return false;
}

// Until keep() has stored a reply, a further call asks for the same code again.
void PromoCodes::askForMissing() {
    // Never deleted, so the reference stays valid however late a reply comes; a static method has
    // no window to offer instead.
    static const CallerProtocol& owner = *new CallerProtocol;
    const NQAmfCpp* const offers = DataHolder::instance()->promoCodes;
    if (!offers) return;
    for (const auto& [key, offer] : *offers) {
        const int promoLevel = offer.at("promoLevel").intValue();
        // At level 12 an offer for level 12 is due and one for level 13 is not.
        if (offer.at("level").intValue() > UserController::instance()->getSelfLevel() ||
            hasCodeOf(promoLevel))
            continue;
        NQGSCpp::createPromoCode(promoLevel, owner, [](const NQAmfCpp& code) {
            // The id is the key in storage, so a reply without one cannot be filed.
            if (code.isSet("id")) keep(code);
        });
    }
}

void PromoCodes::show() { showNew(new PromoCodes); }

void PromoCodes::initialization() {
    initFrame(phrase("promo_caption"));
    if (const NQAmfCpp* const table = DataHolder::instance()->promoCodes) {
        for (const auto& [key, offer] : *table) {
            // If two offers share a level, emplace() keeps the first.
            offers_.emplace(offer.at("promoLevel").intValue(),
                            TPromoCode{offer.at("title").toStr(), offer.at("description").toStr(),
                                       offer.at("url").toStr()});
        }
    }
    float y = plankHeight / 3;
    // Each row returns where the next one starts, and the last value gives the list its height.
    for (const auto& [id, code] : NQSettings::instance()->objectForKey(kCodesSetting)) y = addRow(code, y);
    list->setContentSize({list->getViewSize().width, y + plankHeight});
}

float PromoCodes::addRow(const NQAmfCpp& code, float y) {
    const float width = list->getViewSize().width;
    const int level = code.at("promo_level").intValue();
    // A level without an offer gets an empty entry here, so the row still appears, with an empty
    // title and description.
    const TPromoCode& offer = offers_[level];
    const HtmlLabel* const title =
        addToList(list, makeLabel(offer.title, Font::Default), at(0, y).anchor(0, 1));

    GroupSprite3x* const field = GroupSprite3x::create("code_field_red", width / 3);
    const float fieldHeight = field->getContentSize().height;
    addToList(list, field, at(width, y - fieldHeight / 2).anchor(1, 1));
    addLabel(field, plainText(code.at("promo_code").toStr()), Font::Default, at(width / 6, 0));

    // With a field 40 high and y at 100, the field spans 80 to 120 and this starts at 148.
    const Placement belowField = at(width, y + 1.2f * fieldHeight).anchor(1, 1);
    if (code.at("status").intValue() != 0) {
        addToList(list, makeLabel(phrase("Used"), Font::Default), belowField);
    } else {
        addToList(list,
                  ButtonText::create(makePicture(batch, "btn_yes.png"), this, &PromoCodes::onPlayClick,
                                     phrase("Play"), Font::Default),
                  belowField)
            ->setTag(level);
    }

    const float textTop = y + title->getContentSize().height + plankHeight / 2;
    const HtmlLabel* const text = addToList(
        list, makeLabel(offer.description, Font::Description, width * 2 / 3), at(0, textTop).anchor(0, 1));
    // An empty description still reserves height, which leaves room for the button at the right.
    const float textHeight =
        offer.description.empty() ? byDevice(130, 55, 24) : text->getContentSize().height;
    const float lineY = textTop + textHeight + plankHeight;
    addToList(list, makePicture(batch, "roadshop_horiz_line.png"), at(width / 2, lineY));
    // The gap after the line grows with the text: a text 60 high leaves 30.
    return lineY + textHeight / 2;
}

void PromoCodes::onPlayClick(Node* button) { NQ::WebView::openExternalUrl(offers_[button->getTag()].url); }

void PromoCodes::createPromoCode(int level) {
    NQGSCpp::createPromoCode(level, *this, [this](const NQAmfCpp& code) { createPromoCodeCallback(code); });
}

void PromoCodes::onReport() { NQGSCpp::openFeedbackWindow(); }
