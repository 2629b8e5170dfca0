#include "engine/input/Touch.h"

#include "engine/director/Director.h"

namespace engine {

static Point toScene(Point inView) {
    return {inView.x, Director::instance().getWindowSize().height - inView.y};
}

Touch* Touch::create(int id, Point locationInView) { return autoreleased(new Touch(id, locationInView)); }

Point Touch::getLocation() const { return toScene(location_); }

Point Touch::getPreviousLocation() const { return toScene(previous_); }

Point Touch::getStart() const { return toScene(start_); }

void Touch::moveTo(Point locationInView) {
    previous_ = location_;
    location_ = locationInView;
}

}
