#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/NQSingleton.h"

namespace engine {
class Sprite;
}

// The dog who carries wishes to friends. He begs while theirs wait for an answer.
class WishDogMapObject : public NQSingleton<WishDogMapObject>, public AnimatedMapObject, public WishProtocol {
public:
    static WishDogMapObject* create(const std::string& name) {
        return createSingletonMapObject<WishDogMapObject>(name);
    }
    ~WishDogMapObject() override;

    void start() override;
    void onClick(engine::Touch* touch) override;
    bool ignoreClickIfNotUsersObject() const override { return false; }

    void updateWishStatus() override;
    void onWishesViewed() override { updateNotifyIcon(); }
    void onAddWish() override { playNotIdleAnimation("happy"); }
    void onAcceptWish() override { playNotIdleAnimation("happy"); }
    void onDeclineWish() override { playNotIdleAnimation("sorry"); }

    void updateOutdateWishes();
    // Runs at the end of every animation.
    void updateIdleAnimation();
    void playNotIdleAnimation(const std::string& name);
    void updateNotifyIcon();

private:
    void play(const std::string& name, int times);
    void say(const std::string& text) const;

    BoundCallPtr idleCall_;
    // With the one that runs; 0 is as 1.
    int playsDue_ = 0;
    std::string currentAnimation_;
    bool isIdle_ = false;
    engine::Sprite* notifyIcon_ = nullptr;
};
