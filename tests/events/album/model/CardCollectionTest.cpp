#include <algorithm>
#include <map>

#include "ExpectError.h"
#include "GameTest.h"
#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/GuideSubSystem.h"

using namespace Game;
using namespace Game::CardAlbum;
using Config::CardPackageWeightType;

namespace {

constexpr int hour = 3600;

// Two books: the first has the cards 1 (level 1, one star), 2 (level 2, two stars) and so on, the second the cards 11
// and 12 of level 1. Each test changes what it is about.
class CardCollectionTest : public GameTest {
protected:
    void SetUp() override {
        StartGame();
        EventTrials::RaiseLevelFor(Run());
    }
    void Begin(const std::string& id = "first", int secondsAgo = 1) {
        EventTrials::Schedule(Run(), {.id = id, .start = -secondsAgo});
        ASSERT_TRUE(CardCollectionModel::ThemeInUse());
    }
    static CardCollectionActivityModel& Run() { return CardCollectionActivityModel::Instance(); }
    using GameTest::Run;

    struct Tables {
        std::string cards = "", packages = "";
    };
    static void Load(const Tables& tables) {
        std::string cards;
        for (int id : {1, 2, 3, 4, 5}) cards += CardRow(id, id, id, "");
        cards += CardRow(11, 1, 1, "") + CardRow(12, 1, 1, "");
        std::string json = R"({"cardcollectiontheme": [{"Id": 1, "CardBooks": [101, 102], "CardPackages": [7, 8, 9],
            "RewardId": [101], "RewardNum": [3], "CardBooksGuaranteed": [102], "GuaranteedTime": 72}], "cardcollectioncardbook": [
            {"Id": 101, "ThemeId": 1, "Cards": [1, 2, 3, 4, 5], "RewardId": [102], "RewardNum": [50]},
            {"Id": 102, "ThemeId": 1, "Cards": [11, 12], "RewardId": [102], "RewardNum": [70]}],
            "cardcollectioncarditem": [)" +
                           (tables.cards.empty() ? cards : tables.cards) + R"({"Id": 99, "ThemeId": 1, "Level": 9}],
            "cardcollectioncardpackage": [)" +
                           tables.packages + R"({"Id": 7, "ThemeId": 1, "Level": 2, "WeightType": 1, "ItemList": [1]},
            {"Id": 8, "ThemeId": 1, "Level": 2, "WeightType": 2, "ItemList": [1]},
            {"Id": 9, "ThemeId": 1, "Level": 2, "WeightType": 2, "ItemList": [1]},
            {"Id": 999999, "ThemeId": 1, "Level": 1, "WeightType": 1, "ItemList": [1]}],
            "cardcollectioncardpackageitem": [{"Id": 1, "Weight": [1]}, {"Id": 2, "Weight": [0, 1]},
            {"Id": 3, "Weight": [0, 0, 1]}, {"Id": 6, "Weight": [0, 0, 0, 0, 0, 1]}],
            "cardcollectionwildcard": [{"Id": 104, "LevelRange": [1, 2, 3, 4]}, {"Id": 103, "LevelRange": [1, 2, 3]}],
            "cardcollectioncardpackageexchange": [{"Id": 917, "RewardId": [102], "RewardNum": [30]}],
            "cardcollectionexchangepack": [{"Id": 1, "RewardId": [102], "RewardNum": [500], "NeedStar": 7}]})";
        LoadSheets<Config::CardCollectionConfigManager>(json);
        ASSERT_TRUE(Sheets().ConfigFromRemote);
    }
    static std::string CardRow(int id, int level, int stars, const std::string& more) {
        return R"({"ThemeId": 1, "FreeWeight1": 1, "FreeWeight2": 1, "PayWeight1": 1, "PayWeight2": 1, )" +
               Format(R"("Id": {0}, "Level": {1}, "StarValue": {2})", id, level, stars) + more + "},";
    }
    static CardCollectionCardItemState Card(int id) { return *CardCollectionModel::GetCardItemState(id); }
    static void Collect(int id, int copies = 1) {
        for (int i = 0; i < copies; ++i) Card(id).CollectOneCard(GetCardSource::Debug, "");
    }
    static int Own(int id) { return UserData::Instance().GetRes(id); }
    static std::vector<int> Open(int package) {
        CardCollectionModel::AddCardPackage(package, 1, "");
        std::vector<int> levels;
        const auto opened = CardCollectionModel::OpenNewestPackage(package);
        for (const auto& card : opened->cards) levels.push_back(card.Row().Level);
        return levels;
    }
    // Draws many cards of level 1 and returns how often each came: its share in per cent, to the nearest five.
    static std::map<int, int> Draw(CardPackageWeightType type, uint64_t packageTime = 0, bool hasSameChances = false) {
        constexpr int draws = 20'000;
        std::map<int, int> counts;
        for (int i = 0; i < draws; ++i)
            ++counts[CardCollectionModel::GetRandomCardWithLevel(1, *CardCollectionModel::ThemeInUse(), type,
                                                                 packageTime, hasSameChances)
                         ->Row()
                         .Id];
        for (auto& [id, count] : counts) count = (count * 20 + draws / 2) / draws * 5;
        return counts;
    }
    static std::map<int, int> Planned(const StarPlan& plan) {
        std::map<int, int> copies;
        for (const auto& entry : plan.entries) copies[entry.card.Row().Id] = entry.copies;
        return copies;
    }
};

using Shares = std::map<int, int>;

// --- Packs

TEST_F(CardCollectionTest, AResourceBringsThePackThatFitsItOrSomethingElseWithoutAnAlbum) {
    Load({});
    int coins = Own(UserData::Coin);
    UserData::Instance().AddRes(917, 2, Protocol::ItemChangeReason{});
    EXPECT_EQ(Own(917), 0);
    EXPECT_EQ(Own(UserData::Coin), coins + 60);

    Begin();
    UserData::Instance().AddRes(917, 2, Protocol::ItemChangeReason{});
    EXPECT_EQ(Own(917), 2);
    EXPECT_EQ(Own(912), 0) << "bought packs are not free ones";
    EXPECT_EQ(CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse()).front()->id, 8);
    EXPECT_EQ(Own(UserData::Coin), coins + 60);
    UserData::Instance().AddRes(UserData::WildCard4, 1, Protocol::ItemChangeReason{});
    EXPECT_EQ(CardCollectionModel::GetWildCardCount(104), 1);
}

TEST_F(CardCollectionTest, BoughtPacksWaitForTheNextAlbum) {
    Load({});
    int coins = Own(UserData::Coin);
    CommonRewardManager::Instance().PopCommonReward({{917, 2}, {UserData::Coin, 5}}, Grant::Bought,
                                                    Protocol::ItemChangeReason{});
    EXPECT_EQ(Own(UserData::Coin), coins + 5);
    Begin();
    Run(1.1);
    EXPECT_EQ(Own(917), 2);
}

TEST_F(CardCollectionTest, PacksThatComeBeforeThePicturesAreKept) {
    Load({});
    EventTrials::Schedule(Run(), {.files = {"prefabs_activity_late_1_00000000000000000000000000000000.ab"}});
    ASSERT_FALSE(CardCollectionModel::ThemeInUse());
    UserData::Instance().AddRes(917, 1, Protocol::ItemChangeReason{});
    EXPECT_EQ(Own(917), 1);
    Begin("second");
    EXPECT_EQ(CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse()).size(), 1u);
}

TEST_F(CardCollectionTest, PacksFromBeforeTheAlbumGoIntoIt) {
    Load({});
    auto& bag = SavedHome().bag;
    bag.Set(917, 3);
    bag.Set(923, 1);
    Begin();
    Run(1.1);
    EXPECT_EQ(Own(917), 3);
    EXPECT_EQ(CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse()).size(), 3u);
    EXPECT_EQ(CardCollectionModel::GetWildCardCount(103), 1);
    EXPECT_EQ(bag.Get(917), 0);
}

TEST_F(CardCollectionTest, PacksOfAnotherAlbumBecomeTheSameOnesOfTheNext) {
    Load({.packages = R"({"Id": 28, "ThemeId": 2, "Level": 2, "WeightType": 2, "ItemList": [1]},
                         {"Id": 29, "ThemeId": 2, "Level": 5, "WeightType": 2, "ItemList": [1]},)"});
    for (int id : {28, 29, 7}) CardCollectionModel::AddCardPackage(id, 1, "");
    Begin();
    Run(1.1);
    std::vector<int> packs;
    for (const auto& saved : Album().unOpenPackageList) packs.push_back(saved->id);
    EXPECT_EQ(packs, (std::vector{8, 29, 7})) << "this album has none of level 5";
}

TEST_F(CardCollectionTest, TheFirstCardDrawnIsShownLast) {
    Load({.packages = R"({"Id": 20, "ThemeId": 1, "Level": 1, "WeightType": 1, "ItemList": [3, 1, 2]},
                         {"Id": 21, "ThemeId": 1, "Level": 1, "WeightType": 1, "ItemList": [3, 6, 1]},)"});
    Begin();
    std::map<std::vector<int>, int> orders;
    for (int i = 0; i < 40; ++i) ++orders[Open(20)];
    EXPECT_EQ(orders.size(), 2u);
    for (const auto& [levels, times] : orders) EXPECT_EQ(levels.back(), 3);
    EXPECT_EQ(Open(21), (std::vector{1, 3})) << "there is no card of level 6";
    EXPECT_EQ(Card(3).CollectCount(), 41);
    EXPECT_FALSE(CardCollectionModel::OpenNewestPackage(20)) << "all have been opened";
}

TEST_F(CardCollectionTest, TheNewestPackOfAKindOpensFirst) {
    Load({});
    Begin();
    for (const char* source : {"old", "new"}) CardCollectionModel::AddCardPackage(7, 1, source);
    CardCollectionModel::AddCardPackage(8, 1, "other");
    CardCollectionModel::OpenNewestPackage(7);
    const auto& left = Album().unOpenPackageList;
    ASSERT_EQ(left.Count(), 2u);
    EXPECT_EQ(left[0]->source, "old");
    EXPECT_EQ(left[1]->source, "other");
}

TEST_F(CardCollectionTest, CardsAppearInTheirTimeWithTheWeightsOfThatTime) {
    Load({.cards = CardRow(1, 1, 1, R"(, "FreeFirstAppearTime": 6)") +
                   CardRow(11, 1, 1, R"(, "FreeWeight1": 3, "PayFirstAppearTime": 9)") +
                   CardRow(12, 1, 1, R"(, "FreeWeight2": 0)") + CardRow(2, 2, 2, "") + CardRow(3, 3, 3, "") +
                   CardRow(4, 4, 4, "") + CardRow(5, 5, 5, "")});
    Begin("first", 5 * hour);
    EXPECT_EQ(Draw(CardPackageWeightType::Free), (Shares{{11, 75}, {12, 25}}));
    EXPECT_EQ(Draw(CardPackageWeightType::Free, 0, /*hasSameChances=*/true), (Shares{{11, 50}, {12, 50}}));
    EXPECT_EQ(Draw(CardPackageWeightType::Bang), (Shares{{1, 50}, {12, 50}}));

    auto change = static_cast<uint64_t>(Run().Storage().freeWeightTime1.Get());
    EXPECT_EQ(Draw(CardPackageWeightType::Free, change), (Shares{{11, 75}, {12, 25}}));
    EXPECT_EQ(Draw(CardPackageWeightType::Free, change + 1), (Shares{{11, 100}}));
}

TEST_F(CardCollectionTest, MissingCardsWeighDoubleAfterSomeDays) {
    Load({});
    Begin("first", 73 * hour);
    EXPECT_EQ(Draw(CardPackageWeightType::Free), (Shares{{1, 20}, {11, 40}, {12, 40}}));
    Collect(11);
    EXPECT_EQ(Draw(CardPackageWeightType::Free), (Shares{{1, 25}, {11, 25}, {12, 50}}));
}

TEST_F(CardCollectionTest, WithoutACardThatMayAppearYetAllOfTheLevelDo) {
    std::string later = R"(, "FreeFirstAppearTime": 6)";
    Load({.cards = CardRow(1, 1, 1, later) + CardRow(11, 1, 1, later) + CardRow(12, 1, 1, later) +
                   CardRow(2, 2, 2, "") + CardRow(3, 3, 3, "") + CardRow(4, 4, 4, "") + CardRow(5, 5, 5, "")});
    Begin();
    EXPECT_EQ(Draw(CardPackageWeightType::Free).size(), 3u);
}

// --- Stars

TEST_F(CardCollectionTest, APaymentTakesDearCardsFirstAndKeepsTheChange) {
    Load({});
    Begin();
    Collect(5, 3);
    Collect(2, 2);
    Album().starCount = 4;
    EXPECT_EQ(CardCollectionModel::GetTotalStarCount(), 12);
    EXPECT_FALSE(CardCollectionModel::TryCostStar(13)) << "left-over stars do not count";
    EXPECT_TRUE(CardCollectionModel::TryCostStar(10));
    EXPECT_EQ(Album().starCount, 4);
    EXPECT_EQ(Card(5).CollectCount(), 1);
    EXPECT_EQ(Card(2).CollectCount(), 2);
}

TEST_F(CardCollectionTest, ASwapTakesCheapCardsFirst) {
    Load({});
    Begin();
    Collect(2, 6);
    Collect(5, 2);
    EXPECT_EQ(Planned(CardCollectionModel::GetCardListByValue(7)), (Shares{{2, 4}}));
    Card(2).ConsumeCard(2);
    EXPECT_EQ(Planned(CardCollectionModel::GetCardListByValue(7)), (Shares{{2, 3}, {5, 1}}));
}

TEST_F(CardCollectionTest, ASwapTakesThePlannedCardsOrNothing) {
    Load({});
    Begin();
    const Config::CardCollectionExchangePack& box = *Sheets().CardCollectionExchangePackList.First();
    int coins = Own(UserData::Coin);
    Collect(2, 4);
    EXPECT_FALSE(CardCollectionModel::Swap(box, CardCollectionModel::GetCardListByValue(7))) << "six stars";
    EXPECT_EQ(Card(2).CollectCount(), 4);

    Collect(2);
    StarPlan plan = CardCollectionModel::GetCardListByValue(7);
    EXPECT_TRUE(CardCollectionModel::Swap(box, plan));
    EXPECT_FALSE(CardCollectionModel::Swap(box, plan)) << "the cards are gone";
    EXPECT_EQ(Card(2).CollectCount(), 1);
    EXPECT_EQ(Own(UserData::Coin), coins + 500);

    Collect(2, 4);
    plan = CardCollectionModel::GetCardListByValue(7);
    Play("clock +180000");
    EXPECT_FALSE(CardCollectionModel::Swap(box, plan)) << "the album is over";
    EXPECT_EQ(Card(2).CollectCount(), 5);
}

TEST_F(CardCollectionTest, TheLastCopyOfACardStays) {
    Load({});
    Collect(1, 5);
    EXPECT_TRUE(Card(1).ConsumeCard(2));
    ExpectError("消耗卡牌错误");
    EXPECT_FALSE(Card(1).ConsumeCard(3));
    EXPECT_EQ(Card(1).CollectCount(), 3);
}

// --- Wild cards and prizes

TEST_F(CardCollectionTest, TheSmallestWildCardThatFitsStandsInForAMissingCard) {
    Load({});
    Begin();
    EXPECT_FALSE(CardCollectionModel::UseWildCard(Card(1)));
    for (int id : {104, 103}) CardCollectionModel::AddWildCard(id, 1, "");
    EXPECT_EQ(CardCollectionModel::GetChangeableWildCard(Card(5)), nullptr);
    EXPECT_EQ(CardCollectionModel::GetChangeableWildCard(Card(4))->Id, 104);
    EXPECT_TRUE(CardCollectionModel::UseWildCard(Card(1)));
    EXPECT_EQ(CardCollectionModel::GetWildCardCount(103), 0);
    EXPECT_FALSE(CardCollectionModel::UseWildCard(Card(1))) << "it is not missing any more";
    EXPECT_EQ(CardCollectionModel::GetWildCardCount(104), 1);
}

TEST_F(CardCollectionTest, EachBookAndThenTheAlbumPayOnce) {
    Load({});
    Begin();
    int coins = Own(UserData::Coin), gems = Own(UserData::Diamond);
    for (int id : {11, 12}) Collect(id);
    EXPECT_EQ(CardCollectionModel::CollectNextReward()->book->Row().Id, 102);
    EXPECT_FALSE(CardCollectionModel::CollectNextReward());
    for (int id : {1, 2, 3, 4, 5}) Collect(id);
    EXPECT_EQ(CardCollectionModel::CollectNextReward()->book->Row().Id, 101);
    EXPECT_FALSE(CardCollectionModel::CollectNextReward()->book);
    EXPECT_FALSE(CardCollectionModel::CollectNextReward());
    EXPECT_EQ(Own(UserData::Coin), coins + 120);
    EXPECT_EQ(Own(UserData::Diamond), gems + 3);
}

TEST_F(CardCollectionTest, ABookThatIsFullAtTheEndOfTheRunIsPaidThen) {
    Load({});
    Begin();
    int coins = Own(UserData::Coin);
    for (int id : {11, 12}) Collect(id);
    Play("clock +180000");
    for (int i = 0; i < 2; ++i) ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Own(UserData::Coin), coins + 70);
}

// --- Runs

TEST_F(CardCollectionTest, TheNextRunGoesOnWithTheAlbum) {
    Load({});
    Begin();
    Collect(1, 3);
    for (int id : {999999, 7}) CardCollectionModel::AddCardPackage(id, 1, "");
    Run().Storage().isStart = true;
    EXPECT_EQ(CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse()).size(), 2u);

    Begin("second");
    EXPECT_FALSE(Run().Storage().isStart);
    EXPECT_EQ(Card(1).CollectCount(), 3);
    ASSERT_EQ(Album().unOpenPackageList.Count(), 1u);
    EXPECT_EQ(Album().unOpenPackageList[0]->id, 7);
    EXPECT_EQ(Album().openThemeList.Copy(), std::vector{1});

    GuideSubSystem::Instance().ForceFinished(421);  // no other first pack will come
    CardCollectionModel::AddCardPackage(999999, 1, "");
    Begin("third");
    EXPECT_EQ(Album().unOpenPackageList.Count(), 2u);
}

// --- The balance of the shipped tables

// An ordinary player gets two free packs a day, and one more for each full book.
TEST_F(CardCollectionTest, NewCardsKeepComingUntilTheLastWeek) {
    constexpr int rounds = 40, weeks = 4, daysInWeek = 7, packsInDay = 2;
    constexpr int64_t day = 86'400'000, weightsChange = 10 * day;
    const std::vector<int> sharesOfLevels{46, 30, 16, 6, 2};
    Begin();
    double packs[weeks] = {}, fresh[weeks] = {};
    for (int round = 0; round < rounds; ++round) {
        StorageBase::Clear(Album());
        for (int today = 0; today < weeks * daysInWeek; ++today) {
            Run().Storage().startTime = APIManager::Now() - today * day;
            Run().Storage().freeWeightTime1 = Run().Storage().startTime + weightsChange;
            for (int pack = 0; pack < packsInDay; ++pack) {
                const int level = Utils::RandomByWeight(sharesOfLevels);
                UserData::Instance().AddRes(UserData::CardPackageFreeLevel1 + level, 1, Protocol::ItemChangeReason{});
            }
            while (!Album().unOpenPackageList.IsEmpty()) {
                const auto opened = CardCollectionModel::OpenNewestPackage(Album().unOpenPackageList[0]->id);
                packs[today / daysInWeek] += 1;
                fresh[today / daysInWeek] += static_cast<double>(std::ranges::count(opened->isNew, true));
                while (CardCollectionModel::CollectNextReward()) {
                }
            }
        }
    }
    constexpr double expected[weeks] = {2.0, 1.2, 1.0, 0.4}, tolerance = 0.2;  // in each pack
    for (int week = 0; week < weeks; ++week) EXPECT_NEAR(fresh[week] / packs[week], expected[week], tolerance) << week;
}

}
