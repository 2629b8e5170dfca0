/*
 * Logs the player in to the portal with two requests in a row, one for a token and one for the
 * user id that belongs to it. Each request runs as a task on the worker's thread and hands its
 * result to a callback, which starts the next step or shows a message. When both succeed, the
 * login is stored and the window closes itself. clcClose then tells MainSocialDelegate how it
 * ended, judging by hasLoggedIn_.
 */
#include "Classes/SocialNetwork/KestroAuthViewController.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Network/Authorization.h"
#include "NQ/NQSettings.h"
#include "NQ/ProtectedStorage.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "NQ/WebView/WebView.h"
#include "SocialSDK/MainSocialDelegate.h"

#include <utility>

using kssocial::SocialNetwork;
using NQ::NQSettings;

// The flag and the id lie in the ordinary settings, the token in the protected storage.
static constexpr const char* kLoggedInKey = "KestroLoggedIn";
static constexpr const char* kUidKey = "KestroUid";
static constexpr const char* kTokenKey = "KestroLoggedAccessToken";

// Line breaks that got into a field would otherwise be sent as part of the name or password.
static std::string guard(std::string text) {
    std::erase(text, '\n');
    return text;
}

// --- The stored login ---

bool KestroAuthViewController::isLoggedIn() { return NQSettings::instance()->boolForKey(kLoggedInKey); }

std::string KestroAuthViewController::getKestroUid() { return NQSettings::instance()->stringForKey(kUidKey); }

std::string KestroAuthViewController::getKestroAccessToken() {
    return NQ::protected_storage::read(kTokenKey);
}

// Flag, id and token go together, so that no token is left behind without its login.
void KestroAuthViewController::removeLoginRect() {
    NQSettings::instance()->removeObject(kLoggedInKey);
    NQSettings::instance()->removeObject(kUidKey);
    NQ::protected_storage::remove(kTokenKey);
}

// --- The window ---

void KestroAuthViewController::show() { WindowManager::instance()->addWindow(instance()); }

// The portal's address comes from the game server in use, and portal_ is const, so it stays the
// same for as long as the window lives.
KestroAuthViewController::KestroAuthViewController() : portal_(Authorization::getServerAddress()) {
    Batch* const batch = addBatch(this, "Interface");
    WindowFrame frame(this, batch, static_cast<int>(byDevice(950, 475, 237)));
    frame.addOutline(phrase("AuthorizationWindow"), byDevice(1120));
    shrinkToFit(frame.titleLabel, frame.plank->getContentSize().width * 0.9f);
    addForm(batch, frame.height / 2 - frame.closeButton->getHeight() / 2 - frame.margin, frame.width * 0.8f);

    addButton(this, &KestroAuthViewController::onSignUp, batch, "btn_Finish.png", phrase("kes_tro_sign_up"),
              at(byDevice(-352), byDevice(-456)));
    addButton(this, &KestroAuthViewController::onRestorePassword, batch, "btn_ask_for_help.png",
              phrase("kes_tro_restore_password"), at(byDevice(222), byDevice(-456)));
}

// The logo's height sets the pace down from the top.
void KestroAuthViewController::addForm(Batch* batch, float top, float width) {
    engine::Sprite* const logo = addPicture(batch, "kestro_logo.png", at(0, 0));
    const float step = logo->getContentSize().height;
    float y = top - 1.2f * step;
    logo->setPosition({0, y});

    // Takes y by reference, so a field lands wherever y stands at the time of the call. With a
    // logo 100 high, the logo is 120 below the top, the fields 230 and 320, the button 430.
    const auto addField = [&](InputField& field, const char* placeholder) {
        field.create(this, this, phrase(placeholder), width, {0, y});
        field->setLabelJusterung(EditBoxLabelInFrame);
        field->setXLabelIdent(static_cast<int>(0.05f * width));
        field->setColorSpaceHolder({200, 200, 200});
    };
    y -= 1.1f * step;
    addField(loginField_, "enter_kestro_login");
    y -= 0.9f * step;
    addField(passwordField_, "enter_kestro_password");
    passwordField_->setIsMasked(true);
    y -= 1.1f * step;
    addButton(this, &KestroAuthViewController::loginToKestro, batch, "settings_btn.png",
              phrase("login_to_kestro"), at(0, y), Font::Caption);
}

bool KestroAuthViewController::onTextFieldAttachWithIME(engine::TextFieldBase* field) {
    field->setPlaceHolder("");
    field->setString(guard(field->getString()).c_str());
    return false;
}

bool KestroAuthViewController::onTextFieldDetachWithIME(engine::TextFieldBase* field) {
    field->setPlaceHolder("");
    return false;
}

// Leaving the name leads on to the password, and leaving the password back to the name.
void KestroAuthViewController::onTextFieldLeft(engine::TextFieldBase* field) {
    InputField& next = field == loginField_.get() ? passwordField_ : loginField_;
    next->click();
}

void KestroAuthViewController::onSignUp(Node*) { NQ::WebView::openExternalUrl(portal_.signUpPage()); }

void KestroAuthViewController::onRestorePassword(Node*) {
    NQ::WebView::openExternalUrl(portal_.passwordResetPage());
}

void KestroAuthViewController::showMessage(const char* phraseId) {
    MapMessageController::instance()->showOnParent(phrase(phraseId), this, {}, true, 0, 0.7f, 0);
}

void KestroAuthViewController::hideLoadingCircle() { LoadingCircle::hide(); }

// While the loading circle is up, the key counts as handled and the window stays open.
bool KestroAuthViewController::onBackKey() { return LoadingCircle::existing() || FarmWindow::onBackKey(); }

void KestroAuthViewController::clcClose(Node* sender) {
    // A second call while the window closes stops here, so the listeners hear one result.
    if (closed || getIsClosing()) return;
    // Keeps the window alive to the end of this method, even if a listener or the closing lets go
    // of it.
    const engine::Ref<KestroAuthViewController> hold(this);
    if (hasLoggedIn_) {
        MainSocialDelegate::instance()->onLoginSuccess(SocialNetwork::Kestro);
    } else {
        // Closing without a completed login is reported as a cancellation by the user, also after
        // failed tries.
        kssocial::KSSocialException cancellation;
        cancellation.type = "KSSUserCancelException";
        MainSocialDelegate::instance()->onLoginError(SocialNetwork::Kestro, cancellation);
    }
    FarmWindow::clcClose(sender);
}

// --- Logging in ---

void KestroAuthViewController::loginToKestro(Node*) {
    const AuthParams params{guard(loginField_->getString()), guard(passwordField_->getString())};
    // An empty field is answered on the spot, without a request or a loading circle.
    if (params.login.empty()) return showMessage("empty_login");
    if (params.password.empty()) return showMessage("empty_password");

    LoadingCircle::show();
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &KestroAuthViewController::loggingBgFunc, nullptr, params));
}

// On the worker's thread, where the request may block. The window is touched in the callback
// alone, and the params are a copy, so later typing doesn't change them.
void KestroAuthViewController::loggingBgFunc(Task* task, AuthParams params) {
    task->addCompleteCallback(BoundCallCreator::create(this, &KestroAuthViewController::loggingCallback,
                                                       portal_.requestToken(params.login, params.password)));
}

void KestroAuthViewController::loggingCallback(std::string token) {
    // The player may have closed the window while the request ran; its result is then dropped.
    if (closed || getIsClosing()) return;
    if (token.empty()) {
        hideLoadingCircle();
        return showMessage("wrong_kestro_auth_data");
    }
    // An earlier login keeps its token for as long as it keeps its id.
    if (!isLoggedIn()) NQ::protected_storage::store(kTokenKey, token);
    // Kept until the user id arrives, as the token replaces that of an earlier login only then.
    // The loading circle stays up across both requests.
    uncheckedToken_ = token;
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &KestroAuthViewController::getUidBgFunc, nullptr, token));
}

void KestroAuthViewController::getUidBgFunc(Task* task, std::string token) {
    task->addCompleteCallback(BoundCallCreator::create(this, &KestroAuthViewController::getUidCallback,
                                                       portal_.requestUserId(token)));
}

void KestroAuthViewController::getUidCallback(std::string uid) {
    if (closed || getIsClosing()) return;
    hideLoadingCircle();
    // The id is checked first, so an empty one leaves the storage untouched. Otherwise the token
    // is moved out of the member and stored. If that fails, neither id nor flag is written, and
    // the window stays open for another try.
    if (uid.empty() || !NQ::protected_storage::store(kTokenKey, std::exchange(uncheckedToken_, "")))
        return showMessage("wrong_kestro_auth_data");

    NQSettings::instance()->setString(uid, kUidKey);
    NQSettings::instance()->setBool(true, kLoggedInKey);
    // Has to be set before clcClose, which would otherwise report a cancellation.
    hasLoggedIn_ = true;
    clcClose(this);
}
