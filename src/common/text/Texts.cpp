/*
 * Decides whether a text has the form of an email address. The part before the first '@' must pass
 * as one name, then the domain is cut at its dots, and each piece but the last must pass too.
 */
#include "common/text/Texts.h"

#include <algorithm>

#include "platform/core/Letters.h"

namespace Game {

namespace {

bool IsLetter(char c) {
    return Platform::ToLower(c) >= 'a' && Platform::ToLower(c) <= 'z';
}
bool IsSign(char c) {
    return IsLetter(c) || (c >= '0' && c <= '9');
}

// Begins and ends with a letter or digit; between them stand also dashes, underscores and what `others` allows.
bool IsName(std::string_view name, size_t least, std::string_view others = "") {
    // The size test comes first because front() and back() need a text that is not empty, so
    // `least` must be 1 or more.
    return name.size() >= least && IsSign(name.front()) && IsSign(name.back()) &&
           std::ranges::all_of(
               name, [&](char c) { return IsSign(c) || c == '-' || c == '_' || others.find(c) != others.npos; });
}

}

bool CommonUtils::IsEmail(std::string_view email) {
    size_t first = email.find_first_not_of(" \t\r\n");
    if (first == email.npos) return false;
    email = email.substr(first, email.find_last_not_of(" \t\r\n") + 1 - first);
    size_t at = email.find('@');
    if (at == email.npos || !IsName(email.substr(0, at), 1, ".")) return false;
    std::string_view domain = email.substr(at + 1);
    size_t dot = domain.find('.');
    if (dot == domain.npos) return false;
    // "mail.example.org" tests "mail" and "example" here and leaves "org" for the return below.
    for (; dot != domain.npos; dot = domain.find('.')) {
        if (!IsName(domain.substr(0, dot), 2)) return false;
        domain.remove_prefix(dot + 1);
    }
    return domain.size() >= 2 && domain.size() <= 9 && std::ranges::all_of(domain, IsLetter);
}

}
