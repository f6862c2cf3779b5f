// The part of StorageManager that keeps the server's copy of the save in step.
//
// Three versions tell who knows what: the local state's own, the last one that the server said to hold, and the oldest
// one that was sent without an answer. A copy of another version comes from another device or from before a loss here;
// then somebody has to choose, and until then nothing is sent.
#include <algorithm>
#include <utility>

#include "platform/Cover.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Field.h"
#include "platform/data/Preferences.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/EventManager.h"
#include "sdk/storage/ProfileServer.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageDocument.h"
#include "sdk/storage/StorageManager.h"

namespace Sdk {

using Platform::Clock;
using Platform::Preferences;
using Result = ProfileServer::Result;
namespace Log = Platform::Log;

namespace {

constexpr auto refusedSinceKey = "SaveRefusedSince", refusalToldKey = "SaveRefusalTold";

std::string Word(bool value) {
    return value ? "True" : "False";
}

// While the player chooses, their login may expire and the next one ask again. The first still waits for its answer.
std::function<void(bool)> Both(std::function<void(bool)> first, std::function<void(bool)> second) {
    if (!first) return second;
    return [first = std::move(first), second = std::move(second)](bool success) {
        first(success);
        second(success);
    };
}

}

void RefusedCopy::Note(const ProfileServer::Answer& answer) {
    constexpr double patience = 180;               // seconds
    constexpr int64_t longestOutage = 43'200'000;  // ms
    const double now = Clock::RealTime();
    if (answer.result == Result::NoProfile) return;  // the next request makes one
    if (answer.result != Result::Refused)
        since.reset();
    else if (!since)
        since = now;
    isNews = since && now - *since >= patience;
    if (!isNews) return;
    Log::Error("[storage] the server goes on refusing the save: {0} {1}", answer.error, answer.message);

    // A part of the server may be down for hours. That is no news for each of its players.
    const int64_t today = Clock::DeviceMs(),
                  first = Platform::ParseNumber<int64_t>(Preferences::GetText(refusedSinceKey)).value_or(today);
    if (first >= today) Preferences::SetText(refusedSinceKey, std::to_string(today));
    isNews = today - first >= longestOutage && !Preferences::Has(refusalToldKey);
}

void RefusedCopy::OnUploaded() {
    for (const char* key : {refusedSinceKey, refusalToldKey})
        if (Preferences::Has(key)) Preferences::Delete(key);
}

void RefusedCopy::SetTold() {
    Preferences::SetInt(refusalToldKey, 1);
    isNews = false;
}

void StorageManager::SetProfileServer(std::unique_ptr<ProfileServer> value) {
    server = std::move(value);
}

void StorageManager::GetOrCreateProfile(std::function<void(bool)> done) {
    if (!inited || !server || !server->HasLogin()) return done(false);
    // The versions of one player say nothing about another one's copy, also after a kill while the first one's request
    // is still on its way. A new save learns only from the login to whom it belongs, maybe after a choice.
    uint64_t player = document->common->playerId;
    if (profileOwner != 0 && profileOwner != player) remoteVersionAck = remoteVersionSyn = 0;
    profileOwner = player;
    if (syncLock) return waitingChecks.push_back(std::move(done));

    inConflict = nullptr;  // decided anew
    SaveComparison::Instance().wasAsked = true;
    SaveComparison::Instance().passed = 0;

    syncLock = true;
    Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_GET_START);
    server->Get(remoteVersionAck, [self = Platform::Ref(this), done, player](const ProfileServer::Answer& answer) {
        if (!self) return;
        if (self->document->common->playerId != player) {  // Another account has logged in meanwhile.
            self->EndRequest();
            return done(false);
        }
        RefusedCopy::Instance().Note(answer);
        if (answer.result == Result::Success) {
            self->Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_GET_SUCESS);
            self->EndRequest();
            self->EndConflict(true);
            done(true);
            EventManager::Trigger(ProfileFetchedEvent());
            return;
        }
        self->Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_GET_FAILURE, {answer.error, answer.message});
        if (answer.result == Result::NoProfile) return self->CreateProfile(done);
        if (answer.result == Result::OtherVersion) {
            self->syncLock = false;
            return self->OnServerProfileConflict(answer.profile, done);
        }
        self->EndRequest();
        done(false);
    });
}

// Only while `syncLock` is set.
void StorageManager::CreateProfile(std::function<void(bool)> done) {
    if (SaveComparison& comparison = SaveComparison::Instance(); comparison.IsDoubted()) {
        EndRequest();
        done(false);
        return comparison.missing.Raise();
    }
    auto send = [this, done](const ServerProfile& sent) {
        Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_CREATE_START);
        const uint64_t player = document->common->playerId;
        server->Create(sent, [self = Platform::Ref(this), done, player, version = sent.version](const auto& answer) {
            if (!self) return;
            if (self->document->common->playerId != player) {
                self->EndRequest();
                return done(false);
            }
            RefusedCopy::Instance().Note(answer);
            bool created = answer.result == Result::Success;
            if (created) {
                self->Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_CREATE_SUCCESS);
                Log::Info("create profile success");
                RefusedCopy::Instance().OnUploaded();
                self->SetRemoteVersions(version, self->remoteVersionSyn);
            } else {
                self->Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_CREATE_FAILURE, {answer.error, answer.message});
                Log::Error("create profile failed errno = {0} errmsg = {1}", answer.error, answer.message);
            }
            self->EndRequest();
            if (created) self->EndConflict(true);
            done(created);
            if (created) EventManager::Trigger(ProfileCreatedEvent());
        });
    };
    SendWhenNoted(send, done);
}

void StorageManager::StepUpload(double seconds) {
    remoteTickTime += seconds;
    if (SaveComparison& comparison = SaveComparison::Instance(); comparison.wasAsked && !comparison.IsDone()) {
        // An answer that got lost must not leave one player's save under the login of another.
        // Only a silent server is asked less often. Once there is a network again, a payment may wait for it.
        if (syncLock || inConflict || !server || !server->HasNetwork()) return;
        if (comparison.IsDueAgain(seconds)) GetOrCreateProfile([](bool) {});
        return;
    }
    if (remoteTickTime > remoteInterval || storageChanges.syncForceRemote) UploadProfile();
}

void StorageManager::UploadProfile() {
    const SaveComparison& comparison = SaveComparison::Instance();
    if (!inited || syncLock || inConflict || remoteVersionAck >= LocalVersion() || !server || !server->HasNetwork() ||
        !server->HasLogin() || (comparison.wasAsked && !comparison.IsDone()))
        return;
    remoteTickTime = 0;
    storageChanges.syncForceRemote = false;
    syncLock = true;
    uint64_t player = document->common->playerId;
    auto onAnswer = [self = Platform::Ref(this), player](const ProfileServer::Answer& answer) {
        if (!self) return;
        if (self->document->common->playerId != player) return self->EndRequest();
        RefusedCopy::Instance().Note(answer);
        if (answer.result == Result::Success) {
            Log::Info("upload profile successs, version  = {0}", answer.profile.version);
            RefusedCopy::Instance().OnUploaded();
            if (self->remoteVersionAck < answer.profile.version)
                self->SetRemoteVersions(answer.profile.version, self->remoteVersionSyn);
            return self->EndRequest();
        }
        Log::Info("upload profile error {0}   {1}", answer.error, answer.message);
        if (answer.result == Result::NoProfile)
            return self->CreateProfile(
                [](bool created) { Log::Info("create profile when upload not exists result: {0}", Word(created)); });
        if (answer.result == Result::OtherVersion) self->OnServerProfileConflict(answer.profile, nullptr);
        self->EndRequest();
    };
    auto send = [this, onAnswer = std::move(onAnswer)](const ServerProfile& sent) {
        Log::Info("start upload profile : ");
        server->Update(sent, remoteVersionAck, onAnswer);
    };
    SendWhenNoted(std::move(send), nullptr);
}

// Saves the state with the note that it is sent, and sends it once both are on the disk. So whatever answer gets lost,
// the server's copy is recognised after a restart. On a full disk the server's copy is all that the player will have;
// at worst the next login asks which progress to keep.
void StorageManager::SendWhenNoted(std::function<void(const ServerProfile&)> send, std::function<void(bool)> done) {
    if (!inited) return EndRequest();
    constexpr size_t longestNote = 2000;  // about a hundred uploads
    if (remoteVersionAck >= remoteVersionSyn) {
        remoteVersionSyn = LocalVersion();
        unconfirmed.clear();
    }
    if (unconfirmed.size() > longestNote) unconfirmed.erase(0, unconfirmed.find(' ', 1) + 1);
    auto profile = std::make_shared<ServerProfile>(ServerProfile{.version = LocalVersion()});
    uint64_t player = document->common->playerId;
    auto onWritten = [this, profile, player, send, done](bool isOnDisk) {
        // Another account may have logged in during the write. Its copy must not be replaced by this state.
        bool isSound = isOnDisk || problem != Problem::Unreadable;
        if (isSound && document->common->playerId == player) return send(*profile);
        EndRequest();
        if (done) done(false);
    };
    const bool isLastFrame = Platform::IsPaused();
    SaveToLocal(&profile->json, isLastFrame ? nullptr : std::function<void(bool)>(onWritten));
    if (isLastFrame) onWritten(file->Wait());
}

std::string StorageManager::UploadNote(uint64_t version, uint64_t updatedAt) {
    return Platform::Format(" {0}@{1} ", version, updatedAt);
}

// Versions are small numbers: another device may have reached the same one.
bool StorageManager::IsSentFromHere(const ServerProfile& copy) const {
    struct Common {
        Platform::Field<uint64_t> updatedAt{"updatedAt"};
    };
    struct {
        Platform::Field<Common> common{"StorageCommon"};
    } document;
    if (remoteVersionAck >= remoteVersionSyn) return false;
    if (unconfirmed.empty()) return copy.version == remoteVersionSyn;  // The save has only the three counters.
    return Platform::ReadJson(copy.json, document, {.source = "the server's copy"}) &&
           unconfirmed.find(UploadNote(copy.version, document.common.updatedAt)) != std::string::npos;
}

void StorageManager::EndRequest() {
    syncLock = false;
    auto checks = std::exchange(waitingChecks, {});
    for (auto& done : checks) GetOrCreateProfile(std::move(done));
}

void StorageManager::OnServerProfileConflict(const ServerProfile& copy, std::function<void(bool)> done) {
    // This answer is for the checks that have waited, too. Questions of their own would interrupt the player's choice.
    for (auto& check : std::exchange(waitingChecks, {})) done = Both(std::move(done), std::move(check));
    if (done) conflictResolved = Both(std::move(conflictResolved), std::move(done));
    if (!copy.force && (copy.version == remoteVersionAck || IsSentFromHere(copy))) {
        Log::Info("the server has the profile that it did not confirm: {0}", copy.version);
        SetRemoteVersions(copy.version, copy.version);
        return EndConflict(true);
    }
    Log::Warning(
        "profile conflict: remote_version={0} remote_version_ack={1} remote_version_local={2}, local_version={3} "
        "force={4}",
        copy.version, remoteVersionAck, remoteVersionSyn, LocalVersion(), copy.force);
    if (copy.force) return ResolveProfileConfict(copy, true);
    inConflict = std::make_unique<ServerProfile>(copy);
    Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_CONFLICT,
           {std::to_string(copy.version), std::to_string(remoteVersionAck), std::to_string(remoteVersionSyn),
            std::to_string(LocalVersion()), Word(copy.force)});
    EventManager::Trigger(ProfileConflictEvent{copy});
}

void StorageManager::ResolveProfileConfictWithServer() {
    if (inConflict) ResolveProfileConfict(ServerProfile(*inConflict), true);
}

void StorageManager::ResolveProfileConfict(const ServerProfile& copy, bool useServer) {
    if (useServer && !TakeServerState(copy)) return EndConflict(false);
    if (!useServer) {
        EventManager::Trigger(ProfileDiscardedEvent{copy});
        SetRemoteVersions(copy.version, copy.version);
        // Ahead of the server, so that the next upload takes the place of its copy.
        storageChanges.localVersion = std::max(LocalVersion(), copy.version + 1);
    }
    SaveToLocal();
    inConflict = nullptr;
    EventManager::Trigger(ProfileResolvedEvent{useServer});
    Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_CONFLICT_RESOLVED, {Word(useServer)});
    EndConflict(true);
}

bool StorageManager::TakeServerState(const ServerProfile& copy) {
    if (!StorageDocument().FromJson(copy.json, "the server's copy")) return false;

    StorageCommon& common = *document->common;
    std::string pushToken = common.firebaseInstanceId;
    Clear();
    storageChanges.syncForceRemote = false;
    if (!FromJson(copy.json)) return false;
    SetRemoteVersions(copy.version, copy.version);
    storageChanges.localVersion = copy.version;
    if (!pushToken.empty()) common.firebaseInstanceId = pushToken;
    bool clear = common.playerId == 0u;
    EventManager::Trigger(ProfileReplacedEvent{clear});
    Report(Protocol::COMMON_GAME_EVENT_TYPE_PROFILE_REPLACED, {Word(clear)});
    return true;
}

void StorageManager::SetRemoteVersions(uint64_t ack, uint64_t syn) {
    remoteVersionAck = ack;
    remoteVersionSyn = syn;
    storageChanges.syncForce = true;
}

void StorageManager::Report(Protocol::CommonGameEventType event, std::vector<std::string> texts) {
    if (server) server->Report(event, std::move(texts));
}

void StorageManager::EndConflict(bool success) {
    if (success) SaveComparison::Instance().Finish();
    if (auto done = std::exchange(conflictResolved, nullptr)) done(success);
}

}
