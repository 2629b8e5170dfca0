#pragma once

// Who listens to what the player does. GameLogic tells them once the action is applied.
// Slots count from 1; 0 stands for an object that has none to choose from.
class ActionsProtocol {
public:
    virtual void buyArtikul(int objectId, int artikulId, int x, int y) = 0;
    virtual void buyAnimal(int objectId, int artikulId, int containerId) = 0;
    virtual void startProduction(int objectId, int recipeId, int slot) = 0;
    virtual void harvestProduction(int objectId, int slot) = 0;
    virtual void speedupProduction(int objectId, int slot) = 0;
    virtual void completeBuilding(int objectId) = 0;
    virtual void destroyObject(int objectId) = 0;
    virtual void moveObject(int objectId, int x, int y, int rotate) = 0;
    virtual void speedupBuilding(int objectId) = 0;
    virtual ~ActionsProtocol() = default;
};
