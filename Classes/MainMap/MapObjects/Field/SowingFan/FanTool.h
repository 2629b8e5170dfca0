#pragma once

// What an item of the sowing fan does.
enum FanTool : int {
    NoTool = 0,
    ToolSow = 1,
    ToolHarvest = 2,
    ToolAskWater = 3,
    ToolPostHelp = 4, // asks for water on a social network
    ToolRestoreTree = 5,
    ToolRotate = 6,
    ToolPutAway = 7,
    ToolDelete = 8,
    ToolDestroy = 9,  // with a resource
    ToolSpeedup = 10, // the growth popup; it has no item
    ToolChestKey = 11,
    ToolNextPage = 12,
};

inline bool isLongPressTool(FanTool tool) {
    return tool == ToolRotate || tool == ToolPutAway || tool == ToolDelete;
}
