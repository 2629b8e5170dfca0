#pragma once

// Base of windows that leave those below them in use, such as one that only says something.
class SharesScreen {
public:
    virtual ~SharesScreen() = default;
};
