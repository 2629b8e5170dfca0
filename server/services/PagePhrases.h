#pragma once

#include "server/Value.h"

#include <string>

namespace server {

class Content;
struct WebRequest;

// The one that a browser's "Accept-Language" likes best of the game's languages; English when it names none.
std::string preferredLanguage(std::string accepted);

// The game's phrases as HTML, in the language of the browser that asks. One that is missing shows its id.
class PagePhrases {
public:
    PagePhrases(const Content& content, const WebRequest& request);

    const std::string& language() const { return language_; }
    std::string operator()(const std::string& id) const;

private:
    std::string language_;
    Value phrases_;
};

}
