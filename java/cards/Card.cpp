// What a phone's store and advertising network lay over the game. The Java layer that stands in for them has
// no widgets of its own, and borrows the game's; the game knows nothing of this.
#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/Text.h"
#include "engine/java/JavaBridge.h"

#include <string>
#include <vector>

// An address that is too long for one line comes in several.
static std::string plainLines(const std::string& text) {
    std::vector<std::string> lines;
    explode(text, "\n", &lines);
    for (std::string& line : lines) line = plainText(line);
    std::string marked;
    implode(marked, "<br>", lines);
    return marked;
}

static std::string textWith(const std::string& details, const std::string& phraseId) {
    constexpr std::size_t most = 3;
    std::vector<std::string> parts;
    explode(plainLines(details), "|", &parts);
    parts.resize(most);
    return phrase(phraseId, parts[0], parts[1], parts[2]);
}

// It has no animations, as the game may stand still behind it.
class Card : public HeaderWindow {
public:
    // The kind names its phrases. The button comes after so many seconds.
    Card(const std::string& kind, const std::string& details, int seconds)
        : isVideo_(kind == "video"), secondsLeft_(seconds) {
        topMode = 1;
        initWithSize(1300, 900);
        const std::string name = "card_" + kind;
        setTitle(phrase(name + "_title"));
        const bool isOfStore = kind == "store" || kind == "purse" || kind == "over";
        const char* const picture = isOfStore ? "cards/stall.png" : "cards/television.png";
        addTo(this, orEmptySprite(engine::Sprite::create(picture)), at(-byDevice(330), byDevice(70)));
        addLabel(this, centered(textWith(details, name + "_text")), Font::Description,
                 at(byDevice(270), byDevice(70)), byDevice(620));
        const Placement below = at(0, -byDevice(270));
        button_ = addButton(this, &Card::onAccept, batch, "ambar_btn.png", phrase(name + "_button"), below);
        if (isOfStore) markAsPriced(button_);
        countdown_ = addLabel(this, "", Font::Caption, below);
        count();
    }

    void startAddingAnimation() override { windowOpened(); }
    void startRemovingAnimation() override { baseClcClose(); }
    void clickOutsideWindow() override {}

    // However it goes.
    void onExitScene() override {
        HeaderWindow::onExitScene();
        engine::java::callVoid("ru/quorvo/games/android/tillbrook/Cards", "closed", "(Z)V", isAccepted_);
    }

private:
    void count() {
        button_->setVisible(secondsLeft_ == 0);
        button_->setIsEnabled(secondsLeft_ == 0);
        countdown_->setString(secondsLeft_ == 0 ? "" : std::to_string(secondsLeft_));
        // What was watched to its end is paid, even if a reload of the farm takes the card away.
        if (isVideo_ && secondsLeft_ == 0) isAccepted_ = true;
        if (secondsLeft_-- > 0) callLater(1, this, &Card::count);
    }

    void onAccept(Node* sender) {
        isAccepted_ = true;
        clcClose(sender);
    }

    ScaleButton* button_ = nullptr;
    HtmlLabel* countdown_ = nullptr;
    const bool isVideo_;
    int secondsLeft_;
    bool isAccepted_ = false;
};

extern "C" JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_android_tillbrook_Cards_nativeShow(
    JNIEnv* env, jclass, jstring kind, jstring details, jint seconds) {
    auto* const card = new Card(engine::java::toText(env, kind), engine::java::toText(env, details), seconds);
    if (WindowManager::instance()->addWindow(card)) return JNI_TRUE;
    card->discard();
    return JNI_FALSE;
}
