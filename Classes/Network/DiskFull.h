#pragma once

// What the server answers when its disk is full. It is this machine's, so the player can make room.
inline constexpr const char* kDiskFullError = "ERROR_DISK_FULL";
