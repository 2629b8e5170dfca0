#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>
#include <map>
#include <string>

class CallerProtocol;

enum BannetEntityType : int {
    BannetShowcase = 1,
    BannetBanner = 2,
};

// The game services of the Java layer. What it lacks does nothing, and gives "" or false.
class NQGSCpp {
public:
    using Params = std::map<std::string, std::string>;
    using PromoCodeCallback = std::function<void(const NQ::NQAmfCpp&)>;

    static void authorizeUser(const std::string& id);
    static std::string getNQGSOpenUDID();
    static std::string getModelName();
    static std::string getGoogleAccountPrimary();

    // The game stays connected behind this one.
    static void openFeedbackWindow();
    static void openFeedbackWindowWithStrings(const std::string& feedback, const std::string& title,
                                              const std::string& email, const std::string& body,
                                              const std::string& send, const std::string& cancel);
    static void rateItWithStrings(const std::string& title, const std::string& rate,
                                  const std::string& cancel, const std::string& feedback);
    static void gotoRate();

    // The callback gets this and every later result, {"error": text} for a failure, until another request
    // replaces it or its owner is destroyed.
    static void createPromoCode(int type, const CallerProtocol& owner, PromoCodeCallback callback);

    // Keeps this list of the player's codes in place of the last one, unless it is empty.
    static void updatePromoCodes(const NQ::NQAmfCpp& codes);

    // The time is in UNIX seconds.
    static void addLocalPush(const std::string& text, int id, long time);
    static void removeLocalPush(int id);

    static void setShowcaseTitle(const std::string& title);
    static void setShowcaseBackButtonTitle(const std::string&) {}
    static void loadData(BannetEntityType type);
    static void open(BannetEntityType type);
    static void close(BannetEntityType type);
    // Its end is told to NQGSProtocol.
    static void showNqgsAd();

    // Analytics. Every event also carries the level of the farm on screen.
    static void flurryEvent(const std::string& name, const Params& params = {});
    static void flurryEventStart(const std::string& name, const Params& params = {});
    static void addMetric(int id, int a, int b, int value);

    // The player's choice not to have his data sold.
    static bool shouldShowCCPAButton();
    static bool getCurrentCCPAUserPrefrences();
    static void setUserChangedCCPAPrefrences(bool choice);

    // Undefined for null, and for a text that is no JSON.
    static NQ::NQAmfCpp createAmfFromJson(const std::string& text);
    static NQ::NQAmfCpp createAmfFromJsonValue(const nlohmann::json& value);

    // What the Java layer's answers come to.
    static void loadServerDataDidFinished(const std::string& json);
    static void loadPromoBannersDidFinish(const std::string& json);
    static void promoCodeDidArrive(const NQ::NQAmfCpp& result);
    static void release(BannetEntityType type);
};
