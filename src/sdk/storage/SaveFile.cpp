#include "sdk/storage/SaveFile.h"

#include <utility>

#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Threads.h"
#include "platform/data/Digest.h"
#include "platform/data/Field.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"

namespace Sdk {

using Platform::Files;

namespace {

// What stands in the file. All but the digest of the others is ciphered.
struct Content {
    Platform::Field<std::string> localVersion{"StorageVersion"};
    Platform::Field<std::string> remoteVersionAck{"RemoteStorageVersion"};
    Platform::Field<std::string> remoteVersionSyn{"RemoteVersionLocal"};
    Platform::Field<std::string> sentAt{"RemoteVersionTime"};
    Platform::Field<std::string> document{"StorageData"};
    Platform::Field<std::string> digest{"Digest"};

    std::string Digest() const {
        return Platform::Hex(Platform::Sha1(localVersion + ' ' + remoteVersionAck + ' ' + remoteVersionSyn + ' ' +
                                            sentAt + ' ' + document));
    }
};

}

bool SaveFile::Read(const std::function<bool(const State&)>& use) {
    Wait();
    for (const std::string& name : {path, path + ".old"}) {
        std::optional<std::string> text = Files::Read(name);
        if (!text) continue;
        std::optional<State> state = FromText(*text);
        if (state && use(*state)) return true;
        Platform::Log::Error("[storage] {0} cannot be read; an older save or a new start takes its place", name);
        Files::Move(name, name + ".damaged");
    }
    return false;
}

void SaveFile::Write(State state) {
    std::lock_guard lock(mutex);
    waiting = std::move(state);
    if (std::exchange(isWriting, true)) return;
    Platform::RunOnWorker([this] { WriteWaiting(); });
}

void SaveFile::WriteWaiting() {
    std::unique_lock lock(mutex);
    while (waiting) {
        State state = *std::exchange(waiting, std::nullopt);
        lock.unlock();
        std::string text = ToText(std::move(state));
        // Should the end come in between, the old one is the newest and the next save will leave it alone.
        if (Files::Size(path)) Files::Move(path, path + ".old");
        bool isWritten = Files::Write(path, text) == Files::Result::Done;
        text.clear();
        lock.lock();
        hasFailed = !isWritten;
        buffer = std::move(text);
    }
    isWriting = false;
    idle.notify_all();
}

bool SaveFile::Wait() {
    std::unique_lock lock(mutex);
    idle.wait(lock, [this] { return !isWriting; });
    return !hasFailed;
}

std::string SaveFile::TakeBuffer() {
    std::lock_guard lock(mutex);
    return std::exchange(buffer, {});
}

std::string SaveFile::ToText(State state) const {
    Content content;
    content.localVersion = cipher.Encrypt(std::to_string(state.localVersion));
    content.remoteVersionAck = cipher.Encrypt(std::to_string(state.remoteVersionAck));
    content.remoteVersionSyn = cipher.Encrypt(std::to_string(state.remoteVersionSyn));
    content.sentAt = cipher.Encrypt(std::to_string(state.sentAt));
    content.document = cipher.Encrypt(std::move(state.document));
    content.digest = content.Digest();
    return Platform::WriteJson(content);
}

std::optional<SaveFile::State> SaveFile::FromText(std::string_view text) const {
    Content content;
    if (!Platform::ReadJson(text, content, {.source = path}) || content.digest != content.Digest()) return std::nullopt;
    auto document = cipher.Decrypt(content.document);
    if (!document) return std::nullopt;
    auto number = [this](std::string_view text) {
        return Platform::ParseNumber<uint64_t>(cipher.Decrypt(text).value_or("")).value_or(0);
    };
    return State{*std::move(document), number(content.localVersion), number(content.remoteVersionAck),
                 number(content.remoteVersionSyn), number(content.sentAt)};
}

}
