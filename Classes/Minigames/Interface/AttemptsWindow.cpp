/*
 * Lays out the scrolling list and its rows of attempts for the windows derived from it. A derived
 * window calls initList first, since the other measures rest on the inner size, then finds the
 * widest texts and calls addRow for each pack. Rows are built leftwards from a given right end and
 * then shifted as a whole with moveLeft.
 */
#include "Classes/Minigames/Interface/AttemptsWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Minigames/Interface/MinigameWidgets.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"

#include <cmath>

void AttemptsWindow::initList(int width, int height, const std::string& title) {
    initWithSize(width, height);
    setTitle(title);
    list = ScrollView2::create(innerSize, ScrollVertical);
    addChild(list.get(), 100);
    listWidth = std::trunc(0.95f * innerSize.width);
}

void AttemptsWindow::addToList(Node* node, const Placement& place) {
    list->addChildAtPos(placed(node, place), ScrollView2::pos(place.position));
}

float AttemptsWindow::widthOf(const std::string& text) {
    // The label serves only for measuring and is not added to the window.
    return makeLabel(text, Font::Default)->getRealLabelWidth();
}

float AttemptsWindow::bubbleLength(const Widest& widest) const {
    // The four margins are one before the icon, one between it and the widest time, and two after
    // the time.
    return 4 * frameMargin + makePicture(batch, "timer_icon.png")->getContentSize().width + widest.time;
}

AttemptsWindow::Row AttemptsWindow::addRow(int count, const std::string& time, const Widest& widest,
                                           engine::Point rightEnd) {
    Row row;
    const auto add = [&](Node* piece, float x, float anchorX, float anchorY = 0.5f) {
        addToList(piece, at(x, rightEnd.y).anchor(anchorX, anchorY));
        row.pieces.push_back(piece);
    };
    const float length = bubbleLength(widest);
    float x = rightEnd.x - length;
    add(makeTimeBubble(length), x, 0, 0);
    add(makePicture(batch, "timer_icon.png"), x + frameMargin, 0);
    add(makeLabel(time, Font::Default), rightEnd.x - 2 * frameMargin, 1);

    HtmlLabel* const expires = makeLabel("Expires in:", Font::Default);
    x -= 2 * frameMargin;
    add(expires, x, 1);
    HtmlLabel* const number = makeLabel(std::to_string(count), Font::Default);
    number->setColor(255, 140, 50);
    // Room is left for the widest count, not for this one, so the numbers of all rows start at the
    // same x when they share a right end.
    x -= expires->getRealLabelWidth() + 4 * frameMargin + widest.count;
    add(number, x, 0);
    HtmlLabel* const attempts = makeLabel("Attempts:", Font::Default);
    add(attempts, x - 2 * frameMargin, 1);

    // The gaps are not in the sum: 2 margins before the bubble, 4 after the widest count and 2
    // before it. A caller that wants the full length adds these 8.
    row.width = length + expires->getRealLabelWidth() + widest.count + attempts->getRealLabelWidth();
    return row;
}

void AttemptsWindow::addSeparator(float y) {
    addToList(makePicture(batch, "separator.png"), at(innerSize.width / 2, y));
}

void AttemptsWindow::moveLeft(const Row& row, float distance) {
    for (Node* const piece : row.pieces)
        piece->setPosition(piece->getPosition() - engine::Point{distance, 0});
}
