#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/Skins/FarmHeaderBase.h"
#include "EngineExtensions/Skins/GroupSprite9x.h"

// A framed window with a caption and a close button. A tap outside closes it.
class HeaderWindow : public FarmWindow {
public:
    // In the units of big devices.
    virtual void initWithSize(int width, int height);
    virtual void initWithSize(engine::Size size);

    void setTitle(const std::string& text);
    void clickOutsideWindow() override { clcClose(this); }

protected:
    // The inner frame, which holds the content; its centre is a little below the window's.
    engine::Size innerSize;
    // The space between frame, header and edges.
    int frameMargin = 0;
    // The atlas group "Interface".
    engine::Ref<Batch> batch;
    std::shared_ptr<FarmHeaderBase> header;
    engine::Ref<HtmlLabel> titleLabel;
    engine::Ref<ScaleButton> closeButton;
    engine::Ref<GroupSprite9x> baseSkin;
    engine::Ref<GroupSprite9x> frameSkin;
};
