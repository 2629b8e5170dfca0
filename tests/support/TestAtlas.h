#pragma once

#include "engine/geometry/Geometry.h"
#include "tests/support/LetterPicture.h"

#include <map>
#include <string>

// Sprite atlases made of letters, for the application package of a test (see TestFolders).

// A ".pvr" file at that full path.
void writeTexture(const std::string& path, const engine::Image& image);
// The text of a property list around what its top dictionary holds.
std::string propertyList(const std::string& members);
// "GROUP.plist" with its texture "GROUP.pvr".
void writeAtlas(const std::string& group, const Letters& texture,
                const std::map<std::string, engine::Rect>& frames);
