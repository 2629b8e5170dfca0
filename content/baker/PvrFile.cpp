/*
 * Writes an image as an uncompressed texture, a header followed by the bare pixels, and can pack
 * such a file with zlib behind a small header that holds the unpacked size.
 */
#include "content/baker/PvrFile.h"

#include "engine/graphics/PvrFormat.h"

#include <algorithm>
#include <bit>
#include <stdexcept>
#include <zlib.h>

// Header and pixels are copied just as they lie in memory, so the byte order of this machine
// becomes that of the file.
static_assert(std::endian::native == std::endian::little);

template <typename Header>
static void append(std::string& data, const Header& header) {
    data.append(reinterpret_cast<const char*>(&header), sizeof(header));
}

std::string encodePvr(const Image& image, Colours colours) {
    engine::pvr::Header header;
    header.flags = colours == Colours::Premultiplied ? engine::pvr::kPremultiplied : 0;
    header.width = image.width();
    header.height = image.height();
    std::vector<Pixel> pixels = image.pixels();
    if (colours == Colours::Plain) std::ranges::transform(pixels, pixels.begin(), withoutOpacity);
    std::string data;
    data.reserve(sizeof(header) + pixels.size() * sizeof(Pixel));
    append(data, header);
    data.append(reinterpret_cast<const char*>(pixels.data()), pixels.size() * sizeof(Pixel));
    return data;
}

std::string packPvr(const std::string& pvr) {
    // The size is stored with its highest byte first: 70000 becomes 0, 1, 17, 112.
    engine::pvr::PackedHeader header;
    for (int i = 0; i < 4; ++i)
        header.unpackedSize[i] = static_cast<std::uint8_t>(pvr.size() >> (24 - 8 * i));
    std::string data;
    append(data, header);
    // First the most that packing can need; compress() then sets it to the real length, and the
    // rest is cut off below.
    uLongf size = compressBound(pvr.size());
    data.resize(sizeof(header) + size);
    if (compress(reinterpret_cast<Bytef*>(&data[sizeof(header)]), &size,
                 reinterpret_cast<const Bytef*>(pvr.data()), pvr.size()) != Z_OK) {
        throw std::runtime_error("the texture can't be packed");
    }
    data.resize(sizeof(header) + size);
    return data;
}
