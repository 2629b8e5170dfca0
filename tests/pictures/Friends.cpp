/*
 * Draws two windows, the invitation of friends and the warning about the games service, through
 * one helper that lets each open for 0.65 seconds. The invitation first gets a list of made-up
 * friends.
 */
#include "Classes/Friends/SocialFriendInviteWindow.h"
#include "Classes/SocialNetwork/GameCenter/GameCenterWarning.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

static void show(Stage& stage, Window* window) {
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(window);
    stage.run(0.65f);
}

static const Picture invitation("invite-friends", [](Stage& stage) {
    std::vector<kssocial::KSSocialUser> friends;
    // Each name serves as the user's id too, so no two may be equal. One of them starts with a
    // line break tag, which shows what markup in a name does to the window.
    for (const char* const name :
         {"Tobias", "Marigold", "Ned", "Agatha Applewhite", "<br>Bert", "Cora", "Dill"})
        friends.push_back({.userId = name, .fullName = name});
    UserController::instance()->socialFriendsReceived(kssocial::SocialNetwork::Facebook, friends);
    // Comes after the friends were handed over, so that they are there when the window is set up.
    SocialFriendInviteWindow::instance()->init();
    show(stage, SocialFriendInviteWindow::instance());
});

static const Picture warning("games-service-warning",
                             [](Stage& stage) { show(stage, GameCenterWarning::instance()); });
