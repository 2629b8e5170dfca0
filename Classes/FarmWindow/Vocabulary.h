#pragma once

// All that the source file of a screen is written in.

#include "Classes/FarmWindow/ShowNew.h"
#include "Classes/FarmWindow/WindowFrame.h"
#include "Classes/GameData/Icons.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/Phrase.h"
