#include "events/kit/model/RunText.h"

#include <map>
#include <mutex>

#include "platform/core/Threads.h"
#include "platform/data/Files.h"

namespace Game {

namespace {

using Platform::Files;

std::string PathOf(std::string_view event) {
    return Files::Join(Files::DataFolder(), "events/" + std::string(event));
}

// Each write waits for the disk, and a schedule can bring the texts of all events at once. So a worker writes them, one
// after the other. They are never destroyed: it may still be at it while the program ends.
struct Waiting {
    std::mutex mutex;
    std::map<std::string, std::string> contents;  // by path; an empty one stands for no file
};
Waiting& Queue() {
    static auto* queue = new Waiting;
    return *queue;
}

void WriteNext() {
    std::unique_lock lock(Queue().mutex);
    const auto [path, bytes] = *Queue().contents.begin();
    lock.unlock();
    if (bytes.empty())
        Files::Delete(path);
    else
        Files::Write(path, bytes);
    lock.lock();
    if (Queue().contents[path] == bytes) Queue().contents.erase(path);  // if not, there is a newer one
    if (!Queue().contents.empty()) Platform::RunOnWorker(WriteNext);
}

std::string Content(const std::string& path) {
    std::lock_guard lock(Queue().mutex);
    auto next = Queue().contents.find(path);
    return next != Queue().contents.end() ? next->second : Files::Read(path).value_or("");
}

void Replace(const std::string& path, std::string bytes) {
    if (Content(path) == bytes) return;
    std::lock_guard lock(Queue().mutex);
    if (Queue().contents.empty()) Platform::RunOnWorker(WriteNext);
    Queue().contents[path] = std::move(bytes);
}

}

RunText RunText::Read(std::string_view event) {
    const std::string bytes = Content(PathOf(event));
    const size_t end = bytes.find('\n');
    return end == std::string::npos ? RunText() : RunText{bytes.substr(0, end), bytes.substr(end + 1)};
}

void RunText::Write(std::string_view event) const {
    Replace(PathOf(event), run + '\n' + text);
}

void RunText::Forget(std::string_view event) {
    Replace(PathOf(event), {});
}

}
