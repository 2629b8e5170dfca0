/*
 * Lets the player name the farm. Each change of the text is filtered, cut to the greatest length
 * and written back to the field, and the button is enabled only while the length is right. onTick
 * filters and checks the text once more, sends the name to the server, offers to share it unless
 * the tutorial is running, updates the player's own data and closes the window.
 */
#include "Classes/Settings/FarmNameDialog.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/PersonalData.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/Text.h"
#include "engine/text/Utf8.h"

#include <algorithm>

// This name counts as no name at all: the window then opens with the keyboard, and the field is
// emptied once typing starts.
static constexpr const char* kDefaultName = "Farm Name";
static constexpr int kFewestLetters = 4;
static constexpr int kMostLetters = 20;

static bool isAllowed(unsigned character) {
    struct Range {
        unsigned first;
        unsigned last;
    };
    // Both ends belong to a range, so a single character is written twice. One between two ranges,
    // such as 0xC5, is refused.
    static constexpr Range allowed[]{
        {0x09, 0x0A},   {0x20, 0x7E},     {0xA0, 0xA1},     {0xAB, 0xAB},     {0xBB, 0xBB},   {0xBF, 0xC4},
        {0xC8, 0xCA},   {0xCC, 0xCE},     {0xD1, 0xD6},     {0xD9, 0xDD},     {0xDF, 0xE4},   {0xE7, 0xEF},
        {0xF1, 0xF6},   {0xF9, 0xFD},     {0xFF, 0xFF},     {0x153, 0x153},   {0x401, 0x401}, {0x410, 0x44F},
        {0x451, 0x451}, {0x2026, 0x2026}, {0x2116, 0x2116}, {0xD55C, 0xD55C},
    };
    return std::any_of(std::begin(allowed), std::end(allowed), [character](const Range& range) {
        return character >= range.first && character <= range.last;
    });
}

std::string FarmNameDialog::guardValidFarmName(const std::string& name) {
    constexpr int mostRemoved = 30;
    // Line breaks have to go here, because 0x0A is among the allowed characters and would pass the
    // filter below.
    const std::string text = stringReplace(name, "\n", "");
    std::string valid;
    int removed = 0;
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t begin = position;
        const unsigned character = engine::utf8::next(text, position);
        // From 0x80 on, a character takes at least two bytes in UTF-8, so one that took a single
        // byte is broken. Without this test a stray byte 0xE9 could pass as the allowed character
        // of that number.
        const bool isBrokenByte = character >= 0x80 && position == begin + 1;
        if ((isAllowed(character) && !isBrokenByte) || removed == mostRemoved) {
            // Copies the bytes as they stand, so a character of several bytes stays whole.
            valid.append(text, begin, position - begin);
        } else {
            ++removed;
        }
    }
    return valid;
}

bool FarmNameDialog::isFarmNameGood(const std::string& name) {
    // Counts letters, not bytes: four letters of two bytes each are 8 bytes long but just long
    // enough.
    const int length = HtmlLabel::getUtf8StringLen(name);
    return length >= kFewestLetters && length <= kMostLetters;
}

// --- The window ---

FarmNameDialog::FarmNameDialog() = default;

FarmNameDialog::~FarmNameDialog() = default;

FarmNameDialog* FarmNameDialog::show() { return showNew(new FarmNameDialog); }

void FarmNameDialog::initialization() {
    initWithSize(1640, 410);
    setTitle(phrase("farm_name_title"));
    const auto [width, height] = getContentSize();
    // Made before the field, which moves left by half of the button's width to leave room for it.
    okButton_ = addButton(this, &FarmNameDialog::onTick, batch, "btn_ok.png",
                          at(width / 2 - 3 * static_cast<float>(frameMargin), 0).anchor(1, 0.5f).z(11));
    addField({-okButton_->getContentSize().width / 2, 0}, 0.8f * width);

    // The same distance on every device: at the top of a large screen, but below the middle of a small one,
    // where the field moves the scene up for the keyboard.
    const int screenHeight = static_cast<int>(NQDefine::height() / getWindowScale());
    // For a height of 1536 this gives 522, and for 400 it gives -46.
    const auto y = static_cast<float>(screenHeight / 2 - 205 - 41);
    setPosition({0, y});
    setWindowRect({-width / 2, y + (header->getContentSize().height - height) / 2, width, height});
}

void FarmNameDialog::addField(engine::Point middle, float width) {
    field_.create(this, this, "Enter Name", width, middle);
    // Light enough to stand out from the outline of the font.
    field_->setColorSpaceHolder({200, 185, 160});
    // Without personal data the field simply stays empty.
    if (const PersonalData* const self = UserController::instance()->getSelfPersData())
        field_->setString(self->getName(), false);
}

// Who has no name yet can type at once.
void FarmNameDialog::windowOpened() {
    HeaderWindow::windowOpened();
    const std::string name = UserController::instance()->getFarmName();
    if (name.empty() || name == kDefaultName) field_->showKeyboard();
}

bool FarmNameDialog::onTextFieldAttachWithIME(engine::TextFieldBase*) {
    if (UserController::instance()->getFarmName() == kDefaultName) field_->setString("", false);
    return false;
}

void FarmNameDialog::onTextFieldTextChanged(engine::TextFieldBase*, const char* text, int) {
    // Pasting can add many letters at once, so the loop goes on until the name fits. Each pass
    // cuts at the start of the last character, never inside it: 23 letters take three passes.
    std::string name = guardValidFarmName(text);
    while (HtmlLabel::getUtf8StringLen(name) > kMostLetters) name.resize(engine::utf8::lastPosition(name));
    field_->setString(name, false);
    // Judged on the cut text, so here only a name that is too short can disable the button.
    const bool isGood = isFarmNameGood(name);
    okButton_->setIsEnabled(isGood);
    okButton_->setColor(isGood ? engine::Color{255, 255, 255} : engine::Color{128, 128, 128});
}

void FarmNameDialog::onTick(Node*) {
    const std::string name = guardValidFarmName(field_->getString());
    // A name of the wrong length leaves the window open and sends nothing.
    if (!isFarmNameGood(name)) return;
    ServerConnection::instance()->setUserName(name);
    if (!TutorialManager::instance()->isActive())
        FacebookShareController::instance()->share(ShareNamedFarm, name, ShareAsksPlayer);
    // The server has been given the name by now. If the personal data is missing, only the local
    // copy isn't updated; that is reported, and the window still closes.
    if (PersonalData* const self = UserController::instance()->getSelfPersData()) {
        self->setName(name);
    } else {
        reportError("selfPersonalData == NULL");
    }
    clcClose(this);
}
