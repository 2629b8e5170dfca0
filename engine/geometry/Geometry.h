#pragma once

#include <cmath>
#include <string>

// Lengths in points, y up, angles in degrees, clockwise positive.
namespace engine {

struct Point {
    float x = 0;
    float y = 0;

    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    Point operator-() const { return {-x, -y}; }
    Point operator*(float factor) const { return {x * factor, y * factor}; }
    Point operator/(float divisor) const { return {x / divisor, y / divisor}; }
    Point& operator+=(Point other) { return *this = *this + other; }
    Point& operator-=(Point other) { return *this = *this - other; }
    bool operator==(const Point&) const = default;

    float length() const { return std::sqrt(x * x + y * y); }
    float distance(Point other) const { return (*this - other).length(); }
    // (0, 0) stays what it is.
    Point normalized() const;
    Point midpoint(Point other) const { return (*this + other) * 0.5f; }
    Point rotated(float degrees) const;
};

struct Size {
    float width = 0;
    float height = 0;

    Size operator*(float factor) const { return {width * factor, height * factor}; }
    Size operator/(float divisor) const { return {width / divisor, height / divisor}; }
    bool operator==(const Size&) const = default;
};

struct Rect {
    Point origin;
    Size size;

    Rect() = default;
    Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}
    Rect(Point corner, Size extent) : origin(corner), size(extent) {}

    float minX() const { return origin.x; }
    float minY() const { return origin.y; }
    float maxX() const { return origin.x + size.width; }
    float maxY() const { return origin.y + size.height; }

    // Edges count as inside.
    bool contains(Point point) const;
    bool intersects(const Rect& other) const;
    // The least one that holds both. A zero rectangle adds nothing.
    Rect united(const Rect& other) const;
    bool operator==(const Rect&) const = default;
};

// Whether the two lines between the points meet, end points included.
bool segmentsIntersect(Point a, Point b, Point c, Point d);

// "{{x,y},{w,h}}" and "{x,y}"; zeroes for anything else.
Rect rectFromText(const std::string& text);
Point pointFromText(const std::string& text);
Size sizeFromText(const std::string& text);

}
