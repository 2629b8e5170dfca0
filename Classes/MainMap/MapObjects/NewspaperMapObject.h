#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <optional>

// The letterbox of the newspaper, shut until the market opens.
class NewspaperMapObject : public NQSingleton<NewspaperMapObject>,
                           public AnimatedMapObject,
                           public LevelProtocol {
public:
    static NewspaperMapObject* create(const std::string& name, int usersCount);
    static int getMarketMinLevel();
    static bool isMarketAvailable();

    // How many adverts the newspaper asks for.
    ACCESSORS(int, NewspaperShowUserCount, usersCount_)
    void start() override;
    void onClick(engine::Touch* touch) override;
    bool ignoreClickIfNotUsersObject() const override { return false; }
    // With the alert.
    engine::Rect touchFrame() override;
    // Whether its bubble is at that point of the screen.
    bool isAlertAt(engine::Point point) const;
    void updateLevel(int level) override;

    void playDefaultAnimation(int level);
    void clickAnimationDidFinish();
    // If there are unread news, and the player is at home and may read them.
    void showNewsAlert();
    void hideNewsAlert();

private:
    engine::Rect alertArea() const; // in the letterbox

    int usersCount_ = 0;
    SkeletAnimation* newsAlert_ = nullptr;
    // From its start on.
    std::optional<Listening<LevelProtocol>> levelListening_;
};
