#pragma once

// So many stars make the next thimble game the super game, here and on the server.
inline constexpr int kStarsForSuperGame = 3;
