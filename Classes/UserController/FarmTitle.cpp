#include "Classes/UserController/FarmTitle.h"

#include "Classes/UserController/UserController.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "NQ/Localization/Phrase.h"

std::string farmTitle() {
    const std::string name = UserController::instance()->getFarmName();
    return name.empty() ? phrase("unnamed_farm") : plainText(name);
}
