#pragma once

namespace server {

class Content;
class Game;
class WebServer;
class World;

// The pages that the game links to, their forms, and promo codes.
void serveSupport(WebServer& web, World& world, const Content& content, Game& game);

}
