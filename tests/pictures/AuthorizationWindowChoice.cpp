#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"
#include "tests/support/GameTables.h"

// More farms of a games service than it has room for: no login on a desktop comes to that.
static const Picture farmChoice("farm_choice", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    const auto farm = [](int uid, const char* name, const char* network) {
        return Record{{"uid", uid},   {"name", name}, {"level", uid}, {"reg_time", 1'420'113'600},
                      {"gp_id", "g"}, {network, "7"}};
    };
    const List farms{farm(12, "Jolly Piggy", "mob_id"), farm(4, "Солнечная ферма", "fb_id"),
                     farm(2, "Third", "gc_id"), Record{{"uid", 3}}};
    AuthorizationWindowChoice::instance()->initWithUsers(farms, AuthorizationTypeBoundFarms);
    WindowManager::instance()->addWindow(AuthorizationWindowChoice::instance());
});
