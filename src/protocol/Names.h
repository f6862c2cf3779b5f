#pragma once
#include <google/protobuf/generated_enum_reflection.h>

#include <string>

namespace Protocol {

// The name under which an enum value appears in headers, logs and analytics: PLATFORM_GOOGLE is "Google",
// TOKEN_EXPIRE_ERROR is "TokenExpireError", a number without a name is its digits.
std::string NameOf(const google::protobuf::EnumDescriptor* type, int number);

template <class Enum>
std::string NameOf(Enum value) {
    return NameOf(google::protobuf::GetEnumDescriptor<Enum>(), value);
}

}
