#include "GameTest.h"
#include "debug/player/Belongings.h"
#include "debug/servers/LocalServers.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/kit/EventTrial.h"
#include "events/passes/BattlePassModel.h"
#include "events/passes/windows/PassWindows.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "local/Services.h"
#include "platform/core/Clock.h"
#include "platform/time/Durations.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "store/model/StoreModel.h"
#include "ui/popups/OfferTurns.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

constexpr int RunSeconds = 7200;
constexpr int NoLevel = 0, FirstFive = 250, FirstTen = 550, AllAndThreeBoxes = 1450 + 3 * 60 + 7;

class BattlePassTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame(Network::LocalServers);
        GoToBoard();
        AwaitStore();
        Play("option level 16", "option energy 1000");  // so much that none comes back by itself
        UIManager::Instance().CloseAllWindows();
    }
    void AwaitStore() {
        while (LocalServers::Get().CountRequests("/api/payment/unfulfilled") == 0) Run(0.1);
        Play("option frame-rate 10", "server billing accept");
    }
    void Restart() {
        KillGame();
        RestartKilledGame();
        AwaitStore();
    }

    using Season = BattlePassModel::Season;
    static BattlePassModel& Pass() { return BattlePassSeason<3>::Instance(); }
    static Amounts Count() { return CountBelongings(); }

    // --- A season

    static void Begin(const std::string& id, bool isSeen, int score) {
        EventTrials::Schedule(Pass(), {.id = id, .end = RunSeconds});
        if (isSeen) Pass().RecordShowStart();
        Pass().AddScore(score);
        StorageManager::Instance().SaveAndWait();
    }
    void End() {
        Play("clock +" + std::to_string(RunSeconds), "run 2");
        ActivityManager::Instance().ParseActivityServerData({});
    }
    void Buy(int shopId) {
        StoreModel::Instance().Purchase(shopId);
        Play("until paying = false 60");
    }
    static void VerifyNothing() {
        LocalServers::Get().Add({.path = "/api/payment/verify", .times = -1, .status = 503});
    }
    void VerifyAgain() {
        LocalServers::Get().ClearFaults();
        Play("until unconfirmed = 0 600");
    }
    // Answers what comes after the end, and buys the golden side where `isWanted` says so.
    void HearOfTheEnd(const std::function<bool(const BattlePassModel::Season&)>& isWanted) {
        while (auto season = Pass().GetRewardData()) {
            if (Pass().ConfirmEnd(season) != BattlePassModel::AfterEnd::OfferGoldenSide) continue;
            if (isWanted(season)) {
                Pass().BuyBack(season);
                Play("until paying = false 60");
            }
            if (!season->isPurchase) Pass().DeclineBuyBack(season);
        }
    }

    // --- What the sheets promise

    // Without an album, a pack of cards turns into energy. One that was paid for waits for the next album instead.
    static Amounts PrizesUpTo(int score, PassSide side) {
        Amounts prizes;
        for (const TableBattlePassReward* level : Pass().BattlePassRewardConfig()) {
            if (level->exchangeItemNum > score) break;
            ResList rewards = side == PassSide::Normal
                                  ? ResData::FromLists(level->normalRewardId, level->normalRewardNum)
                                  : ResData::FromLists(level->keyRewardId, level->keyRewardNum);
            if (side == PassSide::Golden)
                std::erase_if(rewards, [](const ResData& reward) {
                    return CardCollectionModel::IsCardPackageResourceId(reward.id);
                });
            prizes = Sum(prizes, CountRewards(rewards));
        }
        return prizes;
    }
    static Amounts Boxes(int count) {
        Amounts prizes;
        const auto& boxes = Pass().Sheets().LoopRewards;
        for (size_t i = 0; i < static_cast<size_t>(count); ++i) {
            const TableBattlePassLoopRewardConfig& box = boxes[i % boxes.size()];
            prizes = Sum(prizes, CountRewards(ResData::FromLists(box.rewardId, box.rewardNum)));
        }
        return prizes;
    }
};

// --- What was paid for and earned arrives exactly once

enum class Buys { Nothing, Golden, GoldenLate, GoldenVeryLate, GoldenSide, GoldenSideLate };

struct SeasonCase {
    const char* name;
    bool isSeen;
    int score;
    Buys buys;
    int boxes = 0;

    friend void PrintTo(const SeasonCase& it, std::ostream* out) { *out << it.name; }
};

const SeasonCase SeasonCases[] = {
    {"Unseen", false, NoLevel, Buys::Nothing},
    {"SeenWithoutALevel", true, NoLevel, Buys::Nothing},
    {"MetThroughItsIcon", false, FirstFive, Buys::Nothing},
    {"Free", true, AllAndThreeBoxes, Buys::Nothing},
    {"Bought", true, FirstFive, Buys::Golden},
    {"BoughtWithBoxes", true, AllAndThreeBoxes, Buys::Golden, 4},  // the pass brings 60 points
    {"BoughtUnseen", false, NoLevel, Buys::Golden},
    {"VerifiedAfterTheEnd", true, FirstFive, Buys::GoldenLate},
    {"VerifiedWhenTheEndWasTold", true, FirstTen, Buys::GoldenVeryLate},
    {"BoughtBack", true, FirstTen, Buys::GoldenSide},
    {"BoughtBackWithBoxes", true, AllAndThreeBoxes, Buys::GoldenSide, 3},
    {"BoughtBackAndVerifiedLate", true, FirstTen, Buys::GoldenSideLate},
};

class SeasonEnds : public BattlePassTest, public testing::WithParamInterface<SeasonCase> {
protected:
    static constexpr int steps = 5, NoKill = -1;

    // Kills the game after one of the steps.
    void Live(const SeasonCase& it, int killedAfter) {
        SCOPED_TRACE(testing::Message() << "killed after step " << killedAfter);
        const std::string id = "run" + std::to_string(killedAfter);
        const bool isTier = it.buys == Buys::Golden || it.buys == Buys::GoldenLate || it.buys == Buys::GoldenVeryLate;
        const bool isBuyBack = it.buys == Buys::GoldenSide || it.buys == Buys::GoldenSideLate;
        Begin(id, it.isSeen, it.score);
        const std::string season = Pass().StorageKey();
        int score = it.score + (isTier ? 60 : 0);
        Amounts due = PrizesUpTo(score, PassSide::Normal);
        if (isTier || isBuyBack) due = Sum(due, Sum(PrizesUpTo(score, PassSide::Golden), Boxes(it.boxes)));
        if (isTier) due[UserData::Diamond] += 25;
        if (isBuyBack) due[UserData::Energy] += 150;
        const Amounts before = Count();

        const std::function<void()> step[steps] = {
            [&] {
                if (it.buys == Buys::GoldenLate || it.buys == Buys::GoldenVeryLate) VerifyNothing();
                if (isTier) Buy(Pass().GetShopId(BuyType::Golden));
            },
            [&] { End(); },
            [&] {
                if (it.buys == Buys::GoldenLate) VerifyAgain();
            },
            [&] {
                if (it.buys == Buys::GoldenSideLate) VerifyNothing();
                HearOfTheEnd([&](const auto&) { return isBuyBack; });
            },
            [&] { VerifyAgain(); },
        };
        for (int i = 0; i < steps; ++i) {
            step[i]();
            if (i != killedAfter) continue;
            Restart();
            if (i == 0) EventTrials::Schedule(Pass(), {.id = id, .end = RunSeconds});
        }
        HearOfTheEnd([&](const auto&) { return isBuyBack; });
        EXPECT_EQ(Sum(Count(), before, -1), due);

        ActivityManager::Instance().ParseActivityServerData({});
        HearOfTheEnd([](const auto&) { return false; });
        EXPECT_EQ(Sum(Count(), before, -1), due) << "at the next look";
        UIManager::Instance().CloseAllWindows();
        Play("run 10");  // until the store has heard of the last payment
    }
};

TEST_P(SeasonEnds, WhatWasPaidForAndEarnedArrivesOnce) {
    for (int killedAfter = NoKill; killedAfter < steps && !HasFailure(); ++killedAfter) Live(GetParam(), killedAfter);
}

INSTANTIATE_TEST_SUITE_P(, SeasonEnds, testing::ValuesIn(SeasonCases),
                         [](const auto& info) { return std::string(info.param.name); });

// --- Several seasons

TEST_F(BattlePassTest, ABuyBackPaysTheSeasonThatWasShown) {
    Begin("first", true, FirstFive + 60);
    End();
    Begin("second", true, FirstTen);
    End();
    Amounts before = Count();
    HearOfTheEnd([](const auto& season) { return season->activityScore == FirstFive + 60; });
    Amounts due = PrizesUpTo(FirstFive + 60, PassSide::Golden);
    due[UserData::Energy] += 150;
    EXPECT_EQ(Sum(Count(), before, -1), due);
}

TEST_F(BattlePassTest, ACancelledBuyBackLeavesTheNextPassAlone) {
    Begin("first", true, FirstTen);
    End();
    Play("server billing cancel");
    HearOfTheEnd([](const auto&) { return true; });
    Play("server billing accept");
    Begin("second", true, NoLevel);
    Buy(Pass().GetShopId(BuyType::Golden));
    EXPECT_TRUE(Pass().IsPurchase());
    EXPECT_EQ(Pass().Storage().buyType, int(BuyType::Golden));
    EXPECT_EQ(Pass().CurScoreRatio(), 60);
}

TEST_F(BattlePassTest, APaymentWaitsForItsSeason) {
    Begin("only", true, NoLevel);
    VerifyNothing();
    Buy(Pass().GetShopId(BuyType::Golden));
    Pass().ClearActivityData();  // another device has no record of it
    LocalServers::Get().ClearFaults();
    Play("run 130");
    EXPECT_EQ(Show("unconfirmed").As<int>(), 1);
    Begin("next", false, NoLevel);
    Play("until unconfirmed = 0 600");
    EXPECT_TRUE(Pass().IsPurchase());
}

TEST_F(BattlePassTest, ASeasonThatAnotherReplacesIsToldAtOnce) {
    Begin("first", true, FirstTen);
    const Season first = Pass().Seasons().Get(Pass().StorageKey());
    Begin("second", true, NoLevel);
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Pass().GetRewardData(), first);
    ASSERT_EQ(Pass().ConfirmEnd(first), BattlePassModel::AfterEnd::OfferGoldenSide);
    Pass().BuyBack(first);
    Play("until paying = false 60");
    EXPECT_TRUE(first->isPurchase);
    EXPECT_FALSE(Pass().IsPurchase()) << "the new one sells its own golden side";
    End();
    EXPECT_NE(Pass().GetRewardData(), first);
}

TEST_F(BattlePassTest, WhoComesBackAfterWeeksGetsTheirPrizesAndNoGoodbye) {
    Begin("old", true, FirstTen);
    const Amounts before = Count(), due = PrizesUpTo(FirstTen, PassSide::Normal);
    constexpr int64_t weeks = 14 * DayMs / SecondMs;
    Play("clock +" + std::to_string(weeks), "run 2");
    EXPECT_EQ(Sum(Count(), before, -1), due);
    EXPECT_EQ(Pass().GetRewardData(), nullptr);
    Play("until window Home/UIPopupActivityUnCollectReward");
    Begin("next", true, NoLevel);
    EXPECT_EQ(Pass().Seasons().Count(), 1u);
}

TEST_F(BattlePassTest, TheHigherEnergyCapLastsToTheEndOfTheSeasonThatWasBoughtThoughAnotherReplacesIt) {
    Begin("first", true, NoLevel);
    Pass().Storage().isPurchase = true;
    EXPECT_EQ(EnergyModel::Instance().MaxEnergyNum(), 150);
    Play("clock +3600");
    Begin("second", true, NoLevel);
    EXPECT_EQ(EnergyModel::Instance().MaxEnergyNum(), 150);
    Play("clock +" + std::to_string(RunSeconds - 3600), "run 1");
    EXPECT_TRUE(Pass().IsRunning());
    EXPECT_EQ(EnergyModel::Instance().MaxEnergyNum(), 100);
}

TEST_F(BattlePassTest, ASeasonThatIsProlongedBehindItsLastWindowsIsToldAgainAtItsRealEnd) {
    using enum BattlePassModel::AfterEnd;
    Begin("on", true, FirstTen);
    End();
    const Season season = Pass().GetRewardData();
    const TrialRun longer{.id = "on", .end = 2 * RunSeconds};
    EventTrials::Schedule(Pass(), longer);
    EXPECT_NE(Pass().ConfirmEnd(season), OfferGoldenSide) << "it goes on";
    Play("clock +" + std::to_string(RunSeconds));
    End();
    ASSERT_EQ(Pass().GetRewardData(), season);
    EXPECT_EQ(Pass().ConfirmEnd(season), OfferGoldenSide);

    EventTrials::Schedule(Pass(), longer);
    Pass().DeclineBuyBack(season);
    Play("clock +" + std::to_string(RunSeconds));
    End();
    EXPECT_EQ(Pass().GetRewardData(), season);
}

// The store can report a payment days later, when the player has long declined and another season runs.
TEST_F(BattlePassTest, ALateBuyBackPaysThePrizesOfItsSeasonAndLeavesTheNextOneAlone) {
    Begin("first", true, AllAndThreeBoxes);
    End();
    const Season first = Pass().GetRewardData();
    ASSERT_EQ(Pass().ConfirmEnd(first), BattlePassModel::AfterEnd::OfferGoldenSide);
    Play("server billing cancel");
    Pass().BuyBack(first);
    Play("until paying = false 60");
    Pass().DeclineBuyBack(first);
    Begin("next", true, FirstFive);
    EXPECT_EQ(Pass().Seasons().Count(), 1u);
    const Amounts before = Count();
    const Config::TableShop& row = *StoreModel::GetShopConfigById(Pass().GetBuyBackShopId());
    ASSERT_TRUE(Pass().CanDeliver(row));
    Pass().Deliver(row);
    Amounts due = Sum(PrizesUpTo(AllAndThreeBoxes, PassSide::Golden), Boxes(3));
    due[UserData::Energy] += 150;
    EXPECT_EQ(Sum(Count(), before, -1), due);
    EXPECT_FALSE(Pass().IsPurchase());
}

TEST_F(BattlePassTest, ABuyBackThatReachesAnotherPlayerBringsWhatWasPaidFor) {
    Begin("first", true, FirstTen);
    End();
    const Season first = Pass().GetRewardData();
    Play("server billing cancel");
    Pass().BuyBack(first);
    Play("until paying = false 60");
    ++SavedCommon().playerId;
    first->activityScore = FirstFive;  // the other one's season
    const Amounts before = Count();
    Pass().Deliver(*StoreModel::GetShopConfigById(Pass().GetBuyBackShopId()));
    Amounts due = PrizesUpTo(FirstTen, PassSide::Golden);
    due[UserData::Energy] += 150;
    EXPECT_EQ(Sum(Count(), before, -1), due);
    EXPECT_FALSE(first->isPurchase);
}

TEST_F(BattlePassTest, ABuyBackThatIsVerifiedInTheProlongedSeasonOpensItsGoldenSide) {
    Begin("first", true, FirstTen);
    End();
    const Season first = Pass().GetRewardData();
    ASSERT_EQ(Pass().ConfirmEnd(first), BattlePassModel::AfterEnd::OfferGoldenSide);
    VerifyNothing();
    Pass().BuyBack(first);
    Play("until paying = false 60");
    EventTrials::Schedule(Pass(), {.id = "first", .end = 2 * RunSeconds});
    VerifyAgain();
    EXPECT_TRUE(Pass().IsPurchase());
    EXPECT_EQ(Pass().CanGetRewardCount(), 0);
    Pass().AddScore(AllAndThreeBoxes);
    EXPECT_GT(Pass().CanGetRewardCount(), 15);
}

// A payment in cash is approved days later, when the player has long declined the buy-back.
TEST_F(BattlePassTest, APassThatIsPaidAfterItsSeasonBringsItsOwnGoldenSide) {
    Begin("first", true, FirstTen);
    Play("server billing cancel");
    Buy(Pass().GetShopId(BuyType::Golden));
    End();
    HearOfTheEnd([](const auto&) { return false; });
    Begin("next", true, NoLevel);
    const Amounts before = Count();
    Pass().Deliver(*StoreModel::GetShopConfigById(Pass().GetShopId(BuyType::Golden)));
    constexpr int score = FirstTen + 60;
    Amounts due = Sum(PrizesUpTo(score, PassSide::Normal), PrizesUpTo(FirstTen, PassSide::Normal), -1);
    due[UserData::Diamond] += 25;
    EXPECT_EQ(Sum(Count(), before, -1), Sum(due, PrizesUpTo(score, PassSide::Golden)));
    EXPECT_FALSE(Pass().IsPurchase());

    End();
    HearOfTheEnd([](const auto&) { return false; });
    Begin("last", true, NoLevel);
    EXPECT_EQ(Pass().Seasons().Count(), 1u) << "nothing more can come for the others";
}

TEST_F(BattlePassTest, APassThatIsPaidAfterTheBuyBackOpensTheNextSeason) {
    Begin("first", true, FirstTen);
    Play("server billing cancel");
    Buy(Pass().GetShopId(BuyType::Golden));
    End();
    Play("server billing accept");
    HearOfTheEnd([](const auto&) { return true; });
    Begin("next", true, NoLevel);
    Pass().Deliver(*StoreModel::GetShopConfigById(Pass().GetShopId(BuyType::Golden)));
    EXPECT_TRUE(Pass().IsPurchase());
}

TEST_F(BattlePassTest, ALatePaymentTakesNothingBack) {
    EventTrials::Schedule(Pass(), {});
    Pass().Deliver(*StoreModel::GetShopConfigById(Pass().GetShopId(BuyType::Ultimate)));
    const int bonus = Pass().Storage().scoreMultiple;
    Pass().Deliver(*StoreModel::GetShopConfigById(Pass().GetShopId(BuyType::Golden)));
    EXPECT_EQ(Pass().Storage().scoreMultiple, bonus);
    EXPECT_EQ(Pass().Storage().buyType, int(BuyType::Ultimate));
}

TEST_F(BattlePassTest, AnUpgradeThatIsVerifiedInTheNextSeasonGoesToItsOwn) {
    Begin("first", true, FirstFive);
    Buy(Pass().GetShopId(BuyType::Golden));
    VerifyNothing();
    Buy(Pass().GetUpgradeShopId());
    End();
    HearOfTheEnd([](const auto&) { return false; });
    Begin("next", true, NoLevel);
    const Amounts before = Count();
    VerifyAgain();
    EXPECT_FALSE(Pass().IsPurchase());
    EXPECT_NE(Count(), before);
    HearOfTheEnd([](const auto&) { return false; });
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Pass().Seasons().Count(), 1u);
}

// A season of the server's own: it lacks the packages and a row for one of its boxes, its first level needs no points,
// and each level has one side only. Energy is the only prize.
constexpr const char* SmallSeason = R"({
    "battlepassconfig": [{"id": 1, "userShopIds": [7033, 2202], "ultimateShopId": 7032, "ultimateSkipStep": 5,
                          "ultimateScoreMultiple": 50, "loopRewardScore": 50, "loopRewardList": [9, 1]}],
    "battlepassrewardmaxlevel": [
        {"id": 1, "normalRewardId": [201], "normalRewardNum": [5], "exchangeItemNum": 0},
        {"id": 2, "keyRewardId": [201], "keyRewardNum": [70], "exchangeItemNum": 100}],
    "battlepasstask": [{"id": 7777, "type": 1, "number": 1, "difficulty": 1, "reward": 40}],
    "battlepasslooprewardconfig": [{"id": 1, "rewardId": [201], "rewardNum": [300]}]})";

TEST_F(BattlePassTest, ASeasonOfTheServerNeedsOnlyWhatTheRulesRead) {
    EventTrials::Schedule(Pass(), {.config = SmallSeason});
    ASSERT_EQ(Pass().BattlePassRewardConfig().size(), 2u);
    EXPECT_EQ(Pass().CanGetRewardCount(), 1);
    Pass().Deliver(*StoreModel::GetShopConfigById(Pass().GetUpgradeShopId()));
    EXPECT_EQ(Pass().CurScoreRatio(), 0) << "only the first two seasons skip levels";
    EXPECT_EQ(Pass().CanGetRewardCount(), 1);
    Pass().AddScore(200);
    EXPECT_EQ(Pass().CanGetRewardCount(), 4);
    const int energy = UserData::Instance().GetRes(UserData::Energy);
    EXPECT_TRUE(Pass().CollectLoopReward());
    EXPECT_TRUE(Pass().CollectLoopReward());
    EXPECT_FALSE(Pass().CollectLoopReward());
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Energy), energy + 600);
}

// The server's sheets may be newer than the items of this version.
TEST_F(BattlePassTest, AnUnknownPrizeCostsNoOther) {
    std::string season = SmallSeason;
    const std::string prize = R"("keyRewardId": [201], "keyRewardNum": [70])";
    season.replace(season.find(prize), prize.size(), R"("keyRewardId": [999999, 201], "keyRewardNum": [1, 70])");
    EventTrials::Schedule(Pass(), {.config = season});
    ASSERT_EQ(Pass().BattlePassRewardConfig().size(), 2u);
    EXPECT_EQ(ResData::FromLists(Pass().BattlePassRewardConfig()[1]->keyRewardId,
                                 Pass().BattlePassRewardConfig()[1]->keyRewardNum),
              (ResList{{UserData::Energy, 70}}));
}

// One number of the server's with too many zeros.
TEST_F(BattlePassTest, ASlipInANumberMakesNoListOfMillionsOfBoxes) {
    std::string season = SmallSeason;
    const std::string box = R"("battlepasslooprewardconfig": [)";
    season.replace(season.find(box), box.size(), box + R"({"id": 9, "rewardId": [10303], "rewardNum": [2000000]}, )");
    EXPECT_FALSE(Pass().Info().loadSheets(season)) << "it promises too much";
    EventTrials::Schedule(Pass(), {.end = RunSeconds, .config = SmallSeason});
    Pass().RecordShowStart();
    Pass().AddScore(100 + 50 * 1'000'000);
    EXPECT_EQ(Pass().GetBuyBack(Pass().Seasons().Get(Pass().StorageKey())).goods,
              (ResList{{UserData::Energy, 150}, {UserData::Energy, 70}, {UserData::Energy, 300'000'000}}));
}

TEST_F(BattlePassTest, ATierSellsOnlyWhatTheShopAndThisVersionKnow) {
    std::string season = SmallSeason;
    const std::string tiers = R"("userShopIds": [7033, 2202])";
    season.replace(season.find(tiers), 0, R"("rewardType_1": [999999, 101, 1, 2], "rewardNum_1": [1, 25, 60, 20], )");
    EventTrials::Schedule(Pass(), {.config = season});
    EXPECT_EQ(Pass().GetTierGoods(BuyType::Golden),
              (ResList{{UserData::Diamond, 25}, {BattlePassModel::Points, 60}, {BattlePassModel::Bonus, 20}}));
    for (const std::string unknown : {"99999", "2302"}) {  // the second is the next season's
        season = SmallSeason;
        season.replace(season.find("2202"), 4, unknown);
        EXPECT_FALSE(Pass().Info().loadSheets(season)) << unknown;
    }
}

// Such as getting an item that this version does not know. The challenges wait for all others.
TEST_F(BattlePassTest, ATextWithATaskThatNobodyCanDoIsRefused) {
    for (const char* task : {R"("type": 2, "mergeid": 999999)", R"("type": 3, "mergeid": 999999)", R"("type": 9)"}) {
        std::string season = SmallSeason;
        season.replace(season.find(R"("type": 1)"), 9, task);
        EXPECT_FALSE(Pass().Info().loadSheets(season)) << task;
    }
}

TEST_F(BattlePassTest, ATextWithABoxWithoutNumbersIsRefused) {
    std::string season = SmallSeason;
    season.replace(season.find("[300]"), 5, "[]");
    EXPECT_FALSE(Pass().Info().loadSheets(season));
}

TEST_F(BattlePassTest, WhoseLevelBelongsToTwoTracksPlaysTheFirst) {
    std::string season = SmallSeason;
    const std::string points = R"("exchangeItemNum": 0)";
    season.replace(season.find(points), points.size(), R"("exchangeItemNum": 100, "levelRange": [1, 16])");
    EventTrials::Schedule(Pass(), {.config = season});
    ASSERT_EQ(Pass().BattlePassRewardConfig().size(), 1u);
    EXPECT_EQ(Pass().BattlePassRewardConfig()[0]->id, 1);
}

// Mended sheets that come while the season runs with the built-in sheets.
TEST_F(BattlePassTest, ATextWithoutTheDaysTasksBringsItsOwn) {
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds});
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds + 1, .config = SmallSeason});
    ASSERT_TRUE(Pass().Tasks().NextTask());
    EXPECT_EQ(Pass().Tasks().NextTask()->id, 7777);
}

TEST_F(BattlePassTest, ATaskThatBecomesEasierIsFinishedByWhatWasDone) {
    auto askFor = [](const std::string& orders) {
        std::string season = SmallSeason;
        season.replace(season.find(R"("number": 1)"), 11, R"("number": )" + orders);
        EventTrials::Schedule(Pass(), {.config = season});
    };
    askFor("5");
    for (int served = 0; served < 3; ++served) taskProgress.Raise(TaskType::Serve, 1, 1);
    EXPECT_EQ(Pass().Tasks().Collect(), 0);
    Run(1);  // new sheets come into force with new times
    askFor("3");
    EXPECT_EQ(Pass().Tasks().Collect(), 40);
}

TEST_F(BattlePassTest, ASavedSeasonWithoutAStartLevelKeepsItsTrack) {
    Begin("on", true, FirstFive);
    const auto track = Pass().BattlePassRewardConfig();
    Pass().Storage().startLevel = 0;
    Play("option level 60");
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds + 1});
    EXPECT_EQ(Pass().BattlePassRewardConfig(), track);
}

// The player comes to the other track, on which the first level is not paid again.
TEST_F(BattlePassTest, ATextThatMovesTheRangesPaysNoLevelTwice) {
    auto schedule = [this](const std::string& lastOfFirst, const std::string& firstOfSecond) {
        std::string season = SmallSeason;
        const std::string first = R"("battlepassrewardmaxlevel": [)";
        season.replace(season.find(first), season.find("}]", season.find(first)) - season.find(first),
                       first + R"({"id": 1, "normalRewardId": [201], "normalRewardNum": [5], "levelRange": [1, )" +
                           lastOfFirst + R"(]}, {"id": 2, "normalRewardId": [201], "normalRewardNum": [5],
                           "levelRange": [)" +
                           firstOfSecond + ", 60]");
        EventTrials::Schedule(Pass(), {.config = season});
        Run(1);  // new sheets come into force with new times
    };
    schedule("15", "16");
    EXPECT_TRUE(Pass().GetReward(2, PassSide::Normal));
    schedule("20", "21");
    EXPECT_EQ(Pass().CanGetRewardCount(), 0);
    EXPECT_TRUE(Pass().IsGetReward(1, PassSide::Normal));
}

// The sheets may leave a gap between the ranges, or end below the highest players.
TEST_F(BattlePassTest, APlayerOutsideAllRangesHasTheTrackOfTheNearest) {
    std::string season = SmallSeason;
    const std::string first = R"("battlepassrewardmaxlevel": [)";
    season.replace(season.find(first), season.find("}]", season.find(first)) - season.find(first),
                   first + R"({"id": 1, "exchangeItemNum": 10, "levelRange": [1, 13]},
                              {"id": 2, "exchangeItemNum": 20, "levelRange": [1, 13]},
                              {"id": 3, "exchangeItemNum": 10, "levelRange": [20, 60])");
    for (auto [level, track] : {std::pair{13, std::vector{1, 2}}, {15, {1, 2}}, {18, {3}}, {99, {3}}}) {
        Play("option level " + std::to_string(level));
        EventTrials::Schedule(Pass(), {.id = std::to_string(level), .config = season});
        std::vector<int> levels;
        for (const TableBattlePassReward* row : Pass().BattlePassRewardConfig()) levels.push_back(row->id);
        EXPECT_EQ(levels, track) << level;
    }
}

TEST_F(BattlePassTest, ASeasonWithoutBoxesOffersNone) {
    std::string season = SmallSeason;
    const std::string list = R"("loopRewardList": [9, 1])";
    season.replace(season.find(list), list.size(), R"("loopRewardList": [9])");
    Play("server event pass3");  // brings its views
    Begin("on", true, AllAndThreeBoxes);
    Pass().Storage().isPurchase = true;
    Play("option open Activity/BattlePassThree/UIBattlePassMain", "run 1");
    auto findRoot = []() -> Node& { return Find("Activity/BattlePassThree/UIBattlePassMain", "Root"); };
    EXPECT_TRUE(findRoot().Child("MiddleGroup/Scroll View/Viewport/Content/Box").IsActiveSelf());
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds, .config = season});
    Play("back", "run 2", "option open Activity/BattlePassThree/UIBattlePassMain", "run 1");
    const Node& root = findRoot();
    EXPECT_FALSE(root.Child("MiddleGroup/Scroll View/Viewport/Content/Box").IsActiveSelf());
    EXPECT_EQ(root.Child<Text>("BottomGroup/Slider/Text").GetText(), "Full");
}

// Two boxes of 50 points were opened, and the next one costs 100. So it is due at 400 points.
TEST_F(BattlePassTest, ATextThatMakesBoxesDearerLeavesTheWayToTheNextOneOnTheBar) {
    std::string dearer = SmallSeason;
    const std::string price = R"("loopRewardScore": 50)";
    dearer.replace(dearer.find(price), price.size(), R"("loopRewardScore": 100)");
    Play("server event pass3");  // brings its views
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds, .config = SmallSeason});
    Pass().Storage().isPurchase = true;
    Pass().AddScore(220);
    EXPECT_TRUE(Pass().CollectLoopReward());
    EXPECT_TRUE(Pass().CollectLoopReward());
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds + 1, .config = dearer});
    Play("option open Activity/BattlePassThree/UIBattlePassMain", "run 1");
    Node& bar = Find("Activity/BattlePassThree/UIBattlePassMain", "Root/BottomGroup/Slider");
    EXPECT_EQ(bar.Child<Text>("Text").GetText(), "0/180");
}

TEST_F(BattlePassTest, TheUpgradeShowsOnlyWhatItBrings) {
    std::string season = SmallSeason;
    const std::string before = R"("ultimateSkipStep")";
    season.replace(season.find(before), 0, R"("rewardType_3": [1, 911], "rewardNum_3": [300, 2], )");
    Play("server event pass3");  // brings its views
    Begin("on", true, NoLevel);
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds + 1, .config = season});
    UIManager::Instance().OpenHomeWindow(Pass().Edition().names.upgrade);
    std::vector<std::string> lines;
    for (const Node* line : Find(Pass().Edition().names.upgrade, "Root/ItemGroup").Children())
        if (line->IsActiveSelf()) lines.push_back(line->Child<Text>("Text").GetText());
    EXPECT_EQ(lines, (std::vector<std::string>{"300 points at once", "Task points x1.5", "2"}))
        << "no gems, and card packs without a name";
}

TEST_F(BattlePassTest, TheUpgradeIsOfferedInItsTurnAndNotOverAPrize) {
    Play("server event pass3");
    Pass().RecordShowStart();
    Pass().AddScore(FirstFive);
    Pass().Storage().isPurchase = true;
    Play("clock +90000", "run 1");
    const PassNames& names = Pass().Edition().names;
    UIManager::Instance().OpenHomeWindow(names.main);
    Run(0.3);
    EXPECT_TRUE(Pass().GetReward(Pass().BattlePassRewardConfig().front()->id, PassSide::Golden));
    Run(2);
    EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(names.upgrade));
    Play("back", "run 3", "back", "run 1", "option level-popups on");
    OfferTurns::Note("another");
    for (bool isSameSitting : {true, false}) {
        UIManager::Instance().OpenHomeWindow(names.main);
        Run(2);
        EXPECT_EQ(UIManager::Instance().GetOpenedWindowByPath(names.upgrade) != nullptr, !isSameSitting);
        EXPECT_TRUE(OfferTurns::HasOneBeen()) << "the upgrade takes its turn, too";
        Play("back", "run 1", "clock +14400");
    }
}

TEST_F(BattlePassTest, TheUpgradeComesAndGoesInTheOpenWindow) {
    Play("server event pass3");
    Pass().RecordShowStart();
    Pass().Storage().isPurchase = true;
    UIManager::Instance().OpenHomeWindow(Pass().Edition().names.main);
    Run(2);
    const Node& buttons = Find(Pass().Edition().names.main, "Root/TopGroup/TitleGroup/TypeGroup/Vip/ButtonGroup");
    const Node& button = buttons.Child("ButtonVVip");
    EXPECT_FALSE(button.IsActive());
    Play("clock +90000", "run 1.1");
    EXPECT_TRUE(button.IsActive());
    Pass().Storage().isUltimatePurchase = true;
    Run(1.1);
    EXPECT_FALSE(button.IsActive());
}

TEST_F(BattlePassTest, TheTileInTheShopShowsOnlyWhatTheTierBrings) {
    std::string season = SmallSeason;
    const std::string before = R"("ultimateSkipStep")";
    season.replace(season.find(before), 0, R"("rewardType_1": [201, 1], "rewardNum_1": [40, 70], )");
    Play("server event pass3");
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds, .config = season});
    Play("option open Shop/UIStore", "run 1", "tap Shop/UIStore Root/LabelGroup/Viewport/Content/Lable1", "run 1");
    const Node& goods =
        Find("Shop/UIStore", "Root/ScrollViewGroup/ScrollView1/Viewport/Content/ShopItemBattlePassThree (Copy)")
            .Child("SvipGroup");
    EXPECT_EQ(goods.Child<Text>("Item1/Text").GetText(), "70");
    EXPECT_FALSE(goods.Child("Item2").IsActiveSelf()) << "no bonus";
    EXPECT_EQ(goods.Child<Text>("Item3/Text").GetText(), "40");
    EXPECT_EQ(goods.Child<Image>("Item3/Image").GetSprite(), UserData::GetResourceIcon(UserData::Energy));
}

TEST_F(BattlePassTest, FinishedTasksKeepTheirPointsWhenTheNextSeasonHasOthers) {
    EventTrials::Schedule(Pass(), {.id = "first", .end = RunSeconds, .config = SmallSeason});
    Pass().RecordShowStart();
    Pass().Storage().isPurchase = true;
    Pass().AddScore(60);
    taskProgress.Raise(TaskType::Serve, 1, 1);
    StorageManager::Instance().SaveAndWait();
    const Amounts before = Count();
    Restart();
    Play("clock +" + std::to_string(RunSeconds), "run 2");
    Begin("next", false, NoLevel);
    Amounts gained = Sum(Count(), before, -1);
    EXPECT_EQ(gained[UserData::Energy], 5 + 70);
}

TEST_F(BattlePassTest, AWrongDateEndsNoSeasonBeforeTheServerHasAnswered) {
    Begin("on", true, FirstFive);
    const Amounts before = Count();
    QuitGame();
    Clock::Shift(2 * DayMs);
    Launch(Network::None);
    APIManager::Instance().TrustDeviceClock(false);
    GoToBoard();
    Play("option home", "run 5");
    EXPECT_EQ(Pass().GetRewardData(), nullptr);
    EXPECT_EQ(Count(), before);

    APIManager::Instance().TrustDeviceClock();
    EXPECT_EQ(Pass().GetRewardData(), nullptr) << "the season may have been prolonged";
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_NE(Pass().GetRewardData(), nullptr);
    EXPECT_NE(Count(), before) << "the date was right";
}

TEST_F(BattlePassTest, TasksThatWereDoneBeforeTheSeasonHasIntroducedItselfPayAtItsEnd) {
    Begin("unmet", false, NoLevel);
    Pass().Tasks().CompleteAll();
    const Amounts before = Count();
    const Amounts due = PrizesUpTo(Pass().Tasks().Waiting(*Pass().Storage().battlePassTask), PassSide::Normal);
    End();
    EXPECT_EQ(Sum(Count(), before, -1), due);
    EXPECT_NE(Pass().GetRewardData(), nullptr) << "the player hears what they are for";
}

TEST_F(BattlePassTest, WhoeverHasWonNothingInASeasonTheyNeverMetHearsNothingOfItsEnd) {
    Begin("unmet", false, NoLevel);
    taskProgress.Raise(TaskType::Serve, 1, 1);
    taskProgress.Raise(TaskType::Serve, 1, 1);
    ASSERT_EQ(Pass().Tasks().Waiting(*Pass().Storage().battlePassTask), 5);
    End();
    EXPECT_EQ(Pass().GetRewardData(), nullptr);
}

// Nobody sees the second season, so it must not speak or pay at its end.
TEST_F(BattlePassTest, TheUnseenSeasonEndsQuietly) {
    BattlePassModel& quiet = BattlePassSeason<2>::Instance();
    EventTrials::Schedule(quiet, {.end = RunSeconds});
    quiet.Tasks().CompleteAll();
    Amounts before = Count();
    size_t windows = UIManager::Instance().ShownWindows().size();
    End();
    Play("run 5");
    EXPECT_EQ(Count(), before);
    EXPECT_EQ(UIManager::Instance().ShownWindows().size(), windows);
    EventTrials::Schedule(quiet, {.id = "next"});
    EXPECT_EQ(quiet.Seasons().Count(), 1u);
    EXPECT_EQ(quiet.CurScoreRatio(), 0);
}

// --- A season under way

TEST_F(BattlePassTest, EachPurchaseBringsItsTierItsPointsAndItsBonus) {
    struct Sale {
        BattlePassModel& pass;
        int shopId;
        BuyType type;
        int score, bonus;
        bool isUpgraded;
    };
    auto golden = [](BattlePassModel& pass) { return pass.GetShopId(BuyType::Golden); };
    BattlePassModel &first = BattlePassSeason<1>::Instance(), &second = BattlePassSeason<2>::Instance();
    for (BattlePassModel* pass : {&first, &second, &Pass()}) EventTrials::Schedule(*pass, {});
    for (const Sale& sale : {
             Sale{first, golden(first), BuyType::Golden, 60, 20, false},
             Sale{first, first.GetUpgradeShopId(), BuyType::Ultimate, 310, 100, true},  // five levels on from 60
             Sale{second, 2100, BuyType::Copper, 0, 0, false},
             Sale{second, second.GetShopId(BuyType::Ultimate), BuyType::Ultimate, 300, 50, false},
             Sale{Pass(), golden(Pass()), BuyType::Golden, 60, 20, false},
             Sale{Pass(), Pass().GetUpgradeShopId(), BuyType::Ultimate, 360, 50, true},
             Sale{Pass(), 2202, BuyType::Ultimate, 660, 50, true},
         }) {
        SCOPED_TRACE(sale.shopId);
        sale.pass.Deliver(*StoreModel::GetShopConfigById(sale.shopId));
        const StorageBattlePass& season = sale.pass.Storage();
        EXPECT_TRUE(season.isPurchase);
        EXPECT_EQ(season.buyType, int(sale.type));
        EXPECT_EQ(season.activityScore, sale.score);
        EXPECT_EQ(season.scoreMultiple, sale.bonus);
        EXPECT_EQ(season.isUltimatePurchase, sale.isUpgraded);
    }
    EXPECT_FALSE(StoreModel::Instance().IsOnSale(*StoreModel::GetShopConfigById(2204))) << "nothing delivers more days";
}

TEST_F(BattlePassTest, TasksCountPlayAndPayWhenTheyAreCollected) {
    Begin("tasks", true, NoLevel);
    BattlePassTaskModel& tasks = Pass().Tasks();
    StorageBattlePassTask& record = tasks.Storage();
    EXPECT_EQ(record.dailyTask->taskInfos.Count(), 15u);

    // 250 energy at once finish the task that repeats, and the rest stays with it.
    taskProgress.Raise(TaskType::Consume, UserData::Energy, 250);
    const auto& repeated = *record.fixationTask->taskInfos[0];
    EXPECT_EQ(repeated.totalNum, 150);
    EXPECT_EQ(record.completeDatas.Get(repeated.id), 1);
    EXPECT_EQ(Pass().CurScoreRatio(), 0) << "not before the player has seen it";

    while (!tasks.IsCompleteDailyTask(record.dailyTask->taskInfos[14]->id) ||
           std::ranges::any_of(record.dailyTask->taskInfos, [](const auto& task) { return !task->isComplete; })) {
        EXPECT_EQ(record.challengeTask->taskInfos[0]->totalNum, 0) << "opens after the daily tasks";
        const TableBattlePassTask* task = tasks.NextTask();
        taskProgress.Raise(task->type, task->mergeid, task->number);
    }
    Pass().Storage().scoreMultiple = 50;
    int waiting = tasks.Waiting(record);
    EXPECT_EQ(tasks.Collect(), waiting + waiting / 2);
    EXPECT_EQ(tasks.Collect(), 0);
    EXPECT_EQ(Pass().CurScoreRatio(), waiting + waiting / 2);

    // The next day begins at midnight UTC. What was finished before it still waits.
    taskProgress.Raise(TaskType::Consume, UserData::Energy, 1);
    EXPECT_FALSE(tasks.IsRefreshDue());
    EventTrials::Schedule(Pass(), {.id = "tasks", .end = 48 * 3600});
    Play("clock +50400", "run 100");
    ASSERT_TRUE(tasks.IsRefreshDue());
    tasks.Refresh();
    EXPECT_FALSE(tasks.IsRefreshDue());
    EXPECT_TRUE(tasks.AreFromEarlierDay());
    EXPECT_EQ(record.dailyTask->taskInfos[0]->totalNum, 0);
    EXPECT_GT(tasks.Collect(), 0);
}

TEST_F(BattlePassTest, OnTheLastDayTasksHaveNoMoreTimeThanTheirSeason) {
    EventTrials::Schedule(Pass(), {.id = "last day", .end = 3600});
    EXPECT_EQ(Pass().Tasks().GetActiveTime(), Pass().PhaseTimeText());
}

// The device's clock was two hours ahead, and the server has put it right.
TEST_F(BattlePassTest, AClockThatFallsBackOverMidnightTakesNoNewTasksAway) {
    EventTrials::Schedule(Pass(), {.id = "tasks", .end = 48 * 3600});
    Play("clock +50400", "run 100");
    ASSERT_TRUE(Pass().Tasks().IsRefreshDue());
    Pass().Tasks().Refresh();
    APIManager::Instance().SaveServerTime(APIManager::Instance().GetServerTime() - 2 * HourMs);
    EXPECT_FALSE(Pass().Tasks().IsRefreshDue());
}

// The player meets the new tasks first. What they have finished waits in the season's window, and comes by itself when
// it has waited for another day.
TEST_F(BattlePassTest, ANewDayBeginsWithItsTasks) {
    Play("server event pass3");
    Pass().RecordShowStart();
    taskProgress.Raise(TaskType::Consume, UserData::Energy, 100);
    const std::string list = Pass().Edition().names.refresh, gain = Pass().Edition().names.reward;
    for (const bool isFirst : {true, false}) {
        Play("clock +86400", "run 4");
        ASSERT_TRUE(PassWindows::ShowNewDay(Pass()));
        Play("run 1");
        EXPECT_EQ(Find(list, "Root").Child("refresh").IsActiveSelf(), isFirst);
        Tap(list, "Root/Button");
        Run(1);
        EXPECT_EQ(UIManager::Instance().GetOpenedWindowByPath(gain) == nullptr, isFirst);
    }
    Tap(gain, "Root/ButtonClose");
    Run(1);
    EXPECT_TRUE(Find(list, "Root").Child("refresh").IsActiveSelf());
}

TEST_F(BattlePassTest, ALookIntoTheSeasonAfterMidnightBringsNewTasksOnlyIfNoneIsHalfDone) {
    constexpr auto window = "Activity/BattlePassThree/UIBattlePassMain";
    Play("server event pass3");
    Pass().RecordShowStart();
    Play("option open " + std::string(window), "run 1", "clock +86400", "run 4");
    EXPECT_FALSE(Pass().Tasks().IsRefreshDue());
    EXPECT_FALSE(PassWindows::ShowNewDay(Pass())) << "no list at home";

    taskProgress.Raise(TaskType::MergerNum, 1, 1);
    Play("clock +86400", "run 4");
    EXPECT_TRUE(Pass().Tasks().HasBegunTask());
    EXPECT_EQ(Find(window, "Root/NextTasks/Text").Get<Text>()->GetText(), "New tasks when you next come home");
    Play("option close " + std::string(window), "run 0.1", "option open " + std::string(window), "run 1");
    EXPECT_TRUE(Pass().Tasks().HasBegunTask());
    EXPECT_TRUE(PassWindows::ShowNewDay(Pass()));
}

TEST_F(BattlePassTest, TheBackKeyLeavesTheSeasonAlsoWhilePointsArrive) {
    constexpr auto window = "Activity/BattlePassThree/UIBattlePassMain";
    Play("server event pass3");
    Pass().RecordShowStart();
    Play("option open " + std::string(window), "run 1");
    Pass().Edition().bus.storeRefresh.Raise(30, 3);
    Run(0.3);
    Find(window, "Root/TopGroup/TitleGroup/ButtonClose").Get<Button>()->clicked.Raise();
    Run(0.3);
    ASSERT_TRUE(UIManager::Instance().GetOpenedWindowByPath(window)) << "the close button waits for them";
    UIManager::Instance().Back();
    EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(window));
}

TEST_F(BattlePassTest, TheBarOfTheNextLevelFillsFromItsBeginning) {
    constexpr auto window = "Activity/BattlePassThree/UIBattlePassMain";
    constexpr double flights = 1.6, filling = 1;
    Play("server event pass3");
    Pass().RecordShowStart();
    Pass().AddScore(FirstFive + 40);
    Play("option open " + std::string(window), "run 1");
    Pass().Edition().bus.storeRefresh.Raise(60, 3);
    Run(flights + filling + 0.25);
    EXPECT_EQ(Find(window, "Root/BottomGroup/Slider").Get<Slider>()->Value(), 0);
    Run(0.25 + filling);
    EXPECT_GT(Find(window, "Root/BottomGroup/Slider").Get<Slider>()->Value(), 0.5);
}

TEST_F(BattlePassTest, TheNextStepOfEachKindOfTaskLiesOnTop) {
    Play("server event pass3");
    taskProgress.Raise(TaskType::Serve, 1, 1);
    Play("option open Activity/BattlePassThree/UIBattlePassMain", "run 1");
    std::vector<std::string> open;
    for (const Node* card :
         Find("Activity/BattlePassThree/UIBattlePassMain", "Root/BottomGroup/Scroll View/Viewport/Content").Children())
        if (card->IsActiveSelf() && card->Child("Normal").IsActiveSelf())
            open.push_back(card->Child<Text>("Normal/Text").GetText());
    ASSERT_EQ(open.size(), 3u + 3u + 1u) << "three items; orders, merges and energy; the one that repeats";
    EXPECT_EQ(open.front(), "Serve 2 orders");
}

TEST_F(BattlePassTest, EachPrizeIsTakenOnce) {
    Begin("prizes", true, AllAndThreeBoxes);
    Amounts before = Count();
    EXPECT_EQ(Pass().CanGetRewardCount(), 25);
    EXPECT_FALSE(Pass().GetReward(1, PassSide::Golden)) << "it is not bought";
    EXPECT_FALSE(Pass().CollectLoopReward());
    Pass().Storage().isPurchase = true;
    EXPECT_EQ(Pass().CanGetRewardCount(), 25 + 25 + 3);
    for (int round = 0; round < 2; ++round)
        for (const auto* level : Pass().BattlePassRewardConfig())
            for (PassSide side : {PassSide::Normal, PassSide::Golden})
                EXPECT_EQ(Pass().GetReward(level->id, side), round == 0);
    while (Pass().CollectLoopReward()) {
    }
    EXPECT_EQ(Pass().CanGetRewardCount(), 0);
    Amounts due = Sum(PrizesUpTo(AllAndThreeBoxes, PassSide::Normal), PrizesUpTo(AllAndThreeBoxes, PassSide::Golden));
    EXPECT_EQ(Sum(Count(), before, -1), Sum(due, Boxes(3)));
    EXPECT_EQ(EnergyModel::Instance().MaxEnergyNum(), 150);
}

// Without an album, a free pack of cards turns into energy. A golden one waits for the next.
TEST_F(BattlePassTest, ALevelShowsAllThatItBrings) {
    std::string season = SmallSeason;
    const std::string free = R"("normalRewardId": [201], "normalRewardNum": [5])",
                      golden = R"("keyRewardId": [201], "keyRewardNum": [70])";
    season.replace(season.find(free), free.size(), R"("normalRewardId": [911], "normalRewardNum": [1])");
    season.replace(season.find(golden), golden.size(),
                   R"("keyRewardId": [201, 101, 102, 911, 10303], "keyRewardNum": [70, 20, 30, 1, 2])");
    Play("server event pass3");
    EventTrials::Schedule(Pass(), {.id = "on", .end = RunSeconds, .config = season});
    Pass().RecordShowStart();
    Play("option open Activity/BattlePassThree/UIBattlePassMain", "run 1");
    const auto& track = Find(Pass().Edition().names.main, "Root/MiddleGroup/Scroll View").Child<ListView>("");
    auto amounts = [&track](int level, const char* side) {
        std::vector<std::string> texts;
        for (const Node* slot : track.RowOf(level)->Child(side).Child("IconGroup").Children())
            if (slot->IsActiveSelf()) texts.push_back(slot->Child<Text>("Count").GetText());
        return texts;
    };
    EXPECT_EQ(amounts(0, "Free"), std::vector<std::string>{"10"});
    EXPECT_EQ(amounts(1, "Vip"), (std::vector<std::string>{"70", "20", "30", "1", "x2"}));
}

TEST_F(BattlePassTest, ItsOfferInOtherPopUpsGoesWithThePurchase) {
    Begin("offer", true, NoLevel);
    Play("option open Samples/SeasonOffers", "run 1");
    Node& offers = Find("Samples/SeasonOffers", "Root/Offers");
    EXPECT_TRUE(offers.Child("Pass3").IsActiveSelf());
    EXPECT_FALSE(offers.Child("Pass4").IsActiveSelf()) << "this season does not run";
    Buy(Pass().GetShopId(BuyType::Golden));
    Run(2);
    EXPECT_FALSE(offers.Child("Pass3").IsActiveSelf());
}
}
