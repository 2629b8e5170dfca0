#pragma once

#include "NQ/NQSingleton.h"
#include "engine/node/ColorNode.h"

#include <set>
#include <string>

class CellPlaceholder;

// The kinds of messages. One of each kind is shown at a time.
enum MessageType : int {
    MessageSiloFull = 0,
    MessageBarnFull = 1,
    MessageExpansion = 3,
    MessageMarket = 4,
    MessageLockedBuilding = 5, // newspaper, orders board, house, car
    MessageOrdersBoard = 6,
    MessageCourier = 7,
    MessageCourierAway = 8,
    MessageCourierGetBack = 9,
    MessageTrainStation = 10,
    MessageMine = 11,
    MessageFanTool = 13,
    MessagePublish = 16,
    MessageNeighbour = 17,
    MessageTrade = 18, // a market purchase or a train box
    MessageNewspaperData = 19,
    MessageFriend = 20,
    MessageTree = 21,
    MessageLeagueLevel = 22,
    MessageLeagueLocked = 23,
    MessageGlobalEvent = 24,
    MessageWishDog = 25,
    MessageShopItem = 26,
    MessageCollectionsBoard = 27,
    MessageCollectionItem = 28,
};

// Short texts that rise, or stand for a second, and fade.
class MapMessageController : public engine::ColorNode, public NQSingleton<MapMessageController> {
public:
    struct Message {
        MessageType type;
        std::string text;
    };

    // Over a cell, with which it scrolls.
    void showOneInTime(const std::string& text, const CellPlaceholder* cell, MessageType type, bool rise);
    // At a point from the centre of the screen.
    void showOneInTime(const std::string& text, engine::Point point, MessageType type, bool rise);
    // However many there are. A width of 0 wraps nothing; the scale is that from which it grows.
    void showOnParent(const std::string& text, Node* parent, engine::Point point, bool rise, float width,
                      float scale, int z);

    // The storage's assistant hears of it as well.
    Message getFullStorageMessage(int resourceId);
    static engine::Point convertToWorldCordsRelativeCenter(const Node* node, engine::Point point);

    void showOneInTimeFinish(Node* message);
    void resetOneTimeGuard() { showing_.clear(); }

private:
    void initAndRunMessage(const std::string& text, Node& holder, MessageType type, bool rise);

    std::set<int> showing_;
};
