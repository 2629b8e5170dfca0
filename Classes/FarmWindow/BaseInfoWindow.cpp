/*
 * Builds a scrolling list that grows row by row. The content height of the scroll view is the only
 * record of where the next row begins, so each new row is placed by it and then raises it.
 */
#include "Classes/FarmWindow/BaseInfoWindow.h"

#include "EngineExtensions/Layout/Widgets.h"

#include <algorithm>

using engine::Point;

void BaseInfoWindow::initialization(int width, int height, const std::string& title) {
    initWithSize(width, height);
    setTitle(title);
    margin = static_cast<int>(innerSize.width * 0.03f);
    scrollView = ScrollView2::create(innerSize, ScrollVertical);
    scrollView->setContentSize({innerSize.width, 0});
    addChild(scrollView.get());
}

void BaseInfoWindow::addItem(engine::Sprite* picture, const std::string& text, const std::string& font) {
    if (!scrollView) return;
    ++itemCount;
    const engine::Size pictureSize = picture ? picture->getContentSize() : engine::Size();
    // A row without a picture gives its whole width to the text.
    const int column = picture ? static_cast<int>(pictureSize.width + static_cast<float>(margin)) : 0;
    const int listWidth = static_cast<int>(scrollView->getContentSize().width);
    const int top = static_cast<int>(scrollView->getContentSize().height);

    HtmlLabel* const label = makeLabel(text, font, listWidth - column - 2 * margin);

    const int rowHeight =
        std::max(static_cast<int>(pictureSize.height), static_cast<int>(label->getRealLabelHeight()));
    // With 200 of content, an indent of 10 and a row of 60, the centre is at 240 and the content
    // grows to 270.
    const float centre = verticalIndent + static_cast<float>(top + rowHeight / 2);
    if (picture)
        scrollView->addChildAtPos(picture, {static_cast<float>(margin) + pictureSize.width * 0.5f, centre});
    // Half the picture's column moves the text aside, to the middle of what remains.
    scrollView->addChildAtPos(label, {static_cast<float>(column / 2 + listWidth / 2), centre});
    scrollView->setContentSize(
        {static_cast<float>(listWidth), static_cast<float>(top + rowHeight) + verticalIndent});
}
