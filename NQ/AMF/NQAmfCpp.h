#pragma once

#include "NQ/AMF/MemberMap.h"

#include <concepts>
#include <cstdint>
#include <iosfwd>
#include <list>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

namespace NQ {

class Strap;

// A value of any kind: what messages, data files, caches and settings are made of.
//
// An array has named members, indexed elements, or both. Reading a member never fails: a missing one
// reads as undefined. Beware that every operator[] turns a value of another kind into an empty array, and
// that operator[](const char*) adds the missing member, even to a constant value: at() does neither.
class NQAmfCpp {
public:
    // The numbers are the AMF3 type markers. A value can carry others too; they hold nothing.
    enum Type : std::int32_t {
        UndefinedType = 0,
        NullType = 1,
        FalseType = 2,
        TrueType = 3,
        IntegerType = 4,
        DoubleType = 5,
        StringType = 6,
        DateType = 8,
        ArrayType = 9,
        ByteArrayType = 12,
    };

    using Members = MemberMap<NQAmfCpp>;
    using Key = std::string;
    using Elements = std::vector<NQAmfCpp>;
    using Bytes = std::vector<char>;
    using Comparator = bool (*)(const NQAmfCpp&, const NQAmfCpp&);

    // The payload word. It doesn't own what it points to: the value that takes it in does.
    union Val {
        struct Array;

        std::int64_t integer = 0;
        double number; // of a double, and of a date: milliseconds since 1970 UTC
        std::string* text;
        Array* array;
        Bytes* bytes;

        Val() = default;
        explicit Val(const char* zeroTerminated);
        explicit Val(const Array& other);
    };

    // The tables of one encoding or decoding, in which repeated strings and objects are found again.
    class EncodeEnv;
    class DecodeEnv;

    NQAmfCpp() = default;
    NQAmfCpp(Type type) { setType(type); }
    NQAmfCpp(const NQAmfCpp& other);
    NQAmfCpp(NQAmfCpp&& other) noexcept;
    NQAmfCpp(bool value) : type_(value ? TrueType : FalseType) {}
    NQAmfCpp(std::integral auto value) : type_(IntegerType) {
        val_.integer = static_cast<std::int64_t>(value);
    }
    NQAmfCpp(double value) : type_(DoubleType) { val_.number = value; }
    NQAmfCpp(const std::string& text) : NQAmfCpp(text.data(), text.size()) {}
    NQAmfCpp(const char* text) : type_(StringType), val_(text) {}
    NQAmfCpp(const char* text, unsigned long length);
    NQAmfCpp(Members members) : NQAmfCpp(ArrayType) { assign(std::move(members)); }
    NQAmfCpp(Elements elements) : NQAmfCpp(ArrayType) { assign(std::move(elements)); }
    NQAmfCpp(const std::list<NQAmfCpp>& elements) : NQAmfCpp(ArrayType) { assign(elements); }
    NQAmfCpp(Bytes bytes);
    NQAmfCpp(const void*) = delete; // it would become `true`
    ~NQAmfCpp() { freePayload(); }

    // Takes whatever a value can be made of, also a member of this one.
    NQAmfCpp& operator=(NQAmfCpp other) noexcept;
    // A value that is no integer counts as 0.
    NQAmfCpp& operator+=(std::int64_t value);
    NQAmfCpp& operator-=(std::int64_t value);

    Type type() const { return type_; }
    // Another kind than before drops the content and starts empty. Reading can do this too, hence const.
    void setType(Type type) const;
    void type(Type type) const { setType(type); }
    void undef() { setType(UndefinedType); }
    void null() { setType(NullType); }
    void array1() { setType(ArrayType); }
    bool isUndef() const { return type_ == UndefinedType; }
    bool isNull() const { return type_ == NullType; }
    bool isArray() const { return type_ == ArrayType; }

    const Val& val() const { return val_; }
    void val(const Val& payload); // copies the payload of a value of the same kind

    NQAmfCpp& operator[](const char* key);
    const NQAmfCpp& operator[](const char* key) const; // adds a missing member
    NQAmfCpp& operator[](const std::string& key);
    const NQAmfCpp& operator[](const std::string& key) const;
    NQAmfCpp& operator[](int index);
    const NQAmfCpp& operator[](int index) const;

    const NQAmfCpp& at(std::string_view key) const;
    // What missing members read as. All misses of one value share it, and each resets it.
    NQAmfCpp& undefined() const;
    bool isSet(std::string_view key) const;
    bool issetInArray(std::string_view key) const { return isSet(key); }
    void unset(std::string_view key);
    void unset(int index);
    void unset(int from, int to);

    int size() const; // of the elements; without any, of the named members
    int assocSize() const;
    bool empty() const;
    void clear();

    // The named members in the order of their keys.
    Members::iterator begin();
    Members::iterator end();
    Members::const_iterator begin() const;
    Members::const_iterator end() const;

    NQAmfCpp& add(); // an undefined element
    NQAmfCpp& add(NQAmfCpp element);
    NQAmfCpp& addAtFront(NQAmfCpp element);
    void resize(int count, NQAmfCpp fill);
    void assign(Members members);
    void assign(Elements elements);
    void assign(const std::list<NQAmfCpp>& elements);
    // Appends the other's elements and adds the members that are missing here.
    void merge(const NQAmfCpp& other);
    void sort(Comparator isLess);
    bool comporator(const NQAmfCpp& left, const NQAmfCpp& right) const;

    Bytes& byteArray();
    const Bytes& byteArray() const;

    int intValue() const { return toInteger<int>(std::source_location::current()); }
    std::int64_t longValue() const { return toInteger<std::int64_t>(std::source_location::current()); }
    double doubleValue() const;
    std::string toStr() const; // of a number, the integer part in 32 bits
    std::string stringValue() const { return toStr(); }
    const char* getConstCharWithoutConversion() const;
    int strLen() const;

    std::string dump() const;

    // AMF3. Encoding returns the number of bytes written, decoding that of the bytes used, or -1.
    int encode(Strap& out) const;
    int encode(Strap& out, EncodeEnv& env) const;
    int decode(const char* data, int length);
    int decode(const char* data, int position, int length, DecodeEnv& env);
    bool load(const std::string& path);
    bool save(const std::string& path) const;
    std::string serializeAmf() const;

    static int encodeInt(int value, char* out);
    static int decodeInt(int& value, const char* data, int length);
    static int encodeU29(int value, char* out);
    static int decodeU29(int& value, const char* data, int length, bool signExtend);
    static int encodeDouble(double value, char* out);
    static int decodeDouble(double& value, const char* data, int length);
    static int encodeStr(const std::string& text, char* out);
    static int decodeStr(std::string& text, const char* data, int length);

    static int encodeChar(Strap& out, char byte);
    static int encodeU29(Strap& out, int value);
    static int encodeDouble(Strap& out, double value);
    static int encodeStr(Strap& out, const std::string& text, EncodeEnv& env);
    static int decodeStr(std::string& text, const char* data, int length, DecodeEnv& env);

private:
    static int decodeStr(std::string_view& text, const char* data, int length, DecodeEnv& env);
    // The named members, and then `count` elements.
    static int decode(Val::Array& array, int count, const char* data, int position, int length,
                      DecodeEnv& env);
    template <typename Integer>
    Integer toInteger(const std::source_location& caller) const;
    Val::Array& array() const; // after making the value one
    void freePayload() const;

    mutable Type type_ = UndefinedType;
    mutable Val val_;
    mutable std::unique_ptr<NQAmfCpp> undefined_;
    Comparator comparator_ = nullptr;
};

struct NQAmfCpp::Val::Array {
    Members members;
    Elements elements;
};

std::ostream& operator<<(std::ostream& out, const NQAmfCpp& value);
void insertTabs(int count, std::ostringstream& out); // blanks, in truth

}
