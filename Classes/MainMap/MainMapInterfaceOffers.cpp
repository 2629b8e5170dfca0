/*
 * Looks after the offers over the map: the sale with its steps, two kinds of discounts, the egg
 * league and the advertisements. A sale step that has an end and both discounts are checked about
 * once a second, and their buttons vanish when the time is up. What comes up by itself waits in
 * Occasions for its turn, so the sale window and the banner test their state once more when that
 * comes.
 */
#include "Classes/MainMap/MainMapInterface.h"

#include "Ads/AdManager.h"
#include "Classes/Bank/Bank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/League/EggsLeague/EggsLeagueButton.h"
#include "Classes/League/LeagueResults.h"
#include "Classes/League/LeagueTimer.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/League/LeagueWindow.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/Sale/Discounts.h"
#include "Classes/Sale/DiscountsHelper.h"
#include "Classes/Sale/GoogleDiscountsManager.h"
#include "Classes/Sale/GoogleDiscountsWindow.h"
#include "Classes/Sale/Sale.h"
#include "Classes/Sale/SaleHelper.h"
#include "Classes/Sale/SaleTimer.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"

static constexpr int kActivationWithAdvertisement = 10;
static constexpr float kBannerDelay = 20;

static bool isTutorialActive() { return TutorialManager::instance()->isActive(); }

// --- The sale ---

static SaleHelper& sale() { return *SaleHelper::instance(); }

// It has no end.
static bool isLastSaleStep() { return sale().getCurrentStep() >= firstPaymentActionMaxStep; }

void MainMapInterface::refreshSale() {
    if (!beginSaleStep()) return;
    // Sets the time on the badge now instead of a second later. If this already moves on to the
    // next step, both calls ask for the window, but the mark on the step lets it open just once.
    if (!isLastSaleStep()) checkSale();
    showSaleWindow();
}

// False when no sale is on.
bool MainMapInterface::beginSaleStep() {
    sale().refresh();
    if (!sale().isActive()) {
        withdrawSale();
        return false;
    }
    saleStepEnd_ = sale().getCurrentStepEndTime();
    isLastSaleStep() ? saleBadge_->hideTimeLabel() : saleBadge_->showTimeLabel();
    saleButton_->setVisible(true);
    // Cancelled first, so repeated refreshes leave one check running. The last step has nothing to
    // count down and gets none.
    cancelCalls(this, &MainMapInterface::checkSale);
    if (!isLastSaleStep()) callEvery(1, this, &MainMapInterface::checkSale);
    return true;
}

void MainMapInterface::checkSale() {
    if (!sale().isActive()) return;
    // The last step never ends, so 1 stands for time that is always left.
    const int left = isLastSaleStep() ? 1 : secondsUntil(saleStepEnd_);
    // 0 is still written, so the countdown is seen to reach it; a negative number from a late call
    // is not.
    if (left >= 0) saleBadge_->setTime(Utils::getTimeStr(left, false));
    if (left > 0) return saleButton_->setVisible(true);

    // The step is over. Windows with its prices close before the next step begins, and if there is
    // none, the button stays hidden.
    withdrawSale();
    // The next step is checked a second later: it may be over already as well.
    if (beginSaleStep()) showSaleWindow();
}

// With all that shows its prices.
void MainMapInterface::withdrawSale() {
    saleButton_->setVisible(false);
    cancelCalls(this, &MainMapInterface::checkSale);
    if (Sale* const window = Sale::existing()) window->clcClose(nullptr);
    if (Bank* const bank = Bank::existing()) bank->clcClose(nullptr);
}

void MainMapInterface::showSaleWindow() {
    // The turn may come after the step has ended or been shown, so both are tested only then. The
    // step is marked before the window opens, which stops a second request still waiting for the
    // same step.
    Occasions::instance()->await(Occasion::Sale, [this] {
        if (!sale().isActive() || sale().isCurrentStepMarked()) return;
        sale().markCurrentStep();
        openSale(nullptr);
    });
}

void MainMapInterface::openSale(Node*) { WindowManager::instance()->addWindow(Sale::instance()); }

void MainMapInterface::tutorialEnded() {
    // A sale step not yet shown goes before the banner, which is then not asked for here.
    !sale().isActive() || sale().isCurrentStepMarked() ? showBanner() : showSaleWindow();
}

// --- Cheaper speeding up ---

void MainMapInterface::checkDiscounts(Node*) {
    // Keeps itself going by asking for the next call while the action runs. Cancelling first stops
    // a call from outside from starting a second chain.
    cancelCalls(this, &MainMapInterface::checkDiscounts);
    if (!DiscountsHelper::instance()->isActionActive()) return hideDiscounts();
    discountsButton_->setVisible(true);
    callLater(1, this, &MainMapInterface::checkDiscounts, static_cast<Node*>(nullptr));
}

void MainMapInterface::hideDiscounts() { discountsButton_->setVisible(false); }

void MainMapInterface::openDiscounts(Node*) {
    if (!isTutorialActive()) WindowManager::instance()->addWindow(Discounts::instance());
}

// --- Discounts in the bank ---

void MainMapInterface::refreshGoogleDiscounts() {
    const GoogleDiscountsManager& action = *GoogleDiscountsManager::instance();
    // secondsUntil is 0 or less once a moment is reached, so the offer includes its first second
    // and excludes its end.
    const bool hasBegun = secondsUntil(action.getDiscountsStartTime()) <= 0;
    const bool hasEnded = secondsUntil(action.getDiscountsEndTime()) <= 0;
    cancelCalls(this, &MainMapInterface::refreshGoogleDiscounts);
    // Hiding also closes the bank, so it is done only if the button was showing. Otherwise an open
    // bank would be shut every second while the offer has yet to begin.
    if (hasBegun && !hasEnded)
        showGoogleDiscounts();
    else if (googleDiscountsButton_->isVisible())
        hideGoogleDiscounts();
    // Goes on before the start as well, so the button appears by itself, and stops once the end
    // has passed.
    if (!hasEnded) callLater(1, this, &MainMapInterface::refreshGoogleDiscounts);
}

void MainMapInterface::showGoogleDiscounts() { googleDiscountsButton_->setVisible(true); }

void MainMapInterface::hideGoogleDiscounts() {
    googleDiscountsButton_->setVisible(false);
    if (Bank* const bank = Bank::existing()) bank->closeBank();
}

void MainMapInterface::showGoogleDiscountsWindow(Node*) { GoogleDiscountsWindow::show(); }

// --- The egg league ---

void MainMapInterface::createEggLeagueButton() {
    // Another call replaces the button. If a test below fails, the pointer stays null, by which
    // onLevelUp knows that the league is not open yet.
    if (eggLeagueButton_) std::exchange(eggLeagueButton_, nullptr)->removeFromParent();
    if (!RatingEggHandler::instance()->check()) return;
    const NQ::NQAmfCpp* const season = DataHolder::instance()->ratingEggSettings;
    if (UserController::instance()->getSelfLevel() < season->at("levelMin").intValue()) return;

    eggButtonPos_ = discountsButton_->getPosition();
    eggLeagueButton_ =
        addTo(buttonsController, EggsLeagueButton::create(batch_, season->at("resourceId").intValue()),
              at(eggButtonPos_));
    eggLeagueButton_->setTarget(this);
    eggLeagueButton_->setSelector(&MainMapInterface::clcEggLeague);
    LeagueTimer::run(RatingType::Eggs);
}

void MainMapInterface::clcEggLeague(Node*) {
    if (isTutorialActive()) return;
    // With less than a second left the season counts as over: the stored result is processed first
    // and then shown in place of the league window.
    if (LeagueUtils::getEggLeagueRemainTime() < 1) {
        const std::string key = LeagueUtils::getLastEggLeagueRewardKey();
        GameLogic::instance()->processLeagueResult(RatingType::Eggs,
                                                   NQ::NQSettings::instance()->objectForKey(key), true);
        return showLeagueResult(RatingType::Eggs);
    }
    LeagueWindow::show(RatingType::Eggs);
}

// --- Advertisements ---

void MainMapInterface::showAds(Node*) { AdManager::instance()->showAd(); }

void MainMapInterface::tryToShowBanner() {
    // Tests for equality because the count rises by one at a time: the ninth activation is too
    // early, and from the eleventh on nothing is asked for.
    if (activations_ != kActivationWithAdvertisement) return;
    Occasions::instance()->await(Occasion::Advertisement, [] {
        // The sound comes back in onNqgsAdvertisingFinished, so the game stays mute until that is
        // called.
        SoundController::instance()->setMuted(true);
        NQGSCpp::showNqgsAd();
    });
}

void MainMapInterface::onNqgsAdvertisingFinished() { SoundController::instance()->setMuted(false); }

void MainMapInterface::showBanner() {
    if (!isBannerShown_ && !isTutorialActive())
        callLater(kBannerDelay, this, &MainMapInterface::showBannerImpl);
}

void MainMapInterface::showBannerImpl() {
    Occasions::instance()->await(Occasion::Advertisement, [this] {
        // The flag is set only here, after the delay and the wait, so several requests may be
        // under way by then. The exchange lets the first one open the banner and turns the rest
        // away.
        if (!std::exchange(isBannerShown_, true)) NQGSCpp::open(BannetBanner);
    });
}
