#pragma once

#include <jni.h>

#include <filesystem>

// The application's Java layer in a virtual machine, which the process keeps once it was started. The
// native library is not loaded. What the layer writes goes to a fresh folder.
class JavaLayer {
public:
    JavaLayer();
    ~JavaLayer();
    JavaLayer(const JavaLayer&) = delete;
    JavaLayer& operator=(const JavaLayer&) = delete;

    const std::filesystem::path& home() const { return home_; }
    // Runs what was handed over to the render thread, as it happens before a frame.
    void runPostedCalls() const;
    // Stands for a native entry of the library.
    void setEntry(const char* className, const char* name, const char* signature, void* function) const;

private:
    std::filesystem::path home_;
};
