#pragma once

#include <map>
#include <set>

template <class P>
class Observer;

// Base of the interfaces that Observer notifies.
class BaseObserverProtocol {
public:
    BaseObserverProtocol() = default;
    BaseObserverProtocol(const BaseObserverProtocol&) = delete;
    BaseObserverProtocol& operator=(const BaseObserverProtocol&) = delete;
    // Leaves every registry.
    virtual ~BaseObserverProtocol();

    // Unique; the first observer has 1.
    int getObserverId() const { return id_; }

private:
    template <class P>
    friend class Observer;
    using Leave = void (*)(const BaseObserverProtocol*);

    static inline int lastId = 0;
    const int id_ = ++lastId;
    // Empty for every sender.
    std::set<const void*> senders_;
    // How to leave the registries that it joined.
    std::set<Leave> registries_;
};

// The listeners of one interface P, for rare events. Who joins or leaves during a notification does so
// when the outermost one ends, but is not called any more once it has asked to leave.
template <class P>
class Observer {
public:
    // With a sender the observer hears only what that one sends.
    static void add(P* observer, const void* sender = nullptr) {
        observer->registries_.insert(&removeImpl);
        if (sender) observer->senders_.insert(sender);
        addingQueue.emplace(observer->id_, observer);
    }

    // Leaves this registry.
    static void removeImpl(const BaseObserverProtocol* observer) {
        if (observers.count(observer->id_)) {
            removingQueue.insert(observer->id_);
        } else {
            addingQueue.erase(observer->id_);
        }
    }

    // Leaves every registry.
    static void remove(BaseObserverProtocol* observer) {
        for (const auto leave : observer->registries_) leave(observer);
        observer->registries_.clear();
    }

    template <class Function, class... Arguments>
    static void notify(const void* sender, Function P::* function, Arguments&&... arguments) {
        if (iterationLevel == 0) applyAdditions();
        ++iterationLevel;
        const std::map<int, P*> snapshot = observers;
        for (const auto& [id, observer] : snapshot) {
            if (removingQueue.count(id)) continue;
            if (observer->senders_.empty() || observer->senders_.count(sender)) {
                (observer->*function)(arguments...);
            }
        }
        if (--iterationLevel > 0) return;
        applyAdditions();
        for (const int id : removingQueue) observers.erase(id);
        removingQueue.clear();
    }

private:
    static void applyAdditions() {
        observers.merge(addingQueue);
        addingQueue.clear();
    }

    static inline std::map<int, P*> observers;
    static inline std::map<int, P*> addingQueue;
    static inline std::set<int> removingQueue;
    static inline int iterationLevel = 0;
};

inline BaseObserverProtocol::~BaseObserverProtocol() { Observer<BaseObserverProtocol>::remove(this); }
