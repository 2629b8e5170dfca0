#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <memory>
#include <string>
#include <string_view>

// A message on the wire: the length of its body in four bytes, the highest first, then the body in AMF3.
namespace frame {

inline constexpr int kHeaderSize = 4;

std::string encode(const NQ::NQAmfCpp& message);

int readLength(const char* header);
bool isLengthValid(int length);
std::string describeWrongLength(int length);
// Null, and reported, for a body that is no AMF3: half a message is worse than none.
std::shared_ptr<NQ::NQAmfCpp> decodeBody(std::string_view body);

}
