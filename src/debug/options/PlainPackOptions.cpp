// Options for the packs that run without the server's schedule: those that are offered once, Market Day
// and the energy pack.
#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>

#include "config/global/GlobalConfigManager.h"
#include "debug/options/OptionGroup.h"
#include "events/offers/deals/NewDailyPackModel.h"
#include "events/offers/first/IcebreakingPackModel.h"
#include "events/offers/first/UIPopupIcebreakingPackController.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Shop.h"
#include "store/energy/EnergyGiftPackageModel.h"

namespace Game {

namespace {

void AssignDailyDeals() {
    const int id = DebugOptions::Current().newDailyPackId;
    if (!Config::GlobalConfigManager::GetNewDailyPackLevelConfig(id))
        throw ScriptFailure("there is no set of daily deals " + std::to_string(id));
    NewDailyPackModel::Instance().DebugRefresh(id);
}

void AddEnergyPackOptions(const OptionGroup& options) {
    struct Edit {
        int DebugReduceTime = 0;        // hours
        int64_t DebugRecordCDTime = 0;  // the start of the cool-down before the first edit; each edit counts from it
    };
    auto edit = std::make_shared<Edit>();
    options.feature.Option(options.Info({"ResetEnergyPack", "重置能量礼包"}), [edit] {
        StorageBase::Clear(EnergyGiftPackageModel::Storage());
        *edit = {};
    });
    auto moveBack = [edit](int hours) {
        auto& start = EnergyGiftPackageModel::Storage().lastInCdTime;
        edit->DebugReduceTime = hours;
        if (edit->DebugRecordCDTime == 0) edit->DebugRecordCDTime = start;
        start = std::max<int64_t>(edit->DebugRecordCDTime - hours * int64_t{3'600'000}, 0);
    };
    options.Value<int>(
        {"SetLastCdTime", "修改上次cd时间,单位小时"}, [edit] { return edit->DebugReduceTime; }, moveBack);
}

}

void AddPlainPackOptions(Feature& feature) {
    const OptionGroup ui{feature, OptionCategory::UI};
    ui.HidingButton({"ClearNewbieGift", "清新手礼包"}, [] { StorageBase::Clear(*SavedHome().newbieGift); });
    ui.HidingButton({"ClearIceBreak", "清破冰礼包"}, [] { IcebreakingPackModel::Instance().ClearPack(); });
    ui.HidingButton({"ClearIceBreakRemoveAds", "清去广告破冰礼包"},
                    [] { IcebreakingPackRemoveAdsModel::Instance().ClearPack(); });
    ui.HidingButton({"PopIceBreakRemoveAds", "广告破冰礼包弹出"}, UIPopupIcebreakingPackRemoveAdsController::CanShowUI);
    ui.HidingButton({"OpenIceBreakRemoveAds", "打开广告破冰礼包"},
                    [] { UIManager::Open<UIPopupIcebreakingPackRemoveAdsController>(); });

    const OptionGroup packs{feature, "礼包"};
    packs.HidingButton({"ShowNewDailyPack", "显示新每日礼包 "},
                       [] { NewDailyPackModel::Instance().ContinuePopupUI(); });
    packs.Parameter({"NewDailyPackID", "newDailyPackId", 100}, &DebugOptions::newDailyPackId);
    packs.HidingButton({"RefreshNewDailyPack", "指定新每日礼包 "}, AssignDailyDeals);
    packs.HidingButton({"DailyRefreshNewDailyPack", "每日刷新新每日礼包"}, [] {
        NewDailyPackModel::packData().startTime = -1;
        NewDailyPackModel::Instance().RefreshPack();
    });
    packs.Button({"ClearNewDailyPack", "清新每日礼包 "}, [] { NewDailyPackModel::Instance().ClearPack(); });

    AddEnergyPackOptions({feature, "能量礼包"});
}

}
