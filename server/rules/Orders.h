#pragma once

// The orders on a player's board, in the slots from 1 on.
namespace server {

class Farm;
class Transaction;

// Puts a new order in the place of whatever the slot holds, and tells the owner.
void postOrder(Transaction& transaction, Farm& farm, int slot);

// A chore: fills the slots that his level gives, and those whose wait or special order has ended.
void tendOrders(Transaction& transaction, Farm& farm);

// For the driver: in the first slot.
void bringSpecialOrder(Transaction& transaction, Farm& farm);

}
