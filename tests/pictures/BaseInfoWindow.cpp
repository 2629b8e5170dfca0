/*
 * Draws an info window with a centred heading and three items of text beside pictures. A subclass
 * fills the window in its constructor, so it is complete when the window manager gets it.
 */
#include "Classes/FarmWindow/BaseInfoWindow.h"

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/support/Finger.h"

class RulesPicture : public BaseInfoWindow {
public:
    RulesPicture() {
        initialization(1500, 1100, "How to play");
        setVerticalIndent(innerSize.height * 0.03f);
        // An item without a picture: the text stands alone.
        addItem(nullptr, "<center>Harvests fill your silo, and your silo feeds the village.</center>",
                "font_default.fnt");
        const std::string text = "Sow a bed, wait until its crop is ripe and bring it in. Water and sun help "
                                 "all that grows, and so do your friends: ask them for <font "
                                 "color=#2F7D32>a can of water</font> when a tree looks dry.";
        // The same text goes with each picture, so differences between the items come from the
        // pictures alone.
        for (const char* const picture : {"btn_green.png", "Global_event_bonus.png", "btn_plus.png"})
            addItem(batch->getSprite(picture), text, "font_description.fnt");
    }
};

static const Picture infoWindow("info_window", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(new RulesPicture);
    stage.run(0.6f);
});
