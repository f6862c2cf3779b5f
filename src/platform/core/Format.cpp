#include "platform/core/Format.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <cmath>

#include "platform/core/Clock.h"
#include "platform/core/NumberSigns.h"

namespace Platform {
namespace {

struct NumberSigns {
    std::string_view locale, group, point;
};
constexpr NumberSigns signsByLanguage[] = {{"en", ",", "."}, {"de", ".", ","}, {"es", ".", ","}, {"fr", "\u00A0", ","}};
constexpr const NumberSigns& plainSigns = signsByLanguage[0];
std::atomic<const NumberSigns*> playerSigns = &plainSigns;

// A decimal number: 0.DIGITS times ten to the power of `point`. Zero has no digits.
struct Decimal {
    bool negative = false;
    std::string digits;
    int point = 0;

    explicit Decimal(const FormatArg& arg) {
        char text[32];
        if (arg.kind == FormatArg::Kind::Single || arg.kind == FormatArg::Kind::Double) {
            auto end = arg.kind == FormatArg::Kind::Single
                           ? std::to_chars(text, text + sizeof text, static_cast<float>(arg.number),
                                           std::chars_format::scientific)
                           : std::to_chars(text, text + sizeof text, arg.number, std::chars_format::scientific);
            const char* exponent = std::find(text, end.ptr, 'e');
            for (const char* c = text; c != exponent; ++c)
                if (*c >= '0' && *c <= '9') digits += *c;
            negative = text[0] == '-';
            std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end.ptr, point);
            ++point;
        } else {
            negative = arg.kind != FormatArg::Kind::UInt && arg.integer < 0;
            uint64_t size = negative ? 0 - static_cast<uint64_t>(arg.integer) : static_cast<uint64_t>(arg.integer);
            digits.assign(text, std::to_chars(text, text + sizeof text, size).ptr);
            point = static_cast<int>(digits.size());
        }
        Trim();
    }

    void Round(int decimals) {
        int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        bool up = kept >= 0 && digits[kept] >= '5';
        digits.resize(std::max(kept, 0));
        if (up) {
            while (!digits.empty() && digits.back() == '9') digits.pop_back();
            if (digits.empty()) {
                digits = "1";
                ++point;
            } else {
                ++digits.back();
            }
        }
        Trim();
    }

    std::string Text(int wholeDigits, int minDecimals, int maxDecimals, bool grouped,
                     const NumberSigns& signs = plainSigns) {
        Round(maxDecimals);
        std::string text;
        if (negative) text += '-';
        int count = static_cast<int>(digits.size());
        for (int left = std::max(point, wholeDigits); left > 0; --left) {
            int at = point - left;
            text += at >= 0 && at < count ? digits[at] : '0';
            if (grouped && left > 1 && left % 3 == 1) text += signs.group;
        }
        int decimals = std::clamp(count - point, minDecimals, maxDecimals);
        if (decimals > 0) text += signs.point;
        for (int at = point; at < point + decimals; ++at) text += at >= 0 && at < count ? digits[at] : '0';
        return text;
    }

private:
    void Trim() {
        while (!digits.empty() && digits.back() == '0') digits.pop_back();
        if (digits.empty() || digits == "0") {
            digits.clear();
            negative = false;
            point = 0;
        }
    }
};

template <class T>
std::string ShortestText(T value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    char text[48];
    T size = std::abs(value);
    bool plain = size == 0 || (size >= T(1e-5) && size < T(1e15));
    auto end = std::to_chars(text, text + sizeof text, value == 0 ? T(0) : value,
                             plain ? std::chars_format::fixed : std::chars_format::scientific);
    return std::string(text, end.ptr);
}

// "0.0", "#0.00", "00": 0 is a digit that is always written, # one that is written when there is one.
bool AppendPicture(std::string& out, std::string_view picture, const FormatArg& arg) {
    int whole = 0, minDecimals = 0, maxDecimals = 0;
    bool point = false, grouped = false;
    for (char c : picture) {
        if (c == '.' && !point)
            point = true;
        else if (c == ',' && !point)
            grouped = true;
        else if (c != '0' && c != '#')
            return false;
        else if (!point)
            whole += c == '0';
        else {
            ++maxDecimals;
            if (c == '0') minDecimals = maxDecimals;
        }
    }
    out += Decimal(arg).Text(whole, minDecimals, maxDecimals, grouped);
    return true;
}

bool IsWhole(const FormatArg& arg) {
    return arg.kind == FormatArg::Kind::Int || arg.kind == FormatArg::Kind::UInt;
}

bool AppendArg(std::string& out, const FormatArg& arg, std::string_view form) {
    using Kind = FormatArg::Kind;
    if (arg.kind == Kind::Text) return out += arg.text, true;
    if (arg.kind == Kind::Bool) return out += arg.integer ? "True" : "False", true;
    const bool whole = IsWhole(arg);
    if (form.empty()) {
        if (arg.kind == Kind::Single)
            out += NumberText(static_cast<float>(arg.number));
        else if (arg.kind == Kind::Double)
            out += NumberText(arg.number);
        else if (arg.kind == Kind::Int)
            out += std::to_string(arg.integer);
        else
            out += std::to_string(static_cast<uint64_t>(arg.integer));
        return true;
    }
    if (!whole && !std::isfinite(arg.number)) return out += NumberText(arg.number), true;

    char letter = form[0] & ~0x20;
    if (letter != 'D' && letter != 'N' && letter != 'F') return AppendPicture(out, form, arg);
    int count = letter == 'D' ? 1 : 2;
    if (form.size() > 1) {
        auto [end, error] = std::from_chars(form.data() + 1, form.data() + form.size(), count);
        if (error != std::errc() || end != form.data() + form.size() || count < 0 || count > 99) return false;
    }
    if (letter == 'D') {
        if (!whole) return false;
        out += Decimal(arg).Text(std::max(count, 1), 0, 0, false);
    } else {
        out += Decimal(arg).Text(1, count, count, letter == 'N', letter == 'N' ? *playerSigns.load() : plainSigns);
    }
    return true;
}

// `wholeForm` is the form of whole numbers whose place names none.
std::string FillPlaces(std::string_view pattern, std::span<const FormatArg> args, std::string_view wholeForm) {
    std::string out;
    out.reserve(pattern.size() + 16 * args.size());
    for (size_t i = 0; i < pattern.size(); ++i) {
        char c = pattern[i];
        if (c != '{' && c != '}') {
            out += c;
            continue;
        }
        if (i + 1 < pattern.size() && pattern[i + 1] == c) {
            out += c;
            ++i;
            continue;
        }
        size_t end = pattern.find('}', i);
        if (c == '}' || end == std::string_view::npos) return std::string(pattern);
        std::string_view place = pattern.substr(i + 1, end - i - 1);
        std::string_view form;
        if (size_t colon = place.find(':'); colon != std::string_view::npos) {
            form = place.substr(colon + 1);
            place = place.substr(0, colon);
        }
        size_t index = 0;
        auto [stop, error] = std::from_chars(place.data(), place.data() + place.size(), index);
        if (error != std::errc() || stop != place.data() + place.size() || index >= args.size())
            return std::string(pattern);
        if (form.empty() && IsWhole(args[index])) form = wholeForm;
        if (!AppendArg(out, args[index], form)) return std::string(pattern);
        i = end;
    }
    return out;
}

}

std::string NumberText(double value) {
    return ShortestText(value);
}
std::string NumberText(float value) {
    return ShortestText(value);
}

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args) {
    return FillPlaces(pattern, args, "");
}
std::string FormatForPlayer(std::string_view pattern, std::span<const FormatArg> args) {
    return FillPlaces(pattern, args, "N0");
}

std::string FormatDate(std::string_view pattern, const LocalDate& date) {
    std::string out;
    for (size_t i = 0; i < pattern.size();) {
        char letter = pattern[i];
        size_t count = 1;
        while (i + count < pattern.size() && pattern[i + count] == letter) ++count;
        i += count;
        int value = 0;
        switch (letter) {
            case 'y': value = count < 3 ? date.year % 100 : date.year; break;
            case 'M': value = date.month; break;
            case 'd': value = date.day; break;
            case 'H': value = date.hour; break;
            case 'h': value = (date.hour + 11) % 12 + 1; break;
            case 'm': value = date.minute; break;
            case 's': value = date.second; break;
            case 't': out += std::string_view(date.hour < 12 ? "AM" : "PM").substr(0, count); continue;
            default: out.append(count, letter); continue;
        }
        std::string text = std::to_string(value);
        if (text.size() < count) out.append(count - text.size(), '0');
        out += text;
    }
    return out;
}

void SetNumberLanguage(std::string_view locale) {
    auto found = std::ranges::find(signsByLanguage, locale, &NumberSigns::locale);
    playerSigns = found == std::end(signsByLanguage) ? &plainSigns : found;
}

}
