/*
 * Builds a Dictionary from an XML property list in one pass of expat, whose callbacks feed a
 * PropertyListReader. A start tag opens a container, character data gathers in text, and an end
 * tag turns that text into a key or into a value for the innermost open container. A key waits in
 * the reader until its value arrives.
 */
#include "engine/file/Dictionary.h"
#include "engine/file/Files.h"

#include <expat.h>

#include <memory>

namespace engine {

// Puts the values of a property list together while the XML reader walks through it.
struct PropertyListReader {
    // The dictionaries and arrays that are open, the outermost first.
    std::vector<Ref<Object>> open;
    Ref<Object> root;
    std::string key;
    std::string text;

    void add(Object* value) {
        if (open.empty())
            root = value;
        else if (auto* const dictionary = dynamic_cast<Dictionary*>(open.back().get()))
            dictionary->set(key, value);
        else
            static_cast<Array<>*>(open.back().get())->add(value);
    }

    void begin(const std::string& element) {
        // Drops the whitespace between tags, which is gathered too, so that a value holds only its
        // own text.
        text.clear();
        if (element == "dict") openContainer(makeRef<Dictionary>());
        if (element == "array") openContainer(makeRef<Array<>>());
    }

    void openContainer(const Ref<Object>& container) {
        // Goes into its parent before it opens, while the parent is still last in the list and key
        // has not yet been overwritten by the keys inside.
        add(container.get());
        open.push_back(container);
    }

    void end(const std::string& element) {
        if (element == "dict" || element == "array")
            open.pop_back();
        else if (element == "key")
            key = text;
        else if (element == "true" || element == "false")
            add(makeRef<String>(element == "true" ? "1" : "0").get());
        else if (element != "plist")
            add(makeRef<String>(text).get());
    }
};

static PropertyListReader& reader(void* data) { return *static_cast<PropertyListReader*>(data); }

Dictionary* Dictionary::createFromFile(const std::string& path) {
    const auto file = files::read(path);
    if (!file) return nullptr;

    PropertyListReader result;
    const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser(XML_ParserCreate("UTF-8"),
                                                                              XML_ParserFree);
    XML_SetUserData(parser.get(), &result);
    XML_SetElementHandler(
        parser.get(), [](void* data, const char* name, const char**) { reader(data).begin(name); },
        [](void* data, const char* name) { reader(data).end(name); });
    // Expat may deliver one text in several pieces, so they are appended.
    XML_SetCharacterDataHandler(parser.get(), [](void* data, const char* text, int length) {
        reader(data).text.append(text, static_cast<std::size_t>(length));
    });
    const char* const text = reinterpret_cast<const char*>(file->data());
    // The 1 marks the last piece, which makes an unfinished document an error.
    if (XML_Parse(parser.get(), text, static_cast<int>(file->size()), 1) != XML_STATUS_OK) return nullptr;

    auto* const dictionary = dynamic_cast<Dictionary*>(result.root.get());
    if (!dictionary) return nullptr;
    // The reader's own hold ends with this function; this one lasts until the autorelease.
    dictionary->retain();
    return autoreleased(dictionary);
}

}
