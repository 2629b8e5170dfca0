/*
 * Finds how far a rectangle has to move to lie on the screen and clear of others.
 * offsetToFreePlace adds the visible interface buttons to what is taken, pushes the rectangle onto
 * the screen and asks nearestFreePlace for the closest gap. While there is none, it gives up the
 * last taken rectangle and tries again.
 */
#include "Classes/MainMap/MapObjects/Field/FreePlace.h"

#include "Classes/MainMap/MainMapInterface.h"
#include "NQ/NQDefine.h"

#include <algorithm>
#include <array>
#include <optional>

using namespace engine;

// An invisible node takes its whole branch with it. One without a size adds nothing itself, but
// its children still count.
Rect frameOf(const Node& branch) {
    if (!branch.isVisible()) return {};
    const Size size = branch.getContentSize();
    Rect frame;
    if (size.width > 0 && size.height > 0) frame = branch.getWorldTransform().apply(Rect({}, size));
    for (const Ref<Node>& child : branch.getChildren()) frame = frame.united(frameOf(*child));
    return frame;
}

// Against an area from 0 to 100, a span from 90 to 120 gives -20, one from -10 to 20 gives 10, and
// one inside gives 0.
Point offsetToFit(const Rect& rect, const Rect& area) {
    const auto along = [](float below, float above) { return below > 0 ? below : std::min(above, 0.0f); };
    return {along(area.minX() - rect.minX(), area.maxX() - rect.maxX()),
            along(area.minY() - rect.minY(), area.maxY() - rect.maxY())};
}

// The money comes first.
static void addInterface(std::vector<Rect>& taken) {
    const MainMapInterface* const hud = MainMapInterface::existing();
    if (!hud) return;
    for (const int tag : {MainMapInterface::BankButtons, MainMapInterface::FriendsButton,
                          MainMapInterface::ShopButton, MainMapInterface::GoHomeButton}) {
        for (const Ref<Node>& button : hud->buttonsController->getChildren())
            if (button->getTag() == tag && button->isVisible()) taken.push_back(frameOf(*button));
    }
}

// Where it has to go, if there is room. It touches what is taken, or stays in its row or column.
static std::optional<Point> nearestFreePlace(const Rect& rect, const Rect& screen,
                                             const std::vector<Rect>& taken) {
    // For a width of 50 and a taken span from 100 to 160, x may stay, or become 49 or 161: the gap
    // of 1 keeps the two apart.
    std::vector<float> xs{rect.minX()};
    std::vector<float> ys{rect.minY()};
    for (const Rect& other : taken) {
        xs.insert(xs.end(), {other.minX() - rect.size.width - 1, other.maxX() + 1});
        ys.insert(ys.end(), {other.minY() - rect.size.height - 1, other.maxY() + 1});
    }
    std::optional<Point> nearest;
    for (const float x : xs) {
        for (const float y : ys) {
            const Rect moved({x, y}, rect.size);
            const auto isHit = [&](const Rect& other) { return moved.intersects(other); };
            if (offsetToFit(moved, screen) != Point() || std::ranges::any_of(taken, isHit)) continue;
            if (!nearest || rect.origin.distance(moved.origin) < rect.origin.distance(*nearest))
                nearest = moved.origin;
        }
    }
    return nearest;
}

Point offsetToFreePlace(const Rect& rect, std::vector<Rect> taken) {
    addInterface(taken);
    const Rect screen{{}, {NQDefine::width(), NQDefine::height()}};
    const Point offset = offsetToFit(rect, screen);
    const Rect onScreen{rect.origin + offset, rect.size};
    // The list shrinks from its back: GoHomeButton goes first, BankButtons last of the interface,
    // and the caller's own rectangles after that. The result counts from rect, not from onScreen.
    for (; !taken.empty(); taken.pop_back())
        if (const auto place = nearestFreePlace(onScreen, screen, taken)) return *place - rect.origin;
    return offset;
}
