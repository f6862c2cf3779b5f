#include "liveops/groups/UserGroupManager.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "platform/core/Clock.h"
#include "platform/time/Durations.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

StorageAdData& AdRecord() {
    return *SavedHome().adData;
}

CommercialUserType TypeOfFirstPurchase(int64_t timeAfterInstall) {
    using enum CommercialUserType;
    constexpr std::pair<int, CommercialUserType> upToHours[] = {{24, FirstPayWithin24hours},
                                                                {48, FirstPayBetween24To48Hours},
                                                                {72, FirstPayBetween48To72Hours},
                                                                {96, FirstPayBetween72To96Hours}};
    for (auto [hours, type] : upToHours)
        if (timeAfterInstall <= hours * HourMs) return type;
    return FirstPayOver96Hours;
}

}

const char* NameOf(CommercialUserType type) {
    using enum CommercialUserType;
    switch (type) {
        case JustEntered: return "JustEntered";
        case NotPaidWithin96hours: return "NotPaidWithin96hours";
        case FirstPayBetween24To48Hours: return "FirstPayBetween24To48Hours";
        case FirstPayBetween48To72Hours: return "FirstPayBetween48To72Hours";
        case FirstPayBetween72To96Hours: return "FirstPayBetween72To96Hours";
        case FirstPayOver96Hours: return "FirstPayOver96Hours";
        case FirstPayWithin24hours: return "FirstPayWithin24hours";
    }
    return "";
}

void UserGroupManager::Init() {
    if (!std::exchange(isInited, true)) EventEnum::OnIAPItemPaid.Listen({this, [this] { OnIAPItemPaid(); }});
    OnConfigHubUpdated();
    SetSubUserGroup(CommercialUserType::JustEntered);
}

int UserGroupManager::UserGroup() const {
    const auto& assigned = AdConfigManager::Instance().metaData;
    return assigned && assigned->GroupId != 0 ? int(assigned->GroupId) : NoUserGroup;
}

int UserGroupManager::SubUserGroup() const {
    int saved = isInited ? AdRecord().subUserGroup.Get() : 0;
    return saved != 0 ? saved : static_cast<int>(CommercialUserType::JustEntered);
}

std::string UserGroupManager::GetPlatformUserGroupString() const {
    return Format("{0}_{1}", UserGroup(), SubUserGroup());
}

int64_t UserGroupManager::TimeAfterInstall() const {
    auto installed = static_cast<int64_t>(SavedCommon().installedAt);
    if (installed == 0) installed = SavedHome().localFirstRunTimeStamp;
    return Clock::DeviceMs() - installed;
}

void UserGroupManager::UpdateSubUserGroup() {
    if (TimeAfterInstall() >= 96 * HourMs && SavedCommon().revenueUSDCents == 0)
        SetSubUserGroup(CommercialUserType::NotPaidWithin96hours);
}

void UserGroupManager::OnConfigHubUpdated() {
    if (AdRecord().userGroup == 0) AdRecord().userGroup = UserGroup();
}

void UserGroupManager::OnIAPItemPaid() {
    if (SavedCommon().revenueCount == 1) SetSubUserGroup(TypeOfFirstPurchase(TimeAfterInstall()));
}

// A type without a segment row is refused, since the player would lose all offers.
void UserGroupManager::SetSubUserGroup(CommercialUserType type) {
    auto& saved = AdRecord().subUserGroup;
    if (saved >= static_cast<int>(type) || !AdConfigHandle::Instance().GetCommon(static_cast<int>(type))) return;
    Log::Debug("Set New SubUserGroup {0} for Old type {1} userServerGroup{2}", NameOf(type), saved, "False");
    saved = type;
}

}

template class Framework::Singleton<Game::UserGroupManager>;
