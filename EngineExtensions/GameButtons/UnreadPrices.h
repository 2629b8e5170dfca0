#pragma once

class AButton;
namespace engine {
class Node;
}

// The second of two quick taps must not pay for what the first one has brought there: a button that shows
// brilliants takes no taps until the player can have read it. That is longest for one that has come up under
// his finger, which may be tapping in a rhythm.

// A window opens, or the one above it has closed. It can be seen after so many seconds.
void keepPricesUnread(engine::Node* window, float secondsUntilSeen);
// A button is new, comes into view or has another caption.
void keepPricesUnread(AButton* button);
// A new one that counts as showing brilliants: its price stands beside it, or is something else that won't
// come back.
void markAsPriced(AButton* button);
bool isPriceUnread(const AButton& button);
