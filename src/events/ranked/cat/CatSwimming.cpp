// Joins The Cat Swims to the game.
#include "events/ranked/RankedSetup.h"
#include "events/ranked/cat/CatSwimmingConfigManager.h"
#include "events/ranked/cat/CatSwimmingModel.h"
#include "events/ranked/cat/UICatSwimmingMainController.h"
#include "framework/DebugPanel.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

const Config::CatSwimmingConfigManager& Sheets() {
    return Config::CatSwimmingConfigManager::Instance();
}

}

void AddCatSwimming(Feature& feature) {
    CatSwimmingModel* cat = &CatSwimmingModel::Instance();
    EventSetup event = SetUpRanked(feature, *cat,
                                   {.homeIcon = "Prefabs/Activity/CatSwimming/DynamicHome_CatSwimming",
                                    .boardIcon = "Prefabs/Activity/CatSwimming/DynamicGame_CatSwimming",
                                    .startPopUp = "UICatSwimmingStartController.CanShowUI",
                                    .endPopUp = "UIPopupCatSwimmingEndController.CanShowUI",
                                    .ranksPopUp = "CatSwimmingLeaderBoardModel.CanShowUnCollectRewardsUI",
                                    .guide = GuidedEvent::CatSwimming,
                                    .scriptKey = "cat-swim"});
    event.Window<UICatSwimmingMainController>(UINameConst::UICatSwimmingMain);
    UIManager::Instance()._WindowMetaPublic(UINameConst::UICatSwimmingStart, UIWindowLayer::Normal, /*addUIMask=*/true);
    AddScoreSources(
        feature, *cat,
        {.add = {cat, &CatSwimmingModel::AddScore},
         .token = UserData::CatSwimming,
         .takesLateTokens = true,
         .merges = {{.turn = MergedOrder::CatSwimming,
                     .worth = [](int item) { return PointsOf(Sheets().ItemList, item); }}},
         .orders = {{.turn = OrderToken::CatSwimming,
                     .badge = OrderBadgeKind::CatSwimming,
                     .worth = [](const StorageOrderItem& order) { return PointsOf(Sheets().OrderList, order); },
                     .tip = OrderTip::CatSwimming}}});

    constexpr const char* category = "小猫";
    constexpr int lastSeconds = 10;
    const std::vector<int> lessons = {520, 521, 522, 523, 524, 525, 734, 735, 736};
    feature.Option({"ResetCatSwimming", category, "重置猴子爬树"}, DebugPanel::HideThen([cat, lessons] {
                       cat->RestartRun();
                       EventTrials::ForgetGuideSteps(lessons);
                   }));
    event.ResetGuideOption({"ResetCatSwimmingGuide", category, "重置猴子爬树引导"}, lessons);
    feature.Option({"CatSwimmingSetEnd", category, "活动倒计时10秒"},
                   DebugPanel::HideThen([cat] { cat->SetTempEndTime(lastSeconds); }));
    feature.Option({"ShowCatSwimming", category, "显示猴子爬树"}, DebugPanel::HideThen([cat] { cat->OpenMain(); }));
    feature.Option(
        {"AddCatSwimmingValue", category, "猴子爬树改分"},
        [cat](int total) {
            if (!cat->IsRunning()) return;
            cat->AddScore({total - cat->Storage().totalScore});
            UserData::Instance().AddRes(cat->Collect(), cat->Info().endReason);
        },
        [cat] { return cat->IsRunning() ? cat->Storage().totalScore.Get() : 0; });
    feature.Option(
        {"SetCatSwimmingLeaderBoardCurWorldEndTime", category, "设置结束时间"},
        [cat](int seconds) { cat->SetTempEndTime(seconds); },
        [cat] { return static_cast<int>(cat->GetActivityLeftTime() / 1000); });
}

}
