// The map leaves out whatever has no skeleton, without a word. Here is the list, so that none is forgotten.
#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapObjects/ItemPicture.h"
#include "Classes/Network/AdminDataLoader.h"
#include "tests/support/GameFiles.h"

#include <gmock/gmock.h>

#include <set>

static const std::set<std::string> kUndrawn;

TEST(Catalogue, EveryItemIsDrawnOrOnTheListOfThoseThatAreNot) {
    useGameFiles(PACKAGE);
    AdminDataLoader::instance()->handOverTables();
    forEachById(*DataHolder::instance()->artikuls, [](int id, const NQ::NQAmfCpp&) {
        MapObjectDataBase record;
        record.setArtikul(id);
        const std::string name = animationNameOf(record);
        EXPECT_NE(isDrawn(name), kUndrawn.contains(name))
            << name << (isDrawn(name) ? " is drawn: take it off the list" : " has no skeleton");
    });
}
