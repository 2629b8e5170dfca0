#include "NQ/NQFile/NQFile.h"

#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/Time.h"
#include "engine/file/Files.h"
#include "engine/file/Missing.h"

#include <sys/stat.h>

#include <cstdio>
#include <filesystem>
#include <unordered_map>

static constexpr const char* kPackedTexture = ".pvr.ccz";

static std::unordered_map<std::string, std::string> foundPaths;

std::string NQFile::fileName(const std::string& name, bool quiet) {
    if (const auto found = foundPaths.find(name); found != foundPaths.end()) return found->second;

    std::string baseName, extension, folder;
    extractComponentsFromFilePath(name, baseName, extension, folder);
    std::string path = fileNameWithExtensionAndFolder(baseName, extension, folder);
    if (path.empty()) {
        if (!quiet && !engine::MayBeMissing::holds()) reportError("Don't found path for file '" + name + "'");
        return path;
    }
    if (path.back() == '\n') path.pop_back();
    foundPaths.emplace(name, path);
    return path;
}

std::string NQFile::fileName(const char* name, bool quiet) {
    return name ? fileName(std::string(name), quiet) : std::string();
}

void NQFile::removeFileNameFromCache(const std::string& name) { foundPaths.erase(name); }

std::string NQFile::fileNameForDevice(const std::string& name) {
    std::string baseName, extension, folder;
    extractComponentsFromFilePath(name, baseName, extension, folder);
    const char* const suffix = NQDefine::isBigDevice() ? "-big" : NQDefine::isMediumDevice() ? "-med" : "";
    return baseName + suffix + "." + extension;
}

void NQFile::extractComponentsFromFilePath(const std::string& path, std::string& baseName,
                                           std::string& extension, std::string& folder) {
    std::size_t dot = path.find(kPackedTexture);
    if (dot == std::string::npos) dot = path.rfind('.');
    const std::string stem = path.substr(0, dot);
    // Without a dot the whole name is the extension too.
    extension = path.substr(dot + 1);

    const std::size_t slash = stem.rfind('/');
    folder = slash == std::string::npos ? "" : stem.substr(0, slash);
    baseName = stem.substr(slash + 1);
}

std::string NQFile::fileNameWithExtensionAndFolder(const std::string& baseName, const std::string& extension,
                                                   const std::string& folder) {
    std::string path;
    if (NQDefine::isBigDevice()) path = getFullPathToFile(baseName + "-big", extension, folder);
    if (path.empty() && !NQDefine::isSmallDevice()) {
        path = getFullPathToFile(baseName + "-med", extension, folder);
    }
    return path.empty() ? getFullPathToFile(baseName, extension, folder) : path;
}

std::string NQFile::getFullPathToFile(const std::string& baseName, const std::string& extension,
                                      const std::string& folder) {
    const std::string packaged = (folder.empty() ? "" : folder + "/") + baseName + "." + extension;
    const std::string writable = engine::files::writableDirectory() + packaged;
    if (engine::files::exists(writable)) return writable;
    return engine::files::exists(packaged) ? packaged : "";
}

std::string NQFile::buildPlatformDependedBundlePath(const std::string& baseName, const std::string& extension,
                                                    const std::string& folder) {
    return getFullPathToFile(baseName, extension, folder);
}

std::vector<std::string> NQFile::getFilesListFromDir(const std::string& directory) {
    std::vector<std::string> names;
    std::error_code error;
    std::filesystem::directory_iterator entry(directory, error);
    for (; !error && entry != std::filesystem::directory_iterator(); entry.increment(error)) {
        std::error_code unknown;
        if (entry->is_regular_file(unknown)) names.push_back(entry->path().filename());
    }
    return names;
}

void NQFile::cleanupDirectory(const std::string& folder, int maxAge) {
    const std::string directory = engine::files::writableDirectory() + folder;
    const int now = NQTime();
    for (const std::string& name : getFilesListFromDir(directory)) {
        const std::string path = directory + "/" + name;
        struct stat status;
        if (stat(path.c_str(), &status) != 0 || now - status.st_mtime <= maxAge) continue;
        if (!removeFile(path)) reportError("Error deleting file" + path);
    }
}

bool NQFile::removeFile(const std::string& path) { return std::remove(path.c_str()) == 0; }

bool NQFile::createDirectory(const std::string& path) {
    // The mode is set afterwards: the mask that mkdir heeds belongs to all threads.
    return mkdir(path.c_str(), 0777) == 0 && chmod(path.c_str(), 0777) == 0;
}

bool NQFile::fileExists(const std::string& path) {
    struct stat status;
    return stat(path.c_str(), &status) == 0;
}
