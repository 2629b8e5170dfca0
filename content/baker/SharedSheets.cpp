/*
 * Packs the pictures of several atlas groups onto shared textures. Each group is cut into pieces,
 * and the groups, sorted by their largest piece, go one by one onto the first sheet with room for
 * them, or onto a new one. Only when all are placed does addFiles draw each texture and write the
 * property lists of its groups. The sheets keep pointers to the cut groups, and those to the
 * caller's groups and images, so all of these must stay in place until the end.
 */
#include "content/baker/SharedSheets.h"

#include "content/baker/AtlasList.h"
#include "content/baker/Packing.h"
#include "content/baker/PvrFile.h"

#include <algorithm>
#include <stdexcept>

namespace {

// A part of an image that goes on a sheet.
struct Piece {
    const Image* image = nullptr;
    Area part;

    // Images are compared by address: the same image cut in the same way is one piece, while a
    // trimmed and an untrimmed cut of different size are two.
    bool operator==(const Piece&) const = default;
};

struct CutGroup {
    const SharingGroup* group = nullptr;
    std::vector<Piece> pieces; // one for each of its pictures
    int largestArea = 0;
};

class SharedSheet {
public:
    // False when there is no room for all of its pictures.
    bool take(const CutGroup& group);
    void addFiles(std::vector<PackagedFile>& files, const std::filesystem::path& texturePath) const;

private:
    std::vector<const CutGroup*> groups_;
    std::vector<Piece> pieces_;
};

}

// A clear line stays around what is visible, for smooth edges when the picture is turned or zoomed.
static Area partOf(const SharingGroup::Picture& picture) {
    if (!picture.trimmed) return picture.image->area();
    const Area visible = picture.image->visibleArea();
    // A visible area of 10 by 8 at 0, 0 becomes 12 by 10 at -1, -1, so a part can reach beyond its
    // image.
    return {visible.x - 1, visible.y - 1, visible.width + 2, visible.height + 2};
}

static CutGroup cut(const SharingGroup& group) {
    CutGroup result{&group, {}, 0};
    for (const auto& picture : group.pictures) {
        const Area part = partOf(picture);
        result.pieces.push_back({picture.image, part});
        result.largestArea = std::max(result.largestArea, part.width * part.height);
    }
    return result;
}

static std::vector<Area> sizesOf(const std::vector<Piece>& pieces) {
    std::vector<Area> sizes;
    for (const Piece& piece : pieces) sizes.push_back(piece.part);
    return sizes;
}

bool SharedSheet::take(const CutGroup& group) {
    // Tried on a copy, so that a group without room leaves the sheet as it was.
    std::vector<Piece> pieces = pieces_;
    for (const Piece& piece : group.pieces) {
        if (std::ranges::find(pieces, piece) == pieces.end()) pieces.push_back(piece);
    }
    if (!fitOnOneSheet(sizesOf(pieces), gapBetweenFrames)) return false;
    pieces_ = std::move(pieces);
    groups_.push_back(&group);
    return true;
}

void SharedSheet::addFiles(std::vector<PackagedFile>& files, const std::filesystem::path& texturePath) const {
    // The same sizes in the same order as in the last successful take, so places[i] belongs to
    // pieces_[i].
    const Sheet sheet = pack(sizesOf(pieces_), gapBetweenFrames);
    Image texture(sheet.width, sheet.height);
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        putOnTexture(texture, sheet.places[i], *pieces_[i].image, pieces_[i].part);
    }
    files.push_back({texturePath, encodePvr(texture, Colours::Premultiplied)});

    for (const CutGroup* member : groups_) {
        const std::filesystem::path listPath = member->group->name + ".plist";
        AtlasList list;
        // Seen from the list's own folder: for GraphicDump/cow/lib.plist, the texture
        // GraphicDump/day_1.pvr is "../day_1.pvr".
        list.metadata["realTextureFileName"] = texturePath.lexically_relative(listPath.parent_path());
        for (std::size_t i = 0; i < member->pieces.size(); ++i) {
            const Piece& piece = member->pieces[i];
            // The piece is always found, as take put all pieces of its groups into pieces_.
            const Area& place = sheet.places[std::ranges::find(pieces_, piece) - pieces_.begin()];
            list.frames.push_back({member->group->pictures[i].name + ".png",
                                   place,
                                   piece.part,
                                   piece.image->width(),
                                   piece.image->height(),
                                   {}});
        }
        files.push_back({listPath, list.text()});
    }
}

std::vector<PackagedFile> makeSharedSheets(const std::string& sheetName,
                                           const std::vector<SharingGroup>& groups) {
    std::vector<CutGroup> cutGroups;
    for (const SharingGroup& group : groups) cutGroups.push_back(cut(group));
    // Stable, so that groups with equal areas keep the caller's order. Nothing may be added or
    // sorted afterwards, because the sheets point into this vector.
    std::ranges::stable_sort(cutGroups, {}, &CutGroup::largestArea);

    std::vector<SharedSheet> sheets;
    for (const CutGroup& group : cutGroups) {
        if (std::ranges::any_of(sheets, [&](SharedSheet& sheet) { return sheet.take(group); })) continue;
        if (!sheets.emplace_back().take(group))
            throw std::runtime_error("the pictures of " + group.group->name + " don't fit on one texture");
    }
    std::vector<PackagedFile> files;
    for (std::size_t i = 0; i < sheets.size(); ++i) {
        sheets[i].addFiles(files, sheetName + "_" + std::to_string(i + 1) + ".pvr");
    }
    return files;
}
