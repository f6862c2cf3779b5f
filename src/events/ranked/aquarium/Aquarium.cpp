// Joins The Aquarium to the game.
#include "events/kit/EventSetup.h"
#include "events/kit/score/ScoreSources.h"
#include "events/ranked/aquarium/FishCultureModel.h"
#include "events/ranked/aquarium/UIFishCultureMainController.h"
#include "framework/DebugPanel.h"
#include "game/economy/ResourceOwner.h"
#include "platform/assets/Assets.h"
#include "platform/data/JsonValue.h"
#include "platform/widgets/Image.h"
#include "protocol/Names.h"
#include "protocol/fernhold_bi.pb.h"

namespace Game {

namespace {

using Sheets = Config::FishCultureConfigManager;

// The icon on the board shows who moves in next.
class AquariumIcon : public EventIcon {
    void OnRefresh() override {
        const FishCultureModel::Fish* next = Aquarium().GetNextFish();
        Child("Root/Next").SetActive(next != nullptr);
        if (next)
            Child<Image>("Root/Next")
                .SetSprite(Assets::FindSprite("AquariumIconAtlas", "aquarium-fish" + std::to_string(next->Fish)));
    }
};

void BuyFish() {
    while (Aquarium().CanBuy()) Aquarium().BuyFish();
}

// Gathers the shells for the next fish.
ResList GatherForNextFish() {
    BuyFish();
    const FishCultureModel::Fish* next = Aquarium().GetNextFish();
    if (!next) return {};
    UserData::Instance().AddRes(UserData::FishCultureScore, next->Price - Aquarium().GetScore(), {});
    return ResData::FromLists(next->RewardId, next->RewardNum);
}

void AddShellSources(Feature& feature) {
    FishCultureModel* aquarium = &Aquarium();
    auto gather = [aquarium](std::string_view reason) {
        return Callback<const ScoreGain&>{aquarium, [aquarium, reason](const ScoreGain& gain) {
                                              aquarium->AddScore(gain.points, std::string(reason));
                                              FlyScore(gain, "Dc_GameFishCulture", "Dc_HomeFishCulture");
                                          }};
    };
    // It comes before the owner that the sources add, because it also tells the amount and the reason.
    feature.Add(ResourceOwner{
        .ids = {UserData::FishCultureScore},
        .get = {aquarium, &FishCultureModel::GetScore},
        .add = {aquarium, [aquarium](int, int count, const ItemChangeReasonArgs& reason) {
                    if (aquarium->IsPastPreview())  // also from a video that has outlasted the run
                        aquarium->AddScore(
                            count,
                            Protocol::NameOf(static_cast<Protocol::BiEventFernhold::ItemChangeReason>(reason.reason)));
                }}});
    AddScoreSources(feature, *aquarium,
                    {.add = gather("MergeToProductCatSwimming"),  // analytics know them under this name
                     .merges = {{.turn = MergedOrder::FishCulture,
                                 .worth = [](int item) { return PointsOf(Sheets::Instance().ItemList, item); }}}});
    AddScoreSources(
        feature, *aquarium,
        {.add = gather(""),
         .token = UserData::FishCultureScore,
         .orders = {
             {.turn = OrderToken::FishCulture,
              .badge = OrderBadgeKind::FishCulture,
              .worth = [](const StorageOrderItem& order) { return PointsOf(Sheets::Instance().TaskRewardList, order); },
              .tip = OrderTip::FishCulture}}});
}

JsonValue DescribeAquarium(const std::string& what) {
    if (what == "shells") return Aquarium().GetScore();
    if (what == "total") return Aquarium().Storage().totalScore.Get();
    if (what == "fish") return Aquarium().CountBought();
    if (what == "status") return static_cast<int>(Aquarium().GetActivityStatus());
    throw ScriptFailure("ask for shells, total, fish or status");
}

void AddAquariumOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "养鱼";
    constexpr int lastSeconds = 10;
    feature.Option({"FishCultureClearStorage", category, "清档"}, DebugPanel::HideThen([] { Aquarium().Clear(); }));
    event.ResetGuideOption({"FishCultureGuideClear", category, "清除引导"}, {3500, 3501});
    feature.Option(
        {"FishCultureScore", category, "积分"},
        [](int shells) { Aquarium().AddScore(shells - Aquarium().GetScore(), "Debug"); },
        [] { return Aquarium().GetScore(); });
    feature.Option(
        {"FishCultureIsEnd", category, "结束"}, [](bool isEnd) { Aquarium().Storage().isEnd = isEnd; },
        [] { return Aquarium().Storage().isEnd.Get(); });
    feature.Option({"SetFishCultureLastTimeGetReward", category, "设置排行榜最后一天"},
                   [] { Aquarium().BeginFarewell(); });
    feature.Option({"SetFishCultureIsEnd", category, "设置排行榜IsEnd"},
                   [] { Aquarium().Storage().isEnd = !Aquarium().Storage().isEnd; });
    feature.Option({"SetFishCultureTime", category, "倒计时10s"}, [] { Aquarium().SetTempEndTime(lastSeconds); });
}

}

void AddFishCulture(Feature& feature) {
    FishCultureModel* aquarium = &Aquarium();
    CommonLeaderBoardModel* ranks = &aquarium->LeaderBoard();
    EventSetup event(
        feature, *aquarium,
        {.join = [] { Aquarium().Storage().isStart = true; }, .earn = &GatherForNextFish, .claim = BuyFish});
    event.Window<UIFishCultureMainController>(UINameConst::UIFishCultureMain);
    event.Window<UIPopupFishCulturePreviewController>(UINameConst::UIPopupFishCulturePreview);
    event.Window<UIPopupFishCultureShopBuyController>(UINameConst::UIPopupFishCultureShopBuy);
    ranks->AddWindow(feature, *aquarium);

    event.Entry({.key = "Dc_HomeFishCulture",
                 .view = "Prefabs/Activity/FishCulture/DynamicHome_FishCulture",
                 .open = {aquarium, &FishCultureModel::Open},
                 .isShown = {aquarium, [aquarium] { return aquarium->Phase() != EventPhase::Farewell; }},
                 .redDot = {aquarium, &FishCultureModel::CanBuy},
                 .tokens = {UserData::FishCultureScore}});
    event.Entry<AquariumIcon>({.key = "Dc_GameFishCulture",
                               .view = "Prefabs/Activity/FishCulture/DynamicGame_FishCulture",
                               .open = {aquarium, &FishCultureModel::Open},
                               .isShown = {aquarium, &FishCultureModel::IsRunning},
                               .redDot = {aquarium, &FishCultureModel::CanBuy},
                               .tokens = {UserData::FishCultureScore},
                               .progress = {aquarium, &FishCultureModel::ToNextFish}});

    event.RanksPopUp("FishCultureLeaderBoardModel.CanShowUnCollectRewardsUI",
                     {ranks, &CommonLeaderBoardModel::CanShowUnCollectRewardsUI});
    event.EndPopUp("FishCultureModel.CanShowFinishPopup", {aquarium, &FishCultureModel::CanShowFinishPopup});
    event.PopUp("FishCultureModel.CanShowPreheatPopupEachDay",
                {aquarium, &FishCultureModel::CanShowPreheatPopupEachDay});
    event.PopUp("FishCultureModel.CanShowGuide", {aquarium, &FishCultureModel::CanShowGuide});
    event.PopUp("FishCultureModel.CanShowStartPopup", {aquarium, &FishCultureModel::CanShowStartPopup});
    event.PopUp("FishCultureModel.TimeCheckGetReward", {aquarium, &FishCultureModel::TimeCheckGetReward});

    AddShellSources(feature);
    feature.ScriptKey("aquarium", DescribeAquarium);
    AddAquariumOptions(feature, event);
}

}
