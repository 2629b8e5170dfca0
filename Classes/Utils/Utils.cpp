/*
 * Helpers without a common object: texts for times, dates and prices, weighted draws, fitting of
 * labels, lines made of sprites and the distance of sounds. The one state that callers share is
 * pseudoRandomBase, which each seeded draw moves on. The label and line helpers build on each
 * other, fitLabelContent on stripLabelContent and lineFromTo on batchedLineFromTo.
 */
#include "Classes/Utils/Utils.h"

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/Utils/SeededDraws.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/FormatString.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/Text.h"
#include "NQ/UniqData/NQUniqData.h"
#include "engine/director/Director.h"
#include "engine/sprite/Sprite.h"
#include "engine/sprite/SpriteBatch.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <ctime>

static constexpr int kHour = 3600;
static constexpr int kMinute = 60;
static constexpr char kLinePicture[] = "WhitePixel.png";

std::string Utils::getLanguage() {
    const std::string language = NQUniqData::instance()->language();
    for (const char* supported : {"ru", "en", "es", "it", "fr", "de"}) {
        // Only an exact match counts; anything else ends as "en".
        if (language == supported) return language;
    }
    return "en";
}

std::string Utils::getTimeStr(int seconds, bool shortNames) {
    struct Unit {
        int seconds;
        const char* name;
        const char* shortName;
    };
    static constexpr std::array<Unit, 4> units{{{24 * kHour, "day", "day_very_short"},
                                                {kHour, "hour", "hour_short"},
                                                {kMinute, "min", "min_short"},
                                                {1, "sec", "sec_short"}}};
    const auto text = [shortNames](int count, const Unit& unit) {
        const char* name = shortNames ? unit.shortName : unit.name;
        return std::to_string(count) + " " + phrase(name);
    };
    // Finds the largest unit that fits. Seconds are the last resort, so 0 gives "0" with their
    // name.
    const Unit* unit = units.begin();
    while (unit != &units.back() && seconds < unit->seconds) ++unit;
    std::string result = text(seconds / unit->seconds, *unit);
    if (unit == &units.back()) return result;
    // Only the next smaller unit is looked at: 90061 seconds give 1 day and 1 hour, while a day
    // and 5 minutes give just the day, as there is no full hour. Seconds have no smaller unit,
    // hence the return above.
    const int rest = seconds % unit->seconds / unit[1].seconds;
    return rest > 0 ? result + " " + text(rest, unit[1]) : result;
}

std::string Utils::getTimeStrCompact(int seconds, bool withHours) {
    std::string hours;
    if (seconds >= kHour) {
        // Hours aren't wrapped into days: 90000 seconds give "25:00:00".
        hours = std::to_string(seconds / kHour) + ":";
    } else if (withHours) {
        hours = "00:";
    }
    return hours + formatString("%02d:%02d", seconds % kHour / kMinute, seconds % kMinute);
}

std::string Utils::getDate(long time) {
    const std::time_t moment = time;
    std::tm date{};
    gmtime_r(&moment, &date);
    // tm_mon counts from 0 and tm_year from 1900, so 2024 is 124 and becomes 24.
    return formatString("%02d%02d%02d", date.tm_mday, date.tm_mon + 1, date.tm_year - 100);
}

// An additional draw, or one left out, shifts all that follow, so the order and number of draws
// must stay the same as on the server.
int Utils::pseudoRandomBase = 0;

// Rounds, so both ends are half as likely as the numbers between: from 1 to 3, fractions below
// 0.25 give 1, those from 0.75 on give 3.
int Utils::getPseudoRandom(int from, int to) { return seeded::drawBetween(pseudoRandomBase, from, to); }

int Utils::getRandomIndexInArrayOfWeight(const std::vector<int>& weights, bool isSeeded) {
    if (isSeeded) return seeded::drawIndex(pseudoRandomBase, weights);
    const int total = seeded::totalOf(weights);
    // Points run from 1 to the total. With weights 1 and 3, point 1 gives index 0 and points 2 to
    // 4 give index 1.
    const int point =
        1 + static_cast<int>(static_cast<float>(total) * (static_cast<float>(std::rand()) / 0x1p31f));
    // Single precision can round the largest random numbers up to the total.
    return seeded::indexAt(std::min(point, std::max(total, 1)), weights);
}

std::string Utils::formatPrice(const std::string& price) {
    static constexpr int digitsBehindSeparator = 2;
    std::string kept;
    bool separated = false;
    int behind = 0;
    for (const char c : price) {
        if (c == ',' || c == '.') {
            if (!separated) kept += c;
            // Digits are counted only from here on, and those past the second are dropped:
            // "$4.990" becomes "4.99".
            separated = true;
        } else if (c >= '0' && c <= '9' && (!separated || behind++ < digitsBehindSeparator)) {
            kept += c;
        }
    }
    return kept;
}

std::string Utils::removeNbsp(const std::string& text) { return stringReplace(text, "\u00A0", " "); }

void Utils::stripLabelContent(HtmlLabel* label, float width) {
    static constexpr int maxPasses = 30;
    static constexpr int maxCharacters = 30;
    std::string text = label->getString();
    // The dots are put only into the label, never into text, so each pass cuts real characters.
    // The limit on passes ends the loop even if the label stays too wide.
    for (int i = 0; i < maxPasses && label->getRealLabelWidth() > width; ++i) {
        std::size_t end = 0;
        for (int count = 0; count < maxCharacters && end < text.size(); ++count)
            HtmlLabel::updateForUtf8(text, end);
        // end is a position in bytes reached character by character, so no UTF-8 sequence is
        // split.
        text.resize(end);
        if (text.size() > 1) text.resize(engine::utf8::lastPosition(text));
        // Without this "Hello w" would turn into "Hello ..." with a blank before the dots.
        if (text.size() > 1 && text.ends_with(' ')) text.pop_back();
        label->setString(text + "...");
    }
}

void Utils::fitLabelContent(HtmlLabel* label, float width, float parentScale) {
    // The cap at 1 keeps the bounds of clamp in order: in a parent scaled to 0.5 the least scale
    // would be 1.4.
    const float leastScale = std::min(0.7f / parentScale, 1.0f);
    const float room = width / parentScale;
    label->setScale(std::clamp(room / label->getRealLabelWidth(), leastScale, 1.0f));
    // For a width of 100, a label of 120 shrinks to 0.83 and isn't cut. One of 200 stops at 0.7,
    // and its text is cut to 100 / 0.7, about 143, as the label's own width is measured before
    // scaling.
    stripLabelContent(label, room / label->getScale());
}

void Utils::stopAllForTraget(engine::Node* node, CallerProtocol* owner) {
    if (owner) CallerManager::instance()->breakFunc(CallerManager::ByOwner, {}, owner);
    if (!node) return;
    // Stopping can release the last reference to the node, so this one keeps it alive until the
    // call returns.
    const engine::Ref<engine::Node> kept(node);
    node->stopEverything();
}

engine::SpriteBatch* Utils::getBatchOfLine() { return engine::SpriteBatch::create(kLinePicture, 200); }

void Utils::batchedLineFromTo(engine::Sprite* sprite, engine::Point from, engine::Point to) {
    if (!sprite) return;
    static constexpr float degreesPerRadian = 57.29578f;
    const engine::Point line = to - from;
    sprite->setAnchorPoint({0, 0});
    sprite->setPosition(from);
    sprite->setScaleY(line.length());
    // The picture stands upright and turns clockwise about its start: a line to the right has
    // angle 0 and needs 90, one straight up needs 0.
    sprite->setRotation(90 - std::atan2(line.y, line.x) * degreesPerRadian);
}

engine::Sprite* Utils::lineFromTo(engine::Point from, engine::Point to) {
    engine::Sprite* line = engine::Sprite::create(kLinePicture);
    batchedLineFromTo(line, from, to);
    return line;
}

float Utils::getSoundPan(engine::Node* node) {
    if (!node) return 0;
    static const engine::Size window = engine::Director::instance().getWindowSize();
    engine::Point position = node->getPosition();
    // An object in a placeholder has its position relative to that, so the placeholder's is added.
    if (const auto* object = dynamic_cast<BaseMapObject*>(node); object && object->getCellPlaceholder()) {
        position += object->getCellPlaceholder()->getPosition();
    }
    const engine::Point middle = (position + MainMap::instance()->getPosition()) / 2;
    return engine::Point{middle.x / window.width, middle.y / window.height}.length();
}
