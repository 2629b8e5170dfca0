#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

static void collectTexts(const engine::Node& node, std::vector<std::string>& texts) {
    if (const auto* const label = dynamic_cast<const HtmlLabel*>(&node)) texts.push_back(label->getString());
    for (const auto& child : node.getChildren()) collectTexts(*child, texts);
}

TEST(Card, KeepsTheLinesOfAnAddress) {
    static constexpr const char* kCards = "ru/quorvo/games/android/tillbrook/Cards";
    const JavaLayer layer;
    layer.connectEntries(kCards);
    const WindowStage stage{{"ambar_btn.png"}};
    auto* const phrases = new NQ::NQAmfCpp;
    (*phrases)["card_link_text"]["phrase"] = "Type: %s";
    NQStringsFromAmf::instance()->init(phrases);

    ASSERT_EQ(engine::java::callBool(kCards, "nativeShow", "(Ljava/lang/String;Ljava/lang/String;I)Z", "link",
                                     "http://localhost/pages/\nfeedback", 0),
              true);
    std::vector<std::string> texts;
    collectTexts(*WindowManager::instance(), texts);
    EXPECT_THAT(texts, testing::Contains(testing::HasSubstr("Type: http://localhost/pages/<br>feedback")));
}
