/*
 * Buys an area of land through its window, first with too few resources and then with enough, and
 * checks the command, the stock and the window after each try.
 */
#include "Classes/ExpandFarm/ExpandFarm.h"

#include "Classes/GameLogic/GameLogic.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/TestAtlas.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ExpandFarm, ClosesOnlyWhenTheAreaIsBoughtAndThatIsOnce) {
    constexpr int areaObject = -2;
    constexpr int posts = 177;
    FarmStage stage;
    const ErrorLog missingPictures;
    writeAtlas("Interface", {"W"}, {});
    const auto vertex = [](int x, int y) { return Record{{"x", x}, {"y", y}}; };
    const List polygon{vertex(10, 20), vertex(13, 20), vertex(13, 25), vertex(10, 25)};
    setTable(&DataHolder::expansions,
             Record{{"401", Record{{"resources", Record{{"177", 2}}}, {"polygon", polygon}}}});
    setTable(&DataHolder::resources, Record{{"177", Record{{"storageType", "barn"}}}});
    setPlayer(6);
    stage.load({});
    UserController& user = *UserController::instance();
    user.setResources(Record{{"177", 1}});
    ServerConnection::instance();
    takeSentCommands();

    // The reference keeps the window alive after it closes.
    const engine::Ref<ExpandFarm> window(ExpandFarm::instance());
    window->initExpandFarm(areaObject, {{posts, 2}});
    WindowManager::instance()->addWindow(window.get());
    // One post of the two needed: nothing is sent and the window stays.
    window->onExpandClick(nullptr);
    EXPECT_EQ(ExpandFarm::existing(), window.get());
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    user.setResources(Record{{"177", 5}});
    window->onExpandClick(nullptr);
    EXPECT_EQ(ExpandFarm::existing(), nullptr);
    // The area was bought by the click, so buying it again fails, sends no second command and
    // takes no more posts: 5 - 2 leaves 3.
    EXPECT_FALSE(GameLogic::instance()->buyExpansion(areaObject));
    EXPECT_THAT(takeSentCommands(), ElementsAre("buyExpansion expansionId=401"));
    EXPECT_EQ(user.getResourceCount(posts), 3);
    // Lets the closing play out while the stage still exists.
    stage.run(1);
}
