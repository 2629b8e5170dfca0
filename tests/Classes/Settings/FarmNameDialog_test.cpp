/*
 * Covers the way from typed text to a sent farm name. Plain calls check which characters are
 * filtered out and how many, then the dialog is opened on a stage to see when its field takes
 * input and when a name is sent. The stage runs for 0.6 seconds after opening, before the dialog
 * is used.
 */
#include "Classes/Settings/FarmNameDialog.h"

#include "Classes/LoadingCircle/LoadingCircle.h"
#include "engine/input/TextInput.h"
#include "tests/support/Finger.h"
#include "tests/support/SentCommands.h"
#include "tests/support/SocialStage.h"

TEST(FarmNameDialog, KeepsWhatAFarmNameMayHold) {
    EXPECT_EQ(FarmNameDialog::guardValidFarmName("Ферма \u2116 5\n\t\u00FF"), "Ферма \u2116 5\t\u00FF");
    EXPECT_EQ(FarmNameDialog::guardValidFarmName("a\U0001F33Db\u4E2D"), "ab");
}

TEST(FarmNameDialog, RemovesThirtyCharactersAtMost) {
    std::string name = "a";
    // Of the 35 characters that are not allowed, 30 are removed and 5 stay behind the "a".
    for (int i = 0; i < 35; ++i) name += "\u4E2D";
    EXPECT_EQ(FarmNameDialog::guardValidFarmName(name), "a\u4E2D\u4E2D\u4E2D\u4E2D\u4E2D");
}

TEST(FarmNameDialog, ACutCharacterIsRemoved) {
    // The byte E2 begins a three-byte UTF-8 character whose other two bytes are absent.
    EXPECT_EQ(FarmNameDialog::guardValidFarmName("ab\xE2"), "ab");
}

using FarmNaming = SocialStage;

TEST_F(FarmNaming, ACoveredFieldTakesNeitherTapsNorLetters) {
    user.updatePersonalData(Record{{"uid", user.getSelfUid()}, {"name", "Meadow"}}, PersonalTypeFriend);
    FarmNameDialog* const dialog = FarmNameDialog::show();
    stage.run(0.6f);
    const auto tapField = [dialog] { Finger::tap(dialog->toWorld({})); };
    tapField();
    ASSERT_TRUE(engine::input_method::attached());
    LoadingCircle::show();
    EXPECT_FALSE(engine::input_method::attached());
    tapField();
    EXPECT_FALSE(engine::input_method::attached());
    LoadingCircle::hide();
    stage.run(0.6f);
    tapField();
    EXPECT_TRUE(engine::input_method::attached());
}

TEST_F(FarmNaming, OnlyFourToTwentyCharactersAreSent) {
    user.updatePersonalData(Record{{"uid", user.getSelfUid()}, {"name", "Meadow"}}, PersonalTypeFriend);
    FarmNameDialog* const dialog = FarmNameDialog::show();
    stage.run(0.6f);
    const auto sends = [dialog](const char* name) {
        dialog->onTextFieldTextChanged(nullptr, name, 0);
        dialog->onTick(nullptr);
        return takeSentCommands().size() == 1;
    };
    // Letters are counted, not bytes: the first name has three letters in six bytes. The second
    // has four characters, of which the filter leaves three.
    for (const char* const name : {"Луг", "abc\u4E2D"}) EXPECT_FALSE(sends(name)) << name;
    EXPECT_FALSE(FarmNameDialog::isFarmNameGood("twenty-one characters"));
    // Too long a name is cut to its first 20 characters and sent, although isFarmNameGood refuses
    // 21.
    EXPECT_TRUE(sends("Заливные луга у реки за мостом"));
    EXPECT_EQ(user.getSelfPersData()->getName(), "Заливные луга у реки");
    EXPECT_TRUE(dialog->getIsClosing());
}
