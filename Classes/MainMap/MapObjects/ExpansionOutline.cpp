/*
 * Turns the corner points of a piece of land into the set of its cells and the list of fence
 * pieces around it. The constructor joins the vertices into sides and classifies each cell of
 * their bounding box, which fills inside_, outline_ and anchor_. Only then does it walk the sides,
 * since createEdge picks a piece by looking up neighbours in those two sets.
 */
#include "Classes/MainMap/MapObjects/ExpansionOutline.h"

#include <algorithm>

// From the end at which its pieces begin.
struct ExpansionOutline::Side {
    Cell start;
    bool isAlongX = false;
    int length = 0;

    // (4,0) and (4,5) give start (4,5) and length 5, as a side along y runs towards smaller y. The
    // length reads isAlongX, which must stay declared before it.
    Side(Cell a, Cell b)
        : start(a.y == b.y ? Cell{std::min(a.x, b.x), a.y} : Cell{a.x, std::max(a.y, b.y)}),
          isAlongX(a.y == b.y), length(std::abs(isAlongX ? a.x - b.x : a.y - b.y)) {}

    Cell cellAt(int steps) const {
        return isAlongX ? Cell{start.x + steps, start.y} : Cell{start.x, start.y - steps};
    }
    bool holds(Cell cell) const {
        const int steps = isAlongX ? cell.x - start.x : start.y - cell.y;
        return steps >= 0 && steps <= length && cellAt(steps) == cell;
    }
    // By a ray towards smaller x that runs a little below the cell, and so meets no vertex.
    bool isCrossedFrom(Cell cell) const {
        // The end with the larger y counts and the other doesn't, so two sides that meet in a row
        // are not both counted there. A side from (0,4) to (0,0) is crossed in rows 1 to 4, not in
        // row 0.
        return !isAlongX && start.x < cell.x && cell.y <= start.y && cell.y > start.y - length;
    }
};

// Stops short of the corner, which gets a piece of its own: at the corner itself 0 is left, and
// that gives 1. A side of length 12 is split into 1, 7, 3, 1 and 1.
static int getEdgeLength(int cellsToCorner) {
    return cellsToCorner >= 7 ? 7 : std::clamp(cellsToCorner, 1, 3);
}

ExpansionOutline::ExpansionOutline(const std::vector<Cell>& vertices) {
    if (vertices.empty()) return;
    min_ = max_ = vertices.front();
    std::vector<Side> sides;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const Cell vertex = vertices[i];
        min_ = {std::min(min_.x, vertex.x), std::min(min_.y, vertex.y)};
        max_ = {std::max(max_.x, vertex.x), std::max(max_.y, vertex.y)};
        const Side side(vertex, vertices[(i + 1) % vertices.size()]);
        if (side.length > 0) sides.push_back(side);
    }

    for (int x = min_.x; x <= max_.x; ++x) {
        for (int y = min_.y; y <= max_.y; ++y) classify({x, y}, sides);
    }
    std::set<Cell> visited;
    for (const Side& side : sides) walkSide(side, visited);
}

void ExpansionOutline::classify(Cell cell, const std::vector<Side>& sides) {
    const auto crossings =
        std::ranges::count_if(sides, [cell](const Side& side) { return side.isCrossedFrom(cell); });
    if (std::ranges::any_of(sides, [cell](const Side& side) { return side.holds(cell); })) {
        outline_.insert(cell);
    } else if (crossings % 2 == 0) {
        return;
    }
    // Relies on the constructor's order, x rising and then y: the first cell fixes the smallest x,
    // and later ones in that column raise y.
    if (inside_.empty() || cell.x == anchor_.x) anchor_ = cell;
    inside_.insert(cell);
}

void ExpansionOutline::walkSide(const Side& side, std::set<Cell>& visited) {
    for (int steps = 0; steps <= side.length;) {
        const Cell cell = side.cellAt(steps);
        const int length = steps == 0 ? 1 : getEdgeLength(side.length - steps);
        const std::optional<Edge> edge = createEdge(cell, length);
        // Two sides share a corner. It is marked even if it got no piece, and the second side
        // passes over it.
        if (visited.insert(cell).second && edge) edges_.push_back(*edge);
        steps += length;
    }
}

// In a square from (0,0) to (4,4), the cell (0,4) has outline at smaller y and larger x and
// becomes Top. (2,4) has land at smaller y and becomes UpperRight; (2,0) has none there and
// becomes LowerLeft.
std::optional<ExpansionOutline::Edge> ExpansionOutline::createEdge(Cell cell, int length) const {
    const Cell lessX{cell.x - 1, cell.y};
    const Cell moreX{cell.x + 1, cell.y};
    const Cell lessY{cell.x, cell.y - 1};
    const Cell moreY{cell.x, cell.y + 1};
    const auto joins = [this](Cell a, Cell b) { return outline_.contains(a) && outline_.contains(b); };
    // An inner corner gets no piece.
    const auto corner = [&](EdgeKind kind, Cell beyondX, Cell beyondY) -> std::optional<Edge> {
        if (inside_.contains(beyondX) || outline_.contains(beyondY)) return std::nullopt;
        return Edge{cell, kind, 1};
    };

    if (joins(lessY, moreX)) return corner(Top, lessX, moreY);
    if (joins(lessX, moreX)) return Edge{cell, inside_.contains(lessY) ? UpperRight : LowerLeft, length};
    if (joins(lessX, lessY)) return corner(Right, moreX, moreY);
    if (joins(lessY, moreY)) return Edge{cell, inside_.contains(lessX) ? LowerRight : UpperLeft, length};
    if (joins(lessX, moreY)) return corner(Bottom, moreX, lessY);
    if (joins(moreX, moreY)) return corner(Left, lessX, lessY);
    return std::nullopt;
}
