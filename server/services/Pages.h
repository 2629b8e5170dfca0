#pragma once

#include <optional>
#include <string>

namespace server {

class PagePhrases;
struct WebRequest;

// A page that the game links to. The feedback form takes the words that the query has for it.
std::optional<std::string> supportPage(const std::string& name, const PagePhrases& phrase,
                                       const WebRequest& request);
// One with a heading above that HTML.
std::string webPage(const PagePhrases& phrase, const std::string& title, const std::string& html);
// One that answers a form.
std::string noticePage(const PagePhrases& phrase, const std::string& title, const std::string& text);

}
