/*
 * Runs the whole server on the local host. serve opens the database, checks the farms, builds the
 * services, gives each group of web routes its handlers, starts the web servers and then
 * alternates between the game's due work and the context's traffic until a signal stops it. The
 * handlers keep references to locals of serve, so these are declared before the web servers and
 * outlive them. Most handlers decode a request, call a service and serialize its answer.
 */
#include "server/Server.h"

#include "Classes/GameData/ById.h"
#include "Classes/Network/DiskFull.h"
#include "NQ/NQMD5.h"
#include "server/Log.h"
#include "server/farms/Neighbours.h"
#include "server/rules/GlobalEvents.h"
#include "server/rules/Ladder.h"
#include "server/services/Authorization.h"
#include "server/services/Content.h"
#include "server/services/Driver.h"
#include "server/services/Game.h"
#include "server/services/Newspaper.h"
#include "server/services/Portal.h"
#include "server/services/PortalSite.h"
#include "server/services/Social.h"
#include "server/services/Store.h"
#include "server/services/Support.h"
#include "server/transports/Certificate.h"
#include "server/transports/Frames.h"
#include "server/transports/HttpTransport.h"
#include "server/transports/SocketTransport.h"
#include "server/transports/WebServer.h"

#include <asio/post.hpp>
#include <asio/signal_set.hpp>
#include <asio/use_future.hpp>
#include <sys/stat.h>

#include <chrono>
#include <future>
#include <iostream>

using namespace std::chrono_literals;

namespace server {

static constexpr const char* kHost = "127.0.0.1";

static std::filesystem::path databaseIn(const std::filesystem::path& home) {
    // Takes all rights from group and others, for the folder and whatever the process creates
    // later, so it must come before both.
    umask(S_IRWXG | S_IRWXO);
    std::error_code failure;
    std::filesystem::create_directories(home, failure);
    // An existing folder is no failure to create_directories, so the right to write is checked
    // apart.
    if (failure || access(home.c_str(), W_OK) != 0)
        throw std::runtime_error("The folder " + home.string() + " can't be written.");
    return home / "farms.db";
}

// Clients whose server was restarted come back to the port that they know.
static int lastGamePort(World& world) {
    const auto rows = Transaction(world).database.run("SELECT value FROM settings WHERE name = 'gamePort'");
    // 0 before a port was ever stored; serve then stores the one that the socket transport really
    // has.
    return rows.empty() ? 0 : rows[0].number(0);
}

static void keepGamePort(World& world, int port) {
    Transaction transaction(world);
    transaction.database.run("REPLACE INTO settings VALUES ('gamePort', ?)", {port});
    transaction.commit();
}

// A body that can't be decoded counts as an empty record, unlike in serveAuthorization, which
// answers it with an error.
static Value recordIn(const WebRequest& request) { return decodeRequest(request.body).value_or(Value()); }

// The addresses are copied into the handler, as the caller passes a temporary; the authorization
// is held by reference.
static void serveAuthorization(WebServer& web, Authorization& authorization, Addresses addresses) {
    web.post(R"(proj/auth\.php)", [&authorization, addresses](const WebRequest& request) {
        try {
            const std::optional<Value> record = decodeRequest(request.body);
            if (!record) return Value(Members{{"error", "ERROR_BAD_REQUEST"}}).serializeAmf();
            return authorization.answer(*record, addresses).serializeAmf();
        } catch (const DiskFull& failure) {
            log(failure.what());
            return Value(Members{{"error", kDiskFullError}}).serializeAmf();
        } catch (const StorageError& failure) {
            log(failure.what());
            return Value(Members{{"error", "ERROR_SERVER_UNAVAILABLE"}}).serializeAmf();
        }
    });
}

static void serveContent(WebServer& web, const Content& content) {
    // At most three digits, so stoi can't overflow.
    web.get(R"(shr/avatars/(\d{1,3})\.png)",
            [&](const WebRequest& request) { return content.avatar(std::stoi(request.captures[0])); });
    web.get(R"(shr/a/config_(\w{2})\.amf)",
            [&](const WebRequest& request) { return content.index(request.captures[0]); });
    // The pattern lets only letters, digits and underscores through, so a name holds neither slash
    // nor dot.
    web.get(R"(shr/a/(\w{2})/(\w{1,40})\.amf)", [&](const WebRequest& request) {
        return content.table(request.captures[0], request.captures[1]);
    });
}

static void serveSocial(WebServer& web, World& world) {
    web.post(R"(proj/pub/friends_info\.php)", [&](const WebRequest& request) {
        // Serialized once, as the digest must be that of the very bytes behind it.
        const std::string profiles = friendsInfo(world, recordIn(request)).serializeAmf();
        return md5(profiles) + profiles;
    });
    web.post("network/invite", [&](const WebRequest& request) {
        deliverInvitation(world, request.body);
        return "";
    });
    web.post(R"(proj/pub/soc_api\.php)",
             [&](const WebRequest& request) { return publish(world, recordIn(request)).serializeAmf(); });
}

static void serveNewspaper(WebServer& web, World& world, const Content& content) {
    web.get(R"(proj/pub/market_get_adv\.php)", [&](const WebRequest& request) {
        const std::string adverts =
            marketAdverts(world, request.number("user_id"), request.number("level"), request.number("count"))
                .serializeAmf();
        return md5(adverts) + adverts;
    });
    web.get(R"(shr/a/news\.json)", [&](const WebRequest&) { return promoBanners(content, world.now()); });
}

static void serveGlobalEvents(WebServer& web, World& world) {
    web.get(R"(shr/a/guestEventData\.amf)", [&](const WebRequest&) {
        Transaction transaction(world);
        return eventStateFile(transaction).serializeAmf();
    });
}

static void serveLeagues(WebServer& web, World& world) {
    // rating_egg/12345/2_17 gives the captures rating_egg, 12345, 2 and 17; the first chooses the
    // kind of rating, the others are the numbers passed on.
    web.get(R"(shr/a/(rating|rating_egg)/(\d{1,10})/(\d)_(\d{1,4})\.amf)",
            [&](const WebRequest& request) -> std::optional<std::string> {
                const auto number = [&request](int capture) {
                    // Ten digits can exceed 32 bits; what readId doesn't accept counts as 0.
                    return readId(request.captures[capture]).value_or(0);
                };
                Transaction transaction(world);
                const Value rows =
                    leagueTable(transaction, request.captures[0] == "rating" ? Rating::Week : Rating::Eggs,
                                number(1), number(2), number(3));
                if (rows.isUndef()) return std::nullopt;
                return rows.serializeAmf();
            });
}

static void serveGame(WebServer& web, HttpTransport& transport) {
    const std::string path = "game/([0-9a-f]{32})";
    web.get(path, [](const WebRequest&) { return ""; }); // the client's probe
    web.post(path, [&](const WebRequest& request) -> std::string {
        // One address serves both directions: an empty body polls, any other is posted as a
        // message and gets an empty answer.
        if (request.body.empty()) return transport.poll(request.captures[0]);
        transport.post(request.captures[0], recordIn(request));
        return "";
    });
}

static void serveStore(WebServer& web, World& world, Game& game) {
    web.post("store/purse", [&](const WebRequest& request) { return lookIntoPurse(world, request.body); });
    web.post("store/receipt", [&](const WebRequest& request) -> std::optional<std::string> {
        if (!redeemReceipt(game, request.body)) return std::nullopt;
        return "";
    });
}

// Waits until what has arrived is answered and what was sent has left. One that has stopped is given up.
static void catchUp(asio::io_context& context) {
    // The work runs on the thread that runs the context, so the caller must be on another one, or
    // it would wait for itself. poll takes only what is ready and returns.
    const std::future<void> done = asio::post(context, asio::use_future([&context] { context.poll(); }));
    // A stopped context never runs the posted work; the short wait lets the loop notice that.
    while (!context.stopped() && done.wait_for(100ms) != std::future_status::ready) {
    }
}

void serve(const Options& options) {
    asio::io_context context;
    asio::signal_set signals(context);
    for (const int signal : options.endSignals) signals.add(signal);
    // This wait also counts as work, so until a signal comes run_for doesn't return early for want
    // of any.
    signals.async_wait([&context](const asio::error_code&, int) { context.stop(); });

    SettableClock clock(options.clock);
    // A clock set by the options also seeds chance; otherwise the seed is random.
    World world(
        databaseIn(options.home), options.package, [&clock] { return clock.now(); },
        Chance(options.clock.value_or(std::random_device()())));
    Transaction(world).verifyFarms();
    const FarmPlan firstFarm =
        options.farm.empty() ? FarmPlan::builtIn("first") : FarmPlan::fromFile(options.farm);
    renameNeighbours(firstFarm.neighbourNames());
    settleNeighbours(world);
    Authorization authorization(world, firstFarm);
    const Content content(options.package, [&world] { return world.now(); });
    Game game(world);
    HttpTransport httpTransport(game);
    Portal portal(world, game);
    const Certificate certificate(options.home / "portal.pem", kHost);

    WebServer web(kHost, options.port);
    WebServer secureWeb(kHost, 0, &certificate);
    SocketTransport socketTransport(context, game, kHost, lastGamePort(world));
    // The port is known only once the transport exists; from here it goes to the settings and into
    // the authorization's addresses.
    keepGamePort(world, socketTransport.port());
    serveAuthorization(web, authorization, {kHost, socketTransport.port(), web.address()});
    serveContent(web, content);
    serveSocial(web, world);
    serveNewspaper(web, world, content);
    serveSupport(web, world, content, game);
    serveGlobalEvents(web, world);
    serveLeagues(web, world);
    serveGame(web, httpTransport);
    servePortal(web, secureWeb, certificate, content, portal);
    serveStore(web, world, game);
    if (options.isForDriver) serveDriver(web, world, game, clock, [&context] { catchUp(context); });
    // All routes are in place before the first request can arrive.
    secureWeb.start();
    web.start();
    // endl flushes, so that a reader behind a pipe gets the address at once.
    std::cout << web.address() << std::endl;

    while (!context.stopped()) {
        // run_for hands back after about a second, so due work and the sweep get their turn
        // between stretches of traffic.
        game.doWhatIsDue();
        httpTransport.sweep();
        context.run_for(1s);
    }
    game.stop();
    // A stopped context runs no handlers until it is restarted, so without this poll would do
    // nothing.
    context.restart();
    context.poll(); // the last messages leave
    context.stop(); // a driver that still waits for it gives up
}

}
