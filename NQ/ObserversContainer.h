#pragma once

#include <algorithm>
#include <type_traits>
#include <vector>

// The listeners of one interface P. They may join and leave while they are being notified.
template <class P>
class ObserversContainer {
public:
    static void add(P* observer) {
        if (!observer || std::find(observers.begin(), observers.end(), observer) != observers.end()) return;
        observers.push_back(observer);
    }

    static void remove(P* observer) {
        const auto found = std::find(observers.begin(), observers.end(), observer);
        if (found == observers.end()) return;
        const std::size_t index = found - observers.begin();
        observers.erase(found);
        for (Walk* walk : walks) {
            if (index < walk->next) --walk->next;
            if (index < walk->end) --walk->end;
        }
    }

    // Who joins meanwhile is told by the next notification.
    template <class Function, class... Arguments>
    static void notify(Function P::* function, Arguments&&... arguments) {
        Walk walk{0, observers.size()};
        walks.push_back(&walk);
        while (walk.next < walk.end) (observers[walk.next++]->*function)(arguments...);
        walks.pop_back();
    }

private:
    struct Walk {
        std::size_t next;
        std::size_t end;
    };
    static inline std::vector<P*> observers;
    // The running notifications, the innermost last.
    static inline std::vector<Walk*> walks;
};

// Base of those who notify listeners. The interface is always named: addObserver<LevelProtocol>(this).
class ObserverManager {
public:
    template <class P>
    static void addObserver(std::type_identity_t<P>* observer) {
        ObserversContainer<P>::add(observer);
    }
    template <class P>
    static void removeObserver(std::type_identity_t<P>* observer) {
        ObserversContainer<P>::remove(observer);
    }
    template <class P, class Function, class... Arguments>
    static void notifyObservers(Function P::* function, Arguments&&... arguments) {
        ObserversContainer<P>::notify(function, arguments...);
    }
};
