/*
 * Bakes JSON tables and phrases and reads the resulting AMF files back through the game's own
 * NQAmfCpp. There is one file for each language and table, named like AMF_fr_goods.amf, and the
 * tests look up the same value in several of them to see which words were chosen. They also cover
 * links between tables and the messages for wrong sources.
 */
#include "NQ/AMF/NQAmfCpp.h"
#include "tests/content/Workshop.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;

static NQAmfCpp load(const Workshop& workshop, const std::string& file) {
    NQAmfCpp value;
    EXPECT_TRUE(value.load(workshop.packaged(file))) << file;
    return value;
}

TEST(Tables, ComeInEveryLanguage) {
    const Workshop workshop;
    // "title" and one of the sizes hold words by language. "languages" has an "en" too, but
    // "other" is no language, so it must stay a table with both members.
    workshop.write("data/goods.json", R"({
        "12": {"title": {"en": "Corn", "ru": "Кукуруза"}, "price": 5, "speed": 1.5, "sold": true, "next": null,
               "sizes": [4, {"en": "small", "fr": "petit"}], "languages": {"en": 1, "other": 2}}})");
    ASSERT_EQ(workshop.bake().status, 0);

    const NQAmfCpp english = load(workshop, "AMF_en_goods.amf").at("12");
    EXPECT_EQ(english.at("title").toStr(), "Corn");
    EXPECT_EQ(english.at("price").type(), NQAmfCpp::IntegerType);
    EXPECT_EQ(english.at("speed").doubleValue(), 1.5);
    EXPECT_EQ(english.at("sold").type(), NQAmfCpp::TrueType);
    EXPECT_TRUE(english.at("next").isNull());
    EXPECT_EQ(english.at("sizes").size(), 2);
    EXPECT_EQ(english.at("languages").at("other").intValue(), 2);
    EXPECT_EQ(load(workshop, "AMF_ru_goods.amf").at("12").at("title").toStr(), "Кукуруза");
    // There is no French title, so the English one stands in; the size just below has its own
    // French word.
    EXPECT_EQ(load(workshop, "AMF_fr_goods.amf").at("12").at("title").toStr(), "Corn");
    EXPECT_EQ(load(workshop, "AMF_fr_goods.amf").at("12").at("sizes")[1].toStr(), "petit");
    EXPECT_GT(load(workshop, "AMF_de_config.amf").at("templates").at("goods").at("mtime").doubleValue(), 0);
}

TEST(Tables, CanRepeatWhatTablesSay) {
    const Workshop workshop;
    workshop.write("data/goods.json", R"({"12": {"title": {"en": "Corn", "ru": "Кукуруза"}}})");
    // Barn 3 is like barn 2, which is like barn 1. Its size is fetched from barn 1 again, so the
    // height is 4 and not the 5 of barn 2, and its own room of 75 wins over 50. The crop leads
    // through barn 2 to a title in another table.
    workshop.write("data/barns.json", R"({
        "1": {"size": {"width": 3, "height": 4}, "room": 50},
        "2": {"like": "/barns/1", "size": {"height": 5}, "crop": {"like": "/goods/12/title"}},
        "3": {"like": "/barns/2", "room": 75, "size": {"like": "/barns/1/size"}}})");
    // These two point at each other. The baker must name the file and still write the other
    // tables.
    workshop.write("data/broken.json", R"({"1": {"like": "/broken/2"}, "2": {"like": "/broken/1"}})");
    EXPECT_THAT(workshop.bake().output, testing::HasSubstr("data/broken.json"));

    const NQAmfCpp barn = load(workshop, "AMF_ru_barns.amf").at("3");
    EXPECT_EQ(barn.at("size").at("width").intValue(), 3);
    EXPECT_EQ(barn.at("size").at("height").intValue(), 4);
    EXPECT_EQ(barn.at("room").intValue(), 75);
    EXPECT_EQ(barn.at("crop").toStr(), "Кукуруза");

    // Only the goods change here, but the barns repeat their title and so must be baked again. A
    // plain string serves all languages.
    workshop.write("data/goods.json", R"({"12": {"title": "Maize"}})");
    workshop.bake();
    EXPECT_EQ(load(workshop, "AMF_ru_barns.amf").at("3").at("crop").toStr(), "Maize");
}

TEST(Tables, PhrasesOfAllFeaturesAreJoinedAndMissingOnesAreEnglish) {
    const Workshop workshop;
    workshop.write("phrases/barn.json", R"({"yes": {"en": "Yes", "de": "Ja"}})");
    workshop.write("phrases/silo.json", R"({"no": {"en": "No"}})");
    ASSERT_EQ(workshop.bake().status, 0);
    const NQAmfCpp german = load(workshop, "AMF_de_phrases.amf");
    EXPECT_EQ(german.at("yes").at("phrase").toStr(), "Ja");
    EXPECT_EQ(german.at("no").at("phrase").toStr(), "No");
}

TEST(Tables, AWrongPhraseIsNamed) {
    // In turn: an id that barn.json already has, a text without languages, one without English, an
    // unknown language, and a number for words. For the repeated id, too, the message must name
    // silo.json.
    for (const char* const silo :
         {R"({"full": {"en": "Again"}})", R"({"empty": "No languages"})", R"({"empty": {"de": "Leer"}})",
          R"({"empty": {"en": "Empty", "eng": "?"}})", R"({"empty": {"en": 0}})"}) {
        const Workshop workshop;
        workshop.write("phrases/barn.json", R"({"full": {"en": "Full"}})");
        workshop.write("phrases/silo.json", silo);
        const Workshop::Run run = workshop.bake();
        EXPECT_NE(run.status, 0) << silo;
        EXPECT_THAT(run.output, testing::HasSubstr("phrases/silo.json"));
    }
}
