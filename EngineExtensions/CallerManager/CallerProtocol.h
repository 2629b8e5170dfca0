#pragma once

#include <memory>

// Base of every object that owns deferred calls. Destroying it cancels them.
class CallerProtocol {
public:
    CallerProtocol();
    CallerProtocol(const CallerProtocol&) = delete;
    CallerProtocol& operator=(const CallerProtocol&) = delete;
    virtual ~CallerProtocol();

    // Unique; the first owner has 1.
    int getCallerId() const { return id_; }
    // Expires with the owner: for callbacks that are no BoundCall.
    std::weak_ptr<const void> getLife() const { return life_; }

private:
    friend class BoundCallBase;
    const int id_;
    // Ends with the owner; calls that are kept outside the queue look at it before they reach for him.
    const std::shared_ptr<const void> life_ = std::make_shared<char>();
};
