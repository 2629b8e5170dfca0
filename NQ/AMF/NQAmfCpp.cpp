/*
 * Turns values into AMF3 bytes and back, in memory or as whole files. Encoding appends a type
 * marker and then the content to a Strap; decoding reads the marker, gives the value that type and
 * fills its payload, and both recurse through arrays. One EncodeEnv or DecodeEnv goes through the
 * whole run, because a repeated string or object is named by its index in the tables kept there.
 * Decoding must therefore enter strings and objects in exactly the order of the data. A failure is
 * reported where it is found, and -1 passes up through all levels.
 */
#include "NQ/AMF/NQAmfCpp.h"

#include "NQ/AMF/NQAmfTables.h"
#include "NQ/ErrorReport.h"
#include "NQ/Strap.h"

#include <unistd.h>

#include <bit>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <limits>
#include <optional>

namespace NQ {

// Shows whether a string, date, array or byte array follows, or only the index of an earlier one.
static constexpr int inlineFlag = 1;

template <typename Word>
static int writeBigEndian(Word word, char* out) {
    // For a 32-bit word the shifts are 24, 16, 8 and 0, so 0x01020304 becomes the bytes 01 02 03
    // 04.
    for (int shift = 8 * (sizeof(Word) - 1); shift >= 0; shift -= 8)
        *out++ = static_cast<char>(word >> shift);
    return sizeof(Word);
}

// Doesn't check the length: the caller must have made sure that sizeof(Word) bytes are there.
template <typename Word>
static Word readBigEndian(const char* data) {
    Word word = 0;
    // Without the cast, a byte from 0x80 up would be negative where char is signed, and would set
    // all the higher bits of the word.
    for (unsigned i = 0; i < sizeof(Word); ++i) word = word << 8 | static_cast<unsigned char>(data[i]);
    return word;
}

int NQAmfCpp::encodeInt(int value, char* out) {
    return writeBigEndian(static_cast<std::uint32_t>(value), out);
}

int NQAmfCpp::decodeInt(int& value, const char* data, int length) {
    const bool isWhole = length >= 4;
    value = isWhole ? static_cast<int>(readBigEndian<std::uint32_t>(data)) : 0;
    return isWhole ? 4 : -1;
}

// Groups of 7 bits, the highest first, each but the last with its top bit set; a fourth byte has 8 bits.
int NQAmfCpp::encodeU29(int value, char* out) {
    // Drops the top three bits, so a negative number keeps its low 29: -1 becomes 0x1FFFFFFF and
    // is written as FF FF FF FF. Larger numbers have to be sorted out by the caller.
    const unsigned bits = static_cast<unsigned>(value) & 0x1FFFFFFF;
    char* next = out;
    // The last byte holds 8 bits here, hence shifts by 22, 15 and 8 instead of multiples of 7.
    if (bits >= 0x200000) {
        *next++ = static_cast<char>(0x80 | bits >> 22);
        *next++ = static_cast<char>(0x80 | bits >> 15);
        *next++ = static_cast<char>(0x80 | bits >> 8);
        *next++ = static_cast<char>(bits);
        return 4;
    }
    if (bits >= 0x4000) *next++ = static_cast<char>(0x80 | bits >> 14);
    // For example, 300 gives 0x82 (300 >> 7 is 2, plus the top bit) and then 0x2C, the low 7 bits.
    if (bits >= 0x80) *next++ = static_cast<char>(0x80 | bits >> 7);
    *next++ = static_cast<char>(bits & 0x7F);
    return static_cast<int>(next - out);
}

int NQAmfCpp::decodeU29(int& value, const char* data, int length, bool signExtend) {
    unsigned bits = 0;
    for (int used = 0; used < length; ++used) {
        const unsigned char byte = data[used];
        const bool isFourth = used == 3;
        bits = isFourth ? bits << 8 | byte : bits << 7 | (byte & 0x7F);
        // The fourth byte ends the number whatever its top bit is, since that bit belongs to the
        // value. If the data ends earlier, the loop runs out and the result is -1.
        if (!isFourth && byte & 0x80) continue;
        // Bit 28 is the sign of a 29-bit integer; copying it into the three bits above makes
        // 0x1FFFFFFF read as -1 again. Sizes and indexes are decoded without this, as they are
        // never negative.
        if (signExtend && bits & 0x10000000) bits |= 0xE0000000;
        value = static_cast<int>(bits);
        return used + 1;
    }
    value = 0;
    return -1;
}

int NQAmfCpp::encodeDouble(double value, char* out) {
    return writeBigEndian(std::bit_cast<std::uint64_t>(value), out);
}

int NQAmfCpp::decodeDouble(double& value, const char* data, int length) {
    const bool isWhole = length >= 8;
    value = isWhole ? std::bit_cast<double>(readBigEndian<std::uint64_t>(data)) : 0;
    return isWhole ? 8 : -1;
}

int NQAmfCpp::encodeStr(const std::string& text, char* out) {
    // The size sits above the flag bit: "abc" gets the header 7 and takes 4 bytes in all. The
    // buffer must have room for header and text.
    const int headerSize = encodeU29(static_cast<int>(text.size()) << 1 | inlineFlag, out);
    text.copy(out + headerSize, text.size());
    return headerSize + static_cast<int>(text.size());
}

int NQAmfCpp::decodeStr(std::string& text, const char* data, int length) {
    int header = 0;
    const int headerSize = decodeU29(header, data, length, false);
    const int textSize = header >> 1;
    // There is no string table here, so a reference can't be resolved and counts as a failure.
    if (headerSize < 0 || !(header & inlineFlag) || textSize > length - headerSize) return -1;
    text.assign(data + headerSize, textSize);
    return headerSize + textSize;
}

// What takes few bytes is written where it stays. `write` returns their number.
template <typename Write>
static int writeShort(Strap& out, Write write) {
    // Nine bytes are the longest case, a type marker with a double behind it. If room() gives
    // null, the bytes are built here and then copied.
    char spare[9];
    char* const room = out.room(sizeof spare);
    const int count = write(room ? room : spare);
    if (room) {
        out.take(count);
    } else {
        out.append(spare, count);
    }
    return count;
}

int NQAmfCpp::encodeChar(Strap& out, char byte) {
    out.append(&byte, 1);
    return 1;
}

int NQAmfCpp::encodeU29(Strap& out, int value) {
    return writeShort(out, [value](char* bytes) { return encodeU29(value, bytes); });
}

int NQAmfCpp::encodeDouble(Strap& out, double value) {
    return writeShort(out, [value](char* bytes) { return encodeDouble(value, bytes); });
}

int NQAmfCpp::encodeStr(Strap& out, const std::string& text, EncodeEnv& env) {
    const int index = env.getStrIdx(text);
    // A clear flag bit marks a reference: index 3 is written as 6, and no text follows.
    if (index >= 0) return encodeU29(out, index << 1);
    const int size = static_cast<int>(text.size());
    const int headerSize = encodeU29(out, size << 1 | inlineFlag);
    out.append(text.data(), size);
    return headerSize + size;
}

int NQAmfCpp::encode(Strap& out) const {
    EncodeEnv env;
    return encode(out, env);
}

int NQAmfCpp::encode(Strap& out, EncodeEnv& env) const {
    // The result is the growth of the strap, so the counts that the nested calls return can be
    // ignored.
    const int sizeBefore = out.size();
    switch (type_) {
    case UndefinedType:
    case NullType:
    case FalseType:
    case TrueType:
        encodeChar(out, static_cast<char>(type_));
        break;
    case IntegerType:
        writeShort(out, [number = val_.integer](char* bytes) {
            // AMF3 integers are signed with 29 bits, from -268435456 to 268435455. Anything beyond
            // goes out as a double, so 268435456 comes back as a DoubleType value.
            const bool fits = number >= -0x10000000 && number < 0x10000000;
            bytes[0] = fits ? IntegerType : DoubleType;
            return 1 + (fits ? encodeU29(static_cast<int>(number), bytes + 1)
                             : encodeDouble(static_cast<double>(number), bytes + 1));
        });
        break;
    case DoubleType:
        encodeChar(out, DoubleType);
        encodeDouble(out, val_.number);
        break;
    case StringType:
        encodeChar(out, StringType);
        encodeStr(out, *val_.text, env);
        break;
    case DateType:
        encodeChar(out, DateType);
        encodeChar(out, inlineFlag);
        encodeDouble(out, val_.number);
        break;
    case ArrayType:
        encodeChar(out, ArrayType);
        // The number of elements comes first, then the named members, and the elements themselves
        // last; decoding relies on this order.
        encodeU29(out, static_cast<int>(val_.array->elements.size()) << 1 | inlineFlag);
        for (const auto& [key, member] : val_.array->members) {
            if (key.empty()) continue; // it would end the members
            encodeStr(out, key, env);
            member.encode(out, env);
        }
        // The empty key tells the decoder that the named members are over, and is needed even when
        // there are none.
        encodeStr(out, "", env);
        for (const NQAmfCpp& element : val_.array->elements) element.encode(out, env);
        break;
    case ByteArrayType:
        encodeChar(out, ByteArrayType);
        encodeU29(out, static_cast<int>(val_.bytes->size()) << 1 | inlineFlag);
        out.append(val_.bytes->data(), static_cast<int>(val_.bytes->size()));
        break;
    default:
        reportError("Unsupported value type: " + std::to_string(type_));
        // Something must still be written, because an array has already announced its number of
        // elements and each has to be there.
        encodeChar(out, UndefinedType);
    }
    return out.size() - sizeBefore;
}

// The default argument is evaluated at the call, so the report names the line that failed and not
// this function.
static int fail(const std::string& message, int position,
                const std::source_location& place = std::source_location::current()) {
    reportError(message + " at position " + std::to_string(position), place);
    return -1;
}

int NQAmfCpp::decodeStr(std::string& text, const char* data, int length, DecodeEnv& env) {
    std::string_view found;
    const int used = decodeStr(found, data, length, env);
    text = found;
    return used;
}

// The view of an inline text points into `data`, so it lasts no longer than that buffer. The
// overload above makes a copy.
int NQAmfCpp::decodeStr(std::string_view& text, const char* data, int length, DecodeEnv& env) {
    int header = 0;
    const int headerSize = decodeU29(header, data, length, false);
    if (headerSize < 0) {
        reportError("Can't decode string prefix");
        return -1;
    }
    const int rest = header >> 1;
    if (!(header & inlineFlag)) {
        if (env.getStr(text, rest)) return headerSize;
        reportError("Missing string reference index");
        return -1;
    }
    // Subtracting the header from the length avoids a sum that could overflow.
    if (rest > length - headerSize) {
        reportError("Invalid string length");
        return -1;
    }
    text = {data + headerSize, static_cast<std::size_t>(rest)};
    // AMF3 never refers to empty strings by index. Entering them would shift the indexes of all
    // later strings.
    if (rest > 0) env.putStrInPlace(text);
    return headerSize + rest;
}

int NQAmfCpp::decode(const char* data, int length) {
    DecodeEnv env;
    return decode(data, 0, length, env);
}

int NQAmfCpp::decode(const char* data, int position, int length, DecodeEnv& env) {
    if (position < 0 || position >= length) return fail("Can't decode type specifier", position);
    const int start = position + 1;
    const char* const content = data + start;
    const int available = length - start;
    // setType() keeps the content when the kind stays the same, so without this step an array
    // decoded twice would still have its old members.
    undef();
    // The marker byte becomes the type unchecked; an unknown one ends up in the default case
    // below.
    setType(static_cast<Type>(static_cast<unsigned char>(data[position])));

    const char* kind = nullptr;
    int number = 0;
    int used = 0;
    switch (type_) {
    case UndefinedType:
    case NullType:
    case FalseType:
    case TrueType:
        return 1;
    case IntegerType:
        used = decodeU29(number, content, available, true);
        val_.integer = number;
        return used < 0 ? fail("Can't decode integer", start) : 1 + used;
    case DoubleType:
        used = decodeDouble(val_.number, content, available);
        return used < 0 ? fail("Can't decode double", start) : 1 + used;
    case StringType:
        used = decodeStr(*val_.text, content, available, env);
        return used < 0 ? fail("Can't decode string", start) : 1 + used;
    case DateType:
        kind = "date";
        break;
    case ArrayType:
        kind = "array";
        break;
    case ByteArrayType:
        kind = "byte array";
        break;
    default:
        return fail("Unsupported value type " + std::to_string(type_), position);
    }

    // What is left can be a reference to an earlier value.
    used = decodeU29(number, content, available, false);
    if (used < 0) return fail(std::string("Can't decode ") + kind + " prefix", start);
    // With the flag set this is a size, otherwise the index of an earlier object: a header of 5
    // means two elements, a header of 4 means object 2.
    const int count = number >> 1;
    if (!(number & inlineFlag)) {
        if (env.getObj(this, count)) return 1 + used;
        return fail(std::string("Missing ") + kind + " reference index", start);
    }
    int next = start + used;
    if (type_ == DateType) {
        used = decodeDouble(val_.number, data + next, length - next);
        env.putObj(this);
        return used < 0 ? fail("Can't decode date", next) : next + used - position;
    }
    // Entered before its content is decoded, so that an outer array gets a lower index than the
    // objects inside it.
    env.putObj(this);
    if (type_ == ByteArrayType) {
        if (count > length - next) return fail("Invalid byte array size", start);
        val_.bytes->assign(data + next, data + next + count);
        return next + count - position;
    }

    // Every element takes a byte at least, also those that the arrays around this one still wait for.
    if (count > length - next - env.pendingElements_) return fail("Invalid dense array portion size", start);
    // Each nested array takes another round of recursion on the call stack, so the depth has to be
    // bounded.
    if (env.depth_ == DecodeEnv::maxDepth) return fail("Arrays nested too deeply", position);
    // A value has about as much again outside of itself.
    if (!env.takeMemory(sizeof(Val::Array) + count * 2 * sizeof(NQAmfCpp)))
        return fail("Not enough memory for an array", position);
    ++env.depth_;
    used = decode(*val_.array, count, data, next, length, env);
    --env.depth_;
    // The members were appended in the order of the data, but find() does a binary search and
    // needs them sorted. This happens after a failed decoding too.
    env.settle(val_.array->members);
    return used < 0 ? -1 : next + used - position;
}

int NQAmfCpp::decode(Val::Array& array, int count, const char* data, int position, int length,
                     DecodeEnv& env) {
    int next = position;
    while (true) {
        std::string_view key;
        const int keySize = decodeStr(key, data + next, length - next, env);
        if (keySize < 0) return fail("Can't decode array key", next);
        next += keySize;
        if (key.empty()) break;
        if (!env.takeMemory(2 * sizeof(Members::value_type) + key.size()))
            return fail("Not enough memory for an array value", next);
        // The value is decoded right where it will stay: a MemberMap doesn't move its values when
        // more are appended.
        const int used = array.members.append(key).decode(data, next, length, env);
        if (used < 0) return fail("Can't decode array value", next);
        next += used;
    }
    // Makes all elements at once, because decode() hands their addresses to the object table and a
    // growing vector would move them.
    array.elements.resize(count);
    env.pendingElements_ += count;
    for (NQAmfCpp& element : array.elements) {
        // While the first of three elements is decoded, two are pending, so an array inside it
        // can't claim the two bytes that these need at least.
        --env.pendingElements_;
        const int used = element.decode(data, next, length, env);
        if (used < 0) return fail("Can't decode array value", next);
        next += used;
    }
    return next - position;
}

static std::optional<std::string> readWhole(std::ifstream& file, const std::string& path) {
    std::error_code failure;
    const std::uintmax_t size = std::filesystem::file_size(path, failure);
    // Decoding counts in int, so a larger file is refused before memory is taken for it.
    if (failure || size > std::numeric_limits<int>::max()) return {};
    std::string bytes(size, '\0');
    if (!file.read(bytes.data(), static_cast<std::streamsize>(size))) return {};
    return bytes;
}

bool NQAmfCpp::load(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return false;
    const std::optional<std::string> bytes = readWhole(file, path);
    // One value has to fill the file exactly; bytes left over are an error, and so is an empty
    // file. After a failure this value can hold part of the data.
    if (bytes && decode(bytes->data(), static_cast<int>(bytes->size())) == std::ssize(*bytes)) return true;
    reportError("Error reading AMF3 byte-stream from file: " + path);
    return false;
}

// The old file stays whole until the new one is on the disk to its end.
bool NQAmfCpp::save(const std::string& path) const {
    const std::string bytes = serializeAmf();
    const std::string newPath = path + ".new";
    std::FILE* const file = std::fopen(newPath.c_str(), "wb");
    if (!file) return false;
    // The order matters: fflush() hands the buffered bytes to the system, and only then can
    // fsync() bring them to the disk.
    const bool written = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size() &&
                         std::fflush(file) == 0 && fsync(fileno(file)) == 0;
    // fclose() comes first so that the file gets closed even if writing failed. The rename then
    // puts the new file in place of the old one in a single step.
    if (std::fclose(file) == 0 && written && std::rename(newPath.c_str(), path.c_str()) == 0) return true;
    std::remove(newPath.c_str());
    reportError("Error writing AMF3 byte-stream to file: " + path);
    return false;
}

std::string NQAmfCpp::serializeAmf() const {
    Strap bytes;
    encode(bytes);
    std::string flat;
    flat.reserve(bytes.size());
    // The strap holds its bytes in several chunks, which are joined here in order.
    for (auto chunk = bytes.begin(); chunk != bytes.end(); ++chunk) flat.append(chunk.data(), chunk.size());
    return flat;
}

}
