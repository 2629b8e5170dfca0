/*
 * Shows gains and costs as moving icons with their counts, and credits money and experience by
 * timed calls that do not depend on the picture. A gain first gets its turn among the starts of
 * this frame, then has its credit scheduled, and only after that is its icon looked up and flown
 * to its place. The starts in newStarts_ last until the next update; flyingExp holds the
 * experience scheduled but not credited, and has to change together with those calls. Costs are
 * only shown: nothing is deducted here.
 */
#include "Classes/MainMap/DropController/DropController.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/Resource.h"
#include "Classes/LevelUp/NewLevels.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"
#include "engine/graphics/ShaderCache.h"

#include <algorithm>
#include <cmath>

using engine::Point;
using engine::Size;
using engine::Sprite;

// Serves both the flight and the time of the credit, so that the two end together.
static constexpr float kFlightTime = 1.8f;
// Between the icons of one moment and place. They start so slowly that closer ones would read as one number.
static constexpr float kInterval = 0.9f;
static constexpr int kCostZOrder = 7000;

// Not credited yet.
static int flyingExp = 0;

DropController::DropController()
    : iconLookup_(BatchAgregator::create(this)), batch_(addBatch(this, "Interface")),
      iconsBatch_(addBatch(this, "Icons")), shopBatch_(addBatch(this, "ShopIcons")),
      collectionsBatch_(addBatch(this, "Collections")),
      dropLayer_(addTo(this, engine::autoreleased(new Node), at(0, 0))) {
    for (Batch* const group : {batch_, iconsBatch_, shopBatch_, collectionsBatch_})
        iconLookup_->addBatch(group);
    // Without the update in each frame newStarts_ would never be emptied, and each further drop
    // from the same place would wait longer than the one before.
    scheduleUpdate();
}

Point DropController::coordFromWindowNode(const Node* node) {
    return node ? node->anchoredToWorld({}) - NQDefine::getScreenCenter() : Point();
}

// --- Gains ---

Sprite* DropController::getDropSprite(_DropType type, const std::string& iconName, int count, int labelSide,
                                      bool noLabel) {
    Sprite* const icon = iconName.empty() ? nullptr : iconLookup_->getSprite(iconName);
    if (!icon) return nullptr;
    if (type == DropExp) icon->setTag(count);
    if (type == DropEggLeague) icon->setShaderProgram(engine::ShaderCache::instance().get("GoldyShader"));
    if (noLabel) return icon;

    const Size size = icon->getContentSize();
    // Turns the sides -1, 0 and 1 into 0, 0.5 and 1, which gives both position and anchor. On an
    // icon 40 wide, side 1 puts the label's left edge at 40, side 0 its middle at 20, side -1 its
    // right edge at 0.
    const float rightward = static_cast<float>(labelSide + 1) / 2;
    HtmlLabel* const label =
        addLabel(icon, std::to_string(count), Font::Default,
                 at(rightward * size.width, size.height / 2).anchor(1 - rightward, 0.5f).whole());
    // A single item needs no number, but one coin or one point still shows its "1".
    label->setVisible(count != 1 || (type != DropArtikul && type != DropToPoint));
    return icon;
}

// In the window's units. None when it has no place for such things now.
static std::optional<Point> placeOn(const MainMapInterface& hud, _DropType type, float iconHeight) {
    const auto counterOf = [](AButton* plus) { return plus->getPosition() - Point(plus->getWidth() / 3, 0); };
    const Point star = hud.getXpButtonPos();
    switch (type) {
    case DropRating:
    case DropResource:
        // The factor mirrors the place to the other side of the screen's centre and further out: a
        // star at (-200, 300) and an icon 50 high give (360, 400).
        return Point{star.x * -1.8f, star.y + 2 * iconHeight};
    case DropCollection:
        return Point{-star.x, star.y + 2 * iconHeight};
    case DropEggLeague:
        return hud.getEggButtonPos();
    case DropExp:
        return star;
    case DropGold:
        return counterOf(hud.getBtnGold());
    case DropBrilliants:
        return counterOf(hud.getBtnBrills());
    case DropArtikul:
        if (AButton* const shop = hud.getBtnShop())
            return shop->getPosition() - Point(shop->getWidth(), shop->getHeight() / 2);
        // The caller then leaves out the flight, but the credit and the arrival time stand.
        return std::nullopt;
    default:
        return Point{};
    }
}

// Delays count from the moment of the call, so those of an earlier frame can't be compared with
// new ones.
void DropController::update(float) { newStarts_.clear(); }

// As from the pictures in a line of text: one icon would lie on the other's number.
static bool areSideBySide(Point a, Point b) {
    // Numbers stretch sideways, so icons need ten times as much room across as up and down.
    return std::abs(a.y - b.y) < byDevice(20) && std::abs(a.x - b.x) < byDevice(200);
}

// One pass is enough because the starts are sorted: a delay moved behind one start can only clash
// with later ones. With starts at 0 and 0.9 from the same place, a new delay of 0 becomes 0.9 and
// then 1.8.
float DropController::takeTurn(Point from, float delay) {
    for (const Start& other : newStarts_)
        if (areSideBySide(other.from, from) && std::abs(other.delay - delay) < kInterval)
            delay = other.delay + kInterval;
    // Inserting in order keeps the list sorted for the next pass.
    newStarts_.insert(std::ranges::upper_bound(newStarts_, delay, {}, &Start::delay), {from, delay});
    return delay;
}

float DropController::displayDropAnimation(_DropType type, Point from, const std::string& iconName, int count,
                                           float delay, int labelSide, Point target) {
    delay = takeTurn(from, delay);
    const float arrival = delay + kFlightTime;
    // Scheduled before the icon is made, so that an unknown name or a missing place costs the
    // player the picture but not the gain.
    creditLater(type, count, arrival);
    Sprite* const icon = getDropSprite(type, iconName, count, labelSide, false);
    if (!icon) return arrival;
    // The given target counts for DropToPoint alone; for the other types it is replaced by their
    // place, scaled from the window's units to the screen's.
    if (type != DropToPoint) {
        const std::optional<Point> place =
            placeOn(*MainMapInterface::instance(), type, icon->getTextureRect().size.height);
        if (!place) return arrival;
        target = *place * Window::getWindowScale();
    }

    addTo(dropLayer_, icon, at(from))->setVisible(false);
    if (NQDefine::isBigResolution()) icon->setScale(2);
    // Control point of the curve: the icon sets out towards a point half a screen lower, beneath
    // its target, and then bends to the target.
    const Point below{target.x, from.y - NQDefine::height() / 2};
    auto* const flight =
        engine::EaseIn::create(engine::BezierTo::create(kFlightTime, below, target, target), 5);
    // The icon stays hidden while it waits, so that it doesn't cover the one whose turn it is.
    icon->runAction(engine::Sequence::create(
        {engine::Delay::create(delay), engine::Show::create(), flight, engine::RemoveSelf::create()}));
    SoundController::instance()->playSound("DropSound");
    return arrival;
}

void DropController::displayDropMoney(const Money& money, Point from, float delay) {
    displayDropAnimation(money.isGold() ? DropGold : DropBrilliants, from, currencyIcon(money),
                         money.getCount(), delay, 1, {});
}

void DropController::displayDropResource(const Resource& resource, Point from, float delay) {
    const std::string iconName = resourceIcon(resource.id);
    if (iconName.empty()) return reportError("iconName.length() == 0");
    // The arrival includes any wait for a turn, so the gauge must use it and not the delay passed
    // in.
    const float arrival = displayDropAnimation(DropResource, from, iconName, resource.count, delay, 1, {});
    const BarType bar =
        UserController::instance()->getResurceStorage(resource.id) == "silo" ? SiloBar : BarnBar;
    if (MainMapInterface* const hud = MainMapInterface::existing())
        hud->getResourceBarController()->update(bar, resource.count, arrival);
}

void DropController::creditLater(_DropType type, int count, float delay) {
    if (type == DropGold || type == DropBrilliants) {
        const int moneyType = type == DropGold ? Money::Gold : Money::Brilliants;
        callLater(delay, this, &DropController::moneyDropAnimationFinishedCalc, moneyType, count);
    } else if (type == DropExp) {
        // Counts what is still in the air, so that gains in a row join up. At 100 with 20 flying,
        // a gain of 30 is expected to lead from 120 to 150, and flyingExp becomes 50.
        const int exp = UserController::instance()->getExp() + flyingExp;
        flyingExp += count;
        expectLevelUp(exp, exp + count);
        callLater(delay, this, &DropController::expDropAnimationFinishedCalc, count);
    }
}

void DropController::forgetCredits() {
    cancelCalls(this);
    // The cancelled calls would have subtracted their share. Left as it was, the sum would make
    // every later expectation start too high.
    flyingExp = 0;
}

void DropController::moneyDropAnimationFinishedCalc(int moneyType, int count) {
    UserController::instance()->addMoney({count, moneyType});
    SoundController::instance()->playSound(moneyType == Money::Gold ? "GlodArrival" : "BrilliantsArrival");
}

void DropController::expDropAnimationFinishedCalc(int count) {
    flyingExp -= count;
    UserController& user = *UserController::instance();
    // Adds to the experience of this moment, not to that of the start, so that several gains in
    // flight don't overwrite each other.
    user.updateExp(user.getExp() + count);
}

// --- Costs ---

void DropController::displayCostAnimation(Sprite* icon, Point from, int count, int index, Node* parent) {
    if (!icon) return;
    addTo(parent ? parent : this, icon, at(from).z(kCostZOrder));
    icon->setScale(NQDefine::isBigResolution() ? 1.8f : 0.9f);
    const Point below = from - Point{0, 2 * icon->getContentSize().height};
    // Index 2 waits 0.6 seconds, sinks for 0.9 and is gone after 1.5.
    icon->runAction(
        engine::Sequence::create({engine::Delay::create(static_cast<float>(index) * 0.3f),
                                  engine::MoveTo::create(0.9f, below), engine::RemoveSelf::create()}));
    // Runs beside the sinking and doesn't wait for the index: the first icon goes at 0.9 seconds
    // about half faded, while index 3, which goes at 1.8, has faded out by then.
    icon->runAction(engine::FadeOut::create(1.7f));

    const Size picture = icon->getTextureRect().size;
    HtmlLabel* const label = makeLabel("-" + std::to_string(count), Font::Default);
    addTo(icon, label, at(picture.width * 1.2f + label->getContentSize().width / 2, picture.height / 2));
}

void DropController::displayCostAnimation(const std::map<int, int>& goods, int multiplier, Point from,
                                          Node* parent) {
    if (!iconsBatch_) return;
    int index = 0;
    // Goes by ascending id. An id without an icon name takes no index and so leaves no gap: of 3,
    // 5 and 9 with 5 nameless, 9 gets index 1 and waits 0.3 seconds.
    for (const auto& [id, count] : goods) {
        const std::string iconName = resourceIcon(id);
        if (!iconName.empty())
            displayCostAnimation(iconsBatch_->getSprite(iconName), from, count * multiplier, index++, parent);
    }
}

void DropController::displayCostAnimationMoney(const Money& cost, Point from, Node* parent) {
    if (batch_) displayCostAnimation(batch_->getSprite(currencyIcon(cost)), from, cost.getCount(), 0, parent);
}
