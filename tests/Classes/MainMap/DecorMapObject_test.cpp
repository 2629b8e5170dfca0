/*
 * Checks what a decoration owes to the birds that sit on it and to the cell it stands on. Birds
 * are told to leave through a callback that is used up by the first disturbance, be it a tap or
 * the removal. Perches are lent out one at a time, and a removed decoration gives up its ownership
 * before its picture has gone.
 */
#include "Classes/MainMap/MapObjects/DecorMapObject.h"

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "tests/support/SharedFeats.h"
#include "tests/support/ShoppingFarm.h"

#include <set>

// Stands in for the birds and counts how often they are told to fly off, so that a repeated call
// shows up as 2.
struct SeatedBirds : CallerProtocol {
    void flyOff() { ++flights; }
    int flights = 0;
};

class Decorations : public ShoppingFarm {
protected:
    static DecorMapObject& decoration(int id) {
        return *MapController::instance()->getObject<DecorMapObject>(id);
    }
    void seatBirdsOn(int id) {
        decoration(id).setClickCallback(BoundCallCreator::create(&birds, &SeatedBirds::flyOff));
    }

    SeatedBirds birds;
};

TEST_F(Decorations, BirdsAreDisturbedOnce) {
    seatBirdsOn(Bench);
    decoration(Bench).onClick(nullptr);
    decoration(Bench).onClick(nullptr);
    EXPECT_EQ(birds.flights, 1);
}

TEST_F(Decorations, EachPerchIsGivenOnceUntilItIsGivenBack) {
    DecorMapObject& bench = decoration(Bench);
    bench.stopAnimationAtFrame(0);
    // A set keeps equal pointers once, so a size of 3 proves that the perches differ. Its order is
    // by address, which makes the one given back below any of the three.
    const std::set<engine::Node*> perches{bench.getSlotNode(), bench.getSlotNode(), bench.getSlotNode()};
    ASSERT_EQ(perches.size(), 3u);
    EXPECT_FALSE(perches.contains(nullptr));
    EXPECT_EQ(bench.getSlotNode(), nullptr);
    bench.clearSlot(*perches.begin());
    EXPECT_EQ(bench.getSlotNode(), *perches.begin());
}

TEST_F(Decorations, AClearedOneFreesItsPlaceAtOnceAndItsPictureGoesLater) {
    const SharedFeats feats;
    seatBirdsOn(Stump);
    user.setResourceDrop(Record{{"resourceId", kAxe}, {"count", 2}});
    // The cell is fetched beforehand, because the decoration can't be relied on after its removal.
    const CellPlaceholder& cell = *decoration(Stump).getCellPlaceholder();
    decoration(Stump).removeDecor();

    EXPECT_EQ(user.getMapObjectDataForObjectId(Stump), nullptr);
    EXPECT_EQ(cell.getPlaceholderOwner(), nullptr);
    // The cell has no owner any more but still holds the picture. It counts as empty once that is
    // gone too, within a second.
    EXPECT_FALSE(cell.isCellEmpty());
    EXPECT_EQ(birds.flights, 1);
    EXPECT_EQ(user.getResources().at(kAxe), 2);
    EXPECT_THAT(takeSentCommands(), testing::ElementsAre("takeResourceDrop"));
    EXPECT_THAT(feats.take(), testing::ElementsAre(ShareAllObjectsDestroyed));
    stage.run(1);
    EXPECT_TRUE(cell.isCellEmpty());
}
