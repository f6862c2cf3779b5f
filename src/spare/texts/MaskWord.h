#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/Singleton.h"

namespace Sdk {

// Finds forbidden words in a UTF-8 text, in any letter case. The list lasts for the run.
class MaskWord : public Framework::Singleton<MaskWord> {
public:
    static void SetWord(std::string_view word);
    static void SetWords(const std::vector<std::string>& words);
    static bool Check(std::string_view text);  // true if it is clean
    // Replaces each character of a forbidden word with the mask. Of two words that begin alike the longer counts.
    static std::string Format(std::string_view text, char mask = '*');

private:
    size_t EndOfWord(std::string_view text, size_t start) const;  // `start` if none begins there

    std::unordered_map<std::u32string, bool> wordDict;  // false for what is only the beginning of a word
};

}
