#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

// Where the road crosses the rails: two barriers and two columns, each the child of a cell of its own.
class CrossingMapObject : public AnimatedMapObject {
public:
    static CrossingMapObject* create(const std::string& name);
    ~CrossingMapObject() override;

    bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell) override;
    void removeFromMap() override;
    // Frees the crossing, with its barriers up.
    void start() override;
    void updateSelfRect() override;
    void drawBranch() override;

    void open();
    void close();
    void onOpened();
    void onClosed();

private:
    SkeletAnimation* addPiece(const std::string& name, const std::string& animation, int x, int y);
    void removePieces();
    // Plays it once and then calls that function; without one it loops.
    void playBarriers(const std::string& animation, void (CrossingMapObject::*atEnd)() = nullptr);

    std::vector<engine::Ref<SkeletAnimation>> pieces_;
    std::vector<SkeletAnimation*> barriers_; // among the pieces
};
