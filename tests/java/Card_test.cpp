/*
 * Shows a link card through the Java entry and looks for its text in the windows, where the line
 * break of the address must have become a <br> tag.
 */
#include "NQ/Localization/NQStringsFromAmf.h"
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"
#include "tests/support/TextsBelow.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

TEST(Card, KeepsTheLinesOfAnAddress) {
    static constexpr const char* kCards = "ru/quorvo/games/android/tillbrook/Cards";
    const JavaLayer layer;
    // Binds nativeShow to the library's own function, so the call below goes through Java into the
    // real window code.
    layer.connectEntries(kCards);
    const WindowStage stage{{"ambar_btn.png"}};
    auto* const phrases = new NQ::NQAmfCpp;
    (*phrases)["card_link_text"]["phrase"] = "Type: %s";
    NQStringsFromAmf::instance()->init(phrases);

    ASSERT_EQ(engine::java::callBool(kCards, "nativeShow", "(Ljava/lang/String;Ljava/lang/String;I)Z", "link",
                                     "http://localhost/pages/\nfeedback", 0),
              true);
    EXPECT_THAT(textsBelow(*WindowManager::instance()),
                testing::Contains(testing::HasSubstr("Type: http://localhost/pages/<br>feedback")));
}
