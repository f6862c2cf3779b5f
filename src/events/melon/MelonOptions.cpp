#include "events/melon/MelonOptions.h"

#include <string>

#include "events/kit/EventTrial.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "game/merge/model/BoardTools.h"
#include "platform/time/Durations.h"

namespace Game {

void AddMelonOptions(Feature& feature, MelonEvent& model) {
    MelonEvent* event = &model;
    const auto& options = model.Edition().options;
    const std::string word = options.word;
    auto add = [&](const std::string& name, const char* label, auto set) {
        feature.Option({name.c_str(), options.category, label}, DebugPanel::HideThen(set));
    };

    add("ResetSummerWatermelon" + word, "重置夏日西瓜", [event] {
        event->AsEvent().RestartRun();
        if (event->Edition().options.resetTeachesAgain) event->ForgetLessons();
    });
    add("ResetSummerWatermelon" + word + "StartTime", "重置夏日西瓜时间为礼包显示时间", [event] {
        if (const MelonPackageConfig* package = event->Sheets().PackageList.First())
            event->Common().startActivityTime = NowMs() - static_cast<int64_t>(package->StartHourCount * HourMs);
    });
    if (options.areFew) return;

    add("ResetSummerWatermelon" + word + "Guide", "重置夏日西瓜引导", [event] { event->ForgetLessons(); });
    const std::string showGift = "ShowSummerWatermelon" + word + "Gift1";
    feature.Option({showGift.c_str(), options.category, "显示礼包"}, [event] {
        if (event->OpenGiftPopup()) DebugPanel::Get().Hide();
    });
    add("SetWatermelon" + word + "BuyTime", "前置一天购买时间", [event] {
        if (StorageWatermelonBoards* record = event->AsLater(event->Common())) record->giftBuyTime = NowMs() - DayMs;
    });
    add("SetWatermelon" + word + "EndTime", "设置活动倒计时10s", [event] { event->AsEvent().SetTempEndTime(10); });
    add("SetWatermelon" + word + "StartTime", "设置活动开始时间为当前时间提前24小时", [event] {
        event->AsEvent().StartTime = static_cast<uint64_t>(NowMs() - DayMs);
        event->Common().startActivityTime = NowMs() - DayMs;
    });
}

void AddMelonLevelOptions(Feature& feature, MelonEvent& model) {
    MelonEvent* event = &model;
    const auto& options = model.Edition().options;
    const std::string word = options.word;
    const std::string setLevel = "SetSummerWatermelon" + word + "ItemLevel",
                      getItem = "GetSummerWatermelon" + word + "Item";
    auto level = AddNumberOption(feature, {setLevel.c_str(), options.category, "设置棋子等级"});
    feature.Option({getItem.c_str(), options.category, "获取该等级的活动棋子"}, [event, level] {
        if (const TableMergeItem* melon = event->GetMergeItemConfig(*level)) event->Common().unSetItems.Add(melon->id);
    });
}

void AddMelonBoardOptions(Feature& feature, SummerWatermelonModel& model) {
    SummerWatermelonModel* event = &model;
    const auto& options = model.Edition().options;
    const std::string word = options.word;
    auto add = [&](const std::string& name, const char* label, auto set) {
        feature.Option({name.c_str(), options.category, label}, DebugPanel::HideThen(set));
    };
    AddMelonLevelOptions(feature, model);
    add("SetSummerWatermelon" + word + "Unlock", "解锁图鉴", [event] {
        for (const TableMergeItem* item : event->OwnItems()) event->NoteFound(item->id);
    });
    if (options.areFew) return;
    add("ResetSummerWatermelon" + word + "DeleteGuide", "重置夏日西瓜删除引导",
        [event] { EventTrials::ForgetGuideSteps({static_cast<int>(event->Edition().compost)}); });
    if (!model.Edition().giftHome.key.empty())  // sells plain packs to some
        feature.Option({"SetSummerWatermelonGroup", options.category, "修改礼包分组"},
                       [event] { event->Storage().isABTest = !event->Storage().isABTest; });
}

}
