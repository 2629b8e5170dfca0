/*
 * Lets the player open one chest for each reward won and keeps the window locked until the last is
 * open. init fetches the rewards and lays out the chests, and onChestClick hands out the rewards
 * in their order, whichever chest is tapped. Both the continue and the close button end in
 * clcClose, which takes the rewards for the minigame type.
 */
#include "Classes/Minigames/Interface/MinigameChests.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/Minigames/Interface/MinigameWidgets.h"
#include "Classes/Minigames/MinigameManager.h"

using engine::Point;
using engine::Size;

static constexpr int kChests = 6;
static constexpr int kChestsInRow = 3;

bool MinigameChests::show(const std::string& type) {
    MinigameChests* const window = instance();
    return showOrDiscard(window, window->init(type));
}

bool MinigameChests::init(const std::string& type) {
    const MinigameDescription* const description = MinigameManager::instance()->getMinigameDescription(type);
    if (!description) return false;
    minigameType_ = type;
    description->getRewardChests(rewards_);
    // More rewards than chests could never all be opened, and the window would stay locked.
    if (rewards_.size() > kChests) rewards_.resize(kChests);

    initWithSize(1840, 1240);
    setTitle(phrase("minigame_" + type + "_title"));
    const float top = innerSize.height / 2;
    addPicture(addBatch(this, "px_farmer.png"), "px_farmer.png", at(-innerSize.width / 2, -top).anchor(0, 0));
    frameSkin->setVisible(false);
    HtmlLabel* const text =
        makeLabel(centered(phrase("minigame_result_chests", std::to_string(rewards_.size()).c_str())),
                  Font::Default, 0.8f * innerSize.width);
    addTo(this, text, at(0, top - text->getRealLabelHeight() / 2 - frameMargin));

    for (int place = 0; place < kChests; ++place) addChest(place);
    continueButton_ = addButton(this, &MinigameChests::onButtonPressed, batch, "btn_create_new_sale.png",
                                phrase("minigame_pause_resume"), at(0, -top + frameMargin).anchor(0.5f, 0));
    // Without rewards there is nothing to open, so the window can be closed at once.
    lockButtons(!rewards_.empty());
    return true;
}

void MinigameChests::addChest(int place) {
    const int column = place % kChestsInRow;
    const int row = place / kChestsInRow;
    ScaleButton* const chest = addButton(this, &MinigameChests::onChestClick, batch, "plate.png",
                                         at(byDevice(20 + 340 * column), byDevice(200 - 340 * row)));
    chest->setTag(place + 1);
    addPicture(chest, batch, "chest.png", at(middleOf(chest)));
    // Chests are added in the order of their places, so tag minus 1 is the index here.
    chests_.push_back(chest);
}

void MinigameChests::onChestClick(Node* button) {
    // With no rewards this holds from the start, and a tap does nothing.
    if (opened_ == rewards_.size()) return;
    ScaleButton& tapped = *chests_.at(button->getTag() - 1);
    // Being disabled also marks the chest as opened, so that it gets no veil at the end.
    tapped.setIsEnabled(false);
    tapped.removeAllButtonChilds();
    showReward(tapped, rewards_[opened_++]);
    if (opened_ < rewards_.size()) return;

    // All rewards are out. With 3 of them, the third tap veils the 3 chests left over. The veil
    // has to come before the disabling, which wipes out the difference between opened and
    // unopened.
    for (ScaleButton* const chest : chests_) {
        if (chest->getIsEnabled()) chest->addChild(makeVeil(chest->getContentSize()));
        chest->setIsEnabled(false);
    }
    lockButtons(false);
}

void MinigameChests::showReward(ScaleButton& button, const Resource& reward) {
    const Point middle = middleOf(&button);
    const Size plate = addPicture(&button, batch, "Global_event_bonus.png", at(middle))->getContentSize();
    button.setCascadeOpacityEnabled(true);
    const std::string name = resourceIcon(reward.id);
    Batch* const icons = name.empty() ? nullptr : addBatch(this, "Icons");
    engine::Sprite* const icon = icons ? icons->getSprite(name) : nullptr;
    // Without an icon only the empty plate is shown, with neither hint nor count. The reward still
    // counts as opened.
    if (!icon) return;
    addTo(&button, icon, at(middle));
    // The hint goes to the buttons controller and not into the chest, so it takes the chest's
    // position, not the middle inside it.
    addTo(buttonsController, HintButton::createAsResource(icon, reward.id, -1000), at(button.getPosition()));
    addLabel(&button, "x" + std::to_string(reward.count), Font::Default,
             at(middle + Point{0.1f * plate.width, -0.5f * plate.height}).anchor(0, 0));
}

void MinigameChests::lockButtons(bool locked) {
    // The flag is what clcClose goes by, since the back key gets there without either button. It
    // must change together with them.
    chestsLocked_ = locked;
    setUsable(*continueButton_, !locked);
    setUsable(*closeButton, !locked);
}

void MinigameChests::clcClose(Node* sender) {
    if (chestsLocked_) {
        // The back key has switched them off already.
        if (closingByBackKey) enableButtons();
        return;
    }
    MinigameManager::instance()->takeRewards(minigameType_);
    HeaderWindow::clcClose(sender);
}
