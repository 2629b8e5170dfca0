/*
 * Builds the support pages as HTML text. `supportPage` finds a page by its name, and the page
 * functions put phrases into small pieces such as paragraphs, links and forms, which `webPage`
 * wraps in the shared head and frame. The pieces insert their text as it is, because phrases are
 * already HTML; text from a request has to pass through `escaped` first. Links and forms name
 * their targets relatively, by the same words that `supportPage` knows.
 */
#include "server/services/Pages.h"

#include "server/services/PagePhrases.h"
#include "server/transports/WebServer.h"

#include <map>

namespace server {

// The title here is the same for all pages; a page's own title goes into its heading. Radio
// buttons are kept out of the full width, so that each shares a line with its stars.
static constexpr const char* kHead = R"(<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Tillbrook</title>
<style>
body { margin: 0; padding: 2em 1em; background: #7fbf4d; color: #5b3a1e; font: 18px/1.5 sans-serif }
main { max-width: 34em; margin: auto; padding: 1em 2em 2em; border: 8px solid #c98b4f; border-radius: 22px;
       background: #fff4da }
label, textarea, label input:not([type=radio]) { display: block; box-sizing: border-box; width: 100%; margin: .4em 0 }
input, textarea, button { padding: .4em .8em; border: 2px solid #8d5a2d; border-radius: 12px; font: inherit }
button { border-color: #3f8f2c; background: #6cc24a; color: #fff; font-weight: bold }
a { color: #2d7bb0 }
</style>
)";

// One `required` is enough, since radio buttons of the same name form a group and the browser then
// asks for a choice among the five.
static constexpr const char* kStars =
    R"(<label><input type="radio" name="stars" value="5" required> ★★★★★</label>
<label><input type="radio" name="stars" value="4"> ★★★★</label>
<label><input type="radio" name="stars" value="3"> ★★★</label>
<label><input type="radio" name="stars" value="2"> ★★</label>
<label><input type="radio" name="stars" value="1"> ★</label>
)";

// Meant for text between tags. Quotes stay as they are, so the result doesn't belong in an
// attribute.
static std::string escaped(const std::string& text) {
    std::string html;
    for (const char character : text)
        html += character == '<' ? "&lt;" : character == '&' ? "&amp;" : std::string{character};
    return html;
}

// HTML ends a paragraph by itself at the next block, so no closing tag is written.
static std::string paragraph(const std::string& text) { return "<p>" + text + "\n"; }

static std::string link(const std::string& page, const std::string& text) {
    return "<a href=\"" + page + "\">" + text + "</a>";
}

static std::string labelled(const std::string& text, const std::string& field) {
    return "<label>" + text + " " + field + "</label>\n";
}

static std::string button(const std::string& text) { return "<button>" + text + "</button>"; }

static std::string form(const std::string& page, const std::string& html) {
    return "<form method=\"post\" action=\"" + page + "\" enctype=\"multipart/form-data\">\n" + html +
           "\n</form>\n";
}

std::string webPage(const PagePhrases& phrase, const std::string& title, const std::string& html) {
    return "<!DOCTYPE html>\n<html lang=\"" + phrase.language() + "\">\n" + kHead + "<main>\n<h1>" + title +
           "</h1>\n" + html + "</main>\n";
}

// Title and text go in unescaped, so a caller with text from elsewhere has to escape it.
std::string noticePage(const PagePhrases& phrase, const std::string& title, const std::string& text) {
    return webPage(phrase, title, paragraph(text) + paragraph(link("home", "Tillbrook")));
}

static std::string homePage(const PagePhrases& phrase) {
    return webPage(phrase, "Tillbrook",
                   paragraph(phrase("page_home_text")) + "<ul>\n<li>" +
                       link("redeem", phrase("page_redeem_title")) + "\n<li>" +
                       link("community", phrase("page_community_title")) + "\n<li>" +
                       link("feedback", phrase("help_report")) + "\n<li>" +
                       link("privacy", phrase("privacy_policy")) + "\n</ul>\n");
}

static std::string privacyPage(const PagePhrases& phrase) {
    return webPage(phrase, phrase("privacy_policy"),
                   paragraph(phrase("page_privacy_kept")) + paragraph(phrase("page_privacy_seen")) +
                       paragraph(phrase("page_privacy_place")));
}

static std::string communityPage(const PagePhrases& phrase) {
    return webPage(phrase, phrase("page_community_title"),
                   paragraph(phrase("page_community_text")) + paragraph(phrase("page_community_accounts")));
}

static std::string updatePage(const PagePhrases& phrase) {
    return webPage(phrase, phrase("page_update_title"), paragraph(phrase("page_update_text")));
}

static std::string redeemPage(const PagePhrases& phrase) {
    // The placeholder only shows the form of a code; the browser checks no more than that the
    // field isn't empty.
    const char* const field = R"(<input name="code" required autofocus placeholder="0000-0000-0000">)";
    return webPage(
        phrase, phrase("page_redeem_title"),
        form("redeem", labelled(phrase("page_redeem_code"), field) + button(phrase("page_redeem_send"))));
}

// Posts to "feedback" like the form of feedbackPage, but with "stars" and without "email", so
// whatever takes the post has to cope with either.
static std::string ratePage(const PagePhrases& phrase) {
    const char* const field = R"(<textarea name="message" rows="4" maxlength="2000"></textarea>)";
    return webPage(phrase, phrase("page_rate_title"),
                   form("feedback", kStars + labelled(phrase("page_rate_message"), field) +
                                        button(phrase("feedback_send"))));
}

static std::string feedbackPage(const PagePhrases& phrase, const WebRequest& request) {
    // A request may bring its own wording for the page's texts, and the game's phrase stands in
    // where it is empty. With "send" given as "Go", the button says Go. These fields hold labels:
    // "email" here is the text beside the input, not an address.
    const auto word = [&request](const char* name, const std::string& otherwise) {
        const std::string given = request.field(name);
        return given.empty() ? otherwise : escaped(given);
    };
    const char* const email = R"(<input type="email" name="email" maxlength="200">)";
    const char* const message = R"(<textarea name="message" rows="8" maxlength="2000" required></textarea>)";
    return webPage(phrase, word("feedback", phrase("feedback_feedback")),
                   paragraph(word("title", phrase("feedback_title"))) +
                       form("feedback", labelled(word("email", phrase("feedback_email")), email) +
                                            labelled(word("body", phrase("feedback_body")), message) +
                                            button(word("send", phrase("feedback_send"))) + " " +
                                            link("home", word("cancel", phrase("feedback_cancel")))));
}

std::optional<std::string> supportPage(const std::string& name, const PagePhrases& phrase,
                                       const WebRequest& request) {
    // Holds the pages that need nothing but phrases; feedback also needs the request and so is
    // handled apart. The map is built once, at the first call.
    static const std::map<std::string, std::string (*)(const PagePhrases&)> pages{
        {"home", homePage},     {"privacy", privacyPage}, {"community", communityPage},
        {"redeem", redeemPage}, {"update", updatePage},   {"rate", ratePage},
    };
    if (name == "feedback") return feedbackPage(phrase, request);
    const auto page = pages.find(name);
    if (page == pages.end()) return std::nullopt;
    return page->second(phrase);
}

}
