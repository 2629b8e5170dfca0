/*
 * Gives an unnamed farm a phrase for its title, and passes other names through plainText so that
 * they show as typed.
 */
#include "Classes/UserController/FarmTitle.h"

#include "Classes/UserController/UserController.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "NQ/Localization/Phrase.h"

std::string farmTitle(const std::string& name) {
    return name.empty() ? phrase("unnamed_farm") : plainText(name);
}

std::string farmTitle() { return farmTitle(UserController::instance()->getFarmName()); }
