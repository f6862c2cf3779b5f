// Options that show and steer how the player is segmented: platform group, ad group, ad records and spend tier.
#include <algorithm>

#include "common/text/Parsing.h"
#include "common/time/Dates.h"
#include "config/global/ShopTables.h"
#include "debug/options/OptionGroup.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/PayLevelModel.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/Utils.h"
#include "sdk/native/SableNativeBridge.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Shop.h"

namespace Game {

namespace {

AdLocalConfigHandle& LocalGroups() {
    return AdLocalConfigHandle::Instance();
}

StorageAdConfigLocal& SavedGroup() {
    return AdLocalConfigHandle::Storage();
}

bool IsInUnitedStates() {
    const std::string& country = SavedCommon().country;
    return std::ranges::equal(country, std::string_view("US"), {}, [](unsigned char c) { return std::toupper(c); });
}

void AddPlatformOptions(const OptionGroup& dynamic) {
    dynamic.ReadOut({"PlatformGroup", "国家-PlatformGroup"},
                    [] { return AdConfigHandle::Instance().GetPlatformGroup(); });
    dynamic.Value<bool>({"Country", "国家-是否美国"}, IsInUnitedStates,
                        [](bool isOn) { SavedCommon().country = std::string(isOn ? "US" : "NoUS"); });
    dynamic.Value<bool>(
        {"IsIos", "国家-是IOS"}, [] { return SavedCommon().platform == 0; },
        [](bool isOn) { SavedCommon().platform = isOn ? 0 : 1; });
    dynamic.ReadOut({"UserGroup", "大分组-UserGroup"}, [] { return int(SavedHome().adData->userGroup); });
    dynamic.ReadOut({"SubUserGroup", "小分组-SubUserGroup"}, [] { return int(SavedHome().adData->subUserGroup); });
    dynamic.Variable<float>(
        {"PayMaxAmount", "当前最大充值金额"}, []() -> auto& { return SavedHome().payMaxAmount; });
}

void AddLocalGroupValues(const OptionGroup& local) {
    local.Variable<bool>(
        {"AdLocalNewUser", "是否新用户"}, []() -> auto& { return SavedGroup().isNewUser; });
    const std::pair<OptionGroup::Row, bool AdLocalConfigHandle::*> switches[] = {
        {{"AdLocalDebug", "强制使用本地分组"}, &AdLocalConfigHandle::IsDebug},
        {{"AdLocalPayLevelDebug", "强制使用本地分组PayLevel测试"}, &AdLocalConfigHandle::IsDebugPayLevel2},
        {{"AdLocalPayLevelForceUseIosConfig", "强制使用IOS的配置"}, &AdLocalConfigHandle::IsDebugPayLevelForceIos},
        {{"AdLocalForcePayLevelDebug", "强制设置payLevel分组"}, &AdLocalConfigHandle::IsForcePayLevel},
    };
    for (const auto& [row, member] : switches)
        local.Variable<bool>(row, [member = member]() -> bool& { return LocalGroups().*member; });
    local.Variable<int>(
        {"AdLocalForcePayLevelId", "PayLevelId"}, []() -> auto& { return LocalGroups().ForcePayLevelId; });
    local.ReadOut({"AdLocalCurPayLevelId", "用户当前PayLevelId:  "},
                  [] { return std::to_string(LocalGroups().GetPayLevelTest2Id()); });
    local.ReadOut({"EnergyUserGroup_6", "用户本地分组分组:  "},
                  [] { return std::to_string(int(SavedGroup().curGroup)); });
    local.Parameter({"PayNum", "付费金额"}, &DebugOptions::payNum);
    local.Parameter({"AddProgress", "需要增加的进度数量"}, &DebugOptions::addProgress);
    local.Parameter({"AdConfigLocalGroup", "分组Id"}, &DebugOptions::adLocalGroup);
}

template <AdLocalDataType counter>
void AddJudgingProgress() {
    LocalGroups().RefreshJudgingData(counter, DebugOptions::Current().addProgress);
}

void ClearTodaysAds() {
    StorageAdData& ads = *SavedHome().adData;
    ads.interstitalPlayRecords.Clear();
    ads.adPlayRecords.Clear();
    ads.playActiveInterTodayNum = 0;
    ads.playPassiveInterTodayNum = 0;
    ads.playPassiveInterTodayTime = 0;
    ads.playActiveInterTodayTime = 0;
    ads.playRvTodayTime = 0;
    LocalGroups().ClearCurDayDataDebug();
}

void AddLocalGroupButtons(const OptionGroup& local) {
    local.Button({"EnergyUserGroup_1", "设置单天付费金额"},
                 [] { LocalGroups().SetOneDayPayNumDebug(DebugOptions::Current().payNum); });
    local.Button({"EnergyUserGroup_2", "重置当前付费金额"}, [] { SavedGroup().curDayPay = 0; });
    local.Button({"EnergyUserGroup_3", "清空付费数据"}, [] { SavedGroup().lastPayData.Clear(); });
    local.Button({"EnergyUserGroup_4", "清空Rv数据"}, [] { SavedGroup().lastPlayRvNum.Clear(); });
    local.Button({"EnergyUserGroup_5", "清空In数据"}, [] { SavedGroup().lastPlayInNum.Clear(); });
    local.Button({"EnergyUserGroup_7", "增加活跃天"},
                 [] { LocalGroups().AddActiveDayDebug(DebugOptions::Current().addProgress); });
    local.Button({"EnergyUserGroup_8", "增加完成任务数量"}, AddJudgingProgress<AdLocalDataType::CompletedOrder>);
    local.Button({"EnergyUserGroup_9", "增加关闭商店数量"}, AddJudgingProgress<AdLocalDataType::CloseShop>);
    local.Button({"EnergyUserGroup_10", "增加连续跳过Rv数量"}, AddJudgingProgress<AdLocalDataType::SkipRv>);
    local.Button({"EnergyUserGroup_11", "中断连续Rv"},
                 [] { LocalGroups().RefreshJudgingData(AdLocalDataType::SkipRv, 0, /*isSkipRv=*/false); });
    local.Button({"EnergyUserGroup_12", "重置数据并初始化分组"}, [] {
        StorageBase::Clear(SavedGroup());
        LocalGroups().TryInitLastLoginTime();
        LocalGroups().InitGroup();
    });
    local.Button({"EnergyUserGroup_13", "设置分组"},
                 [] { LocalGroups().SetGroupDebug(DebugOptions::Current().adLocalGroup); });
    local.Button({"EnergyUserGroup_14", "清空当天广告播放相关数据"}, ClearTodaysAds);
    local.Button({"EnergyUserGroup_15", "清空活跃天相关数据(包含当天)"}, [] { LocalGroups().ClearDataDebug(); });
    local.Button({"EnergyUserGroup_16", "增加体力消耗数量"}, AddJudgingProgress<AdLocalDataType::CostEnergy>);
}

void ResetAdCD() {
    constexpr int64_t tenMinutes = 600'000;
    StorageAdData& ads = *SavedHome().adData;
    for (auto* records : {&ads.adPlayRecords, &ads.interstitalPlayRecords})
        for (const auto& [placement, record] : *records) record->lastPlayTime = CommonUtils::GetCurTime() - tenMinutes;
    Log::Info("成功将所有广告CD时间前置10分钟");
}

void AddAdOptions(const OptionGroup& ads) {
    ads.ReadOut({"playerid", "playerid"}, [] { return Utils::PlayerIdToString(SavedCommon().playerId); });
    ads.ReadOut({"ANDROID_DEVICEINFO", "DeviceInfo"}, [] {
        return Format("ANDROID_ID:{0},DEVICEID:{1}", SableNativeBridge::getAndroidID(), DeviceHelper::GetDeviceId());
    });
    ads.Button({"ResetAd", "广告-重置"}, [] { StorageBase::Clear(*SavedHome().adData); });
    ads.Button({"ResetAdCD", "广告-Cd重置"}, ResetAdCD);
    ads.Variable<int>(
        {"ADUserGroup", "设置广告预测用户组"}, []() -> auto& { return SavedCommon().adsPredictUserGroup; });
    ads.ReadOut({"AdCommonID", "Common 表id"}, [] {
        const AdConfigHandle& config = AdConfigHandle::Instance();
        return config.GetCommon() ? std::to_string(config.GetCommonID()) : "no get";
    });
}

// The value is typed as text, and what does not read as a number is 0.
template <class T>
void AddPayLevelText(const OptionGroup& tier, OptionGroup::Row row, Saved<T> StoragePayLevel::*field,
                     T (*read)(std::string_view)) {
    tier.Value<std::string>(
        row, [field] { return Format("{0}", T(PayLevelModel::Storage().*field)); },
        [field, read](std::string text) { PayLevelModel::Storage().*field = read(text); });
}

void AddPayLevelOptions(const OptionGroup& tier) {
    tier.HidingButton({"ResetPayLevel", "重置付费分层"}, [] {
        StorageBase::Clear(PayLevelModel::Storage());
        PayLevelModel::Instance().UpdateState();
    });
    tier.ReadOut({"CurPayLevel", "当前分层"}, [] {
        const auto* row = PayLevelModel::Instance().GetCurPayLevelConfig();
        return row ? int(row->id) : 0;
    });
    tier.ReadOut({"CurPayLevelGroup", "当前Global组"}, [] { return int(PayLevelModel::Storage().groupId); });
    AddPayLevelText(tier, {"CurPayLevelDay", "日期"}, &StoragePayLevel::dayId, StringExtension::ToInt);
    AddPayLevelText(tier, {"CurPayLevelDayPayValue", "当日付费金额"}, &StoragePayLevel::curDayPayValue,
                    StringExtension::ToFloat);
    AddPayLevelText(tier, {"CurPayLevelContinuePayDay", "付费天数"}, &StoragePayLevel::continuePayDays,
                    StringExtension::ToInt);
    AddPayLevelText(tier, {"CurPayLevelContinueUnPayDay", "未付费天数"}, &StoragePayLevel::continueUnPayDays,
                    StringExtension::ToInt);
    tier.HidingButton({"UpdatePayLevel", "更新"}, [] { PayLevelModel::Instance().UpdateState(); });
}

}

void AddSegmentOptions(Feature& feature) {
    AddPlatformOptions({feature, OptionCategory::Dynamic});
    AddLocalGroupValues({feature, OptionCategory::AdLocalConfig});
    AddLocalGroupButtons({feature, OptionCategory::AdLocalConfig});
    AddAdOptions({feature, OptionCategory::Ads});
    AddPayLevelOptions({feature, OptionCategory::PayLevel});
}

}
