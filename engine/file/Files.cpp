/*
 * Turns package-relative paths into full ones and reads files whole, either copied into a vector
 * or mapped into memory. The directories, the switch and the resolver are statics shared by all
 * callers, so they have to be set before the look-ups that depend on them.
 */
#include "engine/file/Files.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace engine::files {

static std::string package;
static std::string writable;
static bool readsFromPackage = false;
static NameResolver nameResolver;

// Makes joining a plain concatenation: "/data" becomes "/data/". An empty path stays empty, since
// a slash would turn it into the root.
static std::string asFolder(const std::string& path) {
    return path.empty() || path.back() == '/' ? path : path + "/";
}

void setPackageDirectory(const std::string& path) { package = asFolder(path); }
void setWritableDirectory(const std::string& path) { writable = asFolder(path); }
const std::string& packageDirectory() { return package; }
const std::string& writableDirectory() { return writable; }

void setReadFromPackage(bool on) { readsFromPackage = on; }

static std::string fullPath(const std::string& path) {
    return readsFromPackage && !path.starts_with('/') ? package + path : path;
}

bool exists(const std::string& path) {
    // With an error code the query answers false on failure instead of throwing.
    std::error_code failure;
    return std::filesystem::is_regular_file(fullPath(path), failure);
}

std::optional<std::vector<std::uint8_t>> read(const std::string& path) {
    if (!exists(path)) return std::nullopt;
    // Opened at its end, so that tellg gives the size; hence the seek back before reading.
    std::ifstream file(fullPath(path), std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::vector<std::uint8_t> bytes(static_cast<std::size_t>(file.tellg()));
    file.seekg(0);
    file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    if (!file) return std::nullopt;
    return bytes;
}

MappedFile::MappedFile(const std::string& path) {
    const int file = exists(path) ? open(fullPath(path).c_str(), O_RDONLY | O_CLOEXEC) : -1;
    if (file < 0) return;
    const auto size = static_cast<std::size_t>(lseek(file, 0, SEEK_END));
    void* const start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE | MAP_POPULATE, file, 0);
    // The mapping outlives the descriptor, so this can close at once, whether mmap worked or not.
    close(file);
    if (start == MAP_FAILED) return;
    start_ = start;
    size_ = size;
}

MappedFile::~MappedFile() {
    if (start_) munmap(start_, size_);
}

void setNameResolver(NameResolver resolver) { nameResolver = std::move(resolver); }

std::string resolveName(const std::string& name) { return nameResolver ? nameResolver(name) : name; }

}
