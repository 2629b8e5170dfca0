#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"

#include <memory>
#include <tuple>
#include <type_traits>
#include <utility>

class BoundCallBase;
using BoundCallPtr = std::shared_ptr<BoundCallBase>;

// A call of a member function that is kept for later: queued in CallerManager, as the work or the
// completion of a task, or as a callback. It does nothing once its owner is gone.
class BoundCallBase {
public:
    explicit BoundCallBase(CallerProtocol* owner) : owner_(owner), ownerLife_(lifeOf(owner)) {}
    BoundCallBase(const BoundCallBase&) = delete;
    BoundCallBase& operator=(const BoundCallBase&) = delete;
    virtual ~BoundCallBase() = default;

    virtual void call() = 0;
    virtual void operator()() { call(); }
    virtual int getArgsCount() const = 0;
    // Whether both call the same member function of the same owner; the arguments don't count.
    virtual bool compare(const BoundCallPtr& other) const = 0;

    // Null once the owner is gone or the call was cancelled.
    CallerProtocol* getOwner() const { return ownerLife_.expired() ? nullptr : owner_; }

private:
    friend class CallerManager;
    friend class Task;

    // The work of a task can outlast its owner, and must not ask him then.
    static std::weak_ptr<const void> lifeOf(const CallerProtocol* owner) {
        if (runningWork_ && runningWork_->owner_ == owner) return runningWork_->ownerLife_;
        return owner ? owner->life_ : nullptr;
    }

    static inline thread_local const BoundCallBase* runningWork_ = nullptr;
    CallerProtocol* owner_;
    std::weak_ptr<const void> ownerLife_;
    // Seconds.
    float timeLeft_ = 0;
    float repeatPeriod_ = 0;
    int id_ = -1;
};

template <class T, class... Arguments>
class BoundCall final : public BoundCallBase {
public:
    using Function = void (T::*)(Arguments...);

    BoundCall(T* object, Function function, std::decay_t<Arguments>... arguments)
        : BoundCallBase(object), function_(function), arguments_(std::move(arguments)...) {}

    void call() override {
        auto* const target = static_cast<T*>(getOwner());
        if (!target) return;
        std::apply([&](auto&... arguments) { (target->*function_)(arguments...); }, arguments_);
    }
    int getArgsCount() const override { return sizeof...(Arguments); }
    bool compare(const BoundCallPtr& other) const override {
        const auto* call = dynamic_cast<const BoundCall*>(other.get());
        return call && call->getOwner() == getOwner() && call->function_ == function_;
    }

private:
    Function function_;
    std::tuple<std::decay_t<Arguments>...> arguments_;
};

struct BoundCallCreator {
    // Keeps copies of the arguments.
    template <class Object, class Class, class... Parameters, class... Arguments>
    static BoundCallPtr create(Object* object, void (Class::*function)(Parameters...),
                               Arguments&&... arguments) {
        // The class that declares the function, so that calls made by a base and by its heirs compare
        // equal; the object's own class where that base owns no calls.
        using Target = std::conditional_t<std::is_base_of_v<CallerProtocol, Class>, Class, Object>;
        return std::make_shared<BoundCall<Target, Parameters...>>(object, function,
                                                                  std::forward<Arguments>(arguments)...);
    }
};
