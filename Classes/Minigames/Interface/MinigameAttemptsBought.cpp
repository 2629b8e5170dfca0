/*
 * Lists the packs of attempts already rented for a minigame type, or says that there are none.
 * init chooses between the two, and addPacks measures all packs before it places the first row,
 * because the rows share their column widths.
 */
#include "Classes/Minigames/Interface/MinigameAttemptsBought.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/Utils/Utils.h"

#include <algorithm>
#include <cmath>

// A rented pack's duration goes in unchanged, unlike that of an offer in MinigameAttempts, which
// is in days.
static std::string timeOf(const AttemptBundle& pack) { return Utils::getTimeStr(pack.duration, true); }

bool MinigameAttemptsBought::show(const std::string& type) {
    MinigameAttemptsBought* const window = instance();
    return showOrDiscard(window, window->init(type));
}

bool MinigameAttemptsBought::init(const std::string& type) {
    const MinigameDescription* const description = MinigameManager::instance()->getMinigameDescription(type);
    if (!description) return false;
    initList(1480, 715, phrase("minigame_attempts_bought_title"));
    if (description->getRentedAttempts().empty()) {
        addToList(makeLabel(centered(phrase("minigame_attempts_bought_empty")), Font::Description, listWidth),
                  at(listWidth / 2, -0.4f * innerSize.height).anchor(0.5f, 1));
        list->setIsScrollEnabled(false);
    } else {
        addPacks(description->getRentedAttempts());
    }
    return true;
}

// Needs at least one pack, as the row height is measured on the first.
void MinigameAttemptsBought::addPacks(const std::vector<AttemptBundle>& packs) {
    Widest widest;
    for (const AttemptBundle& pack : packs) {
        widest.count = std::max(widest.count, widthOf(std::to_string(pack.count)));
        widest.time = std::max(widest.time, widthOf(timeOf(pack)));
    }
    const float textHeight = makeLabel(timeOf(packs.front()), Font::Default)->getRealLabelHeight();
    const float rowHeight = std::trunc(2 * textHeight + 4 * frameMargin);
    list->setContentSize({listWidth, packs.size() * rowHeight});

    // The middle of the first row. With rows 100 high, the packs are at -50, -150 and so on.
    float y = std::trunc(-rowHeight / 2);
    for (const AttemptBundle& pack : packs) {
        const Row row = addRow(pack.count, timeOf(pack), widest, {innerSize.width, y});
        // Half of what the row and its 8 margins of gaps leave of the list width: for a list of
        // 1000, a row of 600 and a margin of 10 it is 500 - 340 = 160.
        moveLeft(row, std::trunc(listWidth / 2 - (row.width + 8 * frameMargin) / 2));
        // Compares addresses, which works because pack refers to the element itself. The first row
        // has nothing above it to be parted from.
        if (&pack != &packs.front()) addSeparator(y + byDevice(100) - 2 * frameMargin);
        y -= rowHeight;
    }
}
