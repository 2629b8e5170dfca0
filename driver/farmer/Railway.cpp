/*
 * Fills the train's boxes from stock, asks for help with goods that the farm has no recipe for,
 * and sends the train off when it is full. loadTrain first decides from the game's data whether
 * there is anything to do, then opens the station and presses the boxes one by one through choose.
 * The same data then shows whether a press has worked.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/UserController/User.h"
#include "driver/Screen.h"
#include "driver/Words.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Survey.h"

#include <algorithm>
#include <string>

namespace driver::farmer {

static const TrainData& train() { return user().getTrainData(); }

static const MapObjectDataBase& station() { return *TrainStationMapObject::existing()->getObjectData(); }

static bool canFill(const TrainBox& box) {
    return !box.done && canSpare({{box.resourceId, box.count}}) &&
           !user().isLastResource(box.resourceId, box.count);
}

// A box whose goods have a recipe here is left alone instead, until stock allows filling it.
static bool needsHelp(const TrainBox& box) { return !box.done && !box.helpMe && !recipeFor(box.resourceId); }

// Open boxes of one look are told apart by their order alone.
static void choose(Hands& hands, const TrainBox& chosen) {
    // With open boxes 1, 2 and 4 of one look and 3 of the other, box 4 is number 3. Filled boxes
    // drop out, so the number holds for one press only.
    int number = 1;
    for (const TrainBox& box : train().boxes)
        number += box.id < chosen.id && !box.done && box.helpMe == chosen.helpMe;
    hands.perform(std::string("press ") + (chosen.helpMe ? "train_box_help_opened" : "train_box_my_opened") +
                  " #" + std::to_string(number));
}

bool loadTrain(Hands& hands) {
    if (!TrainStation::canShowStation()) return false;
    const auto& boxes = train().boxes;
    // A full train goes on even with no box left to press, as it still has to be sent.
    if (!user().checkIsFullTrain() && std::ranges::none_of(boxes, canFill) &&
        std::ranges::none_of(boxes, needsHelp))
        return false;
    hands.open(station(), "TrainStation");
    for (const TrainBox& box : boxes) {
        if (canFill(box)) {
            choose(hands, box);
            hands.perform("press btn_ok.png");
            hands.expect([&] { return box.done; }, "fill a box of the train");
        } else if (needsHelp(box)) {
            choose(hands, box);
            hands.perform("press btn_ask_for_help");
            hands.expect([&] { return box.helpMe; }, "ask for help with the train");
        }
    }
    if (!user().checkIsFullTrain()) return true;
    hands.perform("tap " + wordsFor(screen::pixelsAt({0.92f, 0.875f})));
    hands.expect([] { return !TrainStation::canShowStation(); }, "send the train off");
    return true;
}

}
