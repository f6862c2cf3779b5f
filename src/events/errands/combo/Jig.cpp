// Joins The Quick Jig to the game.
#include "events/errands/combo/ComboManager.h"
#include "events/errands/combo/ComboPlayModel.h"
#include "events/errands/combo/MergeComboPlay.h"
#include "events/errands/combo/UIPopupComboPlayStartController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/views/EventViewCache.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "game/merge/model/BoardHooks.h"
#include "platform/data/JsonValue.h"
#include "sdk/api/APIManager.h"

namespace Game {

namespace {

ComboPlayModel& Jig() {
    return ComboPlayModel::Instance();
}

class JigBonus : public ComboBonus {
public:
    bool IsEnergyDoubled() const override { return Jig().IsDoubleProductTime(); }
};

// Reports merges until a line pays that does not only double what producers give.
ResList FillNextLine() {
    while (Jig().CanShowMerge() && Jig().CurStageConfig()) {
        const ComboPlayModel::StageRow* line = Jig().CurStageConfig();
        for (size_t before = Jig().Storage().completeList.Count(); Jig().Storage().completeList.Count() == before;)
            BoardHooks::Instance().merged.RaiseRange(MergedOrder::Combo, MergedOrder::Combo, 0, 0, {});
        if (line->RewardId != ComboPlayModel::StageRow::DoubleProduction) return {{line->RewardId, line->RewardNum}};
    }
    return {};
}

void AddJigOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "ComboPlay";
    constexpr int lastSeconds = 10;
    feature.Option({"ComboPlayDebug1", category, "重置"}, [] {
        ComboManager::Instance().Reset();
        Jig().RestartRun();
    });
    event.ResetGuideOption({"ComboPlayDebug2", category, "重置引导"}, {2701, 2702, 2703});
    auto toAdd = AddNumberOption(feature, {"AddStageCollection", category, "需要增加的收集数"});
    feature.Option({"StageCollection2", category, "增加收集数"}, [toAdd] { Jig().AddPoints(*toAdd, 0, {}); });
    feature.Option({"StageCollection3", category, "活动时间倒计时10秒"},
                   DebugPanel::HideThen([] { Jig().SetTempEndTime(lastSeconds); }));
    feature.Option({"StageCollection4", category, "加入时间倒计时10秒"}, DebugPanel::HideThen([] {
                       if (Jig().Storage().isJoin)
                           Jig().Storage().joinEndTime = APIManager::Now() + lastSeconds * int64_t{1000};
                   }));
}

}

void AddJig(Feature& feature) {
    EventSetup event(feature, Jig(),
                     {.join =
                          [] {
                              if (!Jig().Storage().isJoin) Jig().Join();
                          },
                      .earn = FillNextLine});
    event.Window<UIPopupComboPlayStartController>(UINameConst::UIPopupComboPlayStart);
    event.Window<EventNotice>(UINameConst::UIPopupComboPlayEnd);
    event.Window<UIComboPlayHelpController>(UINameConst::UIComboPlayHelp);
    event.PopUp("ComboPlayModel.CanShowJoin", [] { return Jig().CanShowJoin(); });
    event.EndPopUp("ComboPlayModel.CanShowJoinEnd", [] { return Jig().CanShowJoinEnd(); });
    event.Entry({.key = "Dc_HomeComboPlay",
                 .view = "Prefabs/Activity/ComboPlay/DynamicHome_ComboPlay",
                 .open = [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupComboPlayStart); },
                 .isShown = [] { return Jig().CanShowMerge(); }});
    feature.Add(EventViewRow{MergeComboPlay::View, &Jig()});
    feature.Provide<JigBonus>();

    BoardHooks& board = BoardHooks::Instance();
    board.merged.Add(MergedOrder::Combo,
                     {&Jig(), [](int cell, int, Vec3 position) { Jig().AddScore(cell, position); }});
    board.energyTapped.Add(EnergyTapOrder::Combo, {&Jig(), &ComboPlayModel::TryProduct});
    board.screenTicked.Add(MergeComboPlay::Attend);

    // "combo", "lines" that have paid, the "score" of the next one, or the seconds of "double" production.
    feature.ScriptKey("jig", [](const std::string& what) {
        if (what == "combo") return ComboManager::Instance().Count();
        if (what == "lines") return static_cast<int>(Jig().Storage().rewardList.Count());
        if (what == "score") return Jig().Storage().scoreNum.Get();
        if (what == "double") return static_cast<int>(Jig().GetDoubleTime() / 1000);
        throw ScriptFailure("ask for combo, lines, score or double");
    });
    AddJigOptions(feature, event);
}

}
