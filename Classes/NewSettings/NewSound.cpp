/*
 * Builds a settings page with one switch for music and one for sounds, and passes each change to
 * the SoundController. A tap on a SetSwitch leaves its state alone and calls onMusicToggle() or
 * onSoundToggle(). These let flip() decide, and only if it agrees do they store the new state and
 * have it applied.
 */
#include "Classes/NewSettings/NewSound.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/NewSettings/SetSwitch.h"
#include "Classes/SoundController/SoundController.h"

static SoundController& sound() { return *SoundController::instance(); }

static bool isOtherMusicPlaying() { return sound().getMusicPlaybackState() != MusicPlaybackAllowed; }

// Or tells the player why it stays as it is.
static bool flip(SetSwitch& toggle) {
    // Asked again at each tap, since other music may start or stop while the page is open. After a
    // refusal the handler returns without touching the setting.
    if (isOtherMusicPlaying()) {
        MapMessageController::instance()->showOnParent(phrase("MusicPlaybackPlaying"), &toggle, {}, true, 0,
                                                       0.7f, 0);
        return false;
    }
    toggle.setState(!toggle.getState());
    return true;
}

void NewSound::show() { showNew(new NewSound); }

void NewSound::initialization() {
    initPage("settings_sound");
    const float width = getContentSize().width;
    // Both heights are taken from the width: at a width of 1000 the rows stand 400 and 250 above
    // the middle.
    musicSwitch_ =
        addSwitch("settings_music", width / 2.5f, &NewSound::onMusicToggle, sound().isMusicEnabled());
    soundSwitch_ = addSwitch("settings_sound", width / 4, &NewSound::onSoundToggle, sound().isSoundEnabled());
    addBackRow();
}

SetSwitch* NewSound::addSwitch(const char* phraseId, float y, NodeSelector handler, bool isOn) {
    const float reach = getContentSize().width / 3;
    addLabel(this, phrase(phraseId), Font::Default, at(-reach, y).whole().anchor(0, 0.5f));
    SetSwitch* const toggle = addTo(buttonsController, SetSwitch::create(batch.get(), true, this, handler),
                                    at(reach, y).whole().anchor(1, 0.5f));
    toggle->setState(isOtherMusicPlaying() ? !isOn : isOn);
    return toggle;
}

void NewSound::onMusicToggle(Node*) {
    if (!flip(*musicSwitch_)) return;
    // Stored first, so that updateMusicState() runs with the new value in place.
    SoundController::setMusicEnabled(musicSwitch_->getState());
    sound().updateMusicState();
}

void NewSound::onSoundToggle(Node*) {
    if (!flip(*soundSwitch_)) return;
    SoundController::setSoundEnabled(soundSwitch_->getState());
    sound().updateSoundState();
}
