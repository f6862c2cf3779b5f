#include "spare/texts/TextParts.h"

#include <algorithm>
#include <cctype>

#include "common/text/Parsing.h"

namespace Game {

std::string CommonUtils::FirstCharToUpper(std::string text) {
    if (!text.empty()) text[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[0])));
    return text;
}

std::string StringUtils::UPPER_UNDERLINE_2_UpperCamelCase(std::string_view name) {
    std::string result;
    for (std::string_view part : Split(name, '_')) {
        std::string word;
        for (unsigned char letter : part) word += static_cast<char>(std::tolower(letter));
        result += CommonUtils::FirstCharToUpper(word);
    }
    return result;
}

std::string XUtility::SplitNumberStr(std::string_view number, std::string_view splitStr, int intervalCount) {
    std::vector<std::string_view> pieces = StringUtils::Split(number, '.');
    std::string result(pieces[0]);
    int signLength = result.starts_with('-') || result.starts_with('+');
    for (int at = int(result.size()) - intervalCount; intervalCount > 0 && at > signLength; at -= intervalCount)
        result.insert(static_cast<size_t>(at), splitStr);
    if (pieces.size() > 1) result.append(".").append(pieces[1]);
    return result;
}

std::vector<XUtility::NumPart> XUtility::GetNumParts(std::string_view text) {
    std::vector<NumPart> parts;
    auto isInNumber = [&] { return !parts.empty() && parts.back().isNumber; };
    auto append = [&](bool isNumber, char letter) {
        if (parts.empty() || parts.back().isNumber != isNumber) parts.push_back({isNumber, {}});
        parts.back().text += letter;
    };
    auto closeNumber = [&] {  // a point at its end is a full stop
        if (!isInNumber() || !parts.back().text.ends_with('.')) return;
        parts.back().text.pop_back();
        append(/*isNumber=*/false, '.');
    };
    for (char letter : text) {
        if (letter == ',' && isInNumber()) continue;
        bool isNumber = (letter >= '0' && letter <= '9') || (letter == '.' && isInNumber());
        if (!isNumber) closeNumber();
        append(isNumber, letter);
    }
    closeNumber();
    return parts;
}

}
