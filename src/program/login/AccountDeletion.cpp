#include "program/login/AccountDeletion.h"

#include <cstdint>
#include <string>

#include "framework/Presence.h"
#include "liveops/groups/hub/ConfigHubManager.h"
#include "platform/App.h"
#include "platform/core/Number.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"
#include "protocol/account.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr auto NoteKey = "AccountDeletion";  // the number of the player

uint64_t NotedPlayer() {
    return ParseNumber<uint64_t>(Preferences::GetText(NoteKey)).value_or(0);
}

// A player who signed in since did not ask for it, and neither did one who has played on another device since. A save
// without a player was wiped already, by a run that was killed before its end.
bool IsTheirSave() {
    const uint64_t player = StorageManager::GetStorage<StorageCommon>().playerId;
    return Preferences::Has(NoteKey) && !AccountManager::Instance().RefreshToken().empty() &&
           (player == 0 || player == NotedPlayer());
}

}

void AccountDeletion::Resume() {
    SaveComparison& comparison = SaveComparison::Instance();
    comparison.done.Add({this, [this] { OnCompared(); }});
    comparison.missing.Add({this, [this] { OnGone(); }});
    if (!Preferences::Has(NoteKey)) return;
    GiveUp();
    comparison.Doubt(NotedPlayer());
}

bool AccountDeletion::Begin() {
    isGivenUp = false;
    if (Preferences::Has(NoteKey)) return true;  // It is still being found out.
    // A request that waits for the network or a login would go out after the player's No. And whether the account is
    // gone can only be told from a save that the server has had.
    AccountManager::Instance().RenewTokenIfDue();
    if (!APIManager::Instance().HasNetwork() || !AccountManager::Instance().HasLogin() || !SaveComparison::IsDone())
        return false;

    const uint64_t player = StorageManager::GetStorage<StorageCommon>().playerId;
    Preferences::SetText(NoteKey, std::to_string(player));
    Preferences::Flush();
    WaitForWorkers();
    SaveComparison::Instance().Doubt(player);
    isSent = true;
    Protocol::CDeleteAccount request;
    request.set_confirm(true);
    APIManager::Instance().Send<Protocol::CDeleteAccount, Protocol::SDeleteAccount>(
        request, {this, [this](const Protocol::SDeleteAccount&) { OnGone(); }},
        {this, [this](Protocol::ErrorCode, const std::string&, const Protocol::SDeleteAccount* answer) {
             isSent = false;
             if (answer) return SaveComparison::Instance().Trust();
             StorageManager::Instance().GetOrCreateProfile([](bool) {});
         }});
    return true;
}

// The account of the player in the game is there.
void AccountDeletion::OnCompared() {
    if (!Preferences::Has(NoteKey)) return;
    if (isSent && IsTheirSave())
        SaveComparison::Instance().Doubt(NotedPlayer());
    else
        End();
}

void AccountDeletion::End() {
    Preferences::Delete(NoteKey);
    Preferences::Flush();
    refused.Raise();
}

// Another notice may take the place of this one, so it comes again until the player has answered.
void AccountDeletion::OnGone() {
    constexpr auto name = "the account is gone";
    isSent = false;
    if (!IsTheirSave()) return End();
    if (!isGivenUp) return ForgetPlayerAndQuit();
    Every(this, name, 0, 1, [this] {
        if (!IsTheirSave()) return CancelEvery(this, name);
        if (UIManager::Instance().GetOpenedWindowByPath(UINameConst::UINotice)) return;
        CommonUtils::OpenCommonConfirmWindow({.TitleString = Localized("ui_delete_account_title"),
                                              .DescString = Localized("ui_delete_account_gone"),
                                              .OKCallback = {this, [this] { ForgetPlayerAndQuit(); }},
                                              .HasCloseButton = false,
                                              .IsLockSystemBack = true});
    });
}

void AccountDeletion::ForgetPlayerAndQuit() {
    if (!IsTheirSave()) return;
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

}
