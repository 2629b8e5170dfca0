/*
 * Renders a value and everything nested in it as indented, JSON-like text for people to read.
 * write picks the form by type and hands arrays to writeArray, which calls write again for each
 * member and element, so the recursion goes as deep as the nesting. All of them append to the one
 * stream that dump creates and turns into its result.
 */
#include "NQ/AMF/NQAmfCpp.h"

#include <iomanip>
#include <sstream>

namespace NQ {

static void write(std::ostringstream& out, const NQAmfCpp& value, int indent);

static void writeArray(std::ostringstream& out, const NQAmfCpp::Val::Array& array, int outerIndent) {
    const int indent = outerIndent + 4;
    // One element is enough for square brackets, even beside named members; an array with members
    // alone, or with nothing, gets braces.
    const bool isList = !array.elements.empty();
    out << (isList ? " [\n" : " {\n");
    insertTabs(indent, out);
    for (const auto& [key, member] : array.members) {
        insertTabs(indent, out);
        out << '"' << key << "\":";
        write(out, member, indent);
        out << ", \n";
    }
    for (const NQAmfCpp& element : array.elements) {
        write(out, element, indent);
        out << ", ";
    }
    out << '\n';
    insertTabs(outerIndent, out);
    out << (isList ? ']' : '}');
}

static void write(std::ostringstream& out, const NQAmfCpp& value, int indent) {
    switch (value.type()) {
    case NQAmfCpp::NullType:
        out << "null";
        break;
    case NQAmfCpp::FalseType:
        out << "false";
        break;
    case NQAmfCpp::TrueType:
        out << "true";
        break;
    case NQAmfCpp::IntegerType:
        out << value.val().integer;
        break;
    case NQAmfCpp::DoubleType:
        // Four decimals are always shown: 0.5 becomes 0.5000.
        out << std::fixed << std::setprecision(4) << value.val().number;
        break;
    case NQAmfCpp::StringType:
        out << '"' << *value.val().text << '"';
        break;
    case NQAmfCpp::DateType:
        out << NQAmfCpp(value.val().number).longValue();
        break;
    case NQAmfCpp::ArrayType:
        writeArray(out, *value.val().array, indent);
        break;
    case NQAmfCpp::ByteArrayType:
        break;
    default:
        out << "undefined";
    }
}

std::string NQAmfCpp::dump() const {
    std::ostringstream out;
    write(out, *this, 0);
    return out.str();
}

std::ostream& operator<<(std::ostream& out, const NQAmfCpp& value) { return out << value.dump(); }

// Writes one space per count. The count must not be negative, as it becomes an unsigned length.
void insertTabs(int count, std::ostringstream& out) { out << std::string(count, ' '); }

}
