/*
 * Lays out the explanation of a rating from top to bottom: two paragraphs with a picture each,
 * then a strip of prizes for the egg rating or a reminder for the weekly one. Each part is placed
 * from the lower edge of the one before, so a longer text pushes down what follows. Coordinates
 * count from the middle of the window.
 */
#include "Classes/League/LeagueInfoWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/League/EggsLeague/PrizeStrip.h"
#include "Classes/League/LeagueUtils.h"

#include <algorithm>
#include <cmath>

using engine::Sprite;

void LeagueInfoWindow::initialization(RatingType type) {
    const bool isEggs = type == RatingType::Eggs;
    initWithSize(1500, isEggs ? 1200 : 1100);
    setTitle(phrase("LeagueInfoWindow"));
    const float width = innerSize.width;
    const float margin = std::trunc(width * 0.03f);
    const float shift = isEggs ? 0 : byDevice(60);

    Sprite* const box = makePicture(batch, "ratio_info_box.png");
    const engine::Size cell = box->getContentSize();
    const float textWidth = width - cell.width - 2 * margin;
    // Gives its lower edge.
    const auto addParagraph = [&](Sprite* picture, const char* text, float top) {
        // Picture and text share one middle line, and the taller of them sets the lower edge. With
        // top 500, a cell 200 high and no shift, y is 400; a text 260 high then ends at 270.
        const float y = top - cell.height / 2 - shift;
        addTo(this, picture, at(margin - width / 2 + cell.width / 2, y));
        const HtmlLabel* const label = addLabel(this, phrase(text), Font::Description,
                                                at(margin + cell.width / 2, y), textWidth - 2 * margin);
        return y - std::max(cell.height, label->getRealLabelHeight()) / 2;
    };
    const float middle =
        addParagraph(isEggs ? makeFramedEgg() : makePicture(batch, "ratio_info_cup.png"),
                     isEggs ? "egg_info_eggs" : "ratio_info_cup", innerSize.height / 2 - margin);
    const float bottom =
        addParagraph(box, isEggs ? "egg_info_prizes" : "ratio_info_box", std::trunc(middle - margin));
    const float rest = std::trunc(bottom - 2 * margin);

    if (isEggs) {
        const engine::Size strip{textWidth, prizeStripHeight()};
        frameSkin->setContentSize(strip);
        // The strip's top comes out one margin below the second paragraph, since rest already lies
        // two margins below it. Size and position must be set before addPrizeStrip, which reads
        // both from the skin.
        frameSkin->setPosition({cell.width / 2, margin + rest - strip.height / 2});
        addPrizeStrip(*this, *frameSkin, frameMargin, allEggPrizes(), PrizeLook::Coloured);
    } else {
        addLabel(this, centered(phrase("ratio_info_remember")), Font::Description, at(0, rest),
                 width - 2 * margin);
    }
}

Sprite* LeagueInfoWindow::makeFramedEgg() {
    Sprite* const frame = makePicture(batch, "blue_frame.png");
    // Lets the egg fade together with its frame.
    frame->setCascadeOpacityEnabled(true);
    if (Sprite* const egg = LeagueUtils::getEggResourceSprite(this))
        addTo(frame, egg, at(middleOf(frame)))->setScale(0.8f);
    return frame;
}
