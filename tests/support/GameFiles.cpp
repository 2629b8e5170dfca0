/*
 * Sets the engine's package directory, lets NQFile turn names into file names, and gives the
 * shader cache the loader of custom shaders.
 */
#include "tests/support/GameFiles.h"

#include "EngineExtensions/Batch/CustomShaders.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/file/Files.h"
#include "engine/graphics/ShaderCache.h"

void useGameFiles(const std::string& package) {
    engine::files::setPackageDirectory(package);
    engine::files::setReadFromPackage(true);
    engine::files::setNameResolver([](const std::string& name) { return NQFile::fileName(name); });
    engine::ShaderCache::setCustomLoader(loadCustomShaders);
}
