/*
 * Reaches, adds, removes, merges and sorts what an array value holds: named members and a list of
 * elements, side by side. Most methods go through array(), which first turns a value of another
 * type into an empty array, whereas at, isSet, size, assocSize and sort check the type and leave
 * it alone. Where a lookup comes back with undefined(), the caller gets a placeholder that belongs
 * to this value.
 */
#include "NQ/AMF/NQAmfCpp.h"

#include <algorithm>
#include <iterator>
#include <utility>

// The members of arrays: finding, adding, removing and ordering them.
namespace NQ {

// Const, yet it may change the value: setType drops a payload of another type. Merely reading a
// string with [] or begin() therefore replaces its text with an empty array.
NQAmfCpp::Val::Array& NQAmfCpp::array() const {
    setType(ArrayType);
    return *val_.array;
}

NQAmfCpp& NQAmfCpp::operator[](const char* key) { return array().members[key]; }

const NQAmfCpp& NQAmfCpp::operator[](const char* key) const { return array().members[key]; }

NQAmfCpp& NQAmfCpp::operator[](const std::string& key) { return array().members[key]; }

const NQAmfCpp& NQAmfCpp::operator[](const std::string& key) const {
    const NQAmfCpp* member = array().members.find(key);
    return member ? *member : undefined();
}

NQAmfCpp& NQAmfCpp::operator[](int index) {
    Elements& elements = array().elements;
    // Does not grow the list: with 3 elements, index 3 yields the placeholder, and nothing written
    // to that reaches the list.
    return index < 0 || index >= std::ssize(elements) ? undefined() : elements[index];
}

const NQAmfCpp& NQAmfCpp::operator[](int index) const { return const_cast<NQAmfCpp&>(*this)[index]; }

const NQAmfCpp& NQAmfCpp::at(std::string_view key) const {
    if (!isArray() || key.empty()) return undefined();
    const NQAmfCpp* member = val_.array->members.find(key);
    return member ? *member : undefined();
}

NQAmfCpp& NQAmfCpp::undefined() const {
    if (!undefined_) undefined_ = std::make_unique<NQAmfCpp>();
    // Callers get a reference they can write to, so the shared placeholder is reset before each
    // use.
    undefined_->undef();
    return *undefined_;
}

bool NQAmfCpp::isSet(std::string_view key) const { return isArray() && val_.array->members.find(key); }

void NQAmfCpp::unset(std::string_view key) { array().members.erase(key); }

void NQAmfCpp::unset(int index) {
    Elements& elements = array().elements;
    if (index >= 0 && index < std::ssize(elements)) elements.erase(elements.begin() + index);
}

void NQAmfCpp::unset(int from, int to) {
    Elements& elements = array().elements;
    // The element at `to` stays: 1 and 3 remove elements 1 and 2. A range that is empty, reversed
    // or partly outside removes nothing at all.
    if (from < 0 || to > std::ssize(elements) || from >= to) return;
    elements.erase(elements.begin() + from, elements.begin() + to);
}

int NQAmfCpp::size() const {
    if (!isArray()) return 0;
    // Elements take precedence: 2 elements and 5 members give 2, and 5 members alone give 5.
    return static_cast<int>(val_.array->elements.empty() ? val_.array->members.size()
                                                         : val_.array->elements.size());
}

int NQAmfCpp::assocSize() const { return isArray() ? static_cast<int>(val_.array->members.size()) : 0; }

NQAmfCpp::Members::iterator NQAmfCpp::begin() { return array().members.begin(); }

NQAmfCpp::Members::iterator NQAmfCpp::end() { return array().members.end(); }

NQAmfCpp::Members::const_iterator NQAmfCpp::begin() const { return std::as_const(array()).members.begin(); }

NQAmfCpp::Members::const_iterator NQAmfCpp::end() const { return std::as_const(array()).members.end(); }

NQAmfCpp& NQAmfCpp::add() { return array().elements.emplace_back(); }

// Taking the element by value copies it before the list or the type changes, so a value can be
// added to itself.
NQAmfCpp& NQAmfCpp::add(NQAmfCpp element) { return array().elements.emplace_back(std::move(element)); }

NQAmfCpp& NQAmfCpp::addAtFront(NQAmfCpp element) {
    Elements& elements = array().elements;
    return *elements.insert(elements.begin(), std::move(element));
}

void NQAmfCpp::resize(int count, NQAmfCpp fill) {
    Elements& elements = array().elements;
    // A negative count leaves the elements alone, but the value has become an array by then.
    if (count >= 0) elements.resize(count, fill);
}

void NQAmfCpp::assign(Members members) { array().members = std::move(members); }

void NQAmfCpp::assign(Elements elements) { array().elements = std::move(elements); }

void NQAmfCpp::assign(const std::list<NQAmfCpp>& elements) {
    assign(Elements(elements.begin(), elements.end()));
}

void NQAmfCpp::merge(const NQAmfCpp& other) {
    if (!isArray()) {
        if (&other != this) *this = other;
    } else if (other.isArray()) {
        Val::Array added = *other.val_.array; // a copy, as `other` may be a member of this value
        Val::Array& own = *val_.array;
        std::move(added.elements.begin(), added.elements.end(), std::back_inserter(own.elements));
        for (auto& [key, member] : added.members) {
            // Own members win: {a:1} merged with {a:2, b:3} gives {a:1, b:3}. Elements are all
            // appended, equal ones too.
            if (!isSet(key)) own.members[key] = std::move(member);
        }
    }
}

void NQAmfCpp::sort(Comparator isLess) {
    if (!isArray()) return;
    comparator_ = isLess;
    // Orders the elements and not the members. isLess must be a strict ordering, false for equal
    // values, or std::sort has undefined behaviour.
    std::sort(val_.array->elements.begin(), val_.array->elements.end(), isLess);
}

bool NQAmfCpp::comporator(const NQAmfCpp& left, const NQAmfCpp& right) const {
    return comparator_ && comparator_(left, right);
}

}
