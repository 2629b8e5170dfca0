/*
 * Moves the view over the farm in steps, touches a grid of points in each view, and compares the
 * object that the game takes as clicked with the one that is seen there. sweepMap plans the views,
 * lookAround does the touches of one view and files its mistakes under a text that names both
 * objects, and report prints them and throws. The touches go through the game's own dispatcher and
 * change state in ButtonsController, so each has to be ended before the next begins.
 */
#include "driver/Sweep.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "driver/Failure.h"
#include "driver/Game.h"
#include "driver/Map.h"
#include "driver/Picture.h"
#include "driver/Sight.h"
#include "engine/director/Director.h"
#include "engine/input/TouchDispatcher.h"

#include <map>
#include <optional>

using engine::Point;
using Phase = engine::TouchDispatcher::Phase;

namespace driver {

// lookAround multiplies it by the map's scale: at a scale of 0.5 the touches are 5 pixels apart.
static constexpr float kStep = 10;          // from one touch to the next, on the map
static constexpr float kShareOfView = 0.7f; // from one view to the next; windows hide the edges
// In pixels. Close to the edge of what is seen, either may answer, and a finger means what it nearly meets.
static constexpr int kEdge = 3;
// Wider than kEdge, as it only excuses an answer: an object that shows this near to the finger may
// have been meant.
static constexpr int kReach = 15;
// What is less opaque hides nothing, and what is more opaque does. What lies between may be either.
static constexpr float kFaint = 0.1f;
// A part of opacity 0.4 in front of another object hides it in the faint picture but not in the
// solid one, so its points are not touched.
static constexpr float kSolid = 0.75f;

// Serves as the key for grouping mistakes, so objects with the same model and artikul id count as
// one kind. The type stands in for an empty model name.
static std::string nameOf(const BaseMapObject* object) {
    const auto record = object ? object->getObjectData() : nullptr;
    if (!record) return object ? "something nameless" : "nothing";
    const NQ::NQAmfCpp* const artikul = record->getArtikulData();
    const std::string model =
        artikul ? DataHolder::instance()->getGraphicNameById(artikul->at("model").intValue()) : "";
    return (model.empty() ? record->typeChoice : model) + " " + std::to_string(record->getArtikulId());
}

// What a lesson has switched off counts as ground.
static bool takesTaps(const BaseMapObject& object) {
    const AButton* const hitArea = object.getButtons()->getButtonByTag(object.getObjectId());
    const bool isHere = UserController::instance()->getIsUserFarm() || !object.ignoreClickIfNotUsersObject();
    return isHere && !object.getNeedIgnoreClick() && hitArea && hitArea->getIsEnabled();
}

// A whole tap, but for the click. Gives nothing where a window's button takes it.
static std::optional<const BaseMapObject*> whoAnswersAt(Point point) {
    engine::TouchDispatcher& dispatcher = engine::TouchDispatcher::instance();
    dispatcher.dispatch(Phase::Began, {{0, point}});
    // Both answers are read while the finger is still down, before the end of the touch can change
    // them.
    const BaseMapObject* const clicked = MainMap::instance()->getCurClickedMapObject();
    const bool isOnButton = ButtonsController::isAlreadyTouched();
    // Makes the buttons believe that one has reacted already, so that the end of the touch clicks
    // nothing.
    ButtonsController::setAlreadyReacted(true);
    dispatcher.dispatch(Phase::Ended, {{0, point}});
    // An empty optional means that the point doesn't count; a null pointer inside it means that no
    // object answered, which does count.
    return isOnButton ? std::nullopt : std::optional(clicked);
}

namespace {

struct Place {
    Point view; // the cell in the middle of the screen
    Point point;
};

class Sweep {
public:
    explicit Sweep(Game& game) : game_(game) {}
    void lookAround(Point view);
    // Fails for any mistake.
    void report() const;

private:
    Game& game_;
    std::map<std::string, std::vector<Place>> mistakes_;
    int touches_ = 0;
    int pictures_ = 0;
};

}

// Paints five by five pixels without checking the bounds. The points of lookAround lie at least 2
// pixels inside, so the square fits as long as the picture is as large as the Sight.
static void mark(engine::Image& picture, Point point) {
    const int column = static_cast<int>(point.x);
    const int row = static_cast<int>(point.y);
    for (int y = row - 2; y <= row + 2; ++y) {
        for (int x = column - 2; x <= column + 2; ++x) {
            std::uint8_t* const pixel =
                &picture.pixels[4 * (static_cast<std::size_t>(y) * picture.width + x)];
            pixel[0] = 255;
            pixel[1] = pixel[2] = 0;
        }
    }
}

void Sweep::lookAround(Point view) {
    map::lookAt(game_, view);
    const Sight faint(game_, kFaint);
    const Sight solid(game_, kSolid);
    // At least 2, both to get on and to leave room for mark. A scale of 0.15 gives 1.5, cut to 1
    // and raised to 2.
    const int step = std::max(2, static_cast<int>(kStep * MainMap::instance()->getMapScale()));
    std::vector<Point> wrong;
    for (int y = step; y < solid.height() - step; y += step) {
        for (int x = step; x < solid.width() - step; x += step) {
            const Point point(static_cast<float>(x), static_cast<float>(y));
            const BaseMapObject* const seen = solid.at(point);
            if (!seen || !takesTaps(*seen) || !solid.showsOnly(*seen, point, kEdge) ||
                !faint.showsOnly(*seen, point, kEdge))
                continue;
            const auto answer = whoAnswersAt(point);
            if (!answer) continue;
            ++touches_;
            // A null answer is a mistake here, since seen can be tapped. Another object passes if
            // it shows nearby in the faint picture, where even its fainter parts count.
            if (*answer == seen || (*answer && faint.showsNear(**answer, point, kReach))) continue;
            wrong.push_back(point);
            mistakes_[nameOf(*answer) + " answers in place of " + nameOf(seen)].push_back({view, point});
        }
    }
    if (wrong.empty()) return;
    engine::Image picture = takePictureOfScreen();
    for (const Point point : wrong) mark(picture, point);
    // Counts the views with mistakes, not all views.
    savePicture(picture, "wrong-answers-" + std::to_string(++pictures_) + ".png");
}

void Sweep::report() const {
    std::size_t count = 0;
    for (const auto& [what, places] : mistakes_) {
        count += places.size();
        // The middle one serves as the example: of 5 places, the one at index 2. No list is empty,
        // as each is made by adding its first place.
        const auto& [view, point] = places[places.size() / 2];
        std::fprintf(stderr, "%4zu times %s, as after look-at %.0f %.0f at %.0f %.0f\n", places.size(),
                     what.c_str(), view.x, view.y, point.x, point.y);
    }
    std::fprintf(stderr, "%d points were touched\n", touches_);
    // A sweep that touched nothing has proved nothing, so it fails as well.
    if (touches_ == 0) throw Failure("nothing to tap is seen");
    if (count > 0)
        throw Failure("of " + std::to_string(touches_) + " taps, " + std::to_string(count) +
                      " are taken for something else");
}

// The cell, or part of one, that is at that point of the map layer.
static Point cellAt(Point point) { return {point.x / 60 - point.y / 30, point.x / 60 + point.y / 30}; }

static engine::Rect areaOfFarm() {
    engine::Rect area;
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        if (const BaseMapObject* const object = MapController::instance()->getObjectFromContainer(id))
            area = area.united(object->getSelfRect());
    }
    return area;
}

void sweepMap(Game& game) {
    const MainMap& map = *MainMap::instance();
    const Point startView = cellAt(-map.getPosition());
    const engine::Rect area = areaOfFarm();
    const engine::Size view = map.getViewportRectStat().size * kShareOfView;
    Sweep sweep(game);
    // The last middle may lie up to half a step beyond the far edge, so that the edge is covered
    // too. From 0 to 250 in steps of 100, the middles are 50, 150 and 250.
    for (float y = area.minY() + view.height / 2; y < area.maxY() + view.height / 2; y += view.height) {
        for (float x = area.minX() + view.width / 2; x < area.maxX() + view.width / 2; x += view.width) {
            // The point 600, 300 of the map gives 10 - 10 and 10 + 10, which is cell 0, 20.
            const Point middle = cellAt({x, y});
            // Whole cells, so that the view printed by report without decimals is the very one
            // that was looked at.
            sweep.lookAround({std::round(middle.x), std::round(middle.y)});
        }
    }
    // Comes before the report, which may throw and would leave the view elsewhere.
    map::lookAt(game, startView);
    sweep.report();
}

}
