/*
 * Stores each secret by writing a draft file and renaming it over the real one, so a reader finds
 * either the old secret or the new one, not a part. Reading and removing go straight to the final
 * path.
 */
#include "NQ/ProtectedStorage.h"

#include "engine/file/Files.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>

namespace NQ {

static std::string pathOf(const std::string& key) {
    return engine::files::writableDirectory() + key + ".secret";
}

bool protected_storage::store(const std::string& key, const std::string& secret) {
    // Such a file is the owner's alone from its first moment.
    std::string draft = pathOf(key) + ".XXXXXX";
    // Replaces the X's inside draft, which from here on names the real file.
    const int file = mkstemp(draft.data());
    if (file < 0) return false;
    const bool isWritten =
        write(file, secret.data(), secret.size()) == std::ssize(secret) && fsync(file) == 0;
    // close() stands first so that the descriptor is released even after a failed write.
    if (close(file) == 0 && isWritten && std::rename(draft.c_str(), pathOf(key).c_str()) == 0) return true;
    std::remove(draft.c_str());
    return false;
}

std::string protected_storage::read(const std::string& key) {
    std::ifstream file(pathOf(key), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

void protected_storage::remove(const std::string& key) { std::remove(pathOf(key).c_str()); }

}
