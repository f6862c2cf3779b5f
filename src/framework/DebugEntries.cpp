#include "framework/DebugEntries.h"

#include "platform/core/Number.h"

namespace Framework {

namespace {

template <class T>
T ParseArgument(const std::string& text, const char* expected) {
    auto number = Platform::ParseNumber<T>(text);
    if (!number) throw ScriptFailure("expected " + std::string(expected) + ", but got \"" + text + '"');
    return *number;
}

}

int ScriptInteger(const std::string& text) {
    return ParseArgument<int>(text, "a whole number");
}

double ScriptNumber(const std::string& text) {
    return ParseArgument<double>(text, "a number");
}

bool ScriptSwitch(const std::string& text) {
    if (text != "on" && text != "off") throw ScriptFailure("expected on or off, but got \"" + text + '"');
    return text == "on";
}

void Detail::ExpectNoArgument(const std::string& text) {
    if (!text.empty()) throw ScriptFailure("this takes no argument, but got " + text);
}

}
