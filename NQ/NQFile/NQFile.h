#pragma once

#include <string>
#include <vector>

// Finds the files behind the names that the code uses. A picture comes in up to three sizes, "-big",
// "-med" and plain, and a copy in the writable directory goes before the packaged one.
class NQFile {
public:
    // The path for this device; empty when there is no file, which is reported unless quiet. Found paths
    // are remembered.
    static std::string fileName(const std::string& name, bool quiet = false);
    static std::string fileName(const char* name, bool quiet = false);
    static void removeFileNameFromCache(const std::string& name);

    // "fonts/caption.fnt" gives "caption-big.fnt" on a big device.
    static std::string fileNameForDevice(const std::string& name);

    // The extension has no dot, the folder no slash at its end.
    static void extractComponentsFromFilePath(const std::string& path, std::string& baseName,
                                              std::string& extension, std::string& folder);
    static std::string fileNameWithExtensionAndFolder(const std::string& baseName,
                                                      const std::string& extension,
                                                      const std::string& folder);
    // The path of exactly this file, whatever the device.
    static std::string getFullPathToFile(const std::string& baseName, const std::string& extension,
                                         const std::string& folder);
    static std::string buildPlatformDependedBundlePath(const std::string& baseName,
                                                       const std::string& extension,
                                                       const std::string& folder);

    // The names of the regular files in it.
    static std::vector<std::string> getFilesListFromDir(const std::string& directory);
    // Deletes the files of a folder in the writable directory that are older than so many seconds.
    static void cleanupDirectory(const std::string& folder, int maxAge);
    static bool removeFile(const std::string& path);
    // Open to every user of the device. False when it exists already.
    static bool createDirectory(const std::string& path);
    static bool fileExists(const std::string& path);
    // Every name is looked up, however it begins.
    static bool isAbsolutePath(const std::string&) { return false; }

    // Where the Java layer keeps the application's files. The argument is not used.
    static std::string getPackageName(const char* = nullptr);
};
