/*
 * Adds the listener to the observers of every protocol it implements when it is built, and removes
 * it when it is destroyed.
 */
#include "tests/support/StateListener.h"

#include "NQ/ObserversContainer.h"

#include <utility>

template <class... Protocols>
struct Registration {
    // The fold makes one call per protocol. The list in AllProtocols must match the base classes,
    // or a protocol's events go unheard.
    static void add(StateListener* listener) { (ObserversContainer<Protocols>::add(listener), ...); }
    static void remove(StateListener* listener) { (ObserversContainer<Protocols>::remove(listener), ...); }
};
using AllProtocols =
    Registration<ExpProtocol, LevelProtocol, MoneyProtocol, ResourceProtocol, GuestProtocol, OrdersProtocol,
                 CourierProtocol, TrainProtocol, FriendsProtocol, CollectionsProtocol, WishProtocol>;

StateListener::StateListener() { AllProtocols::add(this); }

StateListener::~StateListener() { AllProtocols::remove(this); }

std::vector<std::string> StateListener::take() { return std::exchange(heard_, {}); }
