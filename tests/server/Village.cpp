/*
 * Lets tests talk to the server as players do, without a network. Players are registered and
 * logged in through the authorization, and their commands then go straight to the game, which
 * answers into each client's message list. All of it shares one world and the clock that the test
 * sets.
 */
#include "tests/server/Village.h"

#include "tests/server/DamagedCommands.h"

#include <fstream>

void Village::usePlan(const std::string& plan) {
    // The temporary stream closes at the end of this statement, so the file is complete before
    // fromFile reads it.
    std::ofstream(home.path / "plan.json") << plan;
    authorization_.emplace(world, server::FarmPlan::fromFile(home.path / "plan.json"));
}

Value Village::authorize(const Value& credentials, const std::string& action, const Value& uid) {
    // A test that sets no plan gets the built-in one at its first request.
    if (!authorization_) authorization_.emplace(world, server::FarmPlan::builtIn("first"));
    return authorization_->answer(authRequest(credentials, action, uid),
                                  {"127.0.0.1", 1, "http://127.0.0.1:2"});
}

int Village::registerFarm(const Value& credentials) {
    const int uid = authorize(credentials, "register").at("user_created").at("uid").intValue();
    authorize(credentials, "select_user", uid);
    return uid;
}

Village::Player Village::newPlayer(const std::string& deviceName) {
    return logIn(authorize(device(deviceName), "login", registerFarm(device(deviceName))));
}

Village::Player Village::logIn(const Value& pass, const Members& more) {
    const Player player = std::make_shared<Client>();
    player->pass = pass;
    player->uid = pass.at("eid").intValue();
    Value request = more;
    // The login takes number 0; send raises the counter first, so the first command goes out as 1.
    request.merge(loginRequest(pass, std::to_string(now) + ";0"));
    game.receive(player, request);
    return player;
}

Value Village::send(const Player& player, const std::string& command, Members keys) {
    // This needs the keys whole, so it comes before they are moved into the request.
    tryDamaged(world, player->uid, command, keys, triedDamages_);
    Value request = std::move(keys);
    request.merge(Members{{"rc", command},
                          {"sq", command},
                          {"uniqid", std::to_string(now) + ";" + std::to_string(++player->counter)},
                          {"sendServerTime", now}});
    player->messages.clear();
    game.receive(player, request);
    // The reply comes first and events follow it, which is why tests look for events in the last
    // message. With no message at all, at throws.
    const Value reply = player->messages.at(0);
    EXPECT_EQ(reply.at("rs").intValue(), 1) << reply;
    EXPECT_EQ(reply.at("uniqid").toStr(), request.at("uniqid").toStr());
    EXPECT_EQ(reply.at("sq").toStr(), command);
    EXPECT_EQ(reply.at("tm").intValue(), now);
    return reply;
}

// The farm comes from a transaction that ends here without a commit, so tests use it for reading.
server::Farm Village::farmOf(int uid) { return server::Transaction(world).farm(uid); }
