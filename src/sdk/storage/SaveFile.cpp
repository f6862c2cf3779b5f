#include "sdk/storage/SaveFile.h"

#include <filesystem>
#include <utility>

#include "platform/core/Lockstep.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Threads.h"
#include "platform/data/Base64.h"
#include "platform/data/Digest.h"
#include "platform/data/DiskTime.h"
#include "platform/data/Field.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"

namespace Sdk {

using Platform::Files;

namespace {

constexpr uint64_t largestSave = 64 << 20;  // bytes
// What is kept aside, the newest first. Releases with different keys each leave a save that only they can read.
constexpr const char* asides[] = {".damaged", ".damaged.2", ".damaged.3"};

// What stands in the file. All texts but the digest of the others are ciphered. Older ones lack the note or the digest.
// The flag is for an earlier version, which takes a save without it for one that lacks StorageCommon::playedAt.
struct Content {
    Platform::Field<std::string> localVersion{"StorageVersion"};
    Platform::Field<std::string> remoteVersionAck{"RemoteStorageVersion"};
    Platform::Field<std::string> remoteVersionSyn{"RemoteVersionLocal"};
    Platform::Field<std::string> unconfirmed{"RemoteVersionTime"};
    Platform::Field<bool> knowsPlays{"KnowsPlays", true};
    Platform::Field<std::string> document{"StorageData"};
    Platform::Field<std::string> digest{"Digest"};

    std::string DigestWith(std::string_view storedDocument) const {
        return Platform::Hex(Platform::Sha1(
            {localVersion, " ", remoteVersionAck, " ", remoteVersionSyn, " ", unconfirmed, " ", storedDocument}));
    }
};

std::optional<std::string> ReadPatiently(const std::string& path) {
    std::optional<std::string> text;
    for (int i = 0; i < SaveFile::Attempts && !text; ++i) {
        if (i > 0) Platform::GiveDiskTime();
        text = Files::Read(path, largestSave);
    }
    return text;
}

bool IsMissing(const std::string& path) {
    std::error_code ignored;
    return std::filesystem::status(path, ignored).type() == std::filesystem::file_type::not_found;
}

bool KeepAside(const std::string& name) {
    size_t free = 0;
    while (free + 1 < std::size(asides) && !IsMissing(name + asides[free])) ++free;
    for (; free > 0; --free) Files::Move(name + asides[free - 1], name + asides[free]);
    return Files::PutAside(name);
}

}

SaveFile::Found SaveFile::Read(const std::function<bool(const State&)>& use) {
    Wait();
    isProtected = false;
    std::vector<std::string> damaged;
    for (const std::string& name : {path, path + ".old"}) {
        if (IsMissing(name)) continue;
        const bool isUseless = Files::IsUseless(name, largestSave);
        std::optional<std::string> text = isUseless ? std::nullopt : ReadPatiently(name);
        if (!text && !isUseless) {
            isProtected = true;
            continue;
        }
        std::optional<State> state = text ? FromText(*text) : std::nullopt;
        if (state && use(*state)) {
            // The next write would put the unreadable newest file in the place of this good one.
            if (std::exchange(isProtected, false) || !damaged.empty()) KeepAside(path);
            return Found::Save;
        }
        Platform::Log::Error("[storage] {0} cannot be read; an older save or a new start takes its place", name);
        damaged.push_back(name);
    }
    if (!isProtected && BringBack(use)) return Found::Save;
    for (const std::string& name : damaged) KeepAside(name);
    return isProtected ? Found::Unreadable : damaged.empty() ? Found::Nothing : Found::Damaged;
}

bool SaveFile::BringBack(const std::function<bool(const State&)>& use) {
    const std::string old = path + ".old";
    std::vector<std::string> names;
    for (const char* aside : asides) names.insert(names.end(), {path + aside, old + aside});
    for (const std::string& name : names) {
        if (IsMissing(name) || Files::IsUseless(name, largestSave)) continue;
        const std::optional<std::string> text = Files::Read(name, largestSave);
        const std::optional<State> state = text ? FromText(*text) : std::nullopt;
        if (!state || !use(*state)) continue;
        // Whatever lay there may be of another key, whose release can come back too.
        if (!IsMissing(path)) Files::Move(path, old);
        Files::Move(name, path);
        if (!IsMissing(old)) KeepAside(old);
        return true;
    }
    return false;
}

void SaveFile::GiveUpUnreadable() {
    for (const std::string& name : {path, path + ".old"})
        if (!IsMissing(name) && !KeepAside(name)) return;
    isProtected = false;
}

void SaveFile::Write(State state, OnWritten onWritten) {
    std::lock_guard lock(mutex);
    waiting = std::move(state);
    if (onWritten) listeners.push_back(std::move(onWritten));
    if (std::exchange(isWriting, true)) return;
    Platform::RunOnWorker([this] { WriteWaiting(); });
}

void SaveFile::WriteWaiting() {
    std::unique_lock lock(mutex);
    while (waiting) {
        State state = *std::exchange(waiting, std::nullopt);
        std::vector<OnWritten> toTell = std::exchange(listeners, {});
        lock.unlock();
        ToText(state, text);
        // Should the end come in between, the old one is the newest and the next save will leave it alone.
        if (!isProtected && Files::Size(path)) Files::Move(path, path + ".old");
        bool success = !isProtected && Files::Write(path, text) == Files::Result::Done;
        Platform::RunOnMain([toTell = std::move(toTell), success] {
            for (const OnWritten& tell : toTell) tell(success);
        });
        lock.lock();
        buffer = std::move(state.document);
        buffer.clear();
        isOnDisk = success;
        failures = success ? 0 : failures + 1;
    }
    isWriting = false;
    idle.notify_all();
}

bool SaveFile::Wait() {
    if (Platform::Lockstep::IsOn()) Platform::WaitForWorkers();  // Nobody else would do the writing.
    std::unique_lock lock(mutex);
    idle.wait(lock, [this] { return !isWriting; });
    return isOnDisk;
}

void SaveFile::RemoveEarlierSaves(const std::string& folder) {
    const std::string path = folder + name, old = path + ".old";
    Files::Delete(old);
    for (const char* aside : asides) Files::Delete(path + aside), Files::Delete(old + aside);
}

std::string SaveFile::TakeBuffer() {
    std::lock_guard lock(mutex);
    return std::exchange(buffer, {});
}

void SaveFile::ToText(State& state, std::string& text) const {
    Content content;
    content.localVersion = cipher.Encrypt(std::to_string(state.localVersion));
    content.remoteVersionAck = cipher.Encrypt(std::to_string(state.remoteVersionAck));
    content.remoteVersionSyn = cipher.Encrypt(std::to_string(state.remoteVersionSyn));
    content.unconfirmed = cipher.Encrypt(std::move(state.unconfirmed));

    // The document can be megabytes long. It is ciphered where it lies and goes straight into its place in the text,
    // because new memory would cost more than all the rest. Base64 needs no escapes.
    state.document = cipher.EncryptStringToBytes(std::move(state.document)).value_or("");
    constexpr std::string_view afterDocument = R"(","Digest":")", end = R"("})";
    text.clear();
    Platform::AppendJson(text, content);
    text.resize(text.size() - afterDocument.size() - end.size());
    const size_t begin = text.size();
    Platform::AppendBase64(text, state.document);
    const std::string digest = content.DigestWith(std::string_view(text).substr(begin));
    ((text += afterDocument) += digest) += end;
}

std::optional<SaveFile::State> SaveFile::FromText(std::string_view text) const {
    Content content;
    if (!Platform::ReadJson(text, content, {.source = path})) return std::nullopt;
    if (!content.digest.empty() && content.digest != content.DigestWith(content.document)) return std::nullopt;
    auto document = cipher.Decrypt(content.document);
    if (!document) return std::nullopt;
    auto number = [this](std::string_view text) {
        return Platform::ParseNumber<uint64_t>(cipher.Decrypt(text).value_or("")).value_or(0);
    };
    return State{*std::move(document), number(content.localVersion), number(content.remoteVersionAck),
                 number(content.remoteVersionSyn), cipher.Decrypt(content.unconfirmed).value_or("")};
}

}
