#include "Classes/FarmWindow/Subject.h"

#include "Classes/FarmWindow/FarmWindow.h"

static constexpr int kWatchTag = 45389;

namespace {

// A child of the window. Its turn in each frame comes after all that can end the subject.
class SubjectWatch : public engine::Node {
public:
    SubjectWatch(FarmWindow* window, const std::function<bool()>& isThere)
        : window_(window), isThere_(isThere) {
        scheduleUpdate();
    }
    void update(float) override {
        if (!window_->getIsClosing() && !isThere_()) window_->clcClose(nullptr);
    }

private:
    FarmWindow* const window_;
    const std::function<bool()> isThere_;
};

}

void setSubject(FarmWindow* window, const std::function<bool()>& isThere) {
    if (engine::Node* const earlier = window->getChildByTag(kWatchTag)) earlier->removeFromParent();
    if (isThere) window->addChild(engine::autoreleased(new SubjectWatch(window, isThere)), 0, kWatchTag);
}
