#include "server/commands/Handlers.h"
#include "server/rules/Lessons.h"
#include "server/rules/Views.h"

#include <utility>

namespace server {

// The client celebrates a level by its event, also one that the record tells of.
void getMyInfo(Command& command) {
    Farm& farm = command.farm;
    enterMissedLesson(command.transaction, farm);
    Elements levelUps = std::exchange(farm.events, {});
    std::erase_if(levelUps, [](const Value& event) { return event.at("ec").toStr() != "levelUp"; });
    command.reply["user"] = handOverRecord(command.transaction, farm);
    farm.events = std::move(levelUps);
}

void setUserName(Command& command) {
    constexpr std::size_t longest = 80; // bytes of the 20 characters that the game allows
    const std::string name = command.request.at("name").toStr();
    require(name.size() <= longest, "the name is too long");
    command.farm.record["name"] = name;
}

void checkTutorialStep(Command& command) {
    constexpr int finished = -1;
    constexpr int highestStep = 1000; // leaves room for lessons to come
    const bool isFinished = command.number("finish") != 0;
    const int step = command.number("step");
    require(isFinished || (step >= 0 && step <= highestStep), "no such step");
    command.farm.record["tutorialStep"] = isFinished ? finished : step;
    answerTutorialStep(command.transaction, command.farm);
    command.farm.wakeAt(command.time); // a chore may have waited for this step
}

void enableEnvironmentFlag(Command& command) {
    const std::string flag = command.request.at("flag").toStr();
    require(flag == "rainEnabled" || flag == "nightEnabled", "no such flag");
    command.farm.record["environment"][flag] = 1;
}

}
