/*
 * A test fixture that shows the real heads-up interface in a WindowStage and lets tests look at
 * what can be seen of it. The constructor writes fonts, atlases and the skeleton of the night
 * timer, then sets levels and player, and only then adds the interface and runs it for a moment.
 * visible() searches the node tree, and texts() and picture() build on it.
 */
#pragma once

#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "tests/Classes/SkeletAnimation/SkeletonFile.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"
#include "tests/support/TestFont.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

// The heads-up interface of a player at level 2. Its pictures are squares of 24.
class HeadsUp : public testing::Test {
protected:
    HeadsUp() {
        for (const char* const font : {"font_default.fnt", "font_caption.fnt", "font_description.fnt"})
            writeFont(font);
        writeAtlas("Icons", {"W"}, {{"wheat.png", {0, 0, 1, 1}}, {"milk.png", {0, 0, 1, 1}}});
        writeAtlas("GraphicDump/night_timer/lib", {"W"}, {{"sun.png", {0, 0, 1, 1}}});
        // One part and four phases, so that the timer finds an animation for each of them.
        SkeletonFile icon{{{"sun"}}, {}};
        for (const char* const phase : {"phase_1", "phase_2", "phase_3", "phase_4"})
            icon.animations.push_back({phase, {SkeletonFile::Layer(48)}, 0, 0, 1, 1});
        TestFolders::write(stage.folders().package + "GraphicDump/night_timer/lib.bin", icon.bytes());

        MapController::instance()->setIsGameLoading(false); // none is coming
        // Level 1 starts at 0, level 2 at 10 and level 3 at 50, so the player's 20 lies within
        // level 2.
        setLevels({0, 10, 50});
        setPlayer(2, 20);
        WindowManager::instance()->addWindow(&hud());
        stage.root().addChild(DropController::instance());
        hud().updateUser(user.getUid());
        stage.run(0.2f);
        // Drops what was reported during the setup, so that a test finds only its own errors.
        log.clear();
    }

    static MainMapInterface& hud() { return *MainMapInterface::instance(); }

    // The nodes of that class which can be seen in the branch.
    template <class T>
    static std::vector<T*> visible(engine::Node* node = &hud()) {
        // A hidden node hides its whole branch, so its children aren't searched either. Otherwise
        // a node comes before its children, and picture() returns the first match in that order.
        if (!node->isVisible()) return {};
        std::vector<T*> found;
        if (T* const match = dynamic_cast<T*>(node)) found.push_back(match);
        for (const engine::Ref<engine::Node>& child : node->getChildren())
            std::ranges::copy(visible<T>(child.get()), std::back_inserter(found));
        return found;
    }
    static std::vector<std::string> texts(engine::Node* node = &hud()) {
        std::vector<std::string> all;
        for (const HtmlLabel* const label : visible<HtmlLabel>(node)) all.emplace_back(label->getString());
        return all;
    }
    // Null when none is seen.
    static engine::Sprite* picture(const std::string& name, engine::Node* node = &hud()) {
        for (engine::Sprite* const sprite : visible<engine::Sprite>(node))
            if (pictureNameOf(*sprite) == name) return sprite;
        return nullptr;
    }

    // Declared first, so it is there before the stage is built and outlives it.
    ErrorLog log;
    WindowStage stage{{"btn_settings.png", "btn_plus.png", "btn_friends.png", "btn_shop.png",
                       "btn_follow.png", "btn_back_to_home.png", "blue_star.png", "star_decor.png",
                       "blue_frame.png", "exp_star.png", "gold_coin.png", "brill.png", "xp_bar_back.png",
                       "xp_bar_bar.png", "visit_friend_plashka.png", "visit_friend_plashka_blue.png",
                       "night_timer_frame.png", "resource_bar_base.png", "resource_bar_green_fill.png"}};
    UserController& user = *UserController::instance();
};
