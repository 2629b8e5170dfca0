#pragma once

#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestFolders.h"

// A map on which farms can be loaded. One skeleton, "thing", has the animations of all kinds of objects.
class FarmStage {
public:
    explicit FarmStage(int memoryInMb = 2000);

    // An entry of the catalogue that has this skeleton.
    static Record item(Record typeInfo, int width = 1, int height = 1);
    // A decoration of that use.
    static Record building(const char* use, Record skills = {}, int stage = 1);
    static Record object(int id, int artikulId, int x = 0, int y = 0);

    // An atlas in which all those pictures, named without ".png", are white squares.
    static void writeSquares(const std::string& group, int side, const std::vector<std::string>& pictures);

    const TestFolders& folders() const { return folders_; }

    // A further one like "thing".
    void addSkeleton(const std::string& name) const;

    // Hands the farm over as the server does, and lets the load end.
    void load(const List& objects, bool keepOwn = false);
    void finishLoading();
    void run(float seconds);

private:
    const TestFolders folders_;
    const FakeJava java_;
    RunningScene scene_;
};
