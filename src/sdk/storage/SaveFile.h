#pragma once
// The save on disk: the document and the counters that belong to it, always together in one file. A worker ciphers and
// writes; a new file takes its place only when it is whole, and the one before it stays beside it for the day when the
// newest cannot be read.
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "framework/Singleton.h"
#include "sdk/core/RijndaelManager.h"

namespace Sdk {

// Tells that this run has found a save that nobody can read any more. The server's copy or a new game takes its place.
struct LostSave : Framework::Singleton<LostSave> {
    bool isNews = false;
};

class SaveFile {
public:
    struct State {
        std::string document;
        uint64_t localVersion = 0, remoteVersionAck = 0, remoteVersionSyn = 0;
        std::string unconfirmed;  // StorageManager's note of the uploads that have no answer yet
    };
    enum class Found {
        Save,
        Nothing,
        Damaged,     // There was one, which is kept aside now.
        Unreadable,  // The system refused to read it, which may pass.
    };
    using OnWritten = std::function<void(bool isOnDisk)>;

    // For a deleted account: the save before the newest one, and damaged ones that were kept aside.
    static void RemoveEarlierSaves(const std::string& folder);

    // A disk often fails for a moment only. So what matters is tried this often, with a tenth of a second in between.
    static constexpr int Attempts = 20;

    explicit SaveFile(std::string folder) : path(std::move(folder) + name) {}
    ~SaveFile() { Wait(); }

    // Hands the saves that can be read to `use`, the newest first, until it takes one. A damaged save is logged and
    // kept aside; once there is no other, it is tried again. If none is taken and the system refused to read one, that
    // file stays untouched and every later write fails, since the next start may well read it.
    Found Read(const std::function<bool(const State&)>& use);
    // Keeps aside what Read found unreadable, so that a new save can be written.
    void GiveUpUnreadable();

    // Returns at once. When saves come faster than the disk takes them, the newest one wins. `onWritten` runs on the
    // main thread when this state or a newer one has been written, or has failed.
    void Write(State state, OnWritten onWritten = nullptr);
    bool Wait();  // Waits for all writes and returns whether the last one succeeded.
    int FailuresInARow() const { return failures; }
    // An empty text that has room for a document, to spare the system the work for new memory.
    std::string TakeBuffer();

private:
    static constexpr auto name = "/player.save";
    // Takes a save that was kept aside. One is sound after a release with another key, which could not read it.
    bool BringBack(const std::function<bool(const State&)>& use);
    void WriteWaiting();
    // Replaces `text` by what is to stand in the file. The document is left with its memory, but no sense.
    void ToText(State& state, std::string& text) const;
    std::optional<State> FromText(std::string_view text) const;

    const std::string path;
    const RijndaelManager cipher;
    std::mutex mutex;
    std::condition_variable idle;
    std::optional<State> waiting;
    std::string buffer, text;          // Only their memory is used again. `text` belongs to the worker.
    std::vector<OnWritten> listeners;  // of `waiting`
    bool isWriting = false, isOnDisk = true, isProtected = false;
    std::atomic<int> failures = 0;
};

}
