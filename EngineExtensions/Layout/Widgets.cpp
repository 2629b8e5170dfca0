/*
 * Builds labels, pictures and batches for a layout. The make functions return a node without a
 * parent; addLabel and the picture for another parent pass it on through addTo, while a batch
 * takes in its own pictures.
 */
#include "EngineExtensions/Layout/Widgets.h"

#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using engine::Node;
using engine::Sprite;

static constexpr int kBatchCapacity = 50;

Batch* addBatch(Borrowed<Node> parent, const std::string& group, int z) {
    Batch* const batch = Batch::create(parent, group, kBatchCapacity);
    if (batch && z != 0) batch->setZOrder(z);
    return batch;
}

HtmlLabel* makeLabel(const std::string& text, const std::string& font, float wrapWidth) {
    HtmlLabel* const label = engine::autoreleased(new HtmlLabel);
    // A missing font is only reported; the label is returned all the same, so callers need no
    // check.
    if (!label->initWithString("", font)) reportError("Font " + font + " is missing");
    // Before the text: its real width is to be that of the wrapped lines.
    label->setLabelContentWidth(wrapWidth);
    label->setString(text);
    return label;
}

HtmlLabel* addLabel(Borrowed<Node> parent, const std::string& text, const std::string& font,
                    const Placement& place, float wrapWidth) {
    return addTo(parent, makeLabel(text, font, wrapWidth), place);
}

Sprite* makePicture(Borrowed<Batch> batch, const std::string& name) {
    return orEmptySprite(batch ? batch->getSprite(name) : nullptr);
}

Sprite* addPicture(Borrowed<Batch> batch, const std::string& name, const Placement& place) {
    // addSprite has already given the picture to the batch, so it is only placed here and not
    // added again.
    return placed(orEmptySprite(batch ? batch->addSprite(name, place.zOrder) : nullptr), place);
}

Sprite* addPicture(Borrowed<Node> parent, Borrowed<Batch> batch, const std::string& name,
                   const Placement& place) {
    return addTo(parent, makePicture(batch, name), place);
}

void shrinkToFit(Borrowed<Node> node, float width, float height) {
    // The scale is worked out anew from the content size and replaces a former one: 200 by 50 into
    // 100 by 40 gives 0.5, the smaller of 0.5 and 0.8.
    const engine::Size size = node->getContentSize();
    node->setScale(std::min(size.width > width ? width / size.width : 1,
                            size.height > height ? height / size.height : 1));
}
