// Opens a window of a player's size: 60 texts, 80 pictures and a list of 200 items. Prints the milliseconds
// of making it, of the frame that shows it first and of a frame in which its list moves.

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/HeaderWindow.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "driver/ProcessorTime.h"
#include "engine/director/Director.h"
#include "tests/support/GameFiles.h"
#include "tests/support/GlScreen.h"

#include <cstdio>
#include <vector>

using namespace engine;

// Builds a shop window with everything made in its constructor, then times its life over 21 runs
// in one process. Each run makes a window and hands it to the window manager, times the next
// frame, lets 40 frames pass unmeasured, times 20 frames that each follow a shift of the list, and
// removes the window. The scene and its batches and texts stay throughout, so only the window is
// made anew. The first making is also printed by itself, beside the medians.
class ShopWindow : public HeaderWindow {
public:
    ShopWindow() {
        initWithSize(1700, 1200);
        setTitle("Shop");
        Batch* const icons = Batch::create(this, "Icons");
        for (int i = 0; i < 80; ++i)
            icons->addSprite(i % 2 ? "corn.png" : "carrot.png")->setPosition(cell(i));
        // The texts use the same cells as the first 60 pictures and so lie on them.
        for (int i = 0; i < 60; ++i) {
            HtmlLabel* const price = HtmlLabel::create("250 coins", "font_default.fnt");
            price->setPosition(cell(i));
            addChild(price);
        }

        list = ScrollView2::create({innerSize.width / 2, innerSize.height}, ScrollVertical);
        for (int i = 0; i < kItems; ++i) {
            Node* const item = Node::create();
            item->addChild(
                GroupSprite9x::createWithGroupName("slot", {innerSize.width / 2, kItemHeight - 4}));
            item->addChild(HtmlLabel::create("Sunny Meadow", "font_description.fnt"));
            // The place given is the item's middle, hence the half: item 0 stands at 40 and item
            // 199 at 15960, within a content height of 200 * 80 = 16000.
            list->addChildAtPos(item, {innerSize.width / 4, (static_cast<float>(i) + 0.5f) * kItemHeight});
        }
        list->setContentSize({innerSize.width / 2, kItems * kItemHeight});
        addChild(list);
    }

    ScrollView2* list;

private:
    static constexpr int kItems = 200;
    static constexpr float kItemHeight = 80;

    // Ten cells to a row, 70 apart across and 50 between rows. Cell 23 is column 3 of row 2: x =
    // 210 - 320 = -110, y = 100 - 200 = -100.
    static Point cell(int i) {
        return {static_cast<float>(i % 10 * 70 - 320), static_cast<float>(i / 10 * 50 - 200)};
    }
};

int main() {
    useGameFiles(BUILD_FOLDER "/package");
    const GlScreen screen;
    const Ref<Scene> scene = makeRef<Scene>();
    Director::instance().runScene(scene.get());
    scene->addChild(WindowManager::instance());
    WindowManager::instance()->setPosition({480, 320});
    // What the game's screen holds all the time.
    Batch::create(scene.get(), "Interface")->addSprite("gold_coin.png");
    Batch::create(scene.get(), "Icons")->addSprite("corn.png");
    for (const char* const font : {"font_default.fnt", "font_caption.fnt", "font_description.fnt"})
        scene->addChild(HtmlLabel::create("7", font));
    const auto runFrame = [] { Director::instance().runFrame(1.0f / 60); };

    std::vector<double> making;
    std::vector<double> firstFrames;
    std::vector<double> movingFrames;
    // The first one also loads the frame's pictures.
    for (int run = 0; run < 21; ++run) {
        ShopWindow* window = nullptr;
        making.push_back(millisecondsOf([&] {
            window = new ShopWindow;
            WindowManager::instance()->addWindow(window);
        }));
        firstFrames.push_back(millisecondsOf(runFrame));
        for (int i = 0; i < 40; ++i) runFrame();
        for (int i = 0; i < 20; ++i) {
            // The shift itself is not timed, only the frame after it. Twenty shifts of 20 points
            // move the list by 400, the height of five items.
            window->list->setContentOffset(window->list->getContentOffset() + Point{0, 20});
            movingFrames.push_back(millisecondsOf(runFrame));
        }
        window->safeRemove();
        // One more frame runs after the removal, outside the timings, before the next window is
        // made.
        runFrame();
    }
    std::printf("first make %.2f\nmake %.2f\nfirst frame %.2f\nmoving frame %.2f\n", making.front(),
                median(making), median(firstFrames), median(movingFrames));
}
