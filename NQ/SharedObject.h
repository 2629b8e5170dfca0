#pragma once

namespace NQ {

// A base for objects that share a reference counter.
class SharedObject {
public:
    SharedObject() = default;
    virtual ~SharedObject() = default;

    int refCnt() const { return counter_ ? *counter_ : 0; }
    bool shared() const { return refCnt() > 1; }

protected:
    int* counter_ = nullptr;
};

}
