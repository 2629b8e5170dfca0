#pragma once

#include "EngineExtensions/GameButtons/ScaleButton.h"

#include <string>

class HtmlLabel;

enum _ButtonTextAlignment : int { ButtonTextLeft = 0, ButtonTextCenter = 1, ButtonTextRight = 2 };

// A picture with a caption.
class ButtonText : public ScaleButton {
public:
    static ButtonText* create(engine::Sprite* sprite, engine::Object* target, NodeSelector selector,
                              const std::string& text, const std::string& font);
    template <class Class, StrangerTo<Class> Target>
    static void create(engine::Sprite*, Target*, void (Class::*)(Node*), const std::string&,
                       const std::string&) = delete;
    using Node::init;
    virtual void init(engine::Sprite* sprite, engine::Object* target, NodeSelector selector,
                      const std::string& text, const std::string& font);

    // A caption that is too wide for the button is scaled down to fit.
    void setString(const std::string& text);
    // The indent, in points, counts from the side of the alignment.
    void setAlignment(_ButtonTextAlignment alignment, int indent);
    virtual _ButtonTextAlignment getAlignment() const { return alignment_; }

    // Adds a further caption, which getLabel gives from then on.
    void addLabel(const std::string& text, const std::string& font);
    // Null once it was removed.
    virtual HtmlLabel* getLabel() const { return label_.get(); }
    virtual void setLabel(HtmlLabel* label);

    void setAnchorPoint(engine::Point anchor) override;
    void setScale(float scale) override;
    // Both bring the caption back to its full size.
    void pushButton() override;
    void releaseButton() override;

private:
    engine::WeakRef<HtmlLabel> label_;
    _ButtonTextAlignment alignment_ = ButtonTextCenter;
    int indent_ = 0;
};
