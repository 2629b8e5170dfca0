/*
 * Draws posters of skeletons on the ground that they cover. The tables packed with the game tell
 * which skeleton has which footprint; one picture puts all of these on a poster by day and another
 * by night, the other picture spreads the animations of a single skeleton over rows. Both get
 * still skeletons from frozenSkeleton() and hand them to a SkeletonPoster, whose save() ends the
 * work.
 */
#include "Classes/SkeletAnimation/SkeletAnimation.h"

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/pictures/SkeletonPoster.h"

#include <algorithm>
#include <map>
#include <stdexcept>

using NQ::NQAmfCpp;

namespace {

struct Footprint {
    int width = 1, height = 1;
};

}

static NQAmfCpp loadTable(const std::string& name) {
    NQAmfCpp table;
    // A table that can't be loaded ends the picture: drawApart() catches the exception, prints it
    // and lets the process fail.
    if (!table.load(BUILD_FOLDER "/package/AMF_en_" + name + ".amf"))
        throw std::runtime_error("no table " + name);
    return table;
}

// By skeleton: the objects of the game data, their crops and their building sites.
static std::map<std::string, Footprint> mapObjects() {
    const NQAmfCpp artikuls = loadTable("artikuls"), recipes = loadTable("recipes"),
                   pictures = loadTable("clientResources");
    std::map<std::string, Footprint> objects;
    for (const auto& [id, artikul] : artikuls) {
        const Footprint footprint{artikul.at("size").at("width").intValue(),
                                  artikul.at("size").at("height").intValue()};
        // The record's model is a key into clientResources, and the image found there is the
        // skeleton's name. Where several records share an image, the footprint written last stays.
        const auto addModelOf = [&](const NQAmfCpp& record) {
            objects[pictures.at(record.at("model").toStr()).at("image").toStr()] = footprint;
        };
        addModelOf(artikul);
        const NQAmfCpp& made = artikul.at("typeInfo").at("recipes");
        for (int i = 0; i < made.size(); ++i) addModelOf(recipes.at(made[i].toStr()));
        // Building sites go by size and not by object: 2 x 3 cells give build_stage_2x3, a single
        // entry however many objects have that size.
        if (artikul.at("buildingTime").intValue() > 0)
            objects["build_stage_" + std::to_string(footprint.width) + "x" +
                    std::to_string(footprint.height)] = footprint;
    }
    objects.erase("");
    return objects;
}

// Falls back to the plain name where no skeleton for the night exists, so that the object is still
// drawn.
static std::string variantOf(const std::string& name, bool night) {
    return night && SkeletAnimation::checkName(name + "_night") ? name + "_night" : name;
}

// The object as it is mostly seen.
static std::vector<SkeletAnimation*> atRest(const std::string& name) {
    const std::vector<std::string> all = animationsOf(name);
    if (std::ranges::count(all, "front"))
        return {frozenSkeleton(name, "back"), frozenSkeleton(name, "front")};
    // The order decides: a skeleton that has both phase_4 and phase_1 is shown in phase_4.
    for (const char* const usual : {"default", "stay", "phase_4", "phase_1", "idle_1", "idle", "empty"}) {
        if (std::ranges::count(all, usual)) return {frozenSkeleton(name, usual)};
    }
    return {frozenSkeleton(name, all.at(0))};
}

// Skeletons have one size, so these are drawn for the medium class only.

// Every object of the game data on its footprint, and the names of those that have no skeleton.
static const Picture objects("map-objects", [](Stage& stage) {
    if (!NQDefine::isMediumDevice()) return;
    const auto byName = mapObjects();
    std::vector<std::pair<std::string, Footprint>> all(byName.begin(), byName.end());
    // Neighbours on the poster are of like size: 1 x 3 and 2 x 2 both count 4 and, as the sort is
    // stable, keep the map's order by name.
    std::ranges::stable_sort(all, {},
                             [](const auto& object) { return object.second.width + object.second.height; });
    for (const bool night : {false, true}) {
        SkeletonPoster poster(stage, night);
        std::vector<std::string> missing;
        for (const auto& [name, footprint] : all) {
            // makeSkeleton() throws for an unknown name, which would end the whole picture, so the
            // names are checked first and the missing ones listed at the end.
            if (SkeletAnimation::checkName(name))
                poster.add({name, atRest(variantOf(name, night)), footprint.width, footprint.height});
            else
                missing.push_back(name);
        }
        poster.newRow();
        if (!missing.empty()) poster.addText("Not drawn:");
        for (const std::string& name : missing) poster.addText(name);
        poster.save(night ? "night" : "day");
    }
});

// A row for each animation of one skeleton: its first frame with its box, later ones, and the first at night
// and turned.
static const Picture skeleton("skeleton", [](Stage& stage) {
    if (!NQDefine::isMediumDevice()) return;
    constexpr int kSteps = 5;
    // The subject is what follows the colon in the picture's name: skeleton:cow draws cow.
    const std::string name = stage.subject().empty() ? "hen" : stage.subject();
    // A name that the tables don't hold gets a new entry here and with it the default footprint of
    // 1 x 1.
    const auto [width, height] = mapObjects()[name];
    SkeletonPoster poster(stage, false);
    for (const std::string& animation : animationsOf(name)) {
        SkeletAnimation* const first = frozenSkeleton(name, animation);
        poster.add({animation, {first}, width, height, true});
        const int lastFrame = first->getLongestLayerFramesCount() - 1;
        // An animation of a single frame has a lastFrame of 0 and gets no later steps. With a
        // lastFrame of 32 the captions are 6, 12, 19, 25 and 32.
        for (int step = 1; lastFrame > 0 && step <= kSteps; ++step) {
            poster.add({std::to_string(lastFrame * step / kSteps),
                        {frozenSkeleton(name, animation, static_cast<float>(step) / kSteps)},
                        width,
                        height});
        }
        SkeletAnimation* const turned = frozenSkeleton(variantOf(name, true), animation);
        turned->setFlipX(true);
        // The frame was sought before the flip was set, so it is sought again with the flip in
        // place.
        turned->seekToFrame(0);
        // Width and height change places, since a turned object of 2 x 3 cells covers 3 x 2.
        poster.add({"night", {turned}, height, width});
        poster.newRow();
    }
    poster.save(name);
});
