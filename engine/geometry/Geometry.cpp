/*
 * Holds the longer operations on points and rectangles, tests line segments for crossing and reads
 * geometry from text. The crossing test rests on the signs that side gives, and the text readers
 * share one pattern matcher that returns either all the numbers or none.
 */
#include "engine/geometry/Geometry.h"

#include "engine/text/Numbers.h"

#include <algorithm>
#include <numbers>
#include <vector>

namespace engine {

Point Point::normalized() const {
    const float size = length();
    return size > 0 ? *this / size : *this;
}

Point Point::rotated(float degrees) const {
    // The usual formula turns counter-clockwise with y up, so the sign is flipped: (0, 1) by 90
    // degrees gives (1, 0).
    const float angle = -degrees * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(angle);
    const float sine = std::sin(angle);
    return {x * cosine - y * sine, x * sine + y * cosine};
}

bool Rect::contains(Point point) const {
    return point.x >= minX() && point.x <= maxX() && point.y >= minY() && point.y <= maxY();
}

bool Rect::intersects(const Rect& other) const {
    return maxX() >= other.minX() && other.maxX() >= minX() && maxY() >= other.minY() &&
           other.maxY() >= minY();
}

Rect Rect::united(const Rect& other) const {
    // Without these two tests, a union gathered from an initial zero rectangle would always reach
    // to the point (0, 0).
    if (*this == Rect()) return other;
    if (other == Rect()) return *this;
    const Point low{std::min(minX(), other.minX()), std::min(minY(), other.minY())};
    return {low, {std::max(maxX(), other.maxX()) - low.x, std::max(maxY(), other.maxY()) - low.y}};
}

// Above 0 when c lies left of the line from a to b, below 0 on the right.
static double side(Point a, Point b, Point c) {
    // For a (0, 0), b (2, 0) and c (1, 1) this is 2 * 1 - 0 * 1 = 2, so c lies left.
    return (double(b.x) - a.x) * (double(c.y) - a.y) - (double(b.y) - a.y) * (double(c.x) - a.x);
}

// Meant for a point on the line through a and b, where the box alone decides whether it is between
// them.
static bool withinBox(Point a, Point b, Point p) {
    return p.x >= std::min(a.x, b.x) && p.x <= std::max(a.x, b.x) && p.y >= std::min(a.y, b.y) &&
           p.y <= std::max(a.y, b.y);
}

bool segmentsIntersect(Point a, Point b, Point c, Point d) {
    const double abc = side(a, b, c);
    const double abd = side(a, b, d);
    const double cda = side(c, d, a);
    const double cdb = side(c, d, b);
    // Each segment has its ends strictly on both sides of the other.
    if (abc * abd < 0 && cda * cdb < 0) return true;
    // What remains is touching: an end on the other's line counts if it lies within that segment.
    // Overlapping segments on one line are found here too, as all four values are 0.
    return (abc == 0 && withinBox(a, b, c)) || (abd == 0 && withinBox(a, b, d)) ||
           (cda == 0 && withinBox(c, d, a)) || (cdb == 0 && withinBox(c, d, b));
}

// Reads a text of the form of the pattern, in which # stands for a number; empty when it is another.
static std::vector<float> numbersFromText(std::string_view text, std::string_view pattern) {
    std::vector<float> numbers;
    for (const char expected : pattern) {
        // Whitespace may stand before each part of the pattern. When nothing else is left the
        // search gives npos, which min cuts to the length.
        text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
        if (expected == '#') {
            const std::optional<float> number = readNumber(text);
            if (!number) return {};
            numbers.push_back(*number);
        } else {
            if (!text.starts_with(expected)) return {};
            text.remove_prefix(1);
        }
    }
    return numbers;
}

Rect rectFromText(const std::string& text) {
    const std::vector<float> n = numbersFromText(text, "{{#,#},{#,#}}");
    return n.empty() ? Rect() : Rect(n[0], n[1], n[2], n[3]);
}

Point pointFromText(const std::string& text) {
    const std::vector<float> n = numbersFromText(text, "{#,#}");
    return n.empty() ? Point() : Point{n[0], n[1]};
}

Size sizeFromText(const std::string& text) {
    const Point point = pointFromText(text);
    return {point.x, point.y};
}

}
