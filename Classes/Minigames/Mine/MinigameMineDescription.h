#pragma once

#include "Classes/Minigames/MinigameDescription.h"

// How often a kind of rock falls.
struct DropDescr {
    int id = 0;
    int weight = 0;
};

struct MineDifficulty : MinigameDifficulty {
    explicit MineDifficulty(const NQ::NQAmfCpp& record);

    int speed = 0; // of the rocks, in points per 100 ms
    int rpm = 0;   // rocks per minute
    std::vector<DropDescr> rocks;
};

class MinigameMineDescription : public MinigameDescription {
public:
    static std::string getMinigameType() { return "mine"; }
    // The manager's; null, and reported, before the tables are loaded.
    static MinigameMineDescription* current();
    // Tells the manager that the mine is not built.
    MinigameMineDescription();

    void initWithAmf(const NQ::NQAmfCpp& record) override;
    // The status and the mine on the map follow.
    void parseUserInfo(const NQ::NQAmfCpp& record) override;
    void setGameParams(const NQ::NQAmfCpp& record) override;

    virtual int getTramSpeed() const { return tramSpeed_; } // in points per 100 ms
    virtual int getTramCapacity() const { return tramCapacity_; }
    virtual int getSeed() const { return seed_; } // of the current game's rocks

private:
    int tramSpeed_ = 0;
    int tramCapacity_ = 0;
    int seed_ = 0;
};
