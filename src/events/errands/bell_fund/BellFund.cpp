// Joins The Bell Fund to the game.
#include "events/errands/bell_fund/BellFundIcon.h"
#include "events/errands/bell_fund/CoinCompetitionModel.h"
#include "events/errands/bell_fund/UICoinCompetitionMainController.h"
#include "events/errands/bell_fund/UICoinCompetitionStartController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/score/ScoreSources.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

CoinCompetitionModel& Fund() {
    return CoinCompetitionModel::Instance();
}

// Reports as many coins as the next prize takes.
ResList EarnNextPrize() {
    const RewardTrack::Step* next = Fund().Track().Next(Fund().GetScore());
    if (!next) return {};
    UserData::Instance().coinsEarned.Raise(UserData::Coin, next->score - Fund().GetScore());
    return next->rewards;
}

void ClaimPrizes() {
    while (Fund().IsCanClaim()) Fund().Claim();
}

}

void AddBellFund(Feature& feature) {
    EventSetup event(feature, Fund(),
                     {.join = [] { Fund().StartActivity(); }, .earn = EarnNextPrize, .claim = ClaimPrizes});
    event.Window<UICoinCompetitionStartController>(UINameConst::UICoinCompetitionStart);
    event.Window<UICoinCompetitionMainController>(UINameConst::UICoinCompetitionMain);
    UIManager::Instance()._WindowMetaPublic(UINameConst::UICoinCompetitionStart, UIWindowLayer::Normal,
                                            /*addUIMask=*/true);
    event.EndPopUp("CoinCompetitionModel.CanShowUnCollectRewardsUI", [] { return Fund().SayGoodbye(); });
    event.PopUp("CoinCompetitionModel.CanShowUI", [] { return Fund().CanShowUI(); });
    event.Entry({.key = "Dc_HomeCoinCompetition",
                 .view = "Prefabs/Activity/CoinCompetition/DynamicHome_GoldCoinCompetition",
                 .open = [] { Fund().Open(); },
                 .isShown = [] { return !Fund().IsExchangeAll(); },
                 .redDot = [] { return Fund().HasNews(); }});
    event.Entry<BellFundIcon>({.key = "Dc_GameCoinCompetition",
                               .view = "Prefabs/Activity/CoinCompetition/DynamicGame_CoinCompetition",
                               .open = [] { Fund().Open(); },
                               .isShown = [] { return !Fund().IsExchangeAll(); },
                               .progress = [] { return Fund().ToNextPrize(); },
                               .prize = [] { return Fund().ShownPrize(); }});
    AddScoreSources(feature, Fund(),
                    {.add = [](const ScoreGain& gain) { Fund().AddScore(gain.points); },
                     .coins = {{.turn = UserData::CounterOrder::Other}}});

    feature.ScriptKey("bell-fund", [] { return Fund().GetScore(); });
    constexpr const char* category = "金币挑战";
    feature.Option({"RestCoinCompetition", category, "重置"}, DebugPanel::HideThen([] {
                       Fund().Clear();
                       EventTrials::ForgetGuideSteps({510, 511, 512});
                   }));
    auto score = AddNumberOption(feature, {"Store", category, "分数"});
    feature.Option({"AddCoinCompetition", category, "金币挑战ADD"}, [score] { Fund().AddScore(*score); });
}

}
