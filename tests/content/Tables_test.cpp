#include "NQ/AMF/NQAmfCpp.h"
#include "tests/content/Workshop.h"

#include <gtest/gtest.h>

using NQ::NQAmfCpp;

static NQAmfCpp load(const Workshop& workshop, const std::string& file) {
    NQAmfCpp value;
    EXPECT_TRUE(value.load(workshop.packaged(file))) << file;
    return value;
}

TEST(Tables, ComeInEveryLanguage) {
    const Workshop workshop;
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
    EXPECT_EQ(load(workshop, "AMF_fr_goods.amf").at("12").at("title").toStr(), "Corn");
    EXPECT_EQ(load(workshop, "AMF_fr_goods.amf").at("12").at("sizes")[1].toStr(), "petit");
    EXPECT_GT(load(workshop, "AMF_de_config.amf").at("templates").at("goods").at("mtime").doubleValue(), 0);
}

TEST(Tables, MissingPhrasesAreEnglish) {
    const Workshop workshop;
    workshop.write("phrases/en.json", R"({"yes": "Yes", "no": "No"})");
    workshop.write("phrases/de.json", R"({"yes": "Ja"})");
    ASSERT_EQ(workshop.bake().status, 0);
    const NQAmfCpp german = load(workshop, "AMF_de_phrases.amf");
    EXPECT_EQ(german.at("yes").at("phrase").toStr(), "Ja");
    EXPECT_EQ(german.at("no").at("phrase").toStr(), "No");
}
