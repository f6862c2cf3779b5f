#include "platform/core/Log.h"

#include <atomic>
#include <cstdio>
#include <deque>
#include <mutex>
#include <utility>

#include "platform/core/LoggedErrors.h"

namespace Platform::Log {

namespace {

constexpr size_t keptEntries = 1000, keptErrors = 100;

std::atomic<Level> lowestWritten{Level::Info};
std::atomic<Level> lowestEchoed{Level::Warning};

struct Book {
    std::mutex mutex;
    std::deque<Entry> entries;
    std::vector<std::string> newErrors;
};

// Never destroyed: threads and destructors may still write while the program ends.
Book& TheBook() {
    static Book& book = *new Book;
    return book;
}

}

bool IsOn(Level level) {
    return level >= lowestWritten && level != Level::Silent;
}
void SetLevel(Level lowest) {
    lowestWritten = lowest;
}
void SetEcho(Level lowest) {
    lowestEchoed = lowest;
}

void Write(Level level, std::string text) {
    if (!IsOn(level)) return;
    static const char* const names[] = {"debug", "info", "warning", "error"};
    Book& book = TheBook();
    std::lock_guard lock(book.mutex);
    if (level >= lowestEchoed) std::fprintf(stderr, "%s: %s\n", names[static_cast<int>(level)], text.c_str());
    if (level == Level::Error && book.newErrors.size() < keptErrors) book.newErrors.push_back(text);
    book.entries.push_back({level, std::move(text)});
    if (book.entries.size() > keptEntries) book.entries.pop_front();
}

std::vector<Entry> Entries(Level lowest) {
    Book& book = TheBook();
    std::lock_guard lock(book.mutex);
    std::vector<Entry> found;
    for (const Entry& entry : book.entries)
        if (entry.level >= lowest) found.push_back(entry);
    return found;
}

std::vector<std::string> TakeErrors() {
    Book& book = TheBook();
    std::lock_guard lock(book.mutex);
    return std::exchange(book.newErrors, {});
}

void ClearEntries() {
    Book& book = TheBook();
    std::lock_guard lock(book.mutex);
    book.entries.clear();
}

}
