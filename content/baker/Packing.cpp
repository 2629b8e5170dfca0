/*
 * Places areas on the smallest texture that stb_rect_pack can fit them on. pack() tries all sheets
 * with power-of-two sides up to 2048 in the order of their size and takes the first that works,
 * while fitOnOneSheet() tries only the largest. Both use packInto(), which also takes care of the
 * gap.
 */
#include "content/baker/Packing.h"

#include <algorithm>
#include <optional>
#include <stb_rect_pack.h>
#include <stdexcept>
#include <tuple>

constexpr int largestSide = 2048;

static std::optional<std::vector<Area>> packInto(int width, int height, const std::vector<Area>& sizes,
                                                 int gap) {
    // The gap follows each area, also the last ones, where it may lie outside.
    std::vector<stbrp_rect> rectangles;
    for (const Area& size : sizes) rectangles.push_back({0, size.width + gap, size.height + gap, 0, 0, 0});
    // With as many nodes as the target is wide, the packer can't run out of them.
    std::vector<stbrp_node> nodes(width + gap);
    stbrp_context context;
    // The sheet grows by the gap as well: with a gap of 2, two areas 31 wide take 33 + 33 = 66,
    // which is just 64 + 2.
    stbrp_init_target(&context, width + gap, height + gap, nodes.data(), int(nodes.size()));
    if (!stbrp_pack_rects(&context, rectangles.data(), int(rectangles.size()))) return {};
    // The packer sorts the rectangles for its work but restores their order, so each place belongs
    // to the size with the same index.
    std::vector<Area> places;
    for (const stbrp_rect& place : rectangles)
        places.push_back({place.x, place.y, place.w - gap, place.h - gap});
    return places;
}

bool fitOnOneSheet(const std::vector<Area>& sizes, int gap) {
    return packInto(largestSide, largestSide, sizes, gap).has_value();
}

Sheet pack(const std::vector<Area>& sizes, int gap) {
    std::vector<Area> sheets;
    for (int width = 1; width <= largestSide; width *= 2) {
        for (int height = 1; height <= largestSide; height *= 2) sheets.push_back({0, 0, width, height});
    }
    // The more square one of two equally large ones first.
    std::ranges::sort(sheets, {}, [](const Area& sheet) {
        // Of equal sheets turned by 90 degrees the lower one comes first: 128 x 32 before 32 x
        // 128, but 64 x 64 before both.
        return std::tuple(sheet.width * sheet.height, sheet.width + sheet.height, sheet.height);
    });
    long needed = 0;
    for (auto& size : sizes) needed += long(size.width) * size.height;
    for (auto& sheet : sheets) {
        // Sheets with less room than the bare areas need can't work, so the packer isn't run for
        // them. Gaps aren't counted here.
        if (long(sheet.width) * sheet.height < needed) continue;
        if (auto places = packInto(sheet.width, sheet.height, sizes, gap)) {
            return {sheet.width, sheet.height, std::move(*places)};
        }
    }
    throw std::runtime_error("its pictures don't fit on one texture of " + std::to_string(largestSide) +
                             " x " + std::to_string(largestSide));
}
