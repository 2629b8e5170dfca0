/*
 * Checks Strap, which stores bytes in chunks of up to 1000, and the sharing test of SharedObject.
 * Text is appended to the last chunk until that is full, and output copies the chunks into one
 * flat buffer. The helpers show both sides, the sizes of the chunks and the joined content.
 */
#include "NQ/SharedObject.h"
#include "NQ/Strap.h"

#include <gmock/gmock.h>

#include <numeric>
#include <string>

using NQ::Strap;
using testing::ElementsAre;

// The bytes count upwards and repeat every 256. As 1000 is not a multiple of 256, swapped chunks
// would show.
static std::string someText(int size) {
    std::string text(size, '\0');
    std::iota(text.begin(), text.end(), '\0');
    return text;
}

static std::vector<int> chunkSizes(const Strap& strap) {
    std::vector<int> sizes;
    for (auto chunk = strap.begin(); chunk != strap.end(); ++chunk) sizes.push_back(chunk.size());
    return sizes;
}

static std::string flat(const Strap& strap) {
    // The string needs its full size first, since output gets a bare pointer and no length.
    std::string text(strap.size(), '\0');
    strap.output(text.data());
    return text;
}

TEST(Strap, FillsItsChunksBeforeItAddsOne) {
    Strap strap;
    EXPECT_TRUE(strap.empty());
    EXPECT_EQ(strap.begin(), strap.end());

    const std::string text = someText(3001);
    strap.append(text.data(), 0);
    // Appending nothing still creates a chunk, which the next append then fills.
    EXPECT_THAT(chunkSizes(strap), ElementsAre(0));
    strap.append(text.data(), 2500);
    EXPECT_THAT(chunkSizes(strap), ElementsAre(1000, 1000, 500));
    strap.append(text.data() + 2500, 500);
    // 500 bytes fill the last chunk exactly; a new one comes only with the next byte.
    EXPECT_THAT(chunkSizes(strap), ElementsAre(1000, 1000, 1000));
    strap.append(text.data() + 3000, 1);
    EXPECT_THAT(chunkSizes(strap), ElementsAre(1000, 1000, 1000, 1));
    EXPECT_EQ(flat(strap), text);

    strap.clear();
    EXPECT_EQ(strap.size(), 0);
    EXPECT_EQ(strap.begin(), strap.end());
}

TEST(Strap, CopiesAlsoFromItself) {
    const std::string text = someText(1500);
    Strap strap;
    strap.append(text.data(), 1500);
    Strap copy(strap);
    // Assigning an object to itself must not lose its content.
    copy = *&copy;
    // Reads from the chunks it is adding to, so it has to stop after the 1500 bytes present at the
    // start.
    copy.append(copy);
    EXPECT_EQ(flat(copy), text + text);
    strap = copy;
    EXPECT_EQ(flat(strap), text + text);
}

TEST(SharedObject, IsSharedFromTheSecondReferenceOn) {
    struct Counted : NQ::SharedObject {
        using SharedObject::counter_;
    } object;
    EXPECT_EQ(object.refCnt(), 0);
    // The count lives outside the object: 1 means a single owner, and sharing starts at 2.
    int counter = 1;
    object.counter_ = &counter;
    EXPECT_FALSE(object.shared());
    counter = 2;
    EXPECT_TRUE(object.shared());
}
