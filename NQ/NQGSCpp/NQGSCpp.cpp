#include "NQ/NQGSCpp/NQGSCpp.h"

#include "Classes/Network/Authorization.h"
#include "Classes/Newspaper/NewsHelper.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSettings.h"
#include "NQ/UniqData/NQUniqData.h"
#include "engine/java/JavaBridge.h"

using NQ::NQAmfCpp;

static constexpr char kHelperClass[] = "ru/quorvo/nqgservice/NQGSHelper";

static NQGSCpp::PromoCodeCallback promoCodeCallback;
static std::weak_ptr<const void> promoCodeOwnerLife;
static bool isPromoCodeAwaited = false;

template <class... Values>
static void tell(const char* method, const Values&... values) {
    const engine::java::Arguments arguments{values...};
    engine::java::StaticMethod(kHelperClass, method, engine::java::signature(arguments, "V").c_str())
        .callVoid(arguments);
}

static bool ask(const char* method) {
    return engine::java::callBool(kHelperClass, method, "()Z").value_or(false);
}

static void flurryParamsMapToStrings(const NQGSCpp::Params& params, std::string& keys, std::string& values) {
    const auto append = [&](const std::string& key, const std::string& value) {
        keys += key + "---";
        values += value + "---";
    };
    for (const auto& [key, value] : params) append(key, value);
    append("UserLevel", std::to_string(UserController::instance()->getLevel()));
}

static void tellEvent(const char* method, const std::string& name, const NQGSCpp::Params& params) {
    std::string keys;
    std::string values;
    flurryParamsMapToStrings(params, keys, values);
    tell(method, name, keys, values);
}

void NQGSCpp::authorizeUser(const std::string& id) { tell("authorizeUser", id); }

std::string NQGSCpp::getNQGSOpenUDID() { return getStringFromJni(kHelperClass, "getOpenUDID"); }

std::string NQGSCpp::getModelName() { return getStringFromJni(kHelperClass, "getModelName"); }

std::string NQGSCpp::getGoogleAccountPrimary() {
    return engine::java::callText(kHelperClass, "getGoogleAccountPrimary", "()Ljava/lang/String;")
        .value_or("");
}

void NQGSCpp::openFeedbackWindow() {
    Authorization::authStatus = Authorization::StatusExternalScreen;
    tell("openFeedbackWindow");
}

void NQGSCpp::openFeedbackWindowWithStrings(const std::string& feedback, const std::string& title,
                                            const std::string& email, const std::string& body,
                                            const std::string& send, const std::string& cancel) {
    tell("openFeedbackWindowWithStrings", feedback, title, email, body, send, cancel);
}

void NQGSCpp::rateItWithStrings(const std::string& title, const std::string& rate, const std::string& cancel,
                                const std::string& feedback) {
    tell("rateItWithStrings", title, rate, cancel, feedback);
}

void NQGSCpp::gotoRate() { tell("gotoRate"); }

void NQGSCpp::createPromoCode(int type, const CallerProtocol& owner, PromoCodeCallback callback) {
    // Whoever still waits would wait for ever.
    if (isPromoCodeAwaited) promoCodeDidArrive(NQAmfCpp::Members{{"error", "replaced"}});
    isPromoCodeAwaited = true;
    promoCodeCallback = std::move(callback);
    promoCodeOwnerLife = owner.getLife();
    tell("createPromoCode", type);
}

void NQGSCpp::promoCodeDidArrive(const NQAmfCpp& result) {
    isPromoCodeAwaited = false;
    if (promoCodeOwnerLife.expired()) promoCodeCallback = nullptr;
    // A copy, as it may ask for the next code.
    if (const PromoCodeCallback callback = promoCodeCallback) callback(result);
}

void NQGSCpp::addLocalPush(const std::string& text, int id, long time) {
    tell("addLocalPush", text, id, static_cast<int>(time));
}

void NQGSCpp::removeLocalPush(int id) { tell("removeLocalPush", id); }

void NQGSCpp::setShowcaseTitle(const std::string& title) { tell("bannetSetTitle", title); }

void NQGSCpp::loadData(BannetEntityType type) { tell("bannetLoadData", type); }

void NQGSCpp::open(BannetEntityType type) { tell("bannetOpen", type); }

void NQGSCpp::close(BannetEntityType type) { tell("bannetClose", type); }

void NQGSCpp::release(BannetEntityType type) { tell("bannetRelease", type); }

void NQGSCpp::showNqgsAd() { tell("showNqgsAd"); }

void NQGSCpp::flurryEvent(const std::string& name, const Params& params) {
    tellEvent("flurryEventWithParams", name, params);
}

void NQGSCpp::flurryEventStart(const std::string& name, const Params& params) {
    tellEvent("flurryEventStartWithParams", name, params);
}

void NQGSCpp::addMetric(int id, int a, int b, int value) { tell("addMetric", id, a, b, value); }

bool NQGSCpp::shouldShowCCPAButton() { return ask("shouldShowCCPAButton"); }

bool NQGSCpp::getCurrentCCPAUserPrefrences() { return ask("getCurrentCCPAUserPrefrences"); }

void NQGSCpp::setUserChangedCCPAPrefrences(bool choice) { tell("setUserChangedCCPAPrefrences", choice); }

void NQGSCpp::loadServerDataDidFinished(const std::string& json) {
    const NQAmfCpp data = createAmfFromJson(json);
    updatePromoCodes(data.at("Promos"));
}

void NQGSCpp::updatePromoCodes(const NQAmfCpp& codes) {
    if (!codes.isArray()) return;
    NQAmfCpp storage;
    for (const NQAmfCpp& code : codes.val().array->elements) storage[code.at("id").toStr()] = code;
    if (storage.isArray()) NQ::NQSettings::instance()->setObject(storage, "PROMO_STORAGE");
}

void NQGSCpp::loadPromoBannersDidFinish(const std::string& json) {
    NewsHelper::instance()->processNewsAmf(createAmfFromJson(json));
}
