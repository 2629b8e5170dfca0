#pragma once

#include "Classes/Network/AuthAsynkParams.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"
#include "engine/node/Node.h"

#include <map>
#include <memory>

class GameBonus;
class Task;

enum AuthorizationAction : int {
    AuthorizationActionAsk = 0, // the server says what to do
    AuthorizationActionRegister = 1,
    AuthorizationActionLogin = 2,
    AuthorizationActionSelectUser = 3,
};

// What the farm choice offers. A farm is bound when it belongs to an account of the primary network.
enum _AuthorizationType : int {
    AuthorizationTypeDeviceFarms = 0,
    AuthorizationTypeBoundFarms = 1,
};

// Asks the authorisation server for access. An exchange may take several requests and the player's choice of
// a farm; it ends with one of the two callbacks.
class Authorization : public engine::Node, public CallerProtocol, public NQSingleton<Authorization> {
public:
    // Whether the game itself has caused a trip to the background.
    enum Status : int { StatusNone = 0, StatusSocialLogin = 2, StatusExternalScreen = 3 };
    static inline int authStatus = StatusNone;

    // The setting with the record of the farm that was last logged in to.
    static constexpr const char* kSavedFarmKey = "AuthUserFarm";
    // Its record; undefined when there is none.
    static NQ::NQAmfCpp getSavedFarm();

    // The failures of a device that had a farm and gets into none. Only the player may ask for a new one.
    static constexpr const char* kNewPasswordError = "ERROR_NEW_PASSWORD";
    static constexpr const char* kAccountWithoutFarmError = "ERROR_ACCOUNT_WITHOUT_FARM";
    static constexpr const char* kFarmNotFoundError = "ERROR_FARM_NOT_FOUND";
    // Whether the last exchange ended with one of them.
    bool hasLostFarm() const;

    // The farm's record is needed to log in to it or to select it.
    void sendAuth(AuthorizationAction action, const NQ::NQAmfCpp& farm = NQ::NQAmfCpp::NullType);
    // The credentials of every network that the player is logged in to, and of the device.
    NQ::NQAmfCpp getSocial() const;
    // The address of the authorisation server: "https://auth.example.org", and the same without its
    // scheme.
    static std::string getServerAddress();
    static std::string getCurrentServerDomain();

    ACCESSORS(BoundCallPtr, AuthSuccessCallback, authSuccessCallback_)
    ACCESSORS(BoundCallPtr, AuthFailCallback, authFailCallback_)
    // After a success the whole reply, after a failure its text.
    ACCESSORS(NQ::NQAmfCpp, ResultMsg, resultMsg_)
    // The server time of the player's last wall post.
    ACCESSORS(int, PostingTime, postingTime_)
    // Leaves the games services out of the credentials.
    ACCESSORS(bool, PlayWOSN, playWOSN_)
    // From the request for a farm until its map is loaded.
    ACCESSORS(bool, IsAuthorizationNow, isAuthorizationNow_)
    // The seconds that the first request of the process took; -1 before it.
    ACCESSORS(double, RequestToAuthPhpTime, requestToAuthPhpTime_)

    // What linking a network pays, from the table "socNet". Empty for nothing.
    void parseLoginBonuses(const NQ::NQAmfCpp& socNet);
    std::shared_ptr<GameBonus> getLoginBonus(kssocial::SocialNetwork network) const;
    // The networks that the account is linked with, from the player's "socialLinkBonuses".
    void parseSocialLinks(const NQ::NQAmfCpp& links);
    bool hasSocialLink(kssocial::SocialNetwork network) const;
    // Whether the saved farm is that of the games-service account that is logged in now.
    bool checkIsSlotPrimaryFarm() const;

private:
    void performAsynkSendAuth(const NQ::NQAmfCpp& request);
    void sendAuthInThread(Task* task, AuthAsynkParams params);
    void authPerformTimeaut() { sendAuthStage2(false, ""); }
    void sendAuthStage2(bool performed, std::string response);
    void handleError(const NQ::NQAmfCpp& reply);
    void handleSuccess(const NQ::NQAmfCpp& reply);
    void loseFarm(const std::string& error);
    void authRequestFailed(const std::string& text);
    void runFailCallback();

    // Logs in to one of the reply's farms, or lets the player choose.
    void chooseFarm(const NQ::NQAmfCpp& reply);

    BoundCallPtr authSuccessCallback_;
    BoundCallPtr authFailCallback_;
    NQ::NQAmfCpp resultMsg_;
    // The saved farm that the server has refused. Undefined when none was.
    NQ::NQAmfCpp refusedFarm_;
    std::map<kssocial::SocialNetwork, std::shared_ptr<GameBonus>> loginBonuses_;
    std::map<kssocial::SocialNetwork, bool> socialLinks_;
    int postingTime_ = 0;
    bool playWOSN_ = false;
    bool isAuthorizationNow_ = false;
    double requestToAuthPhpTime_ = -1;
};
