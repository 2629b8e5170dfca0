/*
 * Asks through one shared window whether to remove a map object, and removes it on yes. The id is
 * kept between show and onYes, so a later show replaces the earlier question's object.
 */
#include "Classes/MainMap/ConfirmDeletion.h"

#include "Classes/FarmWindow/Subject.h"
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/Phrase.h"

void ConfirmDeletion::show(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    if (!record) return;
    ConfirmDeletion* const question = instance();
    question->objectId_ = objectId;
    question->initWarning(phrase("delete_object_warn"), "ShopIcons", artikulIcon(record->getArtikulId()));
    // Looks the object up by its id each time instead of keeping the record, so it notices when
    // the object has gone.
    setSubject(question, [objectId] { return user().getMapObjectDataForObjectId(objectId) != nullptr; });
    WindowManager::instance()->addWindow(question);
}

void ConfirmDeletion::onYes(Node* sender) {
    GameLogic::instance()->removeObject(objectId_);
    clcClose(sender);
}
