#include "protocol/Frame.h"

#include "platform/data/Cipher.h"
#include "platform/data/Gzip.h"

namespace Protocol {

std::string SealFrame(std::string bytes, std::string_view secret, bool packed) {
    return Platform::Rc4(secret, packed ? Platform::Gzip(bytes) : std::move(bytes));
}

std::optional<std::string> OpenFrame(std::string bytes, std::string_view secret, bool packed) {
    bytes = Platform::Rc4(secret, std::move(bytes));
    if (!packed || bytes.empty()) return bytes;
    return Platform::Gunzip(bytes);
}

}
