#include "protocol/Names.h"

#include <google/protobuf/descriptor.h>

namespace Protocol {
namespace {

bool SameLetter(char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b)); }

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
    bool pascal = text.find_first_of("abcdefghijklmnopqrstuvwxyz") != std::string::npos;

    std::string name;
    bool wordBegins = true;
    for (size_t i = AfterPrefix(text, type->name()); i < text.size(); i++) {
        if (text[i] == '_') {
            wordBegins = true;
            continue;
        }
        name += wordBegins || pascal ? text[i] : static_cast<char>(std::tolower(static_cast<unsigned char>(text[i])));
        wordBegins = false;
    }
    return name;
}

}
