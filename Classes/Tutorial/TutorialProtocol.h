#pragma once

// Hears when the tutorial begins and ends to run.
class TutorialProtocol {
public:
    virtual void tutorialEnded() {}
    virtual void tutorialStarted() {}
    virtual ~TutorialProtocol() = default;
};
