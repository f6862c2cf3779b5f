#pragma once
// The body of a message on its way: its bytes, packed where that pays, then ciphered with the secret that both ends
// share.
#include <optional>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace Protocol {

// A message with a text that is no UTF-8 could not be read at the other end, so U+FFFD takes the place of such bytes.
std::string ToBytes(const google::protobuf::Message& message);
std::string SealFrame(std::string bytes, std::string_view secret, bool packed);
std::optional<std::string> OpenFrame(std::string bytes, std::string_view secret, bool packed);  // none: damaged

}
