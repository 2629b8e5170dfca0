#pragma once

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/WindowStage.h"

#include <gtest/gtest.h>

// A map object without a picture that counts what is done to it.
class Dummy : public BaseMapObject {
public:
    void onClick(engine::Touch*) override { ++clicks; }
    engine::Rect touchFrame() override { return frame; }
    engine::Rect visibleFrame() override { return frame; }
    void drawBranch() override {
        ++visits;
        BaseMapObject::drawBranch();
    }
    void draw() override { ++drawings; }
    void onObjectMoveComplete() override { ++completedMoves; }

    engine::Rect frame;
    int clicks = 0;
    int visits = 0;
    int drawings = 0;
    int completedMoves = 0;
};

// An empty farm of 60 x 60 cells on a screen of 960 x 640, at zoom 1, with the cell (28, 16) in the middle.
class MapStage : public testing::Test {
protected:
    static constexpr engine::Point kMiddle{480, 320};

    explicit MapStage(int memoryInMb = 2000)
        : java({{"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", memoryInMb}}) {
        NQDefine::setDeviceType(MediumDevice);
        BaseMapObject::mapWidth = BaseMapObject::mapHeight = 60;
        engine::Node* const holder = engine::Node::create();
        holder->addChild(&map());
        WindowStage::root().addChild(holder);
        stage.run(0.2f);
    }

    static MainMap& map() { return *MainMap::instance(); }
    static CellPlaceholder* cell(int x, int y) { return MainMapModel::instance()->getPlaceholderAtPos(x, y); }
    static engine::Point screenOf(int x, int y) {
        return map().toWorld(MainMapModel::getPositionOfPlaceholder(x, y));
    }

    // Gives the object a record of a thing that stands there.
    static MapObjectDataBase& bind(BaseMapObject& object, int x, int y, int width = 1, int height = 1) {
        const auto record = UserController::instance()->createMapObjectData(true);
        record->x = x;
        record->y = y;
        record->width = width;
        record->height = height;
        record->setIsPlaced(true);
        object.setObjectId(record->objectId);
        return *record;
    }

    // It lives as long as it is on the map.
    static Dummy* put(int x, int y, int width = 1, int height = 1, bool ownsCells = true) {
        const auto object = engine::makeRef<Dummy>();
        bind(*object, x, y, width, height);
        object->setIsPlaceholderOwner(ownsCells);
        return object->placeWholeObjectAtPlaceholder(cell(x, y)) ? object.get() : nullptr;
    }

    // So large a picture, with its foot on the object's place.
    static Dummy* withPicture(Dummy* object, float width, float height) {
        object->frame = {0, height / 2, width, height};
        object->updateFrame();
        return object;
    }

    FakeJava java;
    WindowStage stage{{}};
};
