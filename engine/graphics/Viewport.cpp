/*
 * Sets the GL viewport and keeps its area, by which toSurface turns scene points into surface
 * pixels.
 */
#include "engine/graphics/Viewport.h"

#include "engine/director/Director.h"

#include <GLES2/gl2.h>

#include <optional>

namespace engine::viewport {

static std::optional<Rect> area;

void set(Rect pixels) {
    area = pixels;
    glViewport(static_cast<GLint>(pixels.origin.x), static_cast<GLint>(pixels.origin.y),
               static_cast<GLsizei>(pixels.size.width), static_cast<GLsizei>(pixels.size.height));
}

Point toSurface(Point point) {
    const Director& director = Director::instance();
    if (!area) return point * director.getContentScaleFactor();
    const Size view = director.getWindowSize();
    // With an area 1600 wide from x = 100 and a view 800 wide, x = 200 comes to 100 + 200 * 1600 /
    // 800 = 500.
    return area->origin +
           Point{point.x * area->size.width / view.width, point.y * area->size.height / view.height};
}

}
