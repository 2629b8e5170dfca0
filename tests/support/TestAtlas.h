#pragma once

#include "engine/geometry/Geometry.h"
#include "tests/support/LetterPicture.h"

#include <map>
#include <string>

// Sprite atlases made of letters, for the application package of a test (see TestFolders).

// A texture file "NAME.pvr"; the path is relative to the package.
void writeTexture(const std::string& path, const Letters& rows);
// The text of a property list around what its top dictionary holds.
std::string propertyList(const std::string& members);
// "GROUP.plist" with its texture "GROUP.pvr".
void writeAtlas(const std::string& group, const Letters& texture,
                const std::map<std::string, engine::Rect>& frames);
