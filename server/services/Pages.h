#pragma once

#include <optional>
#include <string>

namespace server {

struct WebRequest;

// The HTML of a page that the game links to. The feedback form takes its words from the query.
std::optional<std::string> supportPage(const std::string& name, const WebRequest& request);
// One with a heading above that HTML.
std::string webPage(const std::string& title, const std::string& html);
// One that answers a form.
std::string noticePage(const std::string& title, const std::string& text);

}
