#pragma once

#include "EngineExtensions/GameButtons/AButton.h"

// The unseen hit area of a map object, its target. It is as large as the object's touch frame.
class MapObjectButton : public AButton {
public:
    void setIsEnabled(bool enabled) override { isEnabled_ = enabled; }
    bool getIsEnabled() const override { return isEnabled_; }
    int getWidth() override { return static_cast<int>(touchSize().width); }
    int getHeight() override { return static_cast<int>(touchSize().height); }
    void pushButton() override;

private:
    engine::Size touchSize() const;

    bool isEnabled_ = true;
};
