#pragma once

class AButton;
namespace engine {
class Node;
}

// Who taps in a rhythm has chosen his next tap before he can see what this one brings, and must not pay for
// that. So a button that shows brilliants takes no taps until the player can have read it. That is longest
// for one that has come up under his finger, which may come back there after a tap elsewhere.

// A window opens, or the one above it has closed. It can be seen after so many seconds.
void keepPricesUnread(engine::Node* window, float secondsUntilSeen);
// A button is new, comes into view or has another caption.
void keepPricesUnread(AButton* button);
// A new one that counts as showing brilliants: its price stands beside it, or is something else that won't
// come back.
void markAsPriced(AButton* button);
bool isPriceUnread(const AButton& button);
// Whether the finger was put down beside that purchase and has slid onto it: it meant something else.
bool isSlidOnto(const AButton& purchase);
