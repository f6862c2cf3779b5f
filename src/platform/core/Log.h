#pragma once
// The one log. A silent level costs a comparison: its text is not even formatted.
// Tests and play scripts read what was written with Entries(). Any thread may write.
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Format.h"

namespace Platform::Log {

enum class Level { Debug, Info, Warning, Error, Silent };

struct Entry {
    Level level;
    std::string text;
};

bool IsOn(Level level);
void SetLevel(Level lowest);  // what is written at all; Info at start
void SetEcho(Level lowest);   // what also goes to the standard error stream; Warning at start
void Write(Level level, std::string text);
std::vector<Entry> Entries(Level lowest = Level::Warning);  // the last thousand
void ClearEntries();

template <class... Args>
void Debug(std::string_view pattern, const Args&... args) {
    if (IsOn(Level::Debug)) Write(Level::Debug, Format(pattern, args...));
}
template <class... Args>
void Info(std::string_view pattern, const Args&... args) {
    if (IsOn(Level::Info)) Write(Level::Info, Format(pattern, args...));
}
template <class... Args>
void Warning(std::string_view pattern, const Args&... args) {
    if (IsOn(Level::Warning)) Write(Level::Warning, Format(pattern, args...));
}
template <class... Args>
void Error(std::string_view pattern, const Args&... args) {
    if (IsOn(Level::Error)) Write(Level::Error, Format(pattern, args...));
}

}
