#pragma once
// The save on disk: the document and the counters that belong to it, always together in one file. A worker ciphers and
// writes; a new file takes its place only when it is whole, and the one before it stays beside it for the day when the
// newest cannot be read.
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <string>

#include "sdk/core/RijndaelManager.h"

namespace Sdk {

class SaveFile {
public:
    struct State {
        std::string document;
        uint64_t localVersion = 0, remoteVersionAck = 0, remoteVersionSyn = 0;
        uint64_t sentAt = 0;  // when the last of these was written
    };

    explicit SaveFile(std::string folder) : path(std::move(folder) + "/player.save") {}
    ~SaveFile() { Wait(); }

    // Hands the saves that can be read to `use`, the newest first, until it takes one. A save that cannot be used is
    // logged and kept aside. False when there is none left.
    bool Read(const std::function<bool(const State&)>& use);

    // Returns at once. When saves come faster than the disk takes them, the newest one wins.
    void Write(State state);
    bool Wait();  // until everything handed over lies on disk; false when the last write failed
    // An empty text that has room for a document, to spare the system the work for new memory.
    std::string TakeBuffer();

private:
    void WriteWaiting();
    std::string ToText(State state) const;
    std::optional<State> FromText(std::string_view text) const;

    const std::string path;
    const RijndaelManager cipher;
    std::mutex mutex;
    std::condition_variable idle;
    std::optional<State> waiting;
    std::string buffer;
    bool isWriting = false, hasFailed = false;
};

}
