#pragma once

#include "engine/base/ObjectSet.h"
#include "engine/geometry/Geometry.h"

namespace engine {

// One finger. There is one object per finger from its first touch on, so it may be kept and read later.
class Touch : public Object {
public:
    // View locations count from the top left corner.
    static Touch* create(int id, Point locationInView);

    int getId() const { return id_; }
    Point getLocationInView() const { return location_; }
    // In scene coordinates, y up.
    Point getLocation() const;
    Point getPreviousLocation() const;
    // Where the finger was put down.
    Point getStart() const;
    Point getDelta() const { return getLocation() - getPreviousLocation(); }

    // It has just been put down there.
    void begin(Point locationInView) { location_ = previous_ = start_ = locationInView; }
    // The present location becomes the previous one.
    void moveTo(Point locationInView);
    void setPreviousLocationInView(Point location) { previous_ = location; }

private:
    Touch(int id, Point locationInView) : id_(id) { begin(locationInView); }

    int id_;
    Point location_;
    Point previous_;
    Point start_;
};

using TouchSet = ObjectSet<Touch>;

}
