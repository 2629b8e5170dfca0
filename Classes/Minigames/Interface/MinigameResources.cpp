/*
 * Lists the resources that an attempt costs, one requirement row each, above a play button. The
 * button is usable only while every row's check holds, so the check runs after the rows are built,
 * after a purchase and in windowShown(). Pressing play sends the start request, and
 * startMinigame() closes the window.
 */
#include "Classes/Minigames/Interface/MinigameResources.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Minigames/Interface/MinigameWidgets.h"
#include "Classes/Minigames/MinigameManager.h"

#include <algorithm>
#include <cmath>

bool MinigameResources::show(const std::string& type, int difficulty) {
    MinigameResources* const window = instance();
    return showOrDiscard(window, window->init(type, difficulty));
}

bool MinigameResources::init(const std::string& type, int difficulty) {
    minigameType_ = type;
    difficulty_ = difficulty;
    const MinigameDescription* const description = MinigameManager::instance()->getMinigameDescription(type);
    if (!description) return false;
    initWithSize(1150, 948);
    setTitle(phrase("minigame_resources_title"));

    playButton_ = addButton(this, &MinigameResources::onPlayPressed, batch, "ambar_btn.png",
                            phrase("minigame_resources_play"), at(0, 0));
    const float buttonHeight = playButton_->getHeight();
    // The button is placed only now because its place depends on its own height.
    playButton_->setPosition(truncated({0, -innerSize.height / 2 + frameMargin + buttonHeight / 2}));
    // The frame gives up height for the button and rises by half of it, so its upper edge stays.
    // With a button of 100 and a margin of 20 it loses 160 and rises by 80.
    frameSkin->setContentSize({innerSize.width, innerSize.height - buttonHeight - 3 * frameMargin});
    frameSkin->setPosition(
        truncated({0, frameSkin->getPosition().y + buttonHeight / 2 + 1.5f * frameMargin}));

    ResourceRequirementConfig row{.ownerWindow = this,
                                  .buySelector = &MinigameResources::onBuyResource,
                                  .batch = batch.get(),
                                  .iconBatch = addBatch(this, "Icons"),
                                  .y = std::trunc(0.37f * innerSize.height),
                                  .spacing = 0.17f * innerSize.width};
    for (const auto& [resourceId, count] : description->getAttemptResourcePrice()) {
        row.resourceId = resourceId;
        row.count = count;
        requirements_.emplace_back().place(row);
        // With an inner height of 800 the rows lie at about 296, 96 and -104.
        row.y = std::trunc(row.y - 0.25f * innerSize.height);
        // Must grow in step with requirements_, since onBuyResource() uses the tag as an index.
        ++row.buttonTag;
    }
    checkPlayButton();
    return true;
}

void MinigameResources::checkPlayButton() {
    // Stops at the first requirement that fails. An empty price list counts as met.
    setUsable(*playButton_, std::ranges::all_of(requirements_, &ResourceRequirement::check));
}

void MinigameResources::onBuyResource(Node* button) {
    requirements_.at(button->getTag()).onBuyResource();
    checkPlayButton();
}

void MinigameResources::onPlayPressed(Node*) {
    MinigameManager::instance()->sendStart(minigameType_, difficulty_, "resource");
}
