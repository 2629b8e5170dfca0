/*
 * Carries out a script line by line: perform() splits off the first word, looks it up in a table
 * and hands the remaining words to the function found there. Each function takes its arguments off
 * the Words, acts through the Game or the driver's other parts, and throws a Failure when it can't
 * do its work. Words left over afterwards are a failure too, so a function must consume all that
 * belongs to it. Between lines, a finger may stay down after a begun stroke, and the counted
 * rounds stay until they are judged.
 */
#include "driver/Commands.h"

#include "Ads/SupersonicController.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "NQ/Localization/Phrase.h"
#include "driver/Endurance.h"
#include "driver/Failure.h"
#include "driver/Farm.h"
#include "driver/Game.h"
#include "driver/Leaving.h"
#include "driver/Logins.h"
#include "driver/Map.h"
#include "driver/Monkey.h"
#include "driver/Pupil.h"
#include "driver/Recovery.h"
#include "driver/Reports.h"
#include "driver/Screen.h"
#include "driver/Sweep.h"
#include "driver/Tour.h"
#include "driver/WayHome.h"
#include "driver/Wire.h"
#include "driver/Words.h"
#include "driver/farmer/Farmer.h"
#include "engine/input/KeyDispatcher.h"
#include "engine/input/TextInput.h"
#include "engine/java/JavaBridge.h"

#include <nlohmann/json.hpp>

#include <cstdio>
#include <fstream>
#include <map>

using nlohmann::json;

namespace driver {

// For a window to pop up and its prices to be read, or for a list to come to rest.
static constexpr double kSettlingSeconds = 3;
// For a silent reconnect, and for the longest flight of a reward.
static constexpr double kAgreeingSeconds = 20;

static void tap(Game& game, Words& words) { game.tap(words.point()); }

// The point is taken in a statement of its own, since C++ leaves open in which order a call's
// arguments are evaluated, and each reading consumes words.
static void hold(Game& game, Words& words) {
    const engine::Point point = words.point();
    game.hold(point, words.number());
}

static void drag(Game& game, Words& words) {
    const engine::Point from = words.point();
    const engine::Point to = words.point();
    game.drag(from, to, words.number());
}

static void pinch(Game& game, Words& words) {
    const engine::Point centre = words.point();
    const double factor = words.number();
    // A factor is a ratio of distances between the fingers, so zero and less have no meaning.
    if (factor <= 0) throw Failure("fingers can't move like that");
    game.pinch(centre, static_cast<float>(factor));
}

// The middle of a button, once it stands still.
static engine::Point awaitButton(Game& game, const std::string& name, int number) {
    std::optional<screen::Button> button;
    const auto standsStill = [&] {
        // Each check stores the new finding and compares it with the one before, so at least two
        // checks are needed. A button that slides, or a price still unread, keeps the wait going.
        const auto before = std::exchange(button, screen::findButton(name, number));
        return before && button && before->centre == button->centre && !screen::showsUnreadPrice();
    };
    // The result is ignored on purpose of the check below: a button that still moves when the time
    // is up is used where it was last seen, and only a missing one fails.
    game.waitUntil(standsStill, kSettlingSeconds);
    if (!button) throw Failure("there is no such button to press");
    return button->centre;
}

static void press(Game& game, Words& words) {
    // The ordinal stands at the end and must be taken off first, because rest() then takes all
    // that is left as the name, spaces included. A name such as "@key" is looked up as the phrase
    // "key" and compared as plain text.
    const int number = words.lastOrdinal();
    const std::string name = words.rest();
    game.tap(
        awaitButton(game, name.starts_with('@') ? screen::plainText(phrase(name.substr(1))) : name, number));
}

static void holdCell(Game& game, Words& words) {
    // The words name a cell of the map; reach() turns it into the point on the screen where the
    // finger goes.
    const engine::Point point = map::reach(game, words.point());
    game.hold(point, words.number());
}

static void tapObject(Game& game, Words& words) {
    // Taken before the id for the same reason as in press(): it is read from the end of the line.
    const int number = words.lastOrdinal();
    game.tap(map::reachObject(game, static_cast<int>(words.number()), number));
}

static std::vector<engine::Point> cellsOf(Words& words) {
    // The first cell is read unconditionally, so a line without any fails in the reading instead
    // of yielding an empty path.
    std::vector<engine::Point> cells{words.point()};
    while (!words.empty()) cells.push_back(words.point());
    return cells;
}

// The finger stays down afterwards, so that other commands can run in the middle of a stroke. The
// button's name is a single word here, since the cells follow it.
static void beginStroke(Game& game, Words& words) {
    game.press(awaitButton(game, words.next(), 1));
    map::dragOver(game, cellsOf(words));
}

// Expects a finger that is already down, from beginStroke() or dragCell(), and lifts it after the
// last cell.
static void endStroke(Game& game, Words& words) {
    map::dragOver(game, cellsOf(words));
    game.lift();
}

static void stroke(Game& game, Words& words) {
    beginStroke(game, words);
    game.lift();
}

// The first cell is where the finger goes down, and endStroke() needs one more at least, so the
// line names two cells or more.
static void dragCell(Game& game, Words& words) {
    game.press(map::reach(game, words.point()));
    endStroke(game, words);
}

static void carryCloud(Game& game, Words& words) {
    const engine::Point cell = words.point();
    map::carryCloud(game, cell, words.number());
}

static void key(Game& game, Words& words) {
    const std::string name = words.next();
    if (name == "back")
        engine::KeyDispatcher::instance().dispatchBack();
    else if (name == "menu")
        engine::KeyDispatcher::instance().dispatchMenu();
    else if (name == "enter")
        engine::input_method::typeText("\n");
    else if (name == "tab")
        engine::input_method::typeText("\t");
    else if (name == "erase")
        engine::input_method::erase();
    else
        throw Failure("no such key");
    // A frame is run so that the game can act on the key before the next command looks at it.
    game.runFrame();
}

static void type(Game& game, Words& words) {
    engine::input_method::typeText(words.rest());
    game.runFrame();
}

static void until(Game& game, Words& words) {
    const std::string what = words.next();
    // The seconds stand last and are taken off before the name or text is read. For "until text
    // Well done 5" this leaves "Well done" as the text and 5 as the limit.
    const double seconds = words.lastNumber();
    const auto await = [&](const std::function<bool()>& condition, const char* otherwise) {
        if (!game.waitUntil(condition, seconds)) throw Failure(otherwise);
    };
    if (what == "window") {
        // The name is read once, when the condition is made. Reading it inside the condition would
        // consume further words at each check.
        await([name = words.next()] { return screen::hasWindow(name); }, "it did not open");
    } else if (what == "gone") {
        await([name = words.next()] { return !screen::hasWindow(name); }, "it did not close");
    } else if (what == "text") {
        await([text = words.rest()] { return screen::showsText(text); }, "it was not shown");
    } else if (what == "loaded") {
        await(farm::isLoaded, "the farm did not load");
    } else if (what == "ended") {
        await([&] { return game.hasEnded(); }, "the game goes on");
        // The game has ended by itself here; stop() follows so that the driver is done with it
        // too.
        game.stop();
    } else {
        throw Failure("until what?");
    }
}

static std::chrono::microseconds nextPause(Words& words) {
    const double seconds = words.number();
    // The upper limit is a little over three years. As microseconds that is 1e14, which fits
    // easily into 64 bits.
    if (seconds < 0 || seconds > 1e8) throw Failure("time can't pass like that");
    // Rounded to whole microseconds, so 0.25 becomes 250000.
    return std::chrono::microseconds(std::llround(seconds * 1e6));
}

static void skip(Game& game, Words& words) { game.skip(nextPause(words)); }

static void sleep(Game& game, Words& words) { game.sleep(nextPause(words)); }

static void frameRate(Game& game, Words& words) {
    const double rate = words.number();
    if (rate < 10 || rate > 240) throw Failure("no screen runs like that");
    // The fraction is cut off after the check: 59.9 sets 59.
    game.setFrameRate(static_cast<int>(rate));
}

static void signUp(Game& game, Words& words) {
    // Read first, because the password is the word after it.
    const std::string name = words.next();
    game.server.signUp(name, words.next());
}

static void resetPassword(Game& game, Words& words) {
    const std::string name = words.next();
    game.server.resetPassword(name, words.next());
}

static void happen(Game& game, Words& words) {
    // What the game still has to send goes out before the event, so that the event does not
    // overtake earlier commands.
    game.finishSending(kSettlingSeconds);
    game.server.happen(farm::playerId(), words.rest());
    // The game reads five times a second, and hands on what it has read as often.
    game.wait(0.5);
}

// As if the game's settings asked for one so many minutes after the last.
static void advertise(Game&, Words& words) {
    NQ::NQAmfCpp& settings = *DataHolder::instance()->settings;
    settings["interstitialEnable"] = 1;
    // The setting is a list of entries, here with a single one that holds the interval.
    const NQ::NQAmfCpp entry = NQ::NQAmfCpp::Members{{"interval", static_cast<int>(words.number())}};
    settings["interstitialParams"] = NQ::NQAmfCpp::Elements{entry};
    // Called last, when both settings are in place.
    SupersonicController::instance()->start();
}

static void stall(Game&, Words& words) {
    const std::string what = words.next();
    // Checked before anything is stalled, so that the choice below has just two cases left.
    if (what != "commands" && what != "answers") throw Failure("stall what?");
    what == "commands" ? wire::stallCommands() : wire::stallAnswers();
}

static void repeatReceipt(Game& game, Words&) {
    // "()Z" is the JNI signature of a method without arguments that returns a boolean. No result
    // at all counts as a refusal.
    if (!engine::java::callBool("ru/quorvo/nqgservice/Receipts", "sendLast", "()Z").value_or(false))
        throw Failure("the server has not taken it");
    game.wait(0.5);
}

// A harvest that raises the level is scored a little differently on the two sides until the server has told
// its count, so the points are no part of `agree`.
static void agreeOnPoints(Game& game, Words&) {
    // The wait may run out without a failure of its own; the comparison then tells whether the
    // points agree.
    game.waitUntil(isAllConfirmed, kAgreeingSeconds);
    const nlohmann::json theirs = game.server.farm(farm::playerId()).at("points");
    if (farm::points() != theirs)
        throw Failure("the points are " + farm::points().dump() + " in the game and " + theirs.dump() +
                      " on the server");
}

static void agree(Game& game, Words&) {
    if (farm::playerId() == 0) throw Failure("no farm is loaded");
    std::string differences;
    // The server's own events may still be on their way.
    for (int attempts = 4; attempts > 0; --attempts) {
        // Rewards in flight only prolong the wait. When the time is up, unconfirmed commands are a
        // failure, while a reward still flying is left to the comparison.
        game.waitUntil([] { return isAllConfirmed() && !farm::areRewardsFlying(); }, kAgreeingSeconds);
        if (!isAllConfirmed()) throw Failure("commands stay unconfirmed");
        differences = farm::differencesFrom(game.server.farm(farm::playerId()));
        if (differences.empty()) return;
        // Gives late events time to arrive before the farm is fetched anew. After four attempts
        // the last differences are the failure.
        game.wait(0.5);
    }
    throw Failure(differences);
}

static void monkey(Game& game, Words& words) {
    const auto seed = static_cast<unsigned>(std::llround(words.number()));
    const int count = static_cast<int>(words.number());
    // Whatever follows the count must be the word "stay"; without it the monkey's game ends with
    // the way home.
    const bool stays = !words.empty();
    if (stays && words.next() != "stay") throw Failure("a monkey can only be told to stay");
    playLikeAMonkey(game, seed, count, stays);
    if (!stays) goHome(game);
}

static void tryTo(Game& game, Words& words) {
    try {
        // The rest of the line is performed as a command of its own, with its own checks for
        // leftover words and reports.
        perform(game, words.rest());
    } catch (const Fault&) {
        throw;
    } catch (const Failure&) {
        // The failed command may have been interrupted between pressing and lifting, and the next
        // one should not start with the finger down.
        if (game.isFingerDown()) game.lift();
    }
}

static void list(Game&, Words& words) {
    // The wealth is a JSON object already, and the lists are added beside its figures.
    json all = farm::wealth();
    all["windows"] = screen::windows();
    all["texts"] = screen::texts();
    all["objects"] = farm::objectsOnScreen();
    all["buttons"] = json::array();
    for (const screen::Button& button : screen::buttons()) {
        all["buttons"].push_back({{"x", std::lround(button.centre.x)},
                                  {"y", std::lround(button.centre.y)},
                                  {"caption", button.captions.empty() ? "" : button.captions.front()},
                                  {"picture", button.pictures.empty() ? "" : button.pictures.back()}});
    }
    const std::string path = words.rest();
    std::ofstream file(path);
    // Invalid UTF-8 is replaced, where the default would throw. std::endl flushes, so that a
    // failed write shows in the check below.
    file << all.dump(2, ' ', false, json::error_handler_t::replace) << std::endl;
    if (!file) throw Failure("can't write " + path);
}

static void show(Game& game, Words& words) {
    std::fprintf(stderr, "On the screen:\n%s\n", screen::description().c_str());
    // Without a file name the description is all. The picture comes second, so the text is out
    // even if saving fails.
    if (words.empty()) return;
    const std::string file = words.rest();
    game.savePicture(file);
    std::fprintf(stderr, "  picture: %s\n", file.c_str());
}

// An empty beginning fits the name of every stop, so "all" and no word at all mean the same.
static std::string beginningOfStops(Words& words) {
    const std::string beginning = words.empty() ? "all" : words.next();
    return beginning == "all" ? "" : beginning;
}

static void makeTour(Game& game, Words& words) {
    const std::string beginning = beginningOfStops(words);
    tour::make(game, beginning, words.empty() ? "" : words.rest());
}

static void reopen(Game& game, Words& words) {
    // The number comes first in the line and is read before the optional beginning.
    const int times = static_cast<int>(words.number());
    reopenWindows(game, beginningOfStops(words), times);
}

// Lives on between commands: "count" adds a round, and "no-leaks" judges them and starts afresh.
static Rounds countedRounds;

static void noLeaks(Game&, Words&) {
    // Emptied before the verdict, so that a failure does not carry old rounds into the next count.
    const Rounds rounds = std::exchange(countedRounds, {});
    // This must come before totals(): it throws for fewer than three rounds, while totals() reads
    // the first and last round without a check.
    const std::string leaks = rounds.leaks();
    std::fprintf(stderr, "%s\n", rounds.totals().c_str());
    if (!leaks.empty()) throw Failure(leaks);
}

using Command = void (*)(Game&, Words&);
// The lambdas capture nothing, so they convert to the same plain function pointer as the named
// functions. Commands with more than a line or two of work have a function above.
static const std::map<std::string, Command> kCommands = {
    {"tap", tap},
    {"hold", hold},
    {"drag", drag},
    {"pinch", pinch},
    {"press", press},
    {"visit",
     [](Game&, Words& words) { GameLogic::instance()->visitFriend(static_cast<int>(words.number())); }},
    {"look-at", [](Game& game, Words& words) { map::lookAt(game, words.point()); }},
    {"tap-cell", [](Game& game, Words& words) { game.tap(map::reach(game, words.point())); }},
    {"hold-cell", holdCell},
    {"carry-cloud", carryCloud},
    {"drag-cell", dragCell},
    {"tap-object", tapObject},
    {"stroke", stroke},
    {"begin-stroke", beginStroke},
    {"end-stroke", endStroke},
    {"key", key},
    {"type", type},
    {"try", tryTo},
    {"monkey", monkey},
    {"sweep", [](Game& game, Words&) { sweepMap(game); }},
    {"go-home", [](Game& game, Words&) { goHome(game); }},
    {"farm-until", [](Game& game, Words& words) { farmUntil(game, static_cast<int>(words.number())); }},
    {"follow-lessons",
     [](Game& game, Words& words) { followLessons(game, static_cast<int>(words.number())); }},

    {"wait", [](Game& game, Words& words) { game.wait(words.number()); }},
    {"until", until},
    {"skip", skip},
    {"sleep", sleep},
    {"frame-rate", frameRate},
    {"happen", happen},
    {"advertise", advertise},
    {"repeat-receipt", repeatReceipt},

    {"background", [](Game& game, Words&) { game.toBackground(); }},
    {"foreground", [](Game& game, Words&) { game.toForeground(); }},
    {"lose-context", [](Game& game, Words&) { game.loseContext(); }},
    {"end-game", [](Game& game, Words&) { game.stop(); }},
    {"use-proxy", [](Game&, Words&) { wire::useProxy(); }},
    {"stall", stall},
    {"unstall", [](Game&, Words&) { wire::unstall(); }},
    {"cut", [](Game&, Words&) { wire::cut(); }},
    {"leave", leave},
    {"come-back", [](Game& game, Words&) { comeBack(game); }},
    {"recover", [](Game& game, Words& words) { recover(game, words.number()); }},

    {"shot", [](Game& game, Words& words) { game.savePicture(words.rest()); }},
    {"open", [](Game& game, Words& words) { tour::open(game, words.next()); }},
    {"close", [](Game& game, Words&) { tour::close(game); }},
    {"tour", makeTour},
    {"reopen", reopen},
    {"time-windows", [](Game& game, Words& words) { timeWindows(game, beginningOfStops(words)); }},
    {"count", [](Game&, Words&) { countedRounds.count(); }},
    {"no-leaks", noLeaks},
    {"list", list},
    {"show", show},
    {"agree", agree},
    {"agree-on-points", agreeOnPoints},
    {"sign-up", signUp},
    {"reset-password", resetPassword},
    {"hold-logins", [](Game&, Words&) { logins::hold(); }},
    {"accept-logins", [](Game&, Words&) { logins::accept(); }},
    {"refuse-logins", [](Game&, Words&) { logins::refuse(); }},
    {"expect-report", [](Game&, Words& words) { reports::expect(words.rest()); }},
    {"expect-no-answer", [](Game& game, Words&) { game.lockstep.expectNoAnswer(); }},
};

void perform(Game& game, const std::string& line) {
    Words words(line);
    const std::string name = words.next();
    const auto command = kCommands.find(name);
    if (command == kCommands.end()) throw Failure("no such command");
    // After the end, only waiting for it and showing the screen are still allowed.
    if (game.hasEnded() && name != "until" && name != "show") throw Failure("the game has ended");
    command->second(game, words);
    // Checked after the command has run, so its effects stand even when the line is refused for
    // its surplus words.
    if (!words.empty()) throw Failure("\"" + words.rest() + "\" is too much");
    // More announcements may follow, also of what the game's start has reported.
    if (name != "expect-report") reports::check();
}

}
