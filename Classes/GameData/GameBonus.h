#pragma once

#include "Classes/GameData/Resource.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/MainMap/DropController/DropController.h"

#include <memory>
#include <string>

// Something that the player is given: for a day's first login, a finished collection, a won game ...
class GameBonus {
public:
    virtual void init(const NQ::NQAmfCpp& record) = 0;
    // The word by which records name the kind.
    virtual std::string getType() const = 0;
    virtual std::string getImageName() const = 0;
    virtual int getCount() const = 0;
    // The picture, with the count beside it unless noLabel is set. Null without a picture.
    virtual engine::Sprite* getDropSprite(bool noLabel) const;
    // Flies the picture to its counter on the screen, which credits money and experience: those are
    // either shown so or applied.
    virtual void showDrop(engine::Point from, engine::Point to) const;
    virtual void applyToUser() const = 0;
    virtual bool isEqual(const std::shared_ptr<GameBonus>& other) const = 0;
    virtual ~GameBonus() = default;

protected:
    engine::Sprite* makeDropSprite(int count, bool noLabel) const;
    void flyDrop(engine::Point from, engine::Point to, int count) const;

private:
    virtual _DropType getDropType() const = 0;
};

class BonusCreator {
public:
    static constexpr const char* BONUS_MONEY = "changeMoney";
    static constexpr const char* BONUS_EXP = "changeExp";
    static constexpr const char* BONUS_RESOURCE = "changeResource";
    static constexpr const char* BONUS_ARTIKUL = "addArtikul";
    static constexpr const char* BONUS_FORTUNE = "addFortuneSuperGameStar";

    // By the record's "choice". Null for an unknown one.
    static std::shared_ptr<GameBonus> create(const NQ::NQAmfCpp& record);
};

class MoneyBonus : public GameBonus {
public:
    void init(const NQ::NQAmfCpp& record) override;
    std::string getType() const override { return BonusCreator::BONUS_MONEY; }
    std::string getImageName() const override;
    int getCount() const override { return money_.getCount(); }
    void applyToUser() const override;
    bool isEqual(const std::shared_ptr<GameBonus>& other) const override;
    const Money& getValue() const { return money_; }

private:
    _DropType getDropType() const override { return money_.isGold() ? DropGold : DropBrilliants; }

    Money money_{0, Money::Gold};
};

class ExpBonus : public GameBonus {
public:
    void init(const NQ::NQAmfCpp& record) override;
    std::string getType() const override { return BonusCreator::BONUS_EXP; }
    std::string getImageName() const override { return "exp_star.png"; }
    int getCount() const override;
    engine::Sprite* getDropSprite(bool noLabel) const override;
    void applyToUser() const override;
    bool isEqual(const std::shared_ptr<GameBonus>& other) const override;
    int getValue() const { return value_; }

private:
    _DropType getDropType() const override { return DropExp; }

    bool isRelative_ = false; // the value is per cent of what the player's level takes
    int value_ = 0;
};

class ResourceBonus : public GameBonus {
public:
    void init(const NQ::NQAmfCpp& record) override;
    std::string getType() const override { return BonusCreator::BONUS_RESOURCE; }
    std::string getImageName() const override;
    int getCount() const override { return resource_.count; }
    void applyToUser() const override;
    bool isEqual(const std::shared_ptr<GameBonus>& other) const override;
    const Resource& getValue() const { return resource_; }

private:
    _DropType getDropType() const override { return DropResource; }

    Resource resource_;
};

// Catalogue items for the objects storage.
class ArtikulBonus : public GameBonus {
public:
    void init(const NQ::NQAmfCpp& record) override;
    std::string getType() const override { return BonusCreator::BONUS_ARTIKUL; }
    std::string getImageName() const override;
    int getCount() const override { return count_; }
    void applyToUser() const override;
    bool isEqual(const std::shared_ptr<GameBonus>& other) const override;
    int getArtikulId() const { return artikulId_; }
    int getArtikulCount() const { return count_; }

private:
    _DropType getDropType() const override { return DropArtikul; }

    int artikulId_ = 0;
    int count_ = 0;
};

// A star of the thimble game.
class FortuneBonus : public GameBonus {
public:
    void init(const NQ::NQAmfCpp&) override {}
    std::string getType() const override { return BonusCreator::BONUS_FORTUNE; }
    std::string getImageName() const override { return "star_blue.png"; }
    int getCount() const override { return 0; }
    engine::Sprite* getDropSprite(bool noLabel) const override;
    void showDrop(engine::Point from, engine::Point to) const override;
    void applyToUser() const override;
    bool isEqual(const std::shared_ptr<GameBonus>& other) const override;

private:
    _DropType getDropType() const override { return DropToPoint; }
};
