#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/FarmWindow/InputField.h"
#include "Classes/SocialNetwork/Portal.h"
#include "NQ/NQSingleton.h"
#include "engine/input/TextFieldBase.h"

#include <string>

class Batch;
class Task;

struct AuthParams {
    std::string login;
    std::string password;
};

// The login to the maker's portal, by name and password. However the window is closed, the listeners of
// MainSocialDelegate hear whether the player has logged in there.
class KestroAuthViewController : public FarmWindow,
                                 public NQSingleton<KestroAuthViewController>,
                                 public engine::TextFieldDelegate {
public:
    static void show();

    // The stored login. What is missing is empty.
    static bool isLoggedIn();
    static std::string getKestroUid();
    static std::string getKestroAccessToken();
    static void removeLoginRect();

    KestroAuthViewController();

    void loginToKestro(Node*);
    void clcClose(Node* sender) override;
    bool onBackKey() override;
    bool onTextFieldAttachWithIME(engine::TextFieldBase* field) override;
    bool onTextFieldDetachWithIME(engine::TextFieldBase* field) override;
    void onTextFieldLeft(engine::TextFieldBase* field) override;

private:
    void addForm(Batch* batch, float top, float width);
    void onSignUp(Node*);
    void onRestorePassword(Node*);
    void showMessage(const char* phraseId);
    static void hideLoadingCircle();

    // The two requests on the worker's thread, each with its result on the render thread.
    void loggingBgFunc(Task* task, AuthParams params);
    void loggingCallback(std::string token);
    void getUidBgFunc(Task* task, std::string token);
    void getUidCallback(std::string uid);

    const Portal portal_;
    InputField loginField_;
    InputField passwordField_;
    std::string uncheckedToken_; // whose user id is being asked for
    bool hasLoggedIn_ = false;
};
