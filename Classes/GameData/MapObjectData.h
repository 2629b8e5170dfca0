#pragma once

#include "Classes/GameData/Flags.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/Accessors.h"
#include "engine/geometry/Geometry.h"

#include <set>
#include <string>
#include <vector>

class Recipe;

// One production slot.
struct productInfo {
    int hTime = 0; // server time at which the product is finished, 0 for an empty slot
    int recipeId = 0;
    int rainGrowEffectLeft = -1; // -1 for none

    bool operator==(const productInfo&) const = default;
};

// A friend who may not work in a joint factory again yet.
struct FabricUserCooldown {
    int uid = 0;
    int cooldownEnd = 0; // server time
};

// The record of one object on a farm or in the objects storage: its item, its place and its production.
// Slots are numbered from 1, times are server times.
class MapObjectDataBase {
public:
    MapObjectDataBase() = default;
    explicit MapObjectDataBase(const NQ::NQAmfCpp& record);

    int x = 0; // the cell
    int y = 0;
    bool isFlipped = false;
    int objectId = 0;
    std::string typeChoice; // its kind: "bed", "yard", "decoration" ...
    bool needsHelp = false; // the player asked his friends for help
    bool helpUsed = false;
    int helperUid = 0; // the friend who helped, 0 for none
    int artikulFlags = 0;
    int objectFlags = 0;
    int width = 1; // in cells, before it is flipped
    int height = 1;

    // Plain values. Their order is fixed.
    ACCESSORS(int, FinishBuildingTime, finishBuildingTime_) // 0 once it is built
    ACCESSORS(NQ::NQAmfCpp, HelperSocialDescription, helperSocialDescription_)
    virtual ~MapObjectDataBase() = default;
    virtual std::string getTitle() const { return title_; }
    virtual std::string getDescription() const { return description_; }
    virtual const NQ::NQAmfCpp* getSlotPricesAmf() const { return slotPricesAmf_; } // null for no item
    virtual std::vector<productInfo>& getProducts() { return products_; }
    virtual int getSlotsMaxCount() const { return slotsMaxCount_; }
    virtual int getSlotsDefault() const { return slotsDefault_; }
    virtual std::vector<int> getRecipes() const { return recipes_; }   // of a tree, its stages in order
    virtual std::vector<int> getProduced() const { return produced_; } // not yet collected, oldest first
    ACCESSORS(int, ArtikulId, artikulId_)
    virtual int getRootArtikulId() const { return rootArtikulId_; } // the item before all upgrades, or 0
    ACCESSORS(bool, IsPaid, isPaid_)
    ACCESSORS(bool, IsPlaced, isPlaced_)
    virtual int getProductionSpeedup() const { return productionSpeedup_; } // per cent
    ACCESSORS(int, ProductionTime, productionTime_)
    virtual int getProductionLevel() const { return productionLevel_; }

    // A factory that is worked with friends.
    virtual const std::vector<int>& getFabricUsers() const { return fabricUsers_; }
    virtual void setFabricUsers(std::vector<int> uids) { fabricUsers_ = std::move(uids); }
    virtual const std::vector<FabricUserCooldown>& getFabricUsersCooldown() const { return fabricCooldowns_; }
    virtual void setFabricUsersCooldown(std::vector<FabricUserCooldown> cooldowns) {
        fabricCooldowns_ = std::move(cooldowns);
    }
    // From now, for as long as the catalogue says; in place of an earlier one of his.
    void startFabricCooldown(int uid);
    void removeFabricUsers(const std::set<int>& uids);
    ACCESSORS(int, FabricStartTime, fabricStartTime_)
    ACCESSORS(int, FabricProcessedTime, fabricProcessedTime_)
    ACCESSORS(bool, IsProductionFinished, isProductionFinished_) // its reward waits
    std::vector<int>& getFabricUsers() { return fabricUsers_; }
    std::vector<FabricUserCooldown>& getFabricUsersCooldown() { return fabricCooldowns_; }

    // Takes over what the catalogue says of the item.
    void setArtikul(int id);
    const NQ::NQAmfCpp* getArtikulData() const; // null when the catalogue lacks the item
    void setProductionLevel(int level);
    // Starts the first stage of a new tree.
    void init();

    bool canMove() const { return (artikulFlags & ArtikulMoves) != 0; }
    bool canMoveToStorage() const { return (artikulFlags & ArtikulCanBeStored) != 0; }
    bool canDestroyWithResources() const { return (artikulFlags & ArtikulCanBeCleared) != 0; }
    bool canDestroyToTrash() const { return (artikulFlags & ArtikulCanBeThrownAway) != 0; }

    engine::Point getPosition() const { return {static_cast<float>(x), static_cast<float>(y)}; }
    int getWidth() const { return isFlipped ? height : width; }
    int getHeight() const { return isFlipped ? width : height; }

    // Slots. Null stands for no such slot, and so does -1.
    bool haveSlots() const { return !products_.empty(); }
    int getSlotsCount() const { return static_cast<int>(products_.size()); }
    const productInfo* getProductAtSlot(int slot) const;
    productInfo* changeProductAtSlot(int slot);
    void addSlot();
    void addSlots(); // those that the item has from the start
    bool isSlotReady(int slot) const;
    bool isSlotEmpty(int slot) const;
    bool isSomeSlotEmpty() const;
    int getReadySlotNum() const;   // the one that is finished the longest
    int getGrowingSlotNum() const; // the one that is finished next
    int getEmptySlotNum() const;

    // Finishes a product now. Those behind it in the queue come sooner by the time that it had left.
    void speedupProduct(int slot);
    // Empties the slot. What is queued behind it moves up.
    void removeFirstProductFromQueue(int slot);
    // Puts what is finished to the products that wait to be collected.
    void removeFinishedProductsFromQueue();
    int getProducedRecipe() const; // the oldest of them, 0 for none
    int takeProducedRecipe();

    // The stage of a tree's life, from 1. 0 for other objects.
    int getCurrentStage() const;
    // Whether it is a tree that has borne for the last time.
    bool isWithered() const;
    // Its fruit grows from now on. False, and nothing changes, for a stage that it doesn't have.
    bool startStage(int stage);
    // The recipes that are open at a player's level, the first ones first.
    std::vector<int> getAvailableRecipes(int level) const;

private:
    void readProduction(const NQ::NQAmfCpp& record);
    void readJointProduction(const NQ::NQAmfCpp& record);

    int finishBuildingTime_ = 0;
    NQ::NQAmfCpp helperSocialDescription_;
    std::string title_;
    std::string description_;
    const NQ::NQAmfCpp* slotPricesAmf_ = nullptr; // in the catalogue
    std::vector<productInfo> products_;
    int slotsMaxCount_ = 0;
    int slotsDefault_ = 0;
    std::vector<int> recipes_;
    std::vector<int> produced_;
    int artikulId_ = 0;
    int rootArtikulId_ = 0;
    bool isPaid_ = false;
    bool isPlaced_ = false;
    int productionSpeedup_ = 0;
    int productionTime_ = 0;
    int productionLevel_ = 0;
    std::vector<int> fabricUsers_;
    std::vector<FabricUserCooldown> fabricCooldowns_;
    int fabricStartTime_ = 0;
    int fabricProcessedTime_ = 0;
    bool isProductionFinished_ = false;
};

// By the level from which they are open.
bool compareRecipes(const Recipe* a, const Recipe* b);
