#include "game/post/MailDataModel.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "common/events/EventEnum.h"
#include "game/post/Gifts.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/UIPopupRewardController.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Names.h"
#include "protocol/error_code.pb.h"
#include "protocol/mail.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"

namespace Game {

namespace {

// An unanswered claim is saved under this prefix and the mail's id. Its value is the gift: "101,5;102,30".
const std::string ClaimPrefix = "mailClaim:";

auto& ClaimNotes() {
    return SavedCommon().extensions;
}

std::string GiftText(const ResList& rewards) {
    std::string text;
    for (const ResData& res : rewards) text += Format("{0}{1},{2}", text.empty() ? "" : ";", res.id, res.count);
    return text;
}

const Protocol::Mail::MailInfo& LocalInfo(const SystemMail& data) {
    if (!data.Mail) return Protocol::Mail::MailInfo::default_instance();
    const auto& infos = data.Mail->locale_mail_infos();
    for (const std::string& locale : {LocalizationManager::Instance().GetCurrentLocale(), std::string("en")})
        if (auto found = infos.find(locale); found != infos.end()) return found->second;
    return data.Mail->mail_info();
}

void LogMailError(std::string_view what, Protocol::ErrorCode error, const std::string& text) {
    Log::Info("{0} Error {1}  {2}", what, Protocol::NameOf(error), text);
}

}

ResList SystemMail::Gifts() const {
    ResList gifts;
    if (Mail)
        for (const auto& reward : Mail->rewards())
            gifts.push_back({static_cast<int>(reward.reward_id()),
                             static_cast<int>(std::min<uint32_t>(reward.reward_value(), INT_MAX))});
    return gifts;
}

ResList SystemMail::Rewards() const {
    return AcceptGifts(Gifts());
}

// ---- The list

void MailDataModel::RequestMailList() {
    Log::Info("Start RequestMailList ");
    APIManager::Instance().Send<Protocol::CListMail, Protocol::SListMail>(
        {}, {Presence::Owner(), [this](const Protocol::SListMail& response) { OnResponseMailList(response); }},
        [](Protocol::ErrorCode error, const std::string& text, const Protocol::SListMail*) {
            LogMailError("CListMail", error, text);
        });
    nextRequest.Cancel();
    nextRequest = After(
        Presence::Owner(), REQUEST_MAIL_CD, [this] { RequestMailList(); }, ClockKind::Real);
}

void MailDataModel::OnResponseMailList(const Protocol::SListMail& response) {
    box->mails.Clear();
    int order = 0;
    for (const Protocol::Mail& mail : response.mails()) {
        if (!box->claimed.contains(mail.mail_id()) && !box->postponed.Has(mail.mail_id()))
            box->mails.Add(mail.mail_id(), {std::make_shared<Protocol::Mail>(mail), order});
        ++order;
    }
    Log::Info("OnResponseMailList success , mails count : {0}", box->mails.Count());
    EventEnum::GLOBAL_MAIL_UPDATED.Post();
    RepeatUnansweredClaims();
}

// ---- Claiming

void MailDataModel::ClaimMail(const std::string& mailId, Callback<> callback) {
    if (!SaveComparison::IsDone()) {
        if (const SystemMail* mail = box->mails.Find(mailId)) {
            box->postponed.Add(mailId, *mail);
            box->mails.Remove(mailId);
            EventEnum::GLOBAL_MAIL_UPDATED.Post();
        }
        return callback();
    }
    bool isInFlight = box->claimsInFlight.Has(mailId);
    box->claimsInFlight[mailId].push_back(std::move(callback));
    if (isInFlight) return;

    const SystemMail* mail = box->mails.Find(mailId);
    if (const ResList gifts = mail ? mail->Gifts() : ResList(); !gifts.empty()) {
        ClaimNotes().Set(ClaimPrefix + mailId, GiftText(gifts));
        StorageManager::Instance().SaveAndWait();
    }
    constexpr double patience = 10;  // seconds; whoever has waited longer hears that nobody answers
    Protocol::CClaimMail request;
    request.set_mail_id(mailId);
    APIManager::Instance().Send<Protocol::CClaimMail, Protocol::SClaimMail>(
        request,
        {Presence::Owner(),
         [this, mailId](const Protocol::SClaimMail& response) {
             OnClaimed(response.mail_id());
             EndClaim(mailId);
             EventEnum::GLOBAL_MAIL_UPDATED.Post();
         }},
        {Presence::Owner(),
         [this, mailId, sentAt = Clock::RealTime()](Protocol::ErrorCode error, const std::string& text, const auto*) {
             LogMailError("OnClaimError", error, text);
             const bool isRefused = error == Protocol::HOME_NO_MAIL_ERROR;
             if (isRefused || Clock::RealTime() - sentAt < patience) return AskWhetherClaimed(mailId, isRefused);
             EndClaim(mailId);
         }});
    Log::Info("Claim mail Id : {0}", mailId);
}

void MailDataModel::ClaimPostponed() {
    for (const auto& [mailId, mail] : std::exchange(box->postponed, {})) {
        box->mails.Add(mailId, mail);
        ClaimMail(mailId);
    }
}

// The mail is gone from the server, or the answer got lost. If a claim has reached the server, its gift is due.
void MailDataModel::AskWhetherClaimed(const std::string& mailId, bool isGone) {
    Protocol::CCheckClaimMail request;
    request.set_mail_id(mailId);
    APIManager::Instance().Send<Protocol::CCheckClaimMail, Protocol::SCheckClaimMail>(
        request,
        {Presence::Owner(),
         [this, mailId, isGone](const Protocol::SCheckClaimMail& response) {
             if (response.is_claimed())
                 OnClaimed(mailId);
             else if (isGone)
                 OnWithdrawn(mailId);
             EndClaim(mailId);
             EventEnum::GLOBAL_MAIL_UPDATED.Post();
         }},
        {Presence::Owner(), [this, mailId](Protocol::ErrorCode, const std::string&, const auto*) {
             EndClaim(mailId);  // the note stays, and the claim is repeated
         }});
}

// The list still shows it, for up to a minute.
void MailDataModel::OnWithdrawn(const std::string& mailId) {
    ClaimNotes().Remove(ClaimPrefix + mailId);
    const SystemMail* mail = box->mails.Find(mailId);
    if (mail && !mail->Rewards().empty()) UIPopupHintTipsController::ShowTips(Localized("UI_mail_withdrawn"));
    box->mails.Remove(mailId);
}

// A noted claim whose mail has left the list has reached the server. One that is still listed waits for the player.
void MailDataModel::RepeatUnansweredClaims() {
    std::vector<std::string> mailIds;
    for (const auto& [key, gift] : ClaimNotes())
        if (key.starts_with(ClaimPrefix)) mailIds.push_back(key.substr(ClaimPrefix.size()));
    for (const std::string& mailId : mailIds)
        if (!box->mails.Has(mailId) && !box->claimed.contains(mailId)) ClaimMail(mailId);
}

void MailDataModel::OnClaimed(const std::string& mailId) {
    box->mails.Remove(mailId);
    box->claimed.insert(mailId);
    const ResList gifts = ResData::ParseList(ClaimNotes().Get(ClaimPrefix + mailId)), rewards = AcceptGifts(gifts);
    if (rewards.empty()) return;
    // What no table knows today is claimed again at a later start.
    ResList later = gifts;
    std::erase_if(later, [](const ResData& gift) { return !AcceptGifts({gift}).empty(); });
    if (later.empty())
        ClaimNotes().Remove(ClaimPrefix + mailId);
    else
        ClaimNotes().Set(ClaimPrefix + mailId, GiftText(later));

    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_EMAIL_READ);
    ItemChangeReasonArgs reason(Protocol::ITEM_CHANGE_REASON_EMAIL_READ);
    reason.data1 = mailId;
    if (auto* window = CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Now, reason))
        window->ShowInPassing();
}

void MailDataModel::EndClaim(const std::string& mailId) {
    auto callbacks = box->claimsInFlight.Get(mailId);
    box->claimsInFlight.Remove(mailId);
    for (const Callback<>& callback : callbacks) callback();
}

// ---- Read flags

bool MailDataModel::IsMailReaded(const std::string& id) {
    LoadLocalMailState();
    return mailStates->Get(id);
}

void MailDataModel::ReadMail(const std::string& id, bool value) {
    LoadLocalMailState();
    (*mailStates)[id] = value;
    SaveLocalMailState();
}

const SystemMail* MailDataModel::GetAnyNoReadMail() {
    for (const auto& [id, mail] : box->mails)
        if (!IsMailReaded(id)) return &mail;
    return nullptr;
}

void MailDataModel::LoadLocalMailState() {
    if (mailStates) return;
    auto& flags = mailStates.emplace();
    if (!Preferences::Has(MAIL_READ_STATE)) return;
    if (!ReadJson(Preferences::GetText(MAIL_READ_STATE), flags, {.source = MAIL_READ_STATE})) flags.Clear();
}

void MailDataModel::SaveLocalMailState() {
    LoadLocalMailState();
    Preferences::SetText(MAIL_READ_STATE, WriteJson(*mailStates));
    Preferences::Flush();
}

// ---- Texts

std::string MailDataModel::GetSystemMailTitle(const SystemMail& data) {
    return LocalInfo(data).title();
}

std::string MailDataModel::GetSystemMailMessage(const SystemMail& data) {
    return LocalInfo(data).message();
}

}
