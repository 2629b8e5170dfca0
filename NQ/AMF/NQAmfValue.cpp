/*
 * Manages the payload behind a value and converts it to other types. type_ tells which field of
 * val_ is in use: strings, arrays and byte arrays are heap objects with one owning value, while
 * the rest lie in val_ itself. emptyPayload, copyOf and freePayload each list the heap types and
 * must agree; copying, setType, val and clear are built on them. Conversions fall back to zero or
 * empty text for types they do not handle.
 */
#include "NQ/AMF/NQAmfCpp.h"

#include "NQ/ErrorReport.h"

#include <cmath>
#include <cstdlib>
#include <limits>
#include <stdexcept>
#include <utility>

// What a value holds and what it converts to.
namespace NQ {

// Whoever stores the Val takes over the new string, as copying a Val copies just the pointer. The
// text must not be null.
NQAmfCpp::Val::Val(const char* zeroTerminated) : text(new std::string(zeroTerminated)) {}

NQAmfCpp::Val::Val(const Array& other) : array(new Array(other)) {}

static NQAmfCpp::Val emptyPayload(NQAmfCpp::Type type) {
    NQAmfCpp::Val payload;
    switch (type) {
    case NQAmfCpp::StringType:
        payload.text = new std::string;
        break;
    case NQAmfCpp::ArrayType:
        payload.array = new NQAmfCpp::Val::Array;
        break;
    case NQAmfCpp::ByteArrayType:
        payload.bytes = new NQAmfCpp::Bytes;
        break;
    default:
        break;
    }
    return payload;
}

// The parameter is a shallow copy whose pointer is replaced by one to a duplicate. Copying an
// array copies its nested values in turn, down to the last level.
static NQAmfCpp::Val copyOf(NQAmfCpp::Type type, NQAmfCpp::Val payload) {
    switch (type) {
    case NQAmfCpp::StringType:
        payload.text = new std::string(*payload.text);
        break;
    case NQAmfCpp::ArrayType:
        payload.array = new NQAmfCpp::Val::Array(*payload.array);
        break;
    case NQAmfCpp::ByteArrayType:
        payload.bytes = new NQAmfCpp::Bytes(*payload.bytes);
        break;
    default:
        break;
    }
    return payload;
}

// Leaves val_ pointing to freed memory, so callers must assign it right afterwards.
void NQAmfCpp::freePayload() const {
    switch (type_) {
    case StringType:
        delete val_.text;
        break;
    case ArrayType:
        delete val_.array;
        break;
    case ByteArrayType:
        delete val_.bytes;
        break;
    default:
        break;
    }
}

NQAmfCpp::NQAmfCpp(const NQAmfCpp& other) : type_(other.type_), val_(copyOf(other.type_, other.val_)) {}

// The source becomes undefined, so that the payload has a single owner.
NQAmfCpp::NQAmfCpp(NQAmfCpp&& other) noexcept
    : type_(std::exchange(other.type_, UndefinedType)), val_(std::exchange(other.val_, {})) {}

NQAmfCpp::NQAmfCpp(const char* text, unsigned long length) : type_(StringType) {
    val_.text = new std::string(text, length);
}

NQAmfCpp::NQAmfCpp(Bytes bytes) : type_(ByteArrayType) { val_.bytes = new Bytes(std::move(bytes)); }

// The argument is a finished copy before anything changes, so a value can be assigned one of its
// own members. The old payload leaves with the argument.
NQAmfCpp& NQAmfCpp::operator=(NQAmfCpp other) noexcept {
    std::swap(type_, other.type_);
    std::swap(val_, other.val_);
    return *this;
}

NQAmfCpp& NQAmfCpp::operator+=(std::int64_t value) {
    // Anything but an integer counts as 0: the text "5" plus 2 gives 2.
    return *this = (type_ == IntegerType ? val_.integer : 0) + value;
}

NQAmfCpp& NQAmfCpp::operator-=(std::int64_t value) {
    return *this = (type_ == IntegerType ? val_.integer : 0) - value;
}

void NQAmfCpp::setType(Type type) const {
    if (type == type_) return;
    // Allocated before the old payload is freed: if memory runs out, the value is still intact. An
    // unchanged type returns above and keeps its content.
    const Val payload = emptyPayload(type);
    freePayload();
    type_ = type;
    val_ = payload;
}

void NQAmfCpp::val(const Val& payload) {
    // type_ must already match the payload. Copying first also allows a payload that lies inside
    // this value.
    const Val copy = copyOf(type_, payload);
    freePayload();
    val_ = copy;
}

NQAmfCpp::Bytes& NQAmfCpp::byteArray() {
    setType(ByteArrayType);
    return *val_.bytes;
}

const NQAmfCpp::Bytes& NQAmfCpp::byteArray() const { return const_cast<NQAmfCpp*>(this)->byteArray(); }

bool NQAmfCpp::empty() const {
    switch (type_) {
    case StringType:
        return val_.text->empty();
    case ArrayType:
        return val_.array->members.empty() && val_.array->elements.empty();
    case ByteArrayType:
        return val_.bytes->empty();
    default:
        // Numbers, booleans and dates count as empty, whatever they hold.
        return true;
    }
}

void NQAmfCpp::clear() {
    const Val payload = emptyPayload(type_);
    freePayload();
    val_ = payload;
}

// Cuts off the fraction; what lies beyond the range becomes the nearest bound.
template <typename Integer>
static Integer truncated(double number) {
    constexpr Integer lowest = std::numeric_limits<Integer>::min();
    constexpr Integer highest = std::numeric_limits<Integer>::max();
    // NaN fails both comparisons below and would reach the cast, which is undefined for it. For
    // int, -2.9 gives -2 and 3e9 gives 2147483647.
    if (std::isnan(number)) return 0;
    if (number <= static_cast<double>(lowest)) return lowest;
    // The highest 64-bit integer rounds up to 2^63 as a double, so equality must be caught here
    // too: casting 2^63 would overflow.
    if (number >= static_cast<double>(highest)) return highest;
    return static_cast<Integer>(number);
}

template <typename Integer>
Integer NQAmfCpp::toInteger(const std::source_location& caller) const {
    switch (type_) {
    case TrueType:
        return 1;
    case IntegerType:
        // Narrowing to int keeps the low 32 bits, unlike the clamping of doubles: 4294967301 gives
        // 5.
        return static_cast<Integer>(val_.integer);
    case DoubleType:
        return truncated<Integer>(val_.number);
    case StringType:
        break;
    default:
        return 0;
    }
    try {
        // Leading digits suffice: "12ab" gives 12. Text without a number, or with one out of
        // range, throws and ends as a reported 0.
        if constexpr (std::is_same_v<Integer, int>) return std::stoi(*val_.text);
        return std::stol(*val_.text);
    } catch (const std::exception& failure) {
        reportError(std::string("Exception: ") + failure.what(), caller);
        return 0;
    }
}

// The template's body is visible only here, so the two types that other sources link against are
// instantiated explicitly.
template int NQAmfCpp::toInteger(const std::source_location&) const;
template std::int64_t NQAmfCpp::toInteger(const std::source_location&) const;

double NQAmfCpp::doubleValue() const {
    switch (type_) {
    case IntegerType:
        return static_cast<double>(val_.integer);
    case DoubleType:
        return val_.number;
    case StringType:
        // Text that does not start with a number gives 0 without a report, unlike in toInteger.
        return std::atof(val_.text->c_str());
    default:
        return 0;
    }
}

std::string NQAmfCpp::toStr() const {
    switch (type_) {
    case IntegerType:
    case DoubleType:
        // A double loses its fraction on the way: 2.75 becomes "2".
        return std::to_string(intValue());
    case StringType:
        return *val_.text;
    default:
        return {};
    }
}

const char* NQAmfCpp::getConstCharWithoutConversion() const {
    // The pointer belongs to the value and is good only until its text changes or it goes away.
    return type_ == StringType ? val_.text->c_str() : "";
}

int NQAmfCpp::strLen() const { return type_ == StringType ? static_cast<int>(val_.text->size()) : 0; }

}
