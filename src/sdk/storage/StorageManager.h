#pragma once
// The saved player: five roots that everybody changes in place, written to disk a few seconds after a change and sent
// to the game server now and then.
//
//   SavedHome().level += 1;  // that is all: it will be saved. Include sdk/storage/records/Home.h
//
// The roots and the records in them are never replaced, so references to them hold for the whole run.
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/Changes.h"

namespace Protocol {
enum CommonGameEventType : int;
}

namespace Sdk {

class ProfileServer;
class SaveFile;
class StorageCommon;
class StorageDocument;
class StorageGame;
class StorageHome;
class StorageOrder;
namespace Decoration {
class StorageDecoration;
}

class StorageManager : public Framework::Manager<StorageManager> {
public:
    StorageManager();
    ~StorageManager() override;

    // Reads the save that lies in that folder. Once, before anybody asks for a root.
    void Init(const std::string& folder);
    void Release();  // saves, waits until it lies on disk, and stops
    void Reload();   // after Release: starts again with what was saved

    // One of the five roots, by its type. Each header of a root has a short form.
    template <class Root>
    static Root& GetStorage();

    // The state as it stands, handed to a worker that writes it. Done by itself: five seconds after the last save if
    // something has changed, and with the next frame after a change that asks for it.
    // A save that fails is tried again after the same time.
    void SaveToLocal() { SaveToLocal(nullptr, nullptr); }
    bool SaveAndWait();  // blocks until the state lies on disk; false when it could not be written
    void Clear();        // empties all roots
    void ClearAll();     // also deletes all preferences, and makes the empty state the accepted one

    enum class Problem {
        None,
        Unwritable,  // The last save failed.
        Unreadable,  // There is a save that the system would not read. Nothing is written or uploaded in this run.
    };
    Problem GetProblem() const { return problem; }
    static bool LastSaveFailed() { return lastSaveFailed; }  // of the last Release; outlives the manager

    std::string ToJson() const;
    bool FromJson(std::string_view json);  // adds to the roots as they are; a broken text changes nothing
    Platform::CallbackList<> onRebuild;    // runs after a document has been read into the roots

    // Runs `action` only on the first call of this installation, and returns whether it did.
    static bool RunOnce(const std::function<void()>& action);
    static constexpr auto runOnceKey = "RunOnce";

    bool uploadEnable = true;  // When false, nothing is saved or uploaded by itself.
    bool Inited() const { return inited; }

    static uint64_t LocalVersion() { return storageChanges.localVersion; }
    uint64_t RemoteVersionACK() const { return remoteVersionAck; }
    uint64_t RemoteVersionSYN() const { return remoteVersionSyn; }

    // Seconds between two saves, and between two uploads. What is not above 0 is ignored.
    double LocalInterval() const { return localInterval; }
    double RemoteInterval() const { return remoteInterval; }
    void SetLocalInterval(double seconds) {
        if (seconds > 0) localInterval = seconds;
    }
    void SetRemoteInterval(double seconds) {
        if (seconds > 0) remoteInterval = seconds;
    }

    // The server's copy. After each login somebody asks whether it is the one that this device knows; `done` hears
    // whether the game may go on, if need be after the player has chosen between two states.
    void GetOrCreateProfile(std::function<void(bool)> done);
    bool IsInConflict() const { return inConflict != nullptr; }
    // Ends a conflict. A server copy that cannot be read changes nothing.
    void ResolveProfileConfict(const ServerProfile& serverProfile, bool useServer);
    void ResolveProfileConfictWithServer();
    // The way to the server; there is none until the server client brings one.
    void SetProfileServer(std::unique_ptr<ProfileServer> value);

    void OnFrame() override;
    void OnPause(bool paused) override;  // many a paused program never goes on
    void OnDestroy() override { Release(); }

private:
    void ReadFromLocal();
    void SaveToLocal(std::string* copy, std::function<void(bool)> onWritten);  // `copy` gets the document, too
    bool IsDirty() const { return lastSavedVersion < LocalVersion() || problem == Problem::Unwritable; }

    void UpdateStorageCommon();  // what device and build this is

    void StepUpload(double seconds);
    void UploadProfile();  // if there is something to send, and somebody to take it
    void CreateProfile(std::function<void(bool)> done);
    void SendWhenNoted(std::function<void(const ServerProfile&)> send, std::function<void(bool)> done);
    static std::string UploadNote(uint64_t version, uint64_t updatedAt);
    bool IsSentFromHere(const ServerProfile& copy) const;
    void EndRequest();
    void OnServerProfileConflict(const ServerProfile& copy, std::function<void(bool)> done);
    bool TakeServerState(const ServerProfile& copy);
    void SetRemoteVersions(uint64_t ack, uint64_t syn);
    void EndConflict(bool success);
    void Report(Protocol::CommonGameEventType event, std::vector<std::string> texts = {});

    std::unique_ptr<StorageDocument> document;
    std::unique_ptr<SaveFile> file;
    std::unique_ptr<ProfileServer> server;
    bool inited = false;
    Problem problem = Problem::None;
    static inline bool lastSaveFailed = false;

    // `storageChanges.localVersion` counts on; these are its values at certain moments.
    uint64_t lastSavedVersion = 0;
    uint64_t remoteVersionAck = 0;  // the version that the server last said to hold
    uint64_t remoteVersionSyn = 0;  // the oldest one sent whose arrival is not known; else not above the former
    // " VERSION@TIME " for each upload since then. The time tells ours from another device's of the same version.
    std::string unconfirmed;

    double localTickTime = 0, remoteTickTime = 0;
    double localInterval = 5, remoteInterval = 90;
    double refreshTick = 0, refreshInterval = 1;  // grows to a minute
    uint64_t refreshedPlayer = 0;

    bool syncLock = false;  // a request about the server's copy is under way
    std::unique_ptr<ServerProfile> inConflict;
    std::function<void(bool)> conflictResolved;
    std::vector<std::function<void(bool)>> waitingChecks;  // for the end of the request under way
    uint64_t profileOwner = 0;                             // the player to whom the two remote versions belong
};

template <>
StorageCommon& StorageManager::GetStorage<StorageCommon>();
template <>
StorageHome& StorageManager::GetStorage<StorageHome>();
template <>
StorageGame& StorageManager::GetStorage<StorageGame>();
template <>
StorageOrder& StorageManager::GetStorage<StorageOrder>();
template <>
Decoration::StorageDecoration& StorageManager::GetStorage<Decoration::StorageDecoration>();

}

extern template class Framework::Manager<Sdk::StorageManager>;
