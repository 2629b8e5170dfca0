#pragma once

#include <compare>
#include <optional>
#include <set>
#include <vector>

// The shape of an area of land: its cells, and the pieces of the border around them.
class ExpansionOutline {
public:
    struct Cell {
        int x = 0;
        int y = 0;

        auto operator<=>(const Cell&) const = default;
    };

    // Where on the screen, clockwise.
    enum EdgeKind { Top, UpperRight, Right, LowerRight, Bottom, LowerLeft, Left, UpperLeft };

    // It lies on its first cell, and reaches on towards larger x or smaller y.
    struct Edge {
        Cell cell;
        EdgeKind kind = Top;
        int length = 1; // 1, 2, 3 or 7

        bool operator==(const Edge&) const = default;
    };

    ExpansionOutline() = default;
    // Each side runs along an axis. The last vertex is joined to the first.
    explicit ExpansionOutline(const std::vector<Cell>& vertices);

    // With those on the outline.
    const std::set<Cell>& getCells() const { return inside_; }
    const std::vector<Edge>& getEdges() const { return edges_; }
    // The corners of the box around it.
    Cell getMin() const { return min_; }
    Cell getMax() const { return max_; }
    // The cell with the smallest x, and of several the one with the largest y.
    Cell getAnchor() const { return anchor_; }

private:
    struct Side;

    void classify(Cell cell, const std::vector<Side>& sides);
    void walkSide(const Side& side, std::set<Cell>& visited);
    std::optional<Edge> createEdge(Cell cell, int length) const;

    std::set<Cell> inside_;
    std::set<Cell> outline_;
    std::vector<Edge> edges_;
    Cell min_;
    Cell max_;
    Cell anchor_;
};
