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
#include "protocol/account.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

// The number of the player, or the other text while they are being forgotten.
constexpr const char *NoteKey = "AccountDeletion", *IsGone = "gone";

uint64_t NotedPlayer() {
    return ParseNumber<uint64_t>(Preferences::GetText(NoteKey)).value_or(0);
}

void Note(const std::string& text) {
    Preferences::SetText(NoteKey, text);
    Preferences::Flush();
    WaitForWorkers();
}

// A player who signed in since did not ask for it.
bool IsTheirSave() {
    return Preferences::Has(NoteKey) && SavedCommon().playerId == NotedPlayer();
}

// They outlive the run, and would sign the next player in without a question.
void EndSocialSessions() {
    if (FacebookSignIn* facebook = FacebookSignIn::Find()) facebook->LogOut(nullptr);
    if (AppleSignIn* apple = AppleSignIn::Find()) apple->LogOut(nullptr);
}

}

void AccountDeletion::Resume() {
    SaveComparison& comparison = SaveComparison::Instance();
    comparison.done.Add({this, [this] { OnCompared(); }});
    comparison.missing.Add({this, [this] { OnGone(); }});
    if (!Preferences::Has(NoteKey)) return;
    if (Preferences::GetText(NoteKey) == IsGone)
        return ForgetPlayer();  // The run before was killed in the middle of it.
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

    const uint64_t player = SavedCommon().playerId;
    Note(std::to_string(player));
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

void AccountDeletion::OnGone() {
    isSent = false;
    if (!IsTheirSave()) {
        End();
        return SaveComparison::Instance().Trust();
    }
    if (isGivenUp) return KeepProgress();
    EndSocialSessions();
    ForgetPlayer();
    hasForgottenPlayer = true;
    App::RequestQuit();
}

void AccountDeletion::ForgetPlayer() {
    Presence::Instance().End();
    ConfigHubManager::Instance().ForgetGroups();
    AccountManager::Instance().Clear();
    Preferences::Delete("RunOnce");
    Note(IsGone);
    StorageManager::Instance().Clear();
    // With the old save still on the disk the next run has to begin here again.
    if (!StorageManager::Instance().SaveAndWait()) return;
    SaveFile::RemoveEarlierSaves(Files::DataFolder());
    Preferences::Delete(NoteKey);
}

void AccountDeletion::KeepProgress() {
    AccountManager::Instance().LeaveDeletedAccount();
    End();  // The doubt stays until the new login, which alone can make a copy for this save.
    CommonUtils::TellInTurn(
        {.TitleString = Localized("ui_delete_account_title"), .DescString = Localized("ui_delete_account_gone")});
}

}
