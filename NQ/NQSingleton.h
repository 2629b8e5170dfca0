#pragma once

class NQSingletonProtocol {
public:
    virtual ~NQSingletonProtocol() = default;
    virtual void resetInstance() = 0;
};

// Base of a class T that has one object, made on first use.
//
// An object that is made directly never becomes the instance, and making it forgets the present one.
// T's constructor must not ask for the instance.
template <class T>
class NQSingleton : public NQSingletonProtocol {
public:
    static T* instance() {
        if (!instance_) {
            T* const created = new T;
            instance_ = created;
            // A window resets the instance when it closes.
            if constexpr (requires { created->setSingltonProtocol(instance_); })
                created->setSingltonProtocol(instance_);
        }
        return static_cast<T*>(instance_);
    }

    // The instance, if there is one; null otherwise.
    static T* existing() { return static_cast<T*>(instance_); }

    // Forgets this object without deleting it; the next instance() makes a new one.
    void resetInstance() override {
        if (instance_ == this) instance_ = nullptr;
    }

    NQSingleton(const NQSingleton&) = delete;
    NQSingleton& operator=(const NQSingleton&) = delete;

protected:
    NQSingleton() { instance_ = nullptr; }
    ~NQSingleton() override { NQSingleton::resetInstance(); }

private:
    static inline NQSingleton* instance_ = nullptr;
};
