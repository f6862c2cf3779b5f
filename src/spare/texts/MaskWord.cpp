#include "spare/texts/MaskWord.h"

#include <locale.h>
#include <wctype.h>

#include "platform/core/Utf8.h"

namespace Sdk {

namespace {

char32_t NextLowerCase(std::string_view text, size_t& at) {
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    wint_t letter = Platform::NextCodePoint(text, at);
    return unicode ? towlower_l(letter, unicode) : towlower(letter);
}

}

void MaskWord::SetWord(std::string_view word) {
    std::u32string lower;
    for (size_t at = 0; at < word.size();) {
        lower += NextLowerCase(word, at);
        Instance().wordDict[lower] |= at == word.size();
    }
}

void MaskWord::SetWords(const std::vector<std::string>& words) {
    for (const std::string& word : words) SetWord(word);
}

size_t MaskWord::EndOfWord(std::string_view text, size_t start) const {
    size_t end = start;
    std::u32string lower;
    for (size_t at = start; at < text.size();) {
        lower += NextLowerCase(text, at);
        auto known = wordDict.find(lower);
        if (known == wordDict.end()) break;
        if (known->second) end = at;
    }
    return end;
}

bool MaskWord::Check(std::string_view text) {
    for (size_t at = 0; at < text.size(); Platform::NextCodePoint(text, at))
        if (Instance().EndOfWord(text, at) > at) return false;
    return true;
}

std::string MaskWord::Format(std::string_view text, char mask) {
    std::string masked;
    for (size_t at = 0; at < text.size();) {
        size_t start = at, end = Instance().EndOfWord(text, at);
        for (; at < end; Platform::NextCodePoint(text, at)) masked += mask;
        if (end > start) continue;
        Platform::NextCodePoint(text, at);
        masked += text.substr(start, at - start);
    }
    return masked;
}

}
