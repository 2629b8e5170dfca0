/*
 * Builds the window that starts a reward video and shows AdManager's count of views left. A timer
 * repeats refreshViews, so a reward granted while the window is open shows without a tap. The same
 * refresh closes the window when no views are left and the play button is unlocked.
 */
#include "Ads/AdWindow.h"

#include "Ads/AdManager.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "EngineExtensions/Skins/SkinPicture.h"

using engine::Sprite;

static constexpr float kLockSeconds = 3;

void AdWindow::show() {
    if (!existing()) instance()->initWindow();
    WindowManager::instance()->addWindow(instance());
}

bool AdWindow::initWindow() {
    initWithSize(1690, 938);
    setTitle(phrase("ad_window_title"));
    const float textWidth = byDevice(800);
    addTo(this, orEmptySprite(Sprite::create("ad_video_block.png")), at(0, -byDevice(6)));
    addLabel(this, phrase("ad_window_text"), Font::Default, at(0, byDevice(360)).anchor(0, 1), textWidth);

    playButton_ = addButton(this, &AdWindow::showVideoAd, batch, "btn_ask_for_help.png",
                            phrase("ad_window_watch"), at(byDevice(140), 0).anchor(0, 0.5f));
    addTo(playButton_->getSprite(), orEmptySprite(Sprite::create("ad_play.png")),
          at(0, playButton_->getContentSize().height / 2));

    viewsLabel_ =
        addLabel(this, "", Font::Default, at(byDevice(500), -byDevice(360)).anchor(0.5f, 0), textWidth);
    // Fills the label before the first tick of the timer. It uses both the button and the label,
    // so both must exist by now.
    refreshViews();
    callEvery(0.5f, this, &AdWindow::refreshViews);
    return true;
}

void AdWindow::refreshViews() {
    AdManager& ads = *AdManager::instance();
    viewsLabel_->setString(phrase("ad_window_views_left") + " " + std::to_string(ads.getViewsLeft()) + "/" +
                           std::to_string(ads.getViewsDaily()));
    // The last video may outlast the button's lock.
    if (!ads.hasVideoAds() && playButton_->getIsEnabled() && !getIsClosing()) clcClose(this);
}

void AdWindow::showVideoAd(Node*) {
    // The lock stops a second tap from asking for another video at once. It also keeps
    // refreshViews from closing the window, which enablePlayButton makes up for when the lock
    // ends.
    playButton_->setIsEnabled(false);
    AdManager::instance()->showVideoAd();
    refreshViews();
    callLater(kLockSeconds, this, &AdWindow::enablePlayButton);
}

void AdWindow::enablePlayButton() {
    playButton_->setIsEnabled(true);
    refreshViews();
}
