#pragma once

#include "engine/base/Ref.h"

#include <memory>
#include <string>
#include <type_traits>

// One download for the UrlLoader: its address, and whom to tell. A target that is gone is told nothing.
class UrlLoadObject {
public:
    // Completion passes the body, failure the address; progress runs from 0 to 1.
    template <class Target>
    using TextCallback = void (Target::*)(const std::string& text, void* userData);
    template <class Target>
    using ProgressCallback = void (Target::*)(float progress, void* userData);

    UrlLoadObject() = default;
    explicit UrlLoadObject(std::string url) : url_(std::move(url)) {}

    // Any of the three may be null.
    template <class Target>
    void setLoadCallbacks(Target* target, std::type_identity_t<TextCallback<Target>> complete,
                          std::type_identity_t<TextCallback<Target>> error,
                          std::type_identity_t<ProgressCallback<Target>> progress) {
        target_ = target;
        complete_ = static_cast<TextCallback<engine::Object>>(complete);
        error_ = static_cast<TextCallback<engine::Object>>(error);
        progress_ = target ? static_cast<ProgressCallback<engine::Object>>(progress) : nullptr;
    }
    // Comes back with every call. The download keeps it for as long as one may come.
    void setUserData(std::shared_ptr<void> userData) { userData_ = std::move(userData); }
    void setFollowLocation() { followLocation_ = true; }

    bool needFollowLocation() const { return followLocation_; }
    bool needProgress() const { return progress_ != nullptr; }
    std::string getUrl() const { return url_; }
    std::string& getBuffer() { return buffer_; }

    void runComplete() const;
    void runError() const;
    void runProgress(float progress) const;

private:
    std::string url_;
    bool followLocation_ = false;
    engine::WeakRef<engine::Object> target_;
    TextCallback<engine::Object> complete_ = nullptr;
    TextCallback<engine::Object> error_ = nullptr;
    ProgressCallback<engine::Object> progress_ = nullptr;
    std::shared_ptr<void> userData_;
    std::string buffer_;
};
