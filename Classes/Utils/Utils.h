#pragma once

#include "engine/geometry/Geometry.h"

#include <string>
#include <vector>

namespace engine {
class Node;
class Sprite;
class SpriteBatch;
}
class CallerProtocol;
class HtmlLabel;

// What many screens share. For the render thread.
class Utils {
public:
    // The language of the game's texts and data: the device's, or "en" when the game doesn't speak it.
    static std::string getLanguage();

    // "1 hour 5 min": two units at most, and nothing is rounded.
    static std::string getTimeStr(int seconds, bool shortNames);
    // "1:02:05"; below an hour "02:05", or "00:02:05" with hours.
    static std::string getTimeStrCompact(int seconds, bool withHours);
    // "050324" for 5 March 2024, in UTC.
    static std::string getDate(long time);

    // The seed of the sequence that the minigames draw from: the same seed gives the same numbers.
    static int pseudoRandomBase;
    static int getPseudoRandom(int from, int to);
    // Drawn by weight, from the seeded sequence or from the process's own. 0 when there is no weight.
    static int getRandomIndexInArrayOfWeight(const std::vector<int>& weights, bool seeded);

    // The digits of a store's price with one separator and two digits behind it.
    static std::string formatPrice(const std::string& price);
    // Makes plain blanks of no-break ones.
    static std::string removeNbsp(const std::string& text);
    // Cuts the label's text, which then ends in "...", until it is no wider.
    static void stripLabelContent(HtmlLabel* label, float width);
    // For names: makes the label smaller, but to no less than 0.7, before it cuts anything. In a parent with
    // a scale of its own both are meant outside of that.
    static void fitLabelContent(HtmlLabel* label, float width, float parentScale = 1);

    // Ends the owner's deferred calls, and the node's actions and callbacks. Either may be null.
    static void stopAllForTraget(engine::Node* node, CallerProtocol* owner);

    // Lines are sprites of a one-pixel picture. Many can share a batch.
    static engine::SpriteBatch* getBatchOfLine();
    static void batchedLineFromTo(engine::Sprite* sprite, engine::Point from, engine::Point to);
    static engine::Sprite* lineFromTo(engine::Point from, engine::Point to);

    // How far a sound at the node is from the middle of the screen, in screens.
    static float getSoundPan(engine::Node* node);
};
