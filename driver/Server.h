#pragma once

#include <nlohmann/json_fwd.hpp>

#include <chrono>
#include <map>
#include <string>

namespace driver {

// What a server that was started for the driver lets it do.
class Server {
public:
    explicit Server(std::string address) : address_(std::move(address)) {}

    // Tells it the game's time, unless it knows that second already.
    void setClock(std::chrono::seconds time);
    // The time on the farms after that: a clock that was set back doesn't take them along.
    std::chrono::seconds timeOnFarms() const { return toldTime_ + lead_; }
    // It has answered, and refused: its time is the real one.
    bool keepsOwnTime() const { return keepsOwnTime_; }
    // Returns when it has answered all that has reached its socket.
    void catchUp() const;

    void happen(int uid, const std::string& what) const;
    // As a player does it in his browser.
    void signUp(const std::string& name, const std::string& password);
    // With the code that he was given when he signed up or did this before.
    void resetPassword(const std::string& name, const std::string& password);
    nlohmann::json farm(int uid) const;

private:
    // Keeps the recovery code that the page answers with.
    void submit(const std::string& page, std::map<std::string, std::string> form);

    const std::string address_;
    std::chrono::seconds toldTime_{};
    std::chrono::seconds lead_{};
    bool keepsOwnTime_ = false;
    std::map<std::string, std::string> recoveryCodes_; // by name
};

}
