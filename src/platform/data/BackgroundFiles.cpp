#include "platform/data/BackgroundFiles.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <set>
#include <utility>

#include "platform/core/Threads.h"
#include "platform/data/Files.h"

namespace Platform {

namespace {

// Never destroyed: a worker may still be at it while the program ends.
struct WaitingFiles {
    std::mutex mutex;
    std::map<std::string, std::string> contents;  // by path; an empty one stands for no file
    std::set<std::string> failed;                 // The disk refused these. They are tried again with the next write.
    bool isWriting = false;
};
WaitingFiles& Waiting() {
    static auto* waiting = new WaitingFiles;
    return *waiting;
}

void WriteNext() {
    WaitingFiles& waiting = Waiting();
    std::unique_lock lock(waiting.mutex);
    auto next =
        std::ranges::find_if(waiting.contents, [&](const auto& file) { return !waiting.failed.contains(file.first); });
    waiting.isWriting = next != waiting.contents.end();
    if (!waiting.isWriting) return;
    const auto [path, bytes] = *next;
    lock.unlock();
    const bool isDone = bytes.empty() ? Files::Delete(path) : Files::Write(path, bytes) == Files::Result::Done;
    lock.lock();
    if (waiting.contents[path] == bytes) {  // if not, the newer one comes next
        if (isDone)
            waiting.contents.erase(path);
        else
            waiting.failed.insert(path);
    }
    RunOnWorker(WriteNext);
}

}

std::string BackgroundFiles::Read(const std::string& path) {
    std::unique_lock lock(Waiting().mutex);
    auto next = Waiting().contents.find(path);
    if (next != Waiting().contents.end()) return next->second;
    lock.unlock();
    return Files::Read(path).value_or("");
}

void BackgroundFiles::Write(const std::string& path, std::string bytes) {
    WaitingFiles& waiting = Waiting();
    std::lock_guard lock(waiting.mutex);
    waiting.contents[path] = std::move(bytes);
    waiting.failed.clear();
    if (!std::exchange(waiting.isWriting, true)) RunOnWorker(WriteNext);
}

}
