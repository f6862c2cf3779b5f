// Options for what the player owns, the save, the story, and the windows and offers around the game.
#include "ads/offers/TipRewardModule.h"
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "debug/options/DebugCmdExecute.h"
#include "debug/options/OptionGroup.h"
#include "framework/DebugSwitches.h"
#include "framework/SceneFsm.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/UserData.h"
#include "game/notifications/NotificationManager.h"
#include "game/progress/ProgressWindows.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/hub/ConfigHubManager.h"
#include "platform/core/Random.h"
#include "platform/data/Preferences.h"
#include "platform/time/Durations.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/PackEvents.h"
#include "sdk/storage/records/Profile.h"
#include "sdk/storage/records/Progress.h"
#include "sdk/storage/records/Shop.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/CoolingTimeManager.h"
#include "store/balloon/LuckyBalloonModel.h"
#include "store/balloon/MergeMainBalloon.h"
#include "store/videos/DailyRVModel.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/privacy/PrivacyPolicyController.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

void AddResourceOption(const OptionGroup& group, OptionGroup::Row row, int id) {
    auto get = [id] { return UserData::Instance().GetRes(id); };
    group.Value<int>(row, get, [id](int value) {
        // A value below 1 is an amount to spend, so 0 changes nothing and -3 adds 3.
        if (value < 1) return UserData::Instance().ConsumeRes(id, value, {});
        UserData::Instance().SetRes(id, value, {});
        EventEnum::UserDataUpdate.Post(id);
    });
}

void AddBelongingsOptions(const OptionGroup& ui) {
    AddResourceOption(ui, {"coin", "修改金币", -10}, UserData::Coin);
    AddResourceOption(ui, {"DiamondNum", "修改钻石", -8}, UserData::Diamond);
    ui.Value<int>(
        {"EnergyNum", "修改体力", -7}, [] { return UserData::Instance().GetRes(UserData::Energy); },
        [](int value) { SavedHome().energy = value; });
    ui.Variable<int>(
        {"UserLevel", "修改等级", -6}, []() -> auto& { return SavedHome().level; });
    AddResourceOption(ui, {"ExpNum", "修改经验", -6}, UserData::Exp);
    ui.Button({"ClearEnergy", "清体力"}, [] {
        EnergyModel& energy = EnergyModel::Instance();
        if (energy.EnergyNumber() > 0) energy.CostEnergy(energy.EnergyNumber(), {});
    });
}

void OpenForceServerWindow() {
    auto backToLogin = [] {
        SceneFsm::Get()->ClientInited = false;
        SceneFsm::Get()->BackToLogin();
        LocalizationManager::Instance().MatchLanguage();
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_profile_force_use_server_profile_desc"),
                                          .OKCallback = backToLogin,
                                          .HasCloseButton = false,
                                          .IsLockSystemBack = true,
                                          .IsHighSortingOrder = true});
}

void AddSaveAndSettingsOptions(const OptionGroup& ui) {
    static constexpr auto sdAtlasKey = "useSdAtlas";
    ui.Value<bool>(
        {"IsUseSdAtlas", "是否使用低清图集", -40}, [] { return Preferences::GetInt(sdAtlasKey) == 1; },
        [](bool isOn) { Preferences::SetInt(sdAtlasKey, isOn); });
    ui.DebugBuildSwitch(
        {"IsSkipGuide", "跳过引导"}, [] { return DebugSwitches::Instance().isSkipGuide; },
        [](bool isOn) {
            DebugSwitches::Instance().isSetSkipGuideOpen = true;
            DebugSwitches::Instance().isSkipGuide = isOn;
        });
    ui.DebugBuildSwitch(
        {"UseLoacalTime", "使用本地时间"}, [] { return DebugOptions::Current().useLoacalTime; },
        [](bool isOn) { DebugOptions::Current().useLoacalTime = isOn; });
    ui.Button({"DeleteAllStorage", "删档并退出", -30}, [] {
        DebugCmdExecute::ClearStorage();
        Preferences::DeleteAll();
        DebugCmdExecute::QuitApp();
    });
    ui.HidingButton({"TestSeleclStorage", "测试选档"},
                    [] { UIPopupChooseProgressController::Open({.json = StorageManager::Instance().ToJson()}); });
    ui.HidingButton({"OpenForceServerWindow", "强制服务器档界面"}, OpenForceServerWindow);
    ui.Button({"UpdateRemoteConfig", "拉取AdConfig"},
              [] { ConfigHubManager::Instance().UpdateRemoteConfig(/*onlyGroupConfig=*/true); });
    ui.HidingButton({"RegistLocalNotifications", "注册推送 "}, NotificationManager::RegistLocalNotifications);
    ui.Button({"ResetEn", "重置能量狂潮引导"}, [] { DebugOptions::CleanGuideList({505, 506, 500, 501, 502, 5051}); });
}

void AddWindowOptions(const OptionGroup& ui) {
    const std::pair<OptionGroup::Row, std::string_view> windows[] = {
        {{"ShowUISaveProgress", "显示SaveProgress"}, UINameConst::UISaveProgress},
        {{"ShowRate", "评论"}, UINameConst::UIPopupRateUs},
        {{"ShowPrivacy", "隐私协议"}, PrivacyPolicyController::Path},
        {{"ShowLikeUs", "LikeUs"}, UINameConst::UIPopupLikeUs},
        {{"ShowDailyRv", "DailyRv"}, UINameConst::UIDailyRV},
        {{"OpenStory", "OpenStory"}, UINameConst::UIOpeningStory},
    };
    for (const auto& [row, path] : windows)
        ui.HidingButton(row, [path = path] { UIManager::Instance().OpenWindow(path); });
}

void ShowDebugBalloon(const std::optional<BalloonOffer>& offer) {
    if (auto* balloon = MergeMainBalloon::Instance()) balloon->TryShow(offer);
}

void ShowBalloonPack() {
    const AdConfigHandle& config = AdConfigHandle::Instance();
    const Ad::BalloonPack* pack = config.GetBallPack(DebugOptions::Current().ballPackId);
    if (auto all = config.GetBallPack(); !pack && !all.empty())
        pack = all[Random::Shared().Int(0, static_cast<int>(all.size()))];
    if (!pack) throw ScriptFailure("this player's segment has no balloon packs");
    ShowDebugBalloon(BalloonOffer::OfPack(*pack));
}

void AddOfferOptions(const OptionGroup& ui) {
    ui.HidingButton({"ClearDailyFree", "清免费物品"}, [] {
        DebugOptions::CleanGuideList({1001, 1002, 10021});
        StorageBase::Clear(*SavedHome().dailyFree);
    });
    ui.Button({"GenDailyFree", "免费物品变可买"}, [] { SavedHome().dailyFree->buyCount = 0; });
    ui.HidingButton({"DoMoveBalloon", "显示气球"}, [] { ShowDebugBalloon(LuckyBalloonModel::Launch()); });
    ui.Parameter({"BallPackID", "气球礼包 ID"}, &DebugOptions::ballPackId);
    ui.HidingButton({"DoMoveBalloonPack", "显示气球礼包"}, ShowBalloonPack);
    ui.HidingButton({"ResetDailyRv", "ResetDailyRv"}, [] { DailyRVModel::Instance().RefreshRVShopList(); });
    ui.Button({"RefreshGemCommon", "刷新钻石商城分层"}, [] {
        SavedHome().shopData->gemGroupId = AdConfigHandle::Instance().GetCommonID();
        SavedHome().shopData->gemGroupLastRefreshTime = APIManager::Instance().GetServerTime();
    });
    ui.Button({"ResetCardPck", "重置卡册礼包"}, [] { StorageBase::Clear(*SavedHome().cardPack); });
}

void AddEnergyPurchaseOptions(const OptionGroup& purchases) {
    purchases.Button({"ResetRecordTime", "重置购买时间提前一天"}, [] {
        auto& times = SavedHome().diamondConsume->recordTime;
        const std::vector<int64_t> before(times.begin(), times.end());
        times.Clear();
        for (int64_t time : before) times.Add(time - DayMs);
    });
    purchases.Button({"DebugResetConsumeDiamond", "全部重置"}, [] { StorageBase::Clear(*SavedHome().diamondConsume); });
}

void AddEmailOptions(const OptionGroup& email) {
    email.Button({"RestEmail", "清理绑定邮箱"}, [] {
        StorageBase::Clear(*SavedHome().buildEmail);
        SavedCommon().email = std::string();
        AccountManager::Instance().LogoutWithEmailAccount({});
        CoolingTimeManager::RemoveCooling(CoolingTimeManager::CDType::OtherDay, "UIPopupBindEmailController");
    });
    email.ReadOut({"Stage", "绑定邮箱 阶段"}, [] { return int(SavedHome().buildEmail->stage); });
    email.ReadOut({"EmailGetReward", "是否领取所有奖励"}, [] { return bool(SavedHome().buildEmail->isGetReward); });
}

void AddStoryOptions(const OptionGroup& story) {
    story.Button({"ResetStory", "重置Story"}, [] { StorageBase::Clear(*SavedHome().storyData); });
    story.Parameter({"DebugStoryId", "Debug Story Id"}, &DebugOptions::debugStoryId);
    story.Button({"StartStory", "Start Story"}, [] {
        const int id = DebugOptions::Current().debugStoryId;
        const auto* first = Config::GlobalConfigManager::GetTableStory(id);
        if (!first) throw ScriptFailure(Format("Failed to find story config for id: {0}", id));
        StorySubSystem::Instance().StartDialog(first);
    });
}

}

void AddPlayerOptions(Feature& feature) {
    const OptionGroup ui{feature, OptionCategory::UI};
    AddBelongingsOptions(ui);
    AddSaveAndSettingsOptions(ui);
    AddWindowOptions(ui);
    AddOfferOptions(ui);
    AddEnergyPurchaseOptions({feature, OptionCategory::DiamondConsume});
    AddEmailOptions({feature, OptionCategory::Email});
    AddStoryOptions({feature, OptionCategory::Story});

    const OptionGroup tip{feature, OptionCategory::TipReward};
    tip.ReadOut({"TipReward_CoolTime", "CD 时间"},
                [] { return std::to_string(TipRewardModule::Instance().GetCoolTime()); });
    tip.Variable<bool>(
        {"ForceOpenTipsReward", "强制开启小费奖励"}, []() -> auto& { return TipRewardModule::Instance().IsDebugOpen; });
    OptionGroup{feature, OptionCategory::CReport}.Button({"CreportTest", "测试"}, [] {});
}

}
