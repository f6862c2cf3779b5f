#include "platform/data/BackgroundFiles.h"

#include <map>
#include <mutex>
#include <utility>

#include "platform/core/Threads.h"
#include "platform/data/Files.h"

namespace Platform {

namespace {

// Never destroyed: a worker may still be at it while the program ends.
struct WaitingFiles {
    std::mutex mutex;
    std::map<std::string, std::string> contents;  // by path; an empty one stands for no file
};
WaitingFiles& Waiting() {
    static auto* waiting = new WaitingFiles;
    return *waiting;
}

void WriteNext() {
    std::unique_lock lock(Waiting().mutex);
    const auto [path, bytes] = *Waiting().contents.begin();
    lock.unlock();
    if (bytes.empty())
        Files::Delete(path);
    else
        Files::Write(path, bytes);
    lock.lock();
    if (Waiting().contents[path] == bytes) Waiting().contents.erase(path);  // if not, there is a newer one
    if (!Waiting().contents.empty()) RunOnWorker(WriteNext);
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
    std::lock_guard lock(Waiting().mutex);
    if (Waiting().contents.empty()) RunOnWorker(WriteNext);
    Waiting().contents[path] = std::move(bytes);
}

}
