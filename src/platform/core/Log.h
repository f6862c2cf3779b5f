#pragma once
// The program's log, safe to write from any thread. Messages below the current level are not even formatted. Tests and
// play scripts read the log with Entries().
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
void SetLevel(Level lowest);  // the lowest level recorded; Info by default
void SetEcho(Level lowest);   // the lowest level also printed to stderr; Warning by default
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
