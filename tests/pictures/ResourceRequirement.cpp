/*
 * Builds a window in which four resources are required, one above the other, and draws it before
 * and after the player buys what is missing. The window owns the four requirements and passes a
 * press on a buy button to the one that the button's tag names. Products, stock and money are set
 * up first, so that the slots come out differently.
 */
#include "Classes/ResourceRequirement/ResourceRequirement.h"

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/support/Finger.h"
#include "tests/support/Player.h"
#include "tests/support/Products.h"

// What an extension of the barn may ask for.
class ExtensionPicture : public HeaderWindow {
public:
    ExtensionPicture() {
        initWithSize(1000, 1000);
        setTitle("Barn");
        Batch* const icons = Batch::create(this, "Icons");
        const float step = innerSize.height / 4;
        for (int i = 0; i < 4; ++i) {
            ResourceRequirementConfig config;
            config.resourceId = i + 1;
            config.count = 10;
            config.ownerWindow = this;
            config.buySelector = &ExtensionPicture::onBuyResource;
            config.batch = batch.get();
            config.iconBatch = icons;
            config.x = -innerSize.width / 8;
            // Spreads the slots evenly about the frame's middle, from the top down: with a step of
            // 250 and the frame at 0 they lie at 375, 125, -125 and -375. Cutting off fractions
            // keeps them on whole points.
            config.y = std::trunc(frameSkin->getPosition().y + (1.5f - static_cast<float>(i)) * step);
            config.spacing = static_cast<float>(NQDefine::choose(160, 80, 40));
            config.buttonTag = i;
            slots[i].place(config);
        }
    }

    // The buttons call the window and not the slot, so the tag has to stay a valid index, from 0
    // to 3, as the constructor set it.
    void onBuyResource(Node* button) { slots[button->getTag()].onBuyResource(); }

    std::array<ResourceRequirement, 4> slots;
};

static const Picture requirements("requirements", [](Stage& stage) {
    const auto price = [](int count, int type) { return Record{{"price", count}, {"priceType", type}}; };
    setProducts({{1, "plank", price(3, 1)},
                 {2, "nails", price(1, 2)},
                 {3, "bolt", price(1234, 1)},
                 {4, "brick", price(5, 1)}});
    setPlayer(1);
    UserController& user = *UserController::instance();
    // Of the 10 that each slot asks for, 6 planks are missing, which at 3 each come to 18 of the
    // 100 coins. One nail is missing, priced in the other money, of which there is none. All bolts
    // are missing, and there are more than enough bricks.
    user.setResources(Record{{"1", 4}, {"2", 9}, {"4", 25}});
    user.updateMoney(100, 0);

    stage.root().addChild(WindowManager::instance());
    // The order of 1 puts the drops in front of the windows.
    stage.root().addChild(DropController::instance(), 1);
    const auto window = engine::makeRef<ExtensionPicture>();
    window->retain();
    WindowManager::instance()->addWindow(window.get());
    stage.run(0.6f);
    stage.save("short");

    const auto tapPlus = [&](int slot) {
        // Asks the slot for its button at each tap and touches it where it stands, so that no
        // coordinates have to follow the layout.
        const engine::Node* const button = window->slots[slot].getBuyButton();
        Finger::tap(button->anchoredToWorld({}));
    };
    tapPlus(0);
    stage.run(0.1f);
    stage.save("bought");
    stage.run(1);
    // The nail costs money that the player does not have, so this shows what follows when a
    // purchase cannot be paid.
    tapPlus(1);
    stage.run(0.6f);
});
