#pragma once
// What features offer to play scripts and to the options panel. Features add these rows through Feature::ScriptKey,
// Feature::Option and Feature::ServerSwitch; a release has none of them.
#include <functional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

namespace Platform {
class JsonValue;
}

namespace Framework {

#ifdef QOL_RELEASE
inline constexpr bool IsDevelopmentBuild = false;
#else
inline constexpr bool IsDevelopmentBuild = true;
#endif

// A key, option or switch throws this to make the script's line fail with a reason.
struct ScriptFailure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct ScriptKeyEntry {
    std::string name;
    std::function<Platform::JsonValue(const std::string& argument)> read;
};

// How the options panel lists an option.
struct OptionInfo {
    const char* name = "";      // scripts call it by this name
    const char* category = "";  // defaults to the name of the feature
    const char* label = "";     // defaults to the name
    int sortPriority = 0;       // ascending within the category
    const char* meaning = "";   // what the option does, in English, if its name and label do not tell
};

struct OptionEntry {
    enum class Kind { Button, Switch, Integer, Number, Text };
    std::string name, category, label;
    int sortPriority = 0;
    std::string meaning;
    Kind kind = Kind::Button;
    std::function<void(const std::string& value)> set;  // empty for a read-out
    std::function<Platform::JsonValue()> get;           // empty if the value cannot be read back
};

struct ServerSwitchEntry {
    std::string name;
    std::function<void(const std::string& value)> set;
};

// These parse an argument of a script command and throw ScriptFailure if it is malformed.
int ScriptInteger(const std::string& text);
double ScriptNumber(const std::string& text);
bool ScriptSwitch(const std::string& text);  // "on" or "off"

namespace Detail {

// Tells the overloads below what a function takes. Only the type is used, so no std::function is compiled for it.
template <class Function>
constexpr decltype(std::function(std::declval<Function>()))* signatureOf = nullptr;

template <class Result>
OptionEntry::Kind KindOfSetter(std::function<Result()>*) {
    return OptionEntry::Kind::Button;
}
template <class Result, class Argument>
OptionEntry::Kind KindOfSetter(std::function<Result(Argument)>*) {
    using Kind = OptionEntry::Kind;
    return std::is_same_v<Argument, bool>       ? Kind::Switch
           : std::is_integral_v<Argument>       ? Kind::Integer
           : std::is_floating_point_v<Argument> ? Kind::Number
                                                : Kind::Text;
}

void ExpectNoArgument(const std::string& text);

// Calls a function that takes nothing, a bool, a number or a string with the text that a script gave.
template <class Function, class Result>
Result CallWithText(Function& function, std::function<Result()>*, const std::string& text) {
    ExpectNoArgument(text);
    return function();
}
template <class Function, class Result, class Argument>
Result CallWithText(Function& function, std::function<Result(Argument)>*, const std::string& text) {
    if constexpr (std::is_same_v<Argument, bool>)
        return function(ScriptSwitch(text));
    else if constexpr (std::is_integral_v<Argument>)
        return function(ScriptInteger(text));
    else if constexpr (std::is_floating_point_v<Argument>)
        return function(static_cast<Argument>(ScriptNumber(text)));
    else
        return function(text);
}
template <class Function>
auto TakingText(Function function) {
    return [function](const std::string& text) mutable { return CallWithText(function, signatureOf<Function>, text); };
}

}

}
