/*
 * Lays out the settings pages: a shrunk title and a column of wide buttons, each with an icon and
 * a text. A page calls initPage() first, then addRows() and addBackRow(), which place their
 * buttons through buttLabel(). Heights are counted from the middle of the page, so rows start
 * positive and go down.
 */
#include "Classes/NewSettings/SettingsPage.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "EngineExtensions/Batch/CustomShaders.h"

static constexpr const char* kRowPicture = "btn_thin.png";

ScaleButton* SettingsPage::buttLabel(FarmWindow* window, Batch* group, int y, NodeSelector handler,
                                     const char* iconName, const std::string& text, bool enabled) {
    ScaleButton* const button =
        addTo(window->buttonsController,
              ScaleButton::create(makePicture(group, kRowPicture), window, handler), at(0, y));
    const int width = button->getWidth();
    const int middle = button->getHeight() / 2;
    // The text starts at a fifth of the width and may fill three quarters, so it ends at 95% at
    // the latest. On a button 800 wide that is 160 to 760, with the icon at 88.
    shrinkToFit(addLabel(button, text, Font::Default, at(width / 5, middle).anchor(0, 0.5f).z(11)),
                width * 0.75f);
    engine::Sprite* const icon = addPicture(button, group, iconName, at(width / 9, middle));
    if (!enabled) {
        button->setIsEnabled(false);
        desaturateSprite(button->getSprite());
        desaturateSprite(icon);
    }
    return button;
}

void SettingsPage::initPage(const char* titleId) {
    initWithSize(1000, 1140);
    setTitle(phrase(titleId));
    // Must follow setTitle(), as the width depends on the translated text.
    shrinkToFit(titleLabel, 0.88f * header->getContentSize().width);
}

float SettingsPage::rowHeight() const { return makePicture(batch, kRowPicture)->getContentSize().height; }

// With a page 1140 high and rows of 100, row 0 lies at 570 - 150 = 420 and row 1 at 295. The step
// is cut to a whole number before it is multiplied, which keeps the distances equal.
int SettingsPage::rowY(int row, float indent) const {
    const float height = rowHeight();
    return static_cast<int>(getContentSize().height / 2 - 1.5f * height - indent) -
           row * static_cast<int>(1.25f * height);
}

// Numbering starts at 0 in each call, so a second group needs an indent to clear the first.
void SettingsPage::addRows(std::initializer_list<Row> rows, float indent) {
    int number = 0;
    for (const Row& row : rows)
        buttLabel(this, batch.get(), rowY(number++, indent), row.handler, row.icon, phrase(row.phraseId),
                  row.enabled);
}

void SettingsPage::addBackRow() { addBackRow(getContentSize().height / -2.8f); }

void SettingsPage::addBackRow(float y) {
    buttLabel(this, batch.get(), static_cast<int>(y), &SettingsPage::clcClose, "icon_back.png",
              phrase("back"), true);
}
