#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

// Files of the application package and of the writable directory. A path that is not absolute
// lies in the package.
namespace engine::files {

void setPackageDirectory(const std::string& path);
void setWritableDirectory(const std::string& path);
const std::string& packageDirectory();
// Ends in "/".
const std::string& writableDirectory();

// While off, relative paths are looked up from the working directory.
void setReadFromPackage(bool on);

bool exists(const std::string& path);
// The whole file; empty when it can't be read.
std::optional<std::vector<std::uint8_t>> read(const std::string& path);

// A whole file in memory, without a copy. Only for those that nobody writes meanwhile.
class MappedFile {
public:
    explicit MappedFile(const std::string& path);
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;

    // None when it can't be read.
    std::span<const std::uint8_t> bytes() const { return {static_cast<const std::uint8_t*>(start_), size_}; }

private:
    void* start_ = nullptr;
    std::size_t size_ = 0;
};

// Textures, sprites and batches ask this for the real path of a picture's name. It answers an
// empty text when there is no such file. Without a resolver the name itself is the path.
using NameResolver = std::function<std::string(const std::string& name)>;
void setNameResolver(NameResolver resolver);
std::string resolveName(const std::string& name);

}
