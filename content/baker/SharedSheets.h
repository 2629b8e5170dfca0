#pragma once

#include "content/baker/Image.h"
#include "content/baker/Task.h"

// An atlas group whose texture also serves others.
struct SharingGroup {
    struct Picture {
        std::string name;
        const Image* image = nullptr; // one that several groups point to is on a sheet once
        bool trimmed = true;
    };

    std::string name;
    std::vector<Picture> pictures;
};

// Makes the property lists of the groups and their textures, SHEET_1.pvr, SHEET_2.pvr and so on. Each group
// lies on one sheet. Those of small pictures come together, as there are many of them on the screen.
std::vector<PackagedFile> makeSharedSheets(const std::string& sheetName,
                                           const std::vector<SharingGroup>& groups);
