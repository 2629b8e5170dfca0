/*
 * Packages game data and phrases as AMF tables, one set for each language. Data tables are read as
 * JSON, get their "like" references filled in, and are then converted once per language, which
 * picks the texts. Phrases are gathered from many files into a single table first. An index for
 * each language lists the tables with a common time stamp. The work is only described by
 * tableTasks; it happens when a task's function runs, so the sources must outlive the tasks.
 */
#include "NQ/AMF/NQAmfCpp.h"
#include "content/baker/Task.h"

#include <algorithm>
#include <chrono>
#include <map>

using nlohmann::json;
using NQ::NQAmfCpp;

static const std::vector<std::string> languages = {"ru", "en", "es", "it", "fr", "de"};

// A text that differs by language is written as an object with a member for each, English at least.
static bool isTranslated(const json& value) {
    // One member that is no language makes it an ordinary object: {"en": "Axe", "id": 3} is kept
    // whole. Conversely, a record whose keys all happen to be language codes, "en" among them, is
    // taken for a text.
    return value.is_object() && value.contains("en") && std::ranges::all_of(value.items(), [](auto& member) {
               return std::ranges::find(languages, member.key()) != languages.end();
           });
}

static NQAmfCpp toAmf(const json& value, const std::string& language) {
    // Falls back to English. The chosen value is converted in turn, so a translation may also be a
    // list or an object.
    if (isTranslated(value)) return toAmf(value.contains(language) ? value[language] : value["en"], language);
    switch (value.type()) {
    case json::value_t::object: {
        NQAmfCpp::Members members;
        for (auto& [key, member] : value.items()) members[key] = toAmf(member, language);
        return members;
    }
    case json::value_t::array: {
        NQAmfCpp::Elements elements;
        for (auto& element : value) elements.push_back(toAmf(element, language));
        return elements;
    }
    case json::value_t::string:
        return value.get<std::string>();
    case json::value_t::boolean:
        return value.get<bool>();
    case json::value_t::number_float:
        return value.get<double>();
    case json::value_t::number_integer:
    case json::value_t::number_unsigned:
        return value.get<std::int64_t>();
    default:
        return NQAmfCpp::NullType;
    }
}

// An object with the member "like" is what stands at that place of the tables, say "/resources/101/title",
// changed by its other members.
static void fillIn(json& value, const Sources& sources, int depth = 0) {
    if (!value.is_structured()) return;
    // Members come first, so that a "like" within the changes is resolved before they are merged.
    // Mere nesting doesn't raise the depth; only following a reference does.
    for (json& member : value) fillIn(member, sources, depth);
    if (!value.is_object() || !value.contains("like")) return;

    // Ten references may follow one another, at depths 0 to 9; an eleventh throws. This is what
    // ends a table that refers to itself.
    if (depth > 9) throw std::runtime_error("\"like\" goes round in circles");
    const std::string place = value["like"].get<std::string>();
    // The search skips the leading slash. In "/resources/101/title" it stops at 10, which gives
    // the file "data/resources.json" and the pointer "/101/title". With "/resources" alone the
    // pointer is empty and stands for the whole table.
    const std::size_t tableEnd = std::min(place.find('/', 1), place.size());
    json whole = sources.readJson("data" + place.substr(0, tableEnd) + ".json")
                     .at(json::json_pointer(place.substr(tableEnd)));
    // The table was read afresh from its file, so what was found there may still hold references
    // of its own.
    fillIn(whole, sources, depth + 1);
    value.erase("like");
    // Merging even an empty object would turn a text or a list into an object, so a lone "like"
    // skips it. In a merge patch null removes a member, objects are merged and lists are replaced
    // as a whole. A change to the English text alone therefore leaves the other languages as they
    // were.
    if (!value.empty()) whole.merge_patch(value);
    value = std::move(whole);
}

static std::string packagedName(const std::string& language, const std::string& table) {
    return "AMF_" + language + "_" + table + ".amf";
}

// The phrases of all features by their ids.
static json gatherPhrases(const Sources& sources, const std::vector<std::string>& paths) {
    json phrases = json::object();
    std::map<std::string, std::string> origins;
    for (auto& path : paths) {
        const json feature = sources.readJson(path);
        for (auto& [id, texts] : feature.items()) {
            // emplace leaves an existing entry alone, so on a duplicate `origin` still names the
            // file that had the id first.
            const auto [origin, isNew] = origins.emplace(id, path);
            if (!isNew) throw std::runtime_error('"' + id + "\" is in " + origin->second + " and in " + path);
            if (!isTranslated(texts) || !std::ranges::all_of(texts, &json::is_string))
                throw std::runtime_error('"' + id + "\" in " + path +
                                         " needs texts by language, English at least");
            // The record around the texts has no language as a key, so toAmf keeps it as an object
            // and picks the language one level down.
            phrases[id]["phrase"] = texts;
        }
    }
    return phrases;
}

static Task phrasesTask(const Sources& sources, const std::vector<std::string>& paths) {
    return {"phrases", paths, [&sources, paths] {
                const json phrases = gatherPhrases(sources, paths);
                std::vector<PackagedFile> files;
                for (auto& language : languages) {
                    NQAmfCpp table(NQAmfCpp::ArrayType);
                    for (auto& [id, record] : phrases.items()) table[id] = toAmf(record, language);
                    files.push_back({packagedName(language, "phrases"), table.serializeAmf()});
                }
                return files;
            }};
}

static std::vector<std::string> jsonFilesBelow(Sources& sources, const std::string& folder) {
    std::vector<std::string> paths = sources.filesBelow(folder);
    std::erase_if(paths, [](auto& path) { return !path.ends_with(".json"); });
    return paths;
}

// The stamp by which a downloaded table is known to be newer than the packaged one: UNIX seconds. All have
// that of the newest, as a table may repeat what others say.
static double stampOf(const Sources& sources, const std::vector<std::string>& tables) {
    // With no tables this would remain the result; tableTasks makes no index in that case.
    std::filesystem::file_time_type newest = std::filesystem::file_time_type::min();
    for (auto& path : tables) {
        newest = std::max(newest, std::filesystem::last_write_time(sources.absolute(path)));
    }
    // The epoch of the file clock is up to the library, so the time is converted to the system
    // clock before seconds are counted.
    auto time = std::chrono::file_clock::to_sys(newest);
    return double(std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count());
}

static Task indexTask(Sources& sources, const std::string& language, const std::vector<std::string>& tables) {
    return {"index of " + language, tables, [&sources, language, tables] {
                NQAmfCpp index;
                const double stamp = stampOf(sources, tables);
                for (auto& path : tables) {
                    // All phrase files share one packaged table and so one entry, which is merely
                    // written again for each of them. The other names must match those that
                    // tableTasks gives its files.
                    std::string name = path.starts_with("phrases/") ? "phrases" : nameBelowFirstFolder(path);
                    index["templates"][name]["mtime"] = stamp;
                }
                return std::vector<PackagedFile>{{packagedName(language, "config"), index.serializeAmf()}};
            }};
}

// content/phrases: the texts of one feature each, packaged as one table for each language.
// content/data: tables of game data, packaged once for each language.
// Each language also gets an index of its tables.
std::vector<Task> tableTasks(Sources& sources) {
    std::vector<Task> tasks;
    std::vector<std::string> tables = jsonFilesBelow(sources, "data");
    for (auto& path : tables) {
        // Each task needs all data tables, not just its own, since a "like" may point into any of
        // them.
        tasks.push_back({path, tables, [&sources, path] {
                             json table = sources.readJson(path);
                             fillIn(table, sources);
                             std::vector<PackagedFile> files;
                             for (auto& language : languages) {
                                 files.push_back({packagedName(language, nameBelowFirstFolder(path)),
                                                  toAmf(table, language).serializeAmf()});
                             }
                             return files;
                         }});
    }
    const std::vector<std::string> phrases = jsonFilesBelow(sources, "phrases");
    if (!phrases.empty()) tasks.push_back(phrasesTask(sources, phrases));
    // Added only after the data tasks have their lists, as those take nothing from the phrases.
    // The index covers both.
    tables.insert(tables.end(), phrases.begin(), phrases.end());
    if (tables.empty()) return tasks;
    for (auto& language : languages) tasks.push_back(indexTask(sources, language, tables));
    return tasks;
}
