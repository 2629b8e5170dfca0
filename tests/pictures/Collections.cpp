/*
 * Draws the window for inviting friends from collections, 0.65 seconds after it was added, with a
 * fake Java side that reports a login to network 1 alone.
 */
#include "Classes/Collections/InviteFriendsFromCollectionsWindow.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/UniqData/NQUniqData.h"
#include "tests/pictures/Picture.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"

static const Picture invitation("invite-for-collections", [](Stage& stage) {
    const FakeJava java{{{"com/kestronet/kssocial/KSSocialCpp.isLoggedIn(I)Z",
                          FakeJava::Function([](int network) { return network == 1; })}}};
    {
        // Takes the error that asking for the language raises here, which would fail the picture.
        // The block ends the log early, so that errors of the window itself still count.
        const ErrorLog unknownDevice;
        NQUniqData::instance()->language();
    }
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(InviteFriendsFromCollectionsWindow::instance());
    stage.run(0.65f);
});
