#include "program/login/AccountDeletion.h"

#include <cstdint>
#include <string>

#include "framework/Presence.h"
#include "liveops/groups/hub/ConfigHubManager.h"
#include "platform/App.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"
#include "protocol/account.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Game::AccountDeletion {

namespace {

constexpr auto NoteKey = "AccountDeletion";  // the number of the player

void Ask();

// A player who signed in since did not ask for it, and neither did one who has played on another device since. A save
// without a player was wiped already, by a run that was killed before its end.
bool IsStillWanted() {
    const uint64_t player = StorageManager::GetStorage<StorageCommon>().playerId;
    return Preferences::Has(NoteKey) && !AccountManager::Instance().RefreshToken().empty() &&
           (player == 0 || std::to_string(player) == Preferences::GetText(NoteKey));
}

void ForgetPlayerAndQuit() {
    if (!IsStillWanted()) return Preferences::Delete(NoteKey);
    Presence::Instance().End();
    StorageManager::Instance().Clear();
    App::RequestQuit();
    // With the old save still on the disk the next run has to begin here again.
    if (!StorageManager::Instance().SaveAndWait()) return;
    SaveFile::RemoveEarlierSaves(Files::DataFolder());
    ConfigHubManager::Instance().ForgetGroups();
    Preferences::Delete("RunOnce");
    AccountManager::Instance().Clear();
    Preferences::Delete(NoteKey);
}

void OnError(Protocol::ErrorCode error, const std::string&, const Protocol::SDeleteAccount* response) {
    constexpr double pause = 3;  // seconds
    const bool mayPass = error == Protocol::TOKEN_EXPIRE_ERROR || error == Protocol::SERVER_MAINTAINING_ERROR ||
                         error == Protocol::UNKNOWN_ERROR;
    if (response && !mayPass) return Preferences::Delete(NoteKey);  // The server keeps the account.
    After(&AccountManager::Instance(), pause, &Ask, ClockKind::Real);
}

void Ask() {
    if (!IsStillWanted()) return Preferences::Delete(NoteKey);
    Protocol::CDeleteAccount request;
    request.set_confirm(true);
    APIManager::Instance().Send<Protocol::CDeleteAccount, Protocol::SDeleteAccount>(
        request, [](const Protocol::SDeleteAccount&) { ForgetPlayerAndQuit(); }, &OnError);
}

}

void Begin() {
    if (Preferences::Has(NoteKey)) return;  // It is under way.
    // The server hears nothing now, and a wish that seemed to fail must not come true days later.
    if (!APIManager::Instance().HasNetwork()) return;
    Preferences::SetText(NoteKey, std::to_string(StorageManager::GetStorage<StorageCommon>().playerId));
    Preferences::Flush();
    WaitForWorkers();
    Ask();
}

void Resume() {
    if (Preferences::Has(NoteKey)) After(&AccountManager::Instance(), 0, &Ask, ClockKind::Real);
}

}
