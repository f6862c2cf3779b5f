#include "protocol/Names.h"

#include <google/protobuf/descriptor.h>

#include <cctype>

namespace Protocol {
namespace {

bool SameLetter(unsigned char a, unsigned char b) {
    return std::tolower(a) == std::tolower(b);
}

// Where the value's own words begin: behind a leading copy of the enum's whole name, whatever its underscores.
size_t AfterPrefix(const std::string& value, const std::string& enumName) {
    size_t at = 0;
    for (char letter : enumName) {
        while (at < value.size() && value[at] == '_') at++;
        if (at == value.size() || !SameLetter(value[at], letter)) return 0;
        at++;
    }
    while (at < value.size() && value[at] == '_') at++;
    return at == value.size() ? 0 : at;
}

}

std::string NameOf(const google::protobuf::EnumDescriptor* type, int number) {
    const auto* value = type->FindValueByNumber(number);
    if (!value) return std::to_string(number);
    const std::string& text = value->name();

    // A letter is a capital at the start of a word and behind a digit, and keeps its case behind a small letter.
    std::string name;
    char before = '_';
    for (size_t i = AfterPrefix(text, type->name()); i < text.size(); before = text[i++]) {
        auto letter = static_cast<unsigned char>(text[i]);
        if (letter == '_') continue;
        bool capital = before == '_' || std::isdigit(static_cast<unsigned char>(before));
        bool keeps = std::islower(static_cast<unsigned char>(before));
        name += static_cast<char>(capital ? std::toupper(letter) : keeps ? letter : std::tolower(letter));
    }
    return name;
}

}
