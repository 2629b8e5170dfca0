#pragma once

#include "NQ/NQSingleton.h"

#include <vector>

// Hears, for as long as it lives, how far the game has loaded: from 0 to 1.
class ProgressProtocol {
public:
    ProgressProtocol();
    ProgressProtocol(const ProgressProtocol&) = delete;
    ProgressProtocol& operator=(const ProgressProtocol&) = delete;
    virtual ~ProgressProtocol();

    virtual void addLoadingProgress(float delta) { setLoadingProgress(loadingProgress + delta); }
    virtual void setLoadingProgress(float value) { loadingProgress = value; }
    virtual float getLoadingProgress() const { return loadingProgress; }

protected:
    float loadingProgress = 0;
};

// Lets whoever loads tell of his progress without knowing who shows it.
class ProgressDispatcher : public NQSingleton<ProgressDispatcher> {
public:
    void addObserver(ProgressProtocol* observer) { observers_.push_back(observer); }
    void removeObserver(ProgressProtocol* observer) { std::erase(observers_, observer); }
    bool hasObservers() const { return !observers_.empty(); }

    void addLoadingProgress(float delta);
    void setLoadingProgress(float value);
    // That of the first observer; 0 without one.
    float getLoadingProgress() const;

private:
    std::vector<ProgressProtocol*> observers_;
};
