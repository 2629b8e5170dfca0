/*
 * Writes small PNG files, loads them through the shared cache and checks by pointer whether a
 * texture was kept, loaded again in place or given up. The first test follows one picture from its
 * first load to its removal; the second checks that the folder a file comes from decides whether a
 * wide one is accepted.
 */
#include "engine/graphics/TextureCache.h"

#include "engine/file/Files.h"
#include "engine/sprite/Sprite.h"
#include "tests/support/GlScreen.h"
#include "tests/support/ImageFiles.h"
#include "tests/support/LetterPicture.h"
#include "tests/support/TemporaryFolder.h"

#include <gmock/gmock.h>

using namespace engine;

TEST(TextureCache, KeepsOneTextureAFileUnderItsResolvedPath) {
    GlScreen screen(1, 1);
    TextureCache& cache = TextureCache::instance();
    const std::string folder = testing::TempDir();
    saveFile(encodePng(imageOf({"RG"})), folder + "picture-med.png");
    files::setNameResolver([&](const std::string& name) {
        return name == "picture.png" ? folder + "picture-med.png" : std::string();
    });

    const Texture* texture = cache.addImage("picture.png");
    ASSERT_NE(texture, nullptr);
    EXPECT_EQ(cache.pathOf(texture), folder + "picture-med.png");
    EXPECT_EQ(cache.addImage("picture.png"), texture);
    // The short name and the full path lead to the same file and so to one entry.
    EXPECT_EQ(cache.addImage(folder + "picture-med.png"), texture);
    EXPECT_EQ(cache.addImage("missing.png"), nullptr);

    gl::invalidate();
    EXPECT_TRUE(texture->isLost());
    // Lost contents are loaded into the same object, so pointers held elsewhere stay good.
    EXPECT_EQ(cache.addImage("picture.png"), texture);
    EXPECT_NE(texture->name(), 0u) << "asked for before everything is loaded again";

    // A sprite that is kept keeps its texture too.
    Ref<Sprite> sprite(Sprite::create("picture.png"));
    // Empties the pool first, so that `sprite` is its own last owner and clearing it lets go of
    // the texture.
    drainAutoreleasePool();
    cache.removeUnused();
    EXPECT_EQ(cache.get("picture.png"), texture);
    sprite = nullptr;
    cache.removeUnused();
    EXPECT_EQ(cache.get("picture.png"), nullptr);

    ASSERT_NE(cache.addImage("picture.png"), nullptr);
    cache.remove("picture.png");
    EXPECT_EQ(cache.get("picture.png"), nullptr);
    // The resolver refers to the local `folder` and must be gone before that is.
    files::setNameResolver(nullptr);
}

TEST(TextureCache, DownloadedPicturesMustBeSmall) {
    GlScreen screen(1, 1);
    const TemporaryFolder package, writable;
    files::setWritableDirectory(writable.path);
    // One pixel above the limit. The same bytes go into both folders, so the size alone cannot
    // explain the different answers.
    const Bytes wide = encodePng(imageOf({std::string(kMaxDownloadedImageSide + 1, 'R')}));
    saveFile(wide, package.path / "wide.png");
    saveFile(wide, writable.path / "wide.png");
    saveFile(encodePng(imageOf({"RG"})), writable.path / "small.png");

    TextureCache& cache = TextureCache::instance();
    EXPECT_NE(cache.addImage(package.path / "wide.png"), nullptr);
    EXPECT_EQ(cache.addImage(writable.path / "wide.png"), nullptr);
    EXPECT_NE(cache.addImage(writable.path / "small.png"), nullptr);
}
