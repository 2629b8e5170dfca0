// The game's own phrases, and the texts in its tables.
#include "engine/text/FontConfiguration.h"
#include "engine/text/Utf8.h"
#include "tests/content/ProjectFiles.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <map>
#include <regex>
#include <string>
#include <vector>

using nlohmann::json;
using Texts = std::map<std::string, json>;

static const std::vector<std::string> kLanguages{"de", "en", "es", "fr", "it", "ru"};

// An object with an "en" member is a text and is taken whole; other objects and arrays are
// searched further, and plain values are passed over. An array adds the index to the path, as in
// "goods/12/sizes/1".
static void collect(const json& value, const std::string& path, Texts& texts) {
    if (value.is_object() && value.contains("en")) {
        texts[path] = value;
    } else if (value.is_structured()) {
        for (const auto& member : value.items()) collect(member.value(), path + "/" + member.key(), texts);
    }
}

// By "/ID" for a phrase, and by "TABLE/PATH" for a text of a table.
static Texts allTexts() {
    Texts texts;
    for (const auto& [path, content] : projectFiles("content/phrases", ".json"))
        collect(json::parse(content), "", texts);
    // The path starts with the table's name here and with "/" for phrases, so the two kinds can't
    // overwrite each other.
    for (const auto& [path, content] : projectFiles("content/data", ".json"))
        collect(json::parse(content), path.stem(), texts);
    return texts;
}

TEST(Translations, EveryTextHasSixLanguagesWithTheSamePlaceholders) {
    // Matches forms like "%d" and "%.2f", whole img tags, and braces with or without a name. The
    // matches are compared as lists, so a translation must also keep them in the order of the
    // English text.
    const std::regex placeholder(R"((%[0-9.]*[a-z%]|<img[^>]*>|\{\w*\}))");
    for (const auto& [id, text] : allTexts()) {
        // Together with the loop below this rules out a seventh language as well as a missing one.
        EXPECT_EQ(text.size(), kLanguages.size()) << id;
        for (const std::string& language : kLanguages) {
            // A missing language reads as "" and is reported with its id, where at() would throw
            // and end the test.
            const std::string words = text.value(language, "");
            EXPECT_NE(words, "") << id << ' ' << language;
            EXPECT_EQ(matchesIn(words, placeholder), matchesIn(text.at("en"), placeholder))
                << id << ' ' << language;
        }
    }
}

// Single words may be the same in a language of Latin letters: "Silo", "Pizza".
TEST(Translations, NoLanguageMerelyHoldsTheEnglishText) {
    // Two words of at least two letters each: "Orders board" matches, "Silo" and "Level 5" don't.
    const std::regex twoWords("[A-Za-z]{2} +[A-Za-z]{2}");
    for (const auto& [id, text] : allTexts()) {
        const std::string english = text.at("en");
        for (const std::string& language : kLanguages) {
            if (language == "en" || text.value(language, "") != english) continue;
            // Russian has other letters, so there even a single word may not equal the English
            // one.
            EXPECT_TRUE(language != "ru" && !std::regex_search(english, twoWords)) << id << ' ' << language;
        }
    }
}

// The one on her farm.
TEST(Translations, GrannyTillyHasOneName) {
    const std::string name = "Granny Tilly";
    for (const auto& [id, text] : allTexts()) {
        if (text.at("en").get<std::string>().find(name) == std::string::npos) continue;
        for (const std::string words : text) EXPECT_THAT(words, testing::HasSubstr(name)) << id;
    }
}

TEST(Translations, AllFontsHaveTheirLetters) {
    // From each character to the id of one text that uses it, for the message on failure.
    std::map<unsigned, std::string> users;
    for (const auto& [id, text] : allTexts()) {
        for (const std::string words : text)
            for (std::size_t at = 0; at < words.size();) users[engine::utf8::next(words, at)] = id;
    }
    // A line break needs no picture in a font.
    users.erase('\n');
    for (const std::string name : {"font_default", "font_caption", "font_description"}) {
        for (const std::string size : {"", "-med"}) {
            const auto* const font = engine::FontConfiguration::get(PACKAGE "/" + name + size + ".fnt");
            ASSERT_TRUE(font) << name << size;
            for (const auto& [letter, id] : users)
                EXPECT_TRUE(font->characters.contains(letter))
                    << name << size << " lacks " << letter << " of " << id;
        }
    }
}

// Ids that are put together or handed on are met on the driver's tour, which fails for a missing phrase.
TEST(Translations, EveryPhraseThatCodeOrDataNamesIsThere) {
    const Texts texts = allTexts();
    // Takes an id written straight into the call; the next form takes both ids of a call that
    // chooses between two with "? :".
    const std::regex call(R"re(phrase\(\s*"(\w+)"\s*[,)])re");
    const std::regex choice(R"re(phrase\([^;"]*\? "(\w+)"\s*: "(\w+)"\))re");
    int named = 0;
    for (const char* const folder : {"Classes", "Ads", "SocialSDK", "EngineExtensions", "server"}) {
        for (const auto& [path, code] : projectFiles(folder, ".cpp")) {
            for (const std::string& line : linesWith(code, "phrase(")) {
                for (const std::regex& form : {call, choice}) {
                    for (const std::string& id : matchesIn(line, form)) {
                        EXPECT_TRUE(texts.contains("/" + id)) << id << " in " << path;
                        ++named;
                    }
                }
            }
        }
    }
    // If neither form matched any more, the loops above would check nothing and still pass.
    EXPECT_GT(named, 0);
    // A member whose name contains "phrase" or "Phrase" holds an id, as in "titlePhrase":
    // "barn_full".
    const std::regex member(R"re("\w*[pP]hrase\w*": "(\w+)")re");
    for (const auto& [path, table] : projectFiles("content/data", ".json")) {
        for (const std::string& line : linesWith(table, "hrase"))
            for (const std::string& id : matchesIn(line, member))
                EXPECT_TRUE(texts.contains("/" + id)) << id << " in " << path;
    }
}
