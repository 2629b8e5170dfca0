#pragma once

#include "Classes/Minigames/Mine/MineDrop.h"
#include "NQ/Accessors.h"
#include "engine/base/Ref.h"
#include "engine/geometry/Geometry.h"

class SkeletAnimation;

// A rock that falls through the mine's shaft.
class Drop : public engine::Object {
public:
    // The animation has its scale already. The kind must outlive the rock.
    static Drop* create(SkeletAnimation* animation, const MineDrop* data);
    ~Drop() override;

    const MineDrop* getData() const { return data_; }
    void setData(const MineDrop* data) { data_ = data; }
    ACCESSORS(int, Index, index_) // its number in the game, from 1
    ACCESSORS(int, Column, column_)
    ACCESSORS(bool, IsPassed, isPassed_) // the tram can't catch it any more

    // Its origin is the rock's position, which is its middle.
    const engine::Rect& getRect() const { return rect_; }
    engine::Point getPosition() const { return rect_.origin; }
    void setPosition(engine::Point position);
    bool contains(engine::Point point) const;

    // Takes its picture away for good.
    void hide();
    bool isEmpty() const { return !animation_; }

private:
    void init(SkeletAnimation* animation);

    engine::Ref<SkeletAnimation> animation_;
    engine::Rect rect_;
    int yOffset_ = 0;
    const MineDrop* data_ = nullptr;
    bool isPassed_ = false;
    int column_ = 0;
    int index_ = 0;
};
