/*
 * Draws the same sprites from an ordinary atlas and from one whose colours and opacity lie in
 * separate textures, to compare the two by eye. The second atlas is made on the spot from the
 * first: split writes two textures and an altered list into the writable folder. It must run
 * before the first row that names "Split", or there is no such atlas to load.
 */
#include "EngineExtensions/Batch/Batch.h"

#include "NQ/NQDefine.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/file/Files.h"
#include "tests/pictures/Picture.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

// Makes "Split" of an atlas: its colours and its opacity in two textures. They count as downloaded, so
// the atlas must be a small one.
static void split(const std::string& group) {
    const std::string list = NQFile::fileName(group + ".plist");
    const std::string folder = engine::files::writableDirectory();
    engine::Image opacity = *engine::decodeImage(*engine::files::read(NQFile::fileName(group + ".pvr")));
    // Both start as copies of the decoded atlas, whose colours are already multiplied by their
    // opacity. The division below undoes that for the colours, hence the changed flag.
    engine::Image colours = opacity;
    colours.premultiplied = false;
    for (std::size_t i = 0; i < colours.pixels.size(); i += 4) {
        const int alpha = opacity.pixels[i + 3];
        for (std::size_t channel = i; channel < i + 3; ++channel) {
            // A channel of 64 at an opacity of 128 becomes 64 * 255 / 128 = 127. Where the opacity
            // is 0 there is no colour to recover, and the division must be avoided. The channel is
            // read here before the next line overwrites it.
            colours.pixels[channel] =
                static_cast<std::uint8_t>(alpha ? opacity.pixels[channel] * 255 / alpha : 0);
            opacity.pixels[channel] = opacity.pixels[i + 3];
        }
        colours.pixels[i + 3] = 255;
    }
    writeTexture(folder + "Colours.pvr", colours);
    writeTexture(folder + "Opacity.pvr", opacity);

    std::string text = TestFolders::read(engine::files::packageDirectory() + list);
    const std::string metadata = "<key>metadata</key><dict>";
    text.insert(text.find(metadata) + metadata.size(),
                "<key>custom_batch_format</key><string>separate_alpha</string>"
                "<key>alpha_atlas_name</key><string>Opacity.pvr</string>");
    // Only the name before the ending is exchanged, so "Icons.pvr" becomes "Colours.pvr". The name
    // inserted above isn't hit, because it is another one.
    text.replace(text.find(group + ".pvr"), group.size(), "Colours");
    TestFolders::write(folder + "Split.plist", text);
}

// The height is given as a share of the screen's, with 0 in the middle.
static void addRow(Stage& stage, const std::string& group, float y, bool batching, std::uint8_t opacity) {
    Batch* const batch = Batch::create(&stage.root(), group);
    batch->setEnableBatching(batching);
    float x = -NQDefine::width() * 0.45f;
    for (const char* const name : {"btn_delete.png", "btn_rotate.png", "exp_star.png", "gold_coin.png",
                                   "brill.png", "wheat.png", "sickle.png"}) {
        engine::Sprite* const sprite = batch->addSprite(name);
        // Anchored at its left edge, each sprite starts at x, and the step of 1.2 widths leaves a
        // gap of a fifth: one 100 wide puts the next 120 further on.
        sprite->setAnchorPoint({0, 0.5f});
        sprite->setPosition({x, y * NQDefine::height()});
        sprite->setOpacity(opacity);
        x += sprite->getContentSize().width * 1.2f;
    }
}

// Three rows that should look alike, one texture, two textures, and those without a batch node; then the
// same half transparent.
static const Picture atlases("atlases", [](Stage& stage) {
    split("Icons");
    addRow(stage, "Icons", 0.35f, true, 255);
    addRow(stage, "Split", 0.2f, true, 255);
    addRow(stage, "Split", 0.05f, false, 255);
    addRow(stage, "Icons", -0.1f, true, 128);
    addRow(stage, "Split", -0.25f, true, 128);
    addRow(stage, "Split", -0.4f, false, 128);
});
