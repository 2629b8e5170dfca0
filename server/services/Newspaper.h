#pragma once

#include "server/Value.h"

#include <string>

namespace server {

class Content;
class World;

// What others than the reader advertise, as far as his level lets him buy it. Players come before neighbours.
Value marketAdverts(World& world, int reader, int level, int count);

// The article of these days as the game services' promo banners, in JSON.
std::string promoBanners(const Content& content, int now);

}
