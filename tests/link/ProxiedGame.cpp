/*
 * Brings up the game against a real server process with a proxy before each of its two ports, and
 * plays it forward to known states. The constructor prepares the package folder, the saved farm
 * and the answers of Java, and has each authorisation reply rewritten so that the game connects to
 * the proxies. After that, start builds the scene and logs in. The waiting methods advance the
 * game's clock in small steps and settle between them, because the server answers in real time.
 */
#include "tests/link/ProxiedGame.h"

#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Authorization.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQSettings.h"
#include "NQ/Text.h"

#include <climits>

namespace fs = std::filesystem;

// Gives the test its own copies, so that it can change a table without touching the package. The
// folder's name must end in a slash, as the file name is simply appended.
static void packageTables(const std::string& package) {
    for (const fs::directory_entry& file : fs::directory_iterator(PACKAGE)) {
        const std::string name = file.path().filename();
        if (name.starts_with("AMF_en_")) fs::copy_file(file, package + name);
    }
}

static const std::vector<std::string> kServerOptions = {"--for-driver", "--clock", "1700000000"};

// The members are set up in the order of their declaration: the server must run before it can
// register a farm, the farm's keys hold the port for the socket's proxy, and Java's answer needs
// the port of the web proxy.
ProxiedGame::ProxiedGame()
    : program_(home_.path, kServerOptions), firstKeys_(program_.registerFarm("ann")), web(program_.port()),
      socket(firstKeys_.at("port").toStr()),
      java({{"ru/quorvo/games/android/tillbrook/Tillbrook.getAuthorizationAddress()Ljava/lang/String;",
             "http://127.0.0.1:" + web.port()},
            {"ru/quorvo/games/mobile/unique/Unique.getAndroidId()Ljava/lang/String;",
             device("ann").at("mob").at("nqgsId").toStr()},
            {"ru/quorvo/games/mobile/utils/Utils.isOnline()Z", true}}) {
    packageTables(folders.package);
    NQ::NQSettings::instance()->setObject(Record{{"uid", firstKeys_.at("eid")}},
                                          Authorization::kSavedFarmKey);

    // The authorisation names the proxies. All ports that the system chooses have five digits.
    const auto redirect = [this, webPort = program_.port(), gamePort = firstKeys_.at("port").toStr(),
                           socketPort = socket.port()](std::string& reply) {
        // Equal lengths keep the reply's announced length true. The game's port is replaced only
        // where it occurs last.
        replaceAllOccurrences(reply, ":" + webPort, ":" + web.port());
        reply.replace(reply.rfind(gamePort), gamePort.size(), socketPort);
        return Proxy::Pass;
    };
    // In effect for all logins of a test, since each reconnect may ask for the authorisation
    // again.
    web.strike(Proxy::ToGame, "content_url", redirect, INT_MAX);
}

void ProxiedGame::start(TransportType transport) {
    transport_ = transport;
    socket.setOpen(transport == TransportTypeSocket);
    BaseGameNode* const root = BaseGameNode::instance();
    scene->addChild(root);
    root->addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(MainMapInterface::instance());
    WindowManager::instance()->addWindow(LoadingScreen::instance());
    // Both callbacks are set before the request, so that its answer finds them.
    Authorization::instance()->setAuthSuccessCallback(
        BoundCallCreator::create(root, &BaseGameNode::authSuccess));
    Authorization::instance()->setAuthFailCallback(BoundCallCreator::create(root, &BaseGameNode::authFail));
    root->requestAuth();
    playUntilLoggedIn();
    // The game could also have got in by the other transport, and the test would then strike the
    // wrong proxy.
    ASSERT_EQ(server.getTransportType(), transport_);
}

// Counts logins from the moment of the call, so one that was answered earlier doesn't end the
// wait. At most 50 seconds of game time pass before it fails. Afterwards the map must be loaded,
// and the loading screen and alerts gone.
void ProxiedGame::playUntilLoggedIn() {
    const int before = loginsAnswered;
    const auto isAnswered = [&] { return loginsAnswered > before; };
    for (int step = 0; step < 100 && !isAnswered(); ++step) {
        pass(0.5f);
        settle();
        // No time-out runs while the answer is on its way.
        const bool hasLoginLeft = server.getIsConnectedToTovan() && server.getSendingBuffer().empty() &&
                                  !server.getLockExpMoneyResourcesServerUpdate();
        // Waits in real time for the answer, but also ends when the link is lost, so that the next
        // steps can try again.
        ASSERT_TRUE(!hasLoginLeft || await([&] { return isAnswered() || !server.getIsConnectedToTovan(); }));
    }
    ASSERT_TRUE(isAnswered());
    // What was lost leaves again, and then the game asks for the farm anew.
    ASSERT_TRUE(sendsAll());
    for (int step = 0; step < 100 && MapController::instance()->getIsMapObjectsLoadingAtCurMoment(); ++step) {
        pass(0.1f);
    }
    pass(0.5f);
    ASSERT_FALSE(WindowManager::instance()->containsWindow(LoadingScreen::existing()));
    ASSERT_FALSE(isAlertShown());
}

void ProxiedGame::playUntilDropped() {
    ASSERT_TRUE(drops(20));
    ASSERT_FALSE(isAlertShown());
}

bool ProxiedGame::isAlertShown() { return SilenceAlert::existing() || Alerts::existing(); }

// The proxy lives on without the server and would still take connections, so it is closed as well.
void ProxiedGame::killServer() {
    socket.setOpen(false);
    program_.kill();
}

// Over HTTP the socket stays closed, or the game could change its transport at the next login.
void ProxiedGame::restartServer() {
    program_.restart(kServerOptions);
    socket.setOpen(transport_ == TransportTypeSocket);
}
