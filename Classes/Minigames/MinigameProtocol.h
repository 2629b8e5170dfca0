#pragma once

#include <string>

class MinigameProtocol {
public:
    // The attempt is used up; the server has not answered yet.
    virtual void startMinigame(const std::string& type) = 0;
    virtual void takeMinigameRewards(const std::string& /*type*/) {}
    virtual ~MinigameProtocol() = default;
};
