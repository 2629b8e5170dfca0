#pragma once

class AButton;
namespace engine {
class Node;
}

// The second of two quick taps must not pay for what the first one has opened: a button that shows brilliants
// takes no taps until the player can have read it.
void keepPricesUnread(engine::Node* window, float seconds);
bool isPriceUnread(const AButton& button);
