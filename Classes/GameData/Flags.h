#pragma once

// What the bits of "flags" say of an item in "artikuls".
enum ArtikulFlags : int {
    ArtikulMoves = 1,
    ArtikulCanBeStored = 2,
    ArtikulCanBeCleared = 4, // with a tool
    ArtikulCanBeThrownAway = 8,
};

// What the bits of "flags" say of an object on the map.
enum ObjectFlags : int {
    ObjectIsMirrored = 1,
};

// And of a good in "resources".
enum ResourceFlags : int {
    ResourceIsRare = 1,
    ResourceIsCrop = 2,
    ResourceIsFeed = 4,
};
