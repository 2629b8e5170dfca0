#pragma once

#include "tests/support/TemporaryFolder.h"

#include <jni.h>

#include <string>
#include <vector>

// The application's Java layer in a virtual machine, which the process keeps once it was started. The
// native library is not loaded. What the layer writes goes to a fresh folder.
class JavaLayer {
public:
    JavaLayer();

    const std::filesystem::path& home() const { return home_.path; }
    // Gives the machine a desktop with that program alone, a script of the shell. It comes before any other
    // is run.
    void useProgram(const char* name, const std::string& script) const;
    // Runs what was handed over to the render thread, as it happens before a frame.
    void runPostedCalls() const;
    // Stands for a native entry of the library.
    void setEntry(const char* className, const char* name, const char* signature, void* function) const;
    // Gives the native methods of a class the library's own entries. Returns the names of those that it
    // lacks.
    std::vector<std::string> connectEntries(const char* className) const;

private:
    TemporaryFolder home_;
};
