#pragma once

// The daily bonus grows with the days in a row, and begins anew after so many, here and on the server.
inline constexpr int kDaysInRow = 5;
