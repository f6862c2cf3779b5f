#include "plugins/util/Util.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "platform/core/Log.h"
#include "platform/data/Digest.h"
#include "plugins/Constants.h"
#include "plugins/util/Extensions.h"

namespace Bridgekit {

Util::Parts Util::Split(std::string_view text, char delimiter) {
    Parts parts(1);
    for (char letter : text) letter == delimiter ? void(parts.emplace_back()) : parts.back().push_back(letter);
    return parts;
}

Util::Parts Util::DecodeOrvaneMessage(std::string_view message) {
    return message.empty() ? Parts() : Split(message, Constants::kOrvaneSendMessageDelimiter);
}

Util::Parts Util::DecodeStructString(std::string_view text) {
    return text.empty() ? Parts() : Split(text, Constants::kStructDelimiter);
}

std::string Util::EncodeStructString(std::span<const std::string> parts) {
    Platform::Log::Debug("EncodeStructString:{0}", ToStringEx(parts, "struct"));
    std::string text;
    for (const std::string& part : parts) text += part + Constants::kStructDelimiter;
    if (!parts.empty()) text.pop_back();
    Platform::Log::Debug("After EncodeStructString:{0}", ToStringEx(DecodeStructString(text), "struct"));
    return text;
}

int Util::Float01MapToInteger(float value01, int a, int b) {
    const int low = std::min(a, b), high = std::max(a, b);
    const float value = std::ceil(static_cast<float>(low) + (static_cast<float>(high) - low) * value01);
    return value < static_cast<float>(high) ? static_cast<int>(value) : high;
}

std::string Util::RemoveEmojiFromString(std::string_view text) {
    constexpr unsigned char fourByteLead = 0xF0;  // UTF-8 takes four bytes for exactly these characters
    std::string kept;
    for (size_t i = 0; i < text.size(); ++i)
        if (static_cast<unsigned char>(text[i]) >= fourByteLead)
            i += 3;
        else
            kept += text[i];
    return kept;
}

std::string Util::NewGuid() {
    static std::mt19937 random(std::random_device{}());
    std::string bytes(16, 0);
    for (char& byte : bytes) byte = static_cast<char>(random());
    std::string guid;
    for (char digit : Platform::Hex(bytes)) {
        if (size_t at = guid.size(); at == 8 || at == 13 || at == 18 || at == 23) guid += '-';
        guid += digit;
    }
    return guid;
}

}
