#pragma once

namespace server {

class Game;
class WebServer;
class World;

// The pages that the game links to, their forms, and promo codes.
void serveSupport(WebServer& web, World& world, Game& game);

}
