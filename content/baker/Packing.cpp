#include "content/baker/Packing.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <stdexcept>
#include <tuple>

constexpr int largestSide = 2048;

namespace {

// What is taken so far, seen as a row of steps whose tops the next areas are put on.
class Skyline {
public:
    Skyline(int width, int height) : steps_{{0, 0, width}}, width_(width), height_(height) {}

    // Takes the lowest place, and of those the left-most.
    std::optional<Area> take(int width, int height) {
        std::optional<Area> best;
        for (std::size_t i = 0; i < steps_.size() && steps_[i].x + width <= width_; ++i) {
            int y = 0;
            for (std::size_t j = i; j < steps_.size() && steps_[j].x < steps_[i].x + width; ++j) {
                y = std::max(y, steps_[j].y);
            }
            if (y + height <= height_ && (!best || y < best->y)) best = Area{steps_[i].x, y, width, height};
        }
        if (best) cover(*best);
        return best;
    }

private:
    struct Step {
        int x, y, width;
    };

    void cover(const Area& area) {
        std::vector<Step> steps;
        int end = area.x + area.width;
        for (auto& step : steps_) {
            if (step.x == area.x) steps.push_back({area.x, area.y + area.height, area.width});
            if (step.x >= area.x && step.x + step.width <= end) continue;
            int x = step.x >= area.x && step.x < end ? end : step.x;
            steps.push_back({x, step.y, step.x + step.width - x});
        }
        steps_ = std::move(steps);
    }

    std::vector<Step> steps_;
    int width_, height_;
};

}

static std::optional<std::vector<Area>> packInto(int width, int height, const std::vector<Area>& sizes,
                                                 int gap) {
    std::vector<std::size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, [&](auto a, auto b) {
        return std::pair(sizes[a].height, sizes[a].width) > std::pair(sizes[b].height, sizes[b].width);
    });
    // The gap follows each area, also the last ones, where it may lie outside.
    Skyline skyline(width + gap, height + gap);
    std::vector<Area> places(sizes.size());
    for (std::size_t i : order) {
        auto place = skyline.take(sizes[i].width + gap, sizes[i].height + gap);
        if (!place) return {};
        places[i] = {place->x, place->y, sizes[i].width, sizes[i].height};
    }
    return places;
}

Sheet pack(const std::vector<Area>& sizes, int gap) {
    std::vector<Area> sheets;
    for (int width = 1; width <= largestSide; width *= 2) {
        for (int height = 1; height <= largestSide; height *= 2) sheets.push_back({0, 0, width, height});
    }
    // The more square one of two equally large ones first.
    std::ranges::sort(sheets, {}, [](const Area& sheet) {
        return std::tuple(sheet.width * sheet.height, sheet.width + sheet.height, sheet.height);
    });
    long needed = 0;
    for (auto& size : sizes) needed += long(size.width) * size.height;
    for (auto& sheet : sheets) {
        if (long(sheet.width) * sheet.height < needed) continue;
        if (auto places = packInto(sheet.width, sheet.height, sizes, gap)) {
            return {sheet.width, sheet.height, std::move(*places)};
        }
    }
    throw std::runtime_error("its pictures don't fit on one texture of " + std::to_string(largestSide) +
                             " x " + std::to_string(largestSide));
}
