#include "server/services/PortalSite.h"

#include "server/Json.h"
#include "server/services/Pages.h"
#include "server/services/Portal.h"
#include "server/transports/Certificate.h"
#include "server/transports/WebServer.h"

#include <nlohmann/json.hpp>

namespace server {

// No page repeats what a request has brought.
static const std::string kNameField = R"(<p><label>Name or phone number<br>
<input name="username" autocomplete="username" required></label>)";
static const std::string kCodeField = R"(<p><label>Recovery code<br>
<input name="code" autocomplete="off" required></label>)";
static const std::string kPasswordField = R"(<p><label>New password<br>
<input name="password" type="password" autocomplete="new-password" minlength="8" required></label>)";

static const char* sentenceFor(Portal::Problem problem) {
    switch (problem) {
    case Portal::Problem::BadName:
        return "A name has 3 to 64 characters and no blanks.";
    case Portal::Problem::BadPassword:
        return "A password has 8 to 128 characters.";
    case Portal::Problem::NameTaken:
        return "That name is taken.";
    case Portal::Problem::WrongCode:
        return "Name and recovery code don't belong together.";
    default:
        return "";
    }
}

static std::string formPage(const std::string& title, const std::string& fields, Portal::Problem problem) {
    return webPage(title, std::string("<p><strong>") + sentenceFor(problem) +
                              "</strong><form method=\"post\">" + fields + "<p><button>" + title +
                              "</button></form>");
}

static void serveForm(WebServer& web, const std::string& path, const std::string& title,
                      const std::string& fields,
                      const std::function<Portal::Outcome(const WebRequest&)>& act) {
    web.get(path, [=](const WebRequest&) { return formPage(title, fields, Portal::Problem::None); }, kHtml);
    const auto submit = [=](const WebRequest& request) {
        const Portal::Outcome outcome = act(request);
        if (outcome.problem != Portal::Problem::None) return formPage(title, fields, outcome.problem);
        return webPage("Done",
                       "<p>Go back to the game and log in.<p>Should you forget your password, you will need "
                       "this recovery code. Write it down now:<p><code>" +
                           outcome.recoveryCode + "</code>");
    };
    web.postForm(path, submit, kHtml);
}

static std::string replyWith(const char* name, const std::optional<std::string>& text) {
    return (text ? Json{{name, *text}} : Json{{"error", "invalid_grant"}}).dump();
}

void servePortal(WebServer& web, WebServer& secure, const Certificate& certificate, Portal& portal) {
    constexpr const char* json = "application/json";
    const std::string endpoint =
        Json{{"address", secure.address()}, {"certificate", certificate.text()}}.dump();
    web.get(R"(portal\.json)", [endpoint](const WebRequest&) { return endpoint; }, json);

    const auto token = [&](const WebRequest& form) {
        return replyWith("access_token", portal.issueToken(form.field("username"), form.field("password")));
    };
    const auto check = [&](const WebRequest& form) {
        return replyWith("user_id", portal.check(form.field("access_token")));
    };
    secure.postForm("token", token, json);
    secure.postForm("check", check, json);

    serveForm(web, "us/signup/", "Join the farm club", kNameField + kPasswordField,
              [&](const WebRequest& form) {
                  return portal.signUp(form.field("username"), form.field("password"));
              });
    serveForm(web, "password_reset/", "Set a new password", kNameField + kCodeField + kPasswordField,
              [&](const WebRequest& form) {
                  return portal.resetPassword(form.field("username"), form.field("code"),
                                              form.field("password"));
              });
}

}
