#pragma once

#include "EngineExtensions/GameButtons/ScaleButton.h"

class Batch;

// Shows on or off; on at first. A tap only calls the handler, which decides.
class SetSwitch : public ScaleButton {
public:
    static SetSwitch* create(Batch* batch, bool showsText, engine::Object* target, NodeSelector handler);
    using Node::init;
    void init(Batch* batch, bool showsText, engine::Object* target, NodeSelector handler);

    bool getState() const { return state_; }
    void setState(bool state);

    void setVisible(bool) override {}

private:
    bool showsText_ = true;
    bool state_ = false;
    Batch* batch_ = nullptr;
};
