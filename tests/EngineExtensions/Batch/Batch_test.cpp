/*
 * Checks how a Batch reads frames from a property list, makes sprites of them and draws them from
 * one atlas. Tests write tiny atlases, make groups under a shared parent, draw that into a screen
 * of 6 by 2 and compare the bottom row as letters, one for each pixel, with a dot where nothing
 * shows. Expected failures are read from the error log. Groups of one atlas share their frames, so
 * a test that wants them filled afresh must first remove the groups and drain the autorelease
 * pool.
 */
#include "EngineExtensions/Batch/Batch.h"

#include "EngineExtensions/Batch/BatchAgregator.h"
#include "EngineExtensions/Batch/CustomShaders.h"
#include "engine/file/Missing.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class BatchTest : public testing::Test {
protected:
    // The atlas is one row of five pixels, so a frame's x picks its letter: green.png at x 1 is G,
    // and flag.png, 3 wide from x 0, is RGB.
    BatchTest() {
        ShaderCache::setCustomLoader(loadCustomShaders);
        writeAtlas("Squares", {"RGBYW"},
                   {{"red.png", {0, 0, 1, 1}},
                    {"green.png", {1, 0, 1, 1}},
                    {"blue.png", {2, 0, 1, 1}},
                    {"flag.png", {0, 0, 3, 1}}});
    }
    // Members are destroyed after this body, so the nodes held by the parent and by the pool are
    // let go while the screen still exists.
    ~BatchTest() override {
        parent = nullptr;
        drainAutoreleasePool();
    }

    Batch* group(const std::string& name = "Squares") { return Batch::create(parent.get(), name); }
    // A sprite of the group with its lower left corner there.
    static Sprite* add(Batch* batch, const std::string& name, Point corner, int z = 0) {
        Sprite* const sprite = batch->addSprite(name, z);
        sprite->setAnchorPoint({0, 0});
        sprite->setPosition(corner);
        return sprite;
    }
    std::string bottomRow() {
        screen.draw(parent.get());
        return lettersOf(screen.picture()).back();
    }
    // What making a group writes on standard output.
    std::string outputOfMaking(const std::string& name) {
        testing::internal::CaptureStdout();
        // The group stays in the parent after the call, so its frames are still in use when a
        // further group is made.
        group(name);
        return testing::internal::GetCapturedStdout();
    }
    void removeAll() {
        // Taking the groups from the parent is not enough, because the pool may still hold
        // references to them.
        parent->removeAllChildren();
        drainAutoreleasePool();
    }

    TestFolders folders;
    GlScreen screen{6, 2};
    Ref<Node> parent = makeRef<Node>();
    ErrorLog log;
};

}

TEST_F(BatchTest, DrawsItsSpritesByTheirZOrderInOneCall) {
    // With the group at x 1, the flag covers pixels 1 to 3. Blue was added earlier but has z 2
    // over 1, so it hides the flag's G at pixel 2, and green stands at pixel 4: ".RBBG.".
    Batch* const batch = group();
    batch->setPosition({1, 0});
    add(batch, "blue.png", {1, 0}, 2);
    add(batch, "flag.png", {0, 0}, 1);
    Sprite* const later = batch->getSprite("green.png");
    EXPECT_EQ(later->getParent(), nullptr);
    later->setAnchorPoint({0, 0});
    later->setPosition({3, 0});
    batch->addChild(later, 3, 77);
    EXPECT_EQ(bottomRow(), ".RBBG.");
    EXPECT_EQ(gl::drawCount(), 1);
    EXPECT_EQ(batch->getChildByTag(77), later);

    batch->setOpacity(0);
    EXPECT_EQ(bottomRow(), "......");
    batch->setOpacity(255);
    batch->setColor({255, 0, 0});
    EXPECT_EQ(bottomRow(), ".R....") << "only red is left of the colours";
    // This program paints the sprites' colour without the texture, so the red set above fills all
    // four covered pixels.
    batch->setShaderProgram(ShaderCache::instance().get("ShaderPositionColor"));
    EXPECT_EQ(bottomRow(), ".RRRR.");
    batch->removeAllChildren();
    EXPECT_EQ(bottomRow(), "......");
    EXPECT_EQ(batch->getParent(), parent.get());
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(BatchTest, SnapsItsSpritesToWholeUnitsUnlessToldOtherwise) {
    Batch* const batch = group();
    // This sprite snaps from 1.4 to 1 and gives a plain G. The one added after the switch stays at
    // 3.4 and shows no plain letter. The first is still snapped although drawing comes later, so
    // the switch counts for sprites added after it.
    add(batch, "green.png", {1.4f, 0});
    batch->setEnableSubpixelRender(true);
    add(batch, "green.png", {3.4f, 0});
    EXPECT_EQ(bottomRow(), ".G.?..");
}

TEST_F(BatchTest, ReadsFramesOfEveryFormat) {
    struct Case {
        const char* format;
        const char* description;
        bool rotated;
    };
    // Formats 1 and 2 get the same text, but rotated is heeded in 2 alone. In the case before them
    // a width of -20 has to come out as 20, and in format 3 spriteSize wins over the 9 by 9 of
    // textureRect.
    const char* const strings = "<key>frame</key><string>{{2,1},{3,4}}</string><key>offset</key>"
                                "<string>{5,-6}</string><key>sourceSize</key><string>{20,30}</string>"
                                "<key>rotated</key><true/>";
    for (const auto& [format, description, rotated] : {
             Case{"",
                  "<key>x</key><real>2</real><key>y</key><real>1</real><key>width</key><real>3</real>"
                  "<key>height</key><real>4</real><key>offsetX</key><real>5</real><key>offsetY</key>"
                  "<real>-6</real><key>originalWidth</key><integer>-20</integer>"
                  "<key>originalHeight</key><integer>30</integer>",
                  false},
             Case{"1", strings, false},
             Case{"2", strings, true},
             Case{"3",
                  "<key>textureRect</key><string>{{2,1},{9,9}}</string><key>spriteSize</key>"
                  "<string>{3,4}</string><key>spriteOffset</key><string>{5,-6}</string>"
                  "<key>spriteSourceSize</key><string>{20,30}</string><key>textureRotated</key><true/>"
                  "<key>aliases</key><array><string>second.png</string></array>",
                  true},
         }) {
        SCOPED_TRACE(format);
        const std::string name = std::string("Format") + format;
        TestFolders::write(folders.package + name + ".plist",
                           propertyList("<key>metadata</key><dict><key>realTextureFileName</key><string>"
                                        "Squares.pvr</string><key>format</key><string>" +
                                        std::string(format) +
                                        "</string></dict><key>frames</key><dict><key>first.png</key><dict>" +
                                        description + "</dict><key>odd</key><string/></dict>"));
        Batch* const batch = group(name);
        const SpriteFrame* const frame = batch->batchSpriteFrameByName("first.png");
        ASSERT_TRUE(frame);
        EXPECT_EQ(frame->getRect(), Rect(2, 1, 3, 4));
        EXPECT_EQ(frame->isRotated(), rotated);
        EXPECT_EQ(frame->getOffset(), (Point{5, -6}));
        EXPECT_EQ(frame->getOriginalSize(), (Size{20, 30}));
        EXPECT_EQ(batch->batchSpriteFrameByName("odd"), nullptr);

        // An alias leads to the very same frame object, not to a copy, and a group made later from
        // the shared frames must know it as well.
        const bool hasAlias = name == "Format3";
        EXPECT_EQ(batch->batchSpriteFrameByName("second.png"), hasAlias ? frame : nullptr);
        EXPECT_EQ(group(name)->getSprite("second.png") != nullptr, hasAlias) << "in a further group too";
    }
}

TEST_F(BatchTest, GroupsOfOneAtlasShareItsFramesAndTheFileIsReadOnce) {
    const std::string filling = "Filling sprite frames for Squares.plist\n";
    EXPECT_EQ(outputOfMaking("Squares"), filling);
    EXPECT_EQ(outputOfMaking("Squares"), "");
    EXPECT_EQ(group()->batchSpriteFrameByName("red.png"), group()->batchSpriteFrameByName("red.png"));

    // The file on disk is now useless, yet red.png is found below. Once no group is left the
    // frames are filled again, but from the content that was read the first time.
    TestFolders::write(folders.package + "Squares.plist", "no property list");
    removeAll();
    EXPECT_EQ(outputOfMaking("Squares"), filling);
    EXPECT_TRUE(group()->getSprite("red.png"));

    // Frames that are still in use outlive their removal from what is shared.
    Batch* const cleared = group();
    Batch* const other = group();
    // The frame is fetched through the other group before the clearing, so that there is a use
    // which must survive. Afterwards batchSpriteFrameByName finds nothing in the cleared group,
    // while getSprite fills the frames again.
    SpriteFrame* const frame = other->batchSpriteFrameByName("red.png");
    cleared->clearSpriteFrames();
    EXPECT_EQ(other->batchSpriteFrameByName("red.png"), frame);
    EXPECT_EQ(cleared->batchSpriteFrameByName("red.png"), nullptr);
    EXPECT_TRUE(cleared->getSprite("red.png")) << "reads them again";
}

TEST_F(BatchTest, LooksForTheTextureInTheGroupsFolder) {
    writeAtlas("GraphicDump/rain/lib", {"Y"}, {{"drop.png", {0, 0, 1, 1}}});
    Batch* const batch = group("GraphicDump/rain/lib");
    add(batch, "drop.png", {0, 0});
    EXPECT_EQ(bottomRow(), "Y.....");
    EXPECT_EQ(batch->getBatchName(), "GraphicDump/rain/lib.plist");
    EXPECT_EQ(batch->getAtlasImageName(), "GraphicDump/rain/lib.pvr");
}

TEST_F(BatchTest, WhatCannotBeMadeLeavesNothingBehind) {
    const auto write = [this](const std::string& name, const std::string& members) {
        TestFolders::write(folders.package + name + ".plist", propertyList(members));
    };
    const auto metadata = [](const std::string& texture) {
        return "<key>metadata</key><dict><key>realTextureFileName</key><string>" + texture +
               "</string></dict>";
    };
    write("NoMetadata", "<key>frames</key><dict/>");
    write("NoTexture", metadata("missing.pvr"));
    write("BadTexture", metadata("BadTexture.pvr"));
    TestFolders::write(folders.package + "BadTexture.pvr", "no picture");
    // The cases are no property list, no metadata, a texture file that does not exist and one that
    // is no picture. Besides returning null, a failed group must not stay among the parent's
    // children. The log is cleared each round because its last entry is compared.
    for (const auto& [name, message] : std::map<std::string, std::string>{
             {"Missing", "Don't found path for file 'Missing.plist'"},
             {"NoMetadata", ""},
             {"NoTexture", "Batch::initWithGroupName:: batch atlas for plist 'NoTexture' is not loaded"},
             {"BadTexture", ""},
         }) {
        SCOPED_TRACE(name);
        log.clear();
        EXPECT_EQ(group(name), nullptr);
        EXPECT_TRUE(parent->getChildren().empty());
        EXPECT_EQ(log.entries().empty() ? "" : log.entries().back().message, message);
    }
    log.clear();
    EXPECT_EQ(Batch::create(nullptr, "Squares"), nullptr);
    EXPECT_THAT(log.messages(), ElementsAre("Parent node is not set"));

    log.clear();
    // Lacking frames are logged but do not prevent the group; it merely has no sprite to give.
    write("NoFrames", metadata("Squares.pvr"));
    Batch* const empty = group("NoFrames");
    ASSERT_TRUE(empty);
    EXPECT_THAT(log.messages(), ElementsAre("framesDict must be not null"));
    EXPECT_EQ(empty->addSprite("red.png"), nullptr);
}

TEST_F(BatchTest, PlacesOnlyKnownAndFreeSprites) {
    Batch* const batch = group();
    EXPECT_EQ(batch->getSprite("unknown.png"), nullptr);
    EXPECT_EQ(batch->addSprite("unknown.png"), nullptr);
    EXPECT_EQ(batch->addLazySprite("unknown.png", 0), nullptr);
    EXPECT_THAT(batch->getLazySprites(), IsEmpty());
    batch->addChild(nullptr);
    EXPECT_THAT(log.messages(), IsEmpty());

    Sprite* const sprite = batch->addSprite("red.png");
    // A sprite that already has a parent is refused with null and a logged error, whereas the
    // unknown names above return null without one.
    EXPECT_EQ(batch->placeSprite(sprite, "red.png", 0), nullptr);
    EXPECT_THAT(log.messages(),
                ElementsAre("Sprite red.png at batch Squares.plist is already added on some parent"));
}

TEST_F(BatchTest, WithoutBatchingSpritesStandInTheParent) {
    Batch* const batch = group();
    batch->setEnableBatching(false);
    Sprite* const sprite = add(batch, "red.png", {0, 0});
    EXPECT_EQ(sprite->getParent(), parent.get());
    batch->setOpacity(0);
    EXPECT_EQ(bottomRow(), "R.....") << "the group's opacity does not reach it there";
    batch->setShaderProgram(ShaderCache::instance().get("ShaderPositionColor"));
    EXPECT_EQ(bottomRow(), "W.....") << "its program does";

    // With batching off this call does not remove the sprite; it logs "Not implemented!" and the
    // sprite stays in the parent.
    batch->removeAllChildren();
    EXPECT_EQ(sprite->getParent(), parent.get());
    // The reference keeps the group alive without its parent. Since sprites would go into that
    // parent while batching is off, both ways of adding must return null and log why.
    const Ref<Batch> orphan(batch);
    batch->removeFromParent();
    EXPECT_EQ(batch->addSprite("red.png"), nullptr);
    EXPECT_EQ(batch->addLazySprite("red.png", 0), nullptr);
    const std::string noParent =
        "Batching disabled, but batchNode->getParent() is null! Sprite don't addeded";
    EXPECT_THAT(log.messages(), ElementsAre("Not implemented!", noParent, noParent));
    EXPECT_THAT(log.entries().back().location, testing::EndsWith("addLazySprite"));
}

TEST_F(BatchTest, SwitchingBatchingMovesTheSprites) {
    Batch* const batch = group();
    const std::vector<Sprite*> sprites = {add(batch, "red.png", {0, 0}), add(batch, "green.png", {1, 0}),
                                          add(batch, "blue.png", {2, 0})};
    const auto parents = [&sprites] {
        std::vector<Node*> result;
        for (const Sprite* sprite : sprites) result.push_back(sprite->getParent());
        return result;
    };
    batch->switchBatching(false);
    EXPECT_THAT(parents(), testing::Each(parent.get()));
    EXPECT_EQ(bottomRow(), "RGB...");
    batch->switchBatching(true);
    // Switching to the state that already holds must change nothing. The children still come in
    // the order in which they were added.
    batch->switchBatching(true);
    EXPECT_THAT(parents(), testing::Each(batch->getBatchNode()));
    EXPECT_EQ(bottomRow(), "RGB...");
    for (int i = 0; i < 3; ++i) EXPECT_EQ(batch->getBatchNode()->getChildren().at(i), sprites[i]) << i;
}

TEST_F(BatchTest, GoesOverToThePicturesOfTheSameNamesInAnotherAtlas) {
    // Here red.png is YY and green.png is B. After the change the first red shows YY at 0, blue
    // keeps its old B at 2, the lazy green shows B at 3 although it turns visible later, and a
    // newly added red gives YY at 4.
    writeAtlas("Other", {"WWYYB"}, {{"red.png", {2, 0, 2, 1}}, {"green.png", {4, 0, 1, 1}}});
    const Batch* const other = group("Other");
    for (const bool batching : {true, false}) {
        const Ref<Node> place = Node::create();
        Batch* const batch = Batch::create(place.get(), "Squares");
        batch->setEnableBatching(batching);
        add(batch, "red.png", {0, 0});
        add(batch, "blue.png", {2, 0});
        LazySprite* const lazy = batch->addLazySprite("green.png", 1);
        lazy->setAnchorPoint({0, 0});
        lazy->setPosition({3, 0});
        batch->takePicturesOf(*other);
        lazy->setVisible(true);
        add(batch, "red.png", {4, 0});
        screen.draw(place.get());
        EXPECT_EQ(lettersOf(screen.picture()).back(), "YYBBYY") << batching << ": the other has no blue";
    }
}

// Colours and opacity in two textures: the picture is "RG.Y", whatever the colours hold below the dot.
static void writeSeparateAlphaAtlas(const TestFolders& folders) {
    // The third pixel is blue in the colours but a dot in the opacity, so RGBY and WW.W together
    // must give "RG.Y".
    Image colours = imageOf({"RGBY"});
    colours.premultiplied = false;
    writeTexture(folders.package + "Colours.pvr", colours);
    writeTexture(folders.package + "Opacity.pvr", imageOf({"WW.W"}));
    TestFolders::write(
        folders.package + "Separate.plist",
        propertyList("<key>metadata</key><dict><key>realTextureFileName</key><string>Colours.pvr</string>"
                     "<key>custom_batch_format</key><string>separate_alpha</string>"
                     "<key>alpha_atlas_name</key><string>Opacity.pvr</string></dict>"
                     "<key>frames</key><dict><key>row.png</key><dict>"
                     "<key>width</key><real>4</real><key>height</key><real>1</real>"
                     "<key>originalWidth</key><real>4</real><key>originalHeight</key><real>1</real>"
                     "</dict></dict>"));
}

TEST_F(BatchTest, TakesOpacityFromASecondTexture) {
    writeSeparateAlphaAtlas(folders);
    Batch* const batch = group("Separate");
    ASSERT_TRUE(batch);
    add(batch, "row.png", {0, 0});
    // The lazy sprite lies on the same four pixels as the other one, and both must still go out in
    // a single draw call.
    batch->addLazySprite("row.png", 1)->setVisible(true);
    EXPECT_EQ(bottomRow(), "RG.Y..");
    EXPECT_EQ(gl::drawCount(), 1);

    batch->switchBatching(false);
    EXPECT_EQ(bottomRow(), "RG.Y..");
    removeAll();

    Batch* const unbatched = group("Separate");
    unbatched->setEnableBatching(false);
    LazySprite* const lazy = unbatched->addLazySprite("row.png", 1);
    // No anchor point is set, yet the row starts at pixel 1, so a lazy sprite stands with its left
    // edge at its position.
    lazy->setPosition({1, 0});
    lazy->setVisible(true);
    EXPECT_EQ(bottomRow(), ".RG.Y.");
}

TEST_F(BatchTest, NewColoursAreLoadedIntoTheTextureOfTheColours) {
    writeSeparateAlphaAtlas(folders);
    add(group("Separate"), "row.png", {0, 0});
    // So the second texture is the last that is bound.
    screen.draw(Sprite::create("Colours.pvr"));
    EXPECT_EQ(bottomRow(), "RG.Y..");
    // Had the new picture gone into the opacity texture, the colours would have stayed and the dot
    // would have been filled. "BB.B.." shows new colours under the old opacity.
    TextureCache::instance().get("Colours.pvr")->restore(imageOf({"BBBB"}));
    EXPECT_EQ(bottomRow(), "BB.B..");
}

TEST_F(BatchTest, NamesThePicturesOfSprites) {
    Batch* const batch = group();
    Sprite* const sprite = batch->getSprite("red.png");
    EXPECT_EQ(batch->batchSpriteNameBySprite(sprite), "-");
    EXPECT_EQ(realSpriteNameForSprite(nullptr), "NULL");
    EXPECT_EQ(realSpriteNameForSprite(sprite), "Squares.pvr");
    batch->addChild(sprite);
    EXPECT_EQ(realSpriteNameForSprite(sprite), "-; batch = Squares.pvr");
}

TEST_F(BatchTest, AnAgregatorTakesThePictureFromTheFirstGroupThatHasIt) {
    writeAtlas("Others", {"YW"}, {{"red.png", {0, 0, 1, 1}}, {"white.png", {1, 0, 1, 1}}});
    BatchAgregator* const agregator = BatchAgregator::create(parent.get());
    EXPECT_EQ(agregator->getSprite("red.png"), nullptr);
    Batch* const first = group("Others");
    Batch* const second = group();
    // The order of adding decides: red.png is in both atlases and comes from Others, while
    // green.png is just in the second and comes from there.
    agregator->addBatch(first);
    agregator->addBatch(second);
    EXPECT_EQ(agregator->addSprite("red.png", 0)->getParent(), first->getBatchNode());
    EXPECT_EQ(agregator->addSprite("green.png", 5)->getParent(), second->getBatchNode());
    EXPECT_EQ(agregator->getSprite("none.png"), nullptr);

    // After the removal and the drain the agregator must pass over the first group, so red.png now
    // comes from the second.
    first->removeFromParent();
    drainAutoreleasePool();
    EXPECT_EQ(agregator->addSprite("red.png", 0)->getParent(), second->getBatchNode());
}

TEST_F(BatchTest, WhatIsMissingIsReportedUnlessItIsOptional) {
    // The listener is a lambda without captures, so it can reach this list because the list is
    // static.
    static std::vector<std::string> missing;
    setMissingListener([](const std::string& what) { missing.push_back(what); });
    writeAtlas("Others", {"W"}, {{"white.png", {0, 0, 1, 1}}});
    BatchAgregator* const agregator = BatchAgregator::create(parent.get());
    agregator->addBatch(group());
    agregator->addBatch(group("Others"));
    // The first group lacks white.png but the second has it, so that look-up is no miss. Both lack
    // black.png, which is still reported once and not once for each group.
    const auto lookUp = [&] {
        group("Nowhere");
        group()->addSprite("rde.png");
        group()->addLazySprite("lazy.png", 0);
        Sprite::create("file.png");
        agregator->getSprite("white.png");
        agregator->getSprite("black.png");
    };
    {
        // The object has to have a name: it silences reports for as long as it lives, here until
        // the end of the block.
        const MayBeMissing optional;
        lookUp();
    }
    EXPECT_THAT(missing, IsEmpty());
    EXPECT_THAT(log.messages(), IsEmpty());
    lookUp();
    EXPECT_THAT(missing,
                ElementsAre("Missing atlas Nowhere", "Missing picture rde.png", "Missing picture lazy.png",
                            "Missing picture file.png", "Missing picture black.png"));
    // Without this the listener would stay set for the tests that run afterwards.
    setMissingListener(nullptr);
}

TEST_F(BatchTest, ASpriteIsKnownByTheNameOfItsPicture) {
    // White lies at the same rectangle here as green does in Squares, so the place in the texture
    // alone cannot tell the names apart; the atlas has to count too.
    writeAtlas("Others", {"YW"}, {{"white.png", {1, 0, 1, 1}}});
    EXPECT_EQ(pictureNameOf(*group()->getSprite("green.png")), "green.png");
    EXPECT_EQ(pictureNameOf(*group("Others")->getSprite("white.png")), "white.png");
}
