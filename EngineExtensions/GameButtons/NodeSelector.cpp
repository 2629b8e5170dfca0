/*
 * Runs a stored handler on its target once the target's class has been checked; a null target
 * fails that check.
 */
#include "EngineExtensions/GameButtons/NodeSelector.h"

#include "NQ/ErrorReport.h"

void NodeSelector::call(engine::Object* target, engine::Node* sender) const {
    if (!isOfClass_(target)) return reportError("The target is not of its handler's class");
    (target->*function_)(sender);
}
