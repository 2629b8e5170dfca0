/*
 * Builds a small game world from generated files and drives it frame by frame. The constructor
 * writes skeletons and atlases into the test folders, enters the model in the client resources and
 * hangs the window manager and the map into the scene. item(), building() and object() make the
 * records of a farm; load() hands them to the UserController and runs frames until the
 * MapController has finished loading. The nodes and controllers are singletons, so the files and
 * the table must be there before the first frames run.
 */
#include "tests/support/FarmStage.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/FormatString.h"
#include "tests/Classes/SkeletAnimation/SkeletonFile.h"
#include "tests/support/TestAtlas.h"

// Ties catalogue entries to their picture: item() names this model, and the client resources map
// it to the image "thing".
static constexpr int kModel = 900;
static constexpr int kSide = 115;
static constexpr float kFrameSeconds = 1 / 60.0f;

static std::string groupOf(const std::string& skeleton) { return "GraphicDump/" + skeleton + "/lib"; }

void FarmStage::writeSquares(const std::string& group, int side, const std::vector<std::string>& pictures) {
    std::map<std::string, engine::Rect> frames;
    // They overlap, but each can be told by its place.
    int x = 0;
    for (const std::string& picture : pictures) frames[picture + ".png"] = engine::Rect(x++, 0, side, side);
    // Wide enough for the last square: two pictures with a side of 115 start at 0 and 1, and the
    // atlas is 115 + 2 = 117 wide.
    writeAtlas(group, Letters(side, std::string(side + x, 'W')), frames);
}

// Writes the skeleton's .bin file and an atlas of the same group, with the parts it names and the
// gauges of buildings at stages 1 to 5, such as "granary_1_progress_full".
static void writeSkeleton(const std::string& package, const std::string& name) {
    SkeletonFile file{{{"progress_bar"}, {"slot_1"}, {"slot_2"}, {"slot_3"}}, {}};
    for (const char* const animation :
         {"appear",  "disappear",   "up_1",        "rain_drop_1",  "rain_drop_2", "rain_drop_3", "default",
          "click",   "phase_1",     "phase_2",     "phase_3",      "phase_4",     "phase_5",     "back",
          "front",   "hungry",      "stay",        "ready",        "stay_1",      "empty",       "stay_money",
          "lading",  "drive_goods", "drive_money", "collecting",   "click_1",     "click_2",     "click_3",
          "click_4", "click_5",     "harvest",     "stage_2_idle", "wilting",     "restore",     "remove",
          "idle",    "active",      "walk",        "walk_back",    "run",         "run_back",    "idle_1",
          "idle_2",  "idle_3",      "happy",       "sorry",        "repose_1",    "repose_2",    "motion",
          "motion2", "breaking",    "start",       "closed",       "close",       "open",        "opened",
          "wait",    "change",      "shuffle",     "stop",         "stay_2",      "stay_3",      "ask_1",
          "ask_2"}) {
        file.animations.push_back({animation, {SkeletonFile::Layer(6)}, -30, 15, 60, 30});
        // Compared as a std::string, since two char pointers would compare by address. Only
        // "default" gets three more layers, for the numbers 1 to 3, which counted from 0 are the
        // places of slot_1 to slot_3 in the list above.
        if (animation != std::string("default")) continue;
        for (int perch = 1; perch <= 3; ++perch)
            file.animations.back().layers.emplace_back(6, SkeletonFile::Frame{perch});
    }
    TestFolders::write(package + groupOf(name) + ".bin", file.bytes());
    std::vector<std::string> pictures{"img_1", "progress_bar", "slot_1", "slot_2", "slot_3"};
    for (int stage = 1; stage <= 5; ++stage) {
        for (const char* const gauge :
             {"granary_%d_progress_full", "granary_%d_progress_limiter", "depot_%d_progress_limiter"}) {
            pictures.push_back(formatString(gauge, stage));
        }
    }
    FarmStage::writeSquares(groupOf(name), kSide, pictures);
}

FarmStage::FarmStage(int memoryInMb)
    : java_({{"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", memoryInMb}}) {
    std::vector<std::string> numbered;
    for (int i = 1; i <= 20; ++i) numbered.push_back(formatString("img_%d", i));
    for (const char* const name :
         {"build_stage_1x1", "fan_bird_shadow", "shlakbaum_01_2x2", "shlakbaum_02_2x1"})
        addSkeleton(name);
    // Day and night variants: "thing" and "thing_night", and likewise for the expansion and the
    // border.
    for (const std::string suffix : {"", "_night"}) {
        writeSkeleton(folders_.package, "thing" + suffix);
        writeSquares(groupOf("expansion_1x1" + suffix), kSide, numbered);
        writeSquares(groupOf("border_1x1" + suffix), kSide, numbered);
    }
    writeSquares("Interface", kSide, {"btn_close_window", "header_base", "header_ending"});
    setTable(&DataHolder::clientResources, Record{{std::to_string(kModel), Record{{"image", "thing"}}}});

    BaseGameNode* const root = BaseGameNode::instance();
    scene_->addChild(root);
    root->addChild(WindowManager::instance());
    // The map's zoom is its parent's scale.
    engine::Node* const zoom = engine::Node::create();
    root->addChild(zoom);
    zoom->addChild(MainMap::instance());
}

void FarmStage::addSkeleton(const std::string& name) const { writeSkeleton(folders_.package, name); }

Record FarmStage::item(Record typeInfo, int width, int height) {
    return {
        {"model", kModel}, {"typeInfo", typeInfo}, {"size", Record{{"width", width}, {"height", height}}}};
}

// Skills are left out of the entry when there are none, instead of being an empty record.
Record FarmStage::building(const char* use, Record skills, int stage) {
    Record entry = item({{"choice", "decoration"}, {"use", use}, {"stage", stage}});
    if (!skills.empty()) entry["skills"] = skills;
    return entry;
}

Record FarmStage::object(int id, int artikulId, int x, int y) {
    return {{"id", id}, {"artikulId", artikulId}, {"x", x}, {"y", y}};
}

// The list becomes a record with the keys "0", "1", "2" and so on, in the order of the objects,
// before it goes to the UserController.
void FarmStage::load(const List& objects, bool keepOwn) {
    Record byPlace;
    for (const NQ::NQAmfCpp& record : objects) byPlace[std::to_string(byPlace.size())] = record;
    UserController::instance()->setMapObjects(byPlace, keepOwn);
    finishLoading();
}

void FarmStage::finishLoading() {
    // Stops at the first frame after which nothing is loading. It gives up silently after 100
    // frames, about 1.7 seconds of game time, so a load that hangs doesn't hang the test.
    for (int i = 0; i < 100 && MapController::instance()->getIsGameLoading(); ++i) run(kFrameSeconds);
}

void FarmStage::run(float seconds) {
    // Rounded to whole frames, as the division may fall just short of one: 0.2 seconds are 12
    // frames, while 0.005 seconds are none. In each frame the CallerManager ticks before the scene
    // does.
    for (long frame = std::lround(seconds / kFrameSeconds); frame > 0; --frame) {
        CallerManager::instance()->tick(kFrameSeconds);
        scene_.frames(1);
    }
}
