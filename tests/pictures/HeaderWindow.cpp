/*
 * Builds a window with a scrolling list of goods above a button, and draws it on its way in and
 * once it is open. The constructor works upwards from the bottom of the inner area: the button
 * comes first, and the list takes the height that is left. fill() then places the goods in the
 * list's own coordinates and finally tells the list how large its content is.
 */
#include "Classes/FarmWindow/HeaderWindow.h"

#include "EngineExtensions/GameButtons/ButtonText.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

// What a silo may look like: a list of goods with a button below it.
class SiloPicture : public HeaderWindow {
public:
    SiloPicture() {
        initWithSize(1100, 900);
        setTitle("Silo");

        ScaleButton* const button = ButtonText::create(batch->getSprite("btn_green.png"), this, nullptr,
                                                       "Expand", "font_caption.fnt");
        const engine::Size buttonSize = button->getContentSize();
        const float space = buttonSize.height / 4;
        // The frame's position is its middle, so half the inner height below it lies the lower
        // edge that the button and the list are measured from.
        const float bottom = frameSkin->getPosition().y - innerSize.height / 2;
        button->setPosition({0, bottom + space + buttonSize.height / 2});
        buttonsController->addButton(button);

        // The three spaces lie below the button, between button and list, and above the list. With
        // an inner height of 700 and a button of 80, a space is 20 and the list gets 700 - 80 - 60
        // = 560.
        const float listHeight = innerSize.height - buttonSize.height - space * 3;
        ScrollView2* const list =
            ScrollView2::create({innerSize.width - space * 2, listHeight}, ScrollVertical);
        list->setPosition({0, bottom + space * 2 + buttonSize.height + listHeight / 2});
        fill(*list);
        addChild(list);
    }

private:
    static void fill(ScrollView2& list) {
        constexpr int kColumns = 5;
        const float side = list.getViewSize().width / kColumns;
        Batch* const icons = Batch::create(list.getContainerContentProxy(), "Icons");
        int count = 0;
        for (const char* const name :
             {"corn",   "carrot", "tomato", "strawberry", "wheat", "apple",  "cabbage",
              "pear",   "egg",    "milk",   "potato",     "onion", "grapes", "lemon",
              "cherry", "peach",  "honey",  "wool",       "melon", "peas"}) {
            // Goes row by row through square cells: the eighth name has count 7, so it stands in
            // column 2 of row 1, at 2.5 and 1.5 sides. The count may go up only after this.
            const engine::Point centre{side * (static_cast<float>(count % kColumns) + 0.5f),
                                       side * (static_cast<float>(count / kColumns) + 0.5f)};
            ++count;
            GroupSprite9x* const slot =
                GroupSprite9x::createWithGroupName("slot", {side * 0.88f, side * 0.88f});
            list.addChildAtPos(slot, centre);
            engine::Sprite* const icon = icons->getSprite(std::string(name) + ".png");
            icon->setPosition({0, side * 0.1f});
            icon->setScale(0.75f);
            slot->addChild(icon);
            // The count has already gone up, so the first slot shows 7 and the sixth 6 * 7 % 40 =
            // 2.
            HtmlLabel* const number =
                HtmlLabel::create(std::to_string(count * 7 % 40), "font_description.fnt");
            number->setPosition({0, side * -0.3f});
            slot->addChild(number);
        }
        // The division drops a row that is not full, so the number of names has to stay a multiple
        // of kColumns: twenty names make four rows.
        list.setContentSize({list.getViewSize().width, side * static_cast<float>(count / kColumns)});
    }
};

static const Picture headerWindow("window", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(new SiloPicture);
    stage.run(0.35f);
    // Saved at 0.35 seconds, while the window is still moving; the final picture follows at 0.65.
    stage.save("opening");
    stage.run(0.3f);
});
