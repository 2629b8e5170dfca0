#pragma once

#include "EngineExtensions/GameButtons/ScaleButton.h"

#include <string>

class HtmlLabel;

// A box that each tap ticks or clears, with a caption on its right.
class CheckBox : public ScaleButton {
public:
    // The mark may be null. The selector hears of taps, with the check box.
    static CheckBox* create(engine::Sprite* boxSprite, engine::Sprite* markSprite, engine::Object* target,
                            NodeSelector selector, const std::string& text, const std::string& font);
    template <class Class, StrangerTo<Class> Target>
    static void create(engine::Sprite*, engine::Sprite*, Target*, void (Class::*)(Node*), const std::string&,
                       const std::string&) = delete;
    using Node::init;
    virtual void init(engine::Sprite* boxSprite, engine::Sprite* markSprite, engine::Object* target,
                      NodeSelector selector, const std::string& text, const std::string& font);

    bool isSelected() const { return selected_; }
    // The selector is not called.
    void setSelected(bool selected);
    void setString(const std::string& text);
    // Null once it was removed.
    HtmlLabel* getLabel() const { return label_.get(); }

private:
    void runCheckBoxSelector(Node* sender);

    engine::WeakRef<HtmlLabel> label_;
    engine::WeakRef<engine::Sprite> checkMark_;
    bool selected_ = false;
    engine::WeakRef<engine::Object> userTarget_;
    NodeSelector userSelector_;
};
