/*
 * Builds a framed egg button with a plate for the remaining time and keeps both up to date. The
 * league timer delivers the seconds to updateTime, which rewrites the text and fits the plate to
 * it. Apart from that, a check each second asks whether the season still runs, and if not has the
 * main interface make its button anew.
 */
#include "Classes/League/EggsLeague/EggsLeagueButton.h"

#include "Classes/League/EggsLeague/EggsLeagueIcon.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Layout/Widgets.h"

#include <cmath>

EggsLeagueButton* EggsLeagueButton::create(Batch* batch, int resourceId) {
    auto* const button = engine::autoreleased(new EggsLeagueButton);
    button->initialize(batch, resourceId);
    return button;
}

void EggsLeagueButton::initialize(Batch* batch, int resourceId) {
    initWithSprite(makePicture(batch, "blue_frame.png"));
    const auto [width, height] = pictureSize();
    if (engine::Sprite* const egg = EggsLeagueIcon::create(addBatch(this, "Icons"), resourceId))
        addTo(this, egg, at(middleOf(pictureSize())))->setScale(0.8f);
    // Label and plate are anchored at their right edges, so a longer time grows to the left. The
    // label's higher z keeps it in front of the plate.
    timeLabel_ =
        addLabel(this, "", Font::Default, at(-0.1f * width, height / 2).whole().anchor(1, 0.5f).z(-10));
    timePlate_ = addPicture(this, batch, "money_shape.png",
                            at(0.3f * height, height / 2).whole().anchor(1, 0.5f).z(-15));
    schedule(&EggsLeagueButton::checkSeason, 1);
}

void EggsLeagueButton::updateTime(int seconds, const RatingType&) {
    // The end of the countdown hides just the time. The button itself stays until checkSeason
    // finds the season over.
    if (seconds <= 0) return hideTimeLabel();
    timeLabel_->setString(Utils::getTimeStr(seconds, false));
    engine::Rect plate = timePlate_->getTextureRect();
    // Measured after the new text is set. A text 91 wide on a button 101 wide gives 141.5, cut to
    // a whole 141.
    plate.size.width = std::trunc(timeLabel_->getRealLabelWidth() + pictureSize().width / 2);
    timePlate_->setTextureRect(plate);
}

void EggsLeagueButton::checkSeason(float) {
    // Which leaves none out of season.
    if (!RatingEggHandler::instance()->check()) MainMapInterface::instance()->createEggLeagueButton();
}

void EggsLeagueButton::hideTimeLabel() {
    timeLabel_->setVisible(false);
    timePlate_->setVisible(false);
}
