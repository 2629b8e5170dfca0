/*
 * Puts a Portal on two web servers. On `secure`, one address trades a name and password for a
 * token and another trades a token for the account's id, both in JSON. On `web`, serveForm() gives
 * the sign-up and reset pages a GET that shows the form and a POST that acts on it. The handlers
 * keep references to the content and the portal, so both must outlive the servers' use of them.
 */
#include "server/services/PortalSite.h"

#include "server/Json.h"
#include "server/services/PagePhrases.h"
#include "server/services/Pages.h"
#include "server/services/Portal.h"
#include "server/transports/Certificate.h"
#include "server/transports/WebServer.h"

#include <nlohmann/json.hpp>

namespace server {

namespace {
struct Form {
    std::string title;
    std::string fields;
};
}

// No page repeats what a request has brought.
static std::string field(const std::string& label, const std::string& attributes) {
    // Label and attributes go into the HTML unescaped, so they must be text of the server's own,
    // never a field of the request.
    return "<p><label>" + label + "<br>\n<input " + attributes + " required></label>";
}

static std::string nameField(const PagePhrases& phrase) {
    return field(phrase("page_account_name"), R"(name="username" autocomplete="username")");
}

static std::string passwordField(const PagePhrases& phrase) {
    // The minimum matches the one in isGoodPassword(), which decides in any case; here it merely
    // lets the browser complain before sending.
    return field(phrase("page_account_password"),
                 R"(name="password" type="password" autocomplete="new-password" minlength="8")");
}

static Form signUpForm(const PagePhrases& phrase) {
    return {phrase("page_account_sign_up"), nameField(phrase) + passwordField(phrase)};
}

static Form resetForm(const PagePhrases& phrase) {
    return {phrase("page_account_reset"),
            nameField(phrase) + field(phrase("page_account_code"), R"(name="code" autocomplete="off")") +
                passwordField(phrase)};
}

static std::string sentenceFor(Portal::Problem problem, const PagePhrases& phrase) {
    switch (problem) {
    case Portal::Problem::BadName:
        return phrase("page_account_bad_name");
    case Portal::Problem::BadPassword:
        return phrase("page_account_bad_password");
    case Portal::Problem::NameTaken:
        return phrase("page_account_name_taken");
    case Portal::Problem::WrongCode:
        return phrase("page_account_wrong_code");
    // Reached for Problem::None, when formPage() shows the form for the first time and the
    // sentence stays empty.
    default:
        return "";
    }
}

static std::string formPage(const PagePhrases& phrase, const Form& form, Portal::Problem problem) {
    // The form names no action, so the browser posts to the page's own address. serveForm()
    // therefore registers both handlers under one path.
    return webPage(phrase, form.title,
                   "<p><strong>" + sentenceFor(problem, phrase) + "</strong><form method=\"post\">" +
                       form.fields + "<p><button>" + form.title + "</button></form>\n");
}

static void serveForm(WebServer& web, const Content& content, const std::string& path,
                      Form (*formIn)(const PagePhrases& phrase),
                      const std::function<Portal::Outcome(const WebRequest&)>& act) {
    // The handlers outlive this call, so the function pointer, and `act` below, are copied.
    // `content` may be held by reference because it belongs to the caller.
    const auto show = [&content, formIn](const WebRequest& request) {
        const PagePhrases phrase(content, request);
        return formPage(phrase, formIn(phrase), Portal::Problem::None);
    };
    const auto submit = [&content, formIn, act](const WebRequest& request) {
        const PagePhrases phrase(content, request);
        const Portal::Outcome outcome = act(request);
        // On a problem the form comes back empty but for the sentence, and the player has to type
        // everything again. Only success shows the recovery code, which can't be fetched later, as
        // the database has just its hash.
        if (outcome.problem != Portal::Problem::None)
            return formPage(phrase, formIn(phrase), outcome.problem);
        return webPage(phrase, phrase("page_account_done"),
                       "<p>" + phrase("page_account_log_in") + "<p>" + phrase("page_account_keep_code") +
                           "<p><code>" + outcome.recoveryCode + "</code>\n");
    };
    web.get(path, show, kHtml);
    web.postForm(path, submit, kHtml);
}

static std::string replyWith(const char* name, const std::optional<std::string>& text) {
    // Success gives an object with the one member `name`, such as "user_id"; nothing gives the
    // error that OAuth uses for a refused login, without telling whether name, password or pause
    // was the reason.
    return (text ? Json{{name, *text}} : Json{{"error", "invalid_grant"}}).dump();
}

void servePortal(WebServer& web, WebServer& secure, const Certificate& certificate, const Content& content,
                 Portal& portal) {
    constexpr const char* json = "application/json";
    // Built once and copied into the handler, so `secure` must already have its final address when
    // this function is called.
    const std::string endpoint =
        Json{{"address", secure.address()}, {"certificate", certificate.text()}}.dump();
    web.get(R"(portal\.json)", [endpoint](const WebRequest&) { return endpoint; }, json);

    // The only thing captured here is `portal`, which is itself a reference to the caller's
    // object. A local variable captured this way would be gone by the time a request comes.
    const auto token = [&](const WebRequest& form) {
        return replyWith("access_token", portal.issueToken(form.field("username"), form.field("password")));
    };
    const auto check = [&](const WebRequest& form) {
        return replyWith("user_id", portal.check(form.field("access_token")));
    };
    secure.postForm("token", token, json);
    secure.postForm("check", check, json);

    serveForm(web, content, "us/signup/", signUpForm, [&](const WebRequest& form) {
        return portal.signUp(form.field("username"), form.field("password"));
    });
    serveForm(web, content, "password_reset/", resetForm, [&](const WebRequest& form) {
        return portal.resetPassword(form.field("username"), form.field("code"), form.field("password"));
    });
}

}
