#include "server/services/Pages.h"

#include "server/transports/WebServer.h"

#include <map>

namespace server {

static constexpr const char* kHead = R"(<!DOCTYPE html>
<meta charset="utf-8">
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

static const std::map<std::string, std::string> kPages{
    {"home", R"(<h1>Tillbrook</h1>
<p>Sow beds, feed animals, bake, fill orders and trade with your neighbours.
<ul>
<li><a href="redeem">Redeem a promo code</a>
<li><a href="community">The neighbours</a>
<li><a href="feedback">Write to us</a>
<li><a href="privacy">Privacy policy</a>
</ul>)"},
    {"privacy", R"(<h1>Privacy policy</h1>
<p>This server keeps your farm and its name, your promo codes, and the messages and ratings that you send, with your
e-mail address if you give one. The keys by which it knows your device and your accounts are kept only as hashes.
<p>Other players see your farm, its name and its level. Nothing is sold, and nothing is handed to anybody else.
<p>Unless you play on somebody else's server, all of this lies in the game's folder on your own computer. Remove that
folder, and it is gone.)"},
    {"community", R"(<h1>The neighbours</h1>
<p>The social networks of Tillbrook are made up, and so are the people in them. They are good neighbours all the same:
open the friends' bar in the game to visit them, follow them, and they will soon look after your trees.
<p>Connect an account under Settings, Accounts to meet more of them.)"},
    {"redeem", R"(<h1>Redeem a promo code</h1>
<form method="post" action="redeem">
<label>Your code <input name="code" required autofocus placeholder="0000-0000-0000"></label>
<button>Redeem</button>
</form>)"},
    {"update", R"(<h1>A new version is out</h1>
<p>This server needs a newer Tillbrook than yours. Get it from where you got this one, and start it: your farm is kept
here, and waits for you.)"},
    {"rate", R"(<h1>Rate Tillbrook</h1>
<form method="post" action="feedback" enctype="multipart/form-data">
<label><input type="radio" name="stars" value="5" required> ★★★★★</label>
<label><input type="radio" name="stars" value="4"> ★★★★</label>
<label><input type="radio" name="stars" value="3"> ★★★</label>
<label><input type="radio" name="stars" value="2"> ★★</label>
<label><input type="radio" name="stars" value="1"> ★</label>
<label>Anything to add? <textarea name="message" rows="4" maxlength="2000"></textarea></label>
<button>Send</button>
</form>)"},
};

static std::string escaped(const std::string& text) {
    std::string html;
    for (const char character : text)
        html += character == '<' ? "&lt;" : character == '&' ? "&amp;" : std::string{character};
    return html;
}

static std::string framed(const std::string& content) {
    return kHead + ("<main>\n" + content + "\n</main>\n");
}

static std::string feedbackForm(const WebRequest& request) {
    const auto word = [&request](const char* name, const char* otherwise) {
        const std::string given = request.field(name);
        return given.empty() ? otherwise : escaped(given);
    };
    return "<h1>" + word("feedback", "Feedback") + "</h1>\n<p>" +
           word("title", "What would you like to tell us?") +
           "\n<form method=\"post\" action=\"feedback\" enctype=\"multipart/form-data\">\n<label>" +
           word("email", "Your e-mail address (optional)") +
           " <input type=\"email\" name=\"email\" maxlength=\"200\"></label>\n<label>" +
           word("body", "Your message") +
           " <textarea name=\"message\" rows=\"8\" maxlength=\"2000\" "
           "required></textarea></label>\n<button>" +
           word("send", "Send") + "</button> <a href=\"home\">" + word("cancel", "Cancel") + "</a>\n</form>";
}

std::optional<std::string> supportPage(const std::string& name, const WebRequest& request) {
    if (name == "feedback") return framed(feedbackForm(request));
    const auto page = kPages.find(name);
    if (page == kPages.end()) return std::nullopt;
    return framed(page->second);
}

std::string webPage(const std::string& title, const std::string& html) {
    return framed("<h1>" + escaped(title) + "</h1>" + html);
}

std::string noticePage(const std::string& title, const std::string& text) {
    return webPage(title, "\n<p>" + escaped(text) + "\n<p><a href=\"home\">Tillbrook</a>");
}

}
