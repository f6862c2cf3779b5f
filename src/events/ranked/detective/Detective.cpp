// Joins Button Investigates to the game.
#include "config/merge/MergeTables.h"
#include "events/ranked/RankedSetup.h"
#include "events/ranked/detective/DetectiveModel.h"
#include "events/ranked/detective/UIDetectiveMainController.h"
#include "framework/DebugPanel.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/OrderDelivery.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

bool GiveToDog(const TableMergeItem& row, MergeBoardEnum /*board*/, int /*cell*/, Vec3 position) {
    return DetectiveModel::Instance().UseBiscuit(row.id, row.value, position);
}

}

void AddDetective(Feature& feature) {
    DetectiveModel* dog = &DetectiveModel::Instance();
    EventSetup event = SetUpRanked(feature, *dog,
                                   {.homeIcon = "Prefabs/Activity/Detective/DynamicHome_Detective",
                                    .boardIcon = "Prefabs/Activity/Detective/DynamicGame_Detective",
                                    .ranksPopUp = "DetectiveLeaderBoardModel.CanShowUnCollectRewardsUI",
                                    .guide = GuidedEvent::Detective,
                                    .showsTotal = true,
                                    .scriptKey = "detective"});
    event.Window<UIDetectiveMainController>(UINameConst::UIDetectiveMain);
    for (std::string_view window : {UINameConst::UIDetectiveStart, UINameConst::UIDetectiveStartPreview})
        UIManager::Instance()._WindowMetaPublic(window, UIWindowLayer::Normal, /*addUIMask=*/true);
    event.PopUp("UIDetectiveMainController.CanShowUI", {dog, &DetectiveModel::CanShowUI});

    AddScoreSources(feature, *dog,
                    {.add = {dog, &DetectiveModel::PayBiscuits},
                     .token = DetectiveModel::Biscuit,
                     .orders = {{.turn = OrderToken::Detective,
                                 .badge = OrderBadgeKind::Detective,
                                 .worth = &BaseOrderManager::GetDetectiveCoin}}});
    auto biscuitsOf = [dog](const ServedOrder& served) {
        return dog->IsRunning() ? DetectiveModel::BiscuitsFor(BaseOrderManager::GetDetectiveCoin(*served.order))
                                : ResList();
    };
    auto& hooks = OrderHooks::Instance();
    hooks.tokens.Add(OrderToken::Detective, {dog, [biscuitsOf](ServedOrder& served) {
                                                 for (const ResData& biscuits : biscuitsOf(served))
                                                     served.tokens.push_back(biscuits);
                                             }});
    hooks.flights.Add(OrderFlight::Detective, {dog, [biscuitsOf](const ServedOrder& served) {
                                                   OrderDelivery::FlyDetective(
                                                       biscuitsOf(served),
                                                       served.BadgePosition(OrderBadgeKind::Detective));
                                               }});
    feature.Add(ItemUse{MergeItemType::dogCookies, GiveToDog});

    constexpr const char* category = "侦探";
    const std::vector<int> lessons = {731, 732, 733, 737};
    feature.Option({"ResetDetective", category, "重置小狗"}, DebugPanel::HideThen([dog, lessons] {
                       dog->RestartRun();
                       EventTrials::ForgetGuideSteps(lessons);
                   }));
    event.ResetGuideOption({"ResetDetectiveGuide", category, "重置小狗引导"}, lessons);
    feature.Option({"ShowDetective", category, "显示小狗"}, DebugPanel::HideThen([dog] { dog->OpenMain(); }));
    feature.Option(
        {"AddDogValue", category, "Detective"}, [dog](int score) { dog->AddScore({score}); },
        [dog] { return dog->IsRunning() ? dog->Storage().totalScore.Get() : 0; });
    feature.Option({"CurIndex", category, "Detective"}, nullptr,
                   [dog] { return dog->IsRunning() ? dog->Storage().curIndex.Get() : 0; });
    feature.Option(
        {"SetDetectiveLeaderBoardCurWorldEndTime", category, "设置结束时间"},
        [dog](int seconds) { dog->SetTempEndTime(seconds); },
        [dog] { return static_cast<int>(dog->GetActivityLeftTime() / 1000); });
}

}
