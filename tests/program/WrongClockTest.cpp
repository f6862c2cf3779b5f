#include <array>

#include "GameTest.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Clock.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Shop.h"
#include "store/model/StoreModel.h"

using namespace Game;

TEST_F(GameTest, AGiftThatBeginsRightAfterANightLastsThoughTheGameEndsBeforeTheFirstAnswer) {
    constexpr int64_t hour = 3'600'000;
    const auto left = [] { return MergeManager::Instance().UnlimitedProductLeftTime(MergeBoardEnum::Main); };
    StartGame();
    APIManager::Instance().SaveServerTime(static_cast<uint64_t>(Clock::DeviceMs()));
    Play("clock +36000");
    MergeManager::Instance().AddUnlimitedProductTime(hour, MergeBoardEnum::Main);
    Play("run 20");
    EXPECT_NEAR(left(), hour, 60'000);
    RestartGame();
    EXPECT_NEAR(left(), hour, 60'000);
}

// Some phones start with a wrong clock, and the network corrects it.
TEST_F(GameTest, AClockThatIsTwoHoursOffForAWhileTakesNothingFromTimedGifts) {
    constexpr int64_t hour = 3'600'000;
    StartGame(Network::LocalServers);
    Play("option board", "option level 20", "run 2");
    EnergyModel::Instance().AddEnergyUnlimitedTime(hour, {});
    MergeManager::Instance().AddUnlimitedProductTime(hour, MergeBoardEnum::Main);
    EnergyTorrentModel::Instance().SetX8EndTime(int64_t(APIManager::Instance().GetServerTime()) + hour);
    auto left = [] {
        return std::array{EnergyModel::Instance().EnergyUnlimitedLeftTime(),
                          MergeManager::Instance().UnlimitedProductLeftTime(MergeBoardEnum::Main),
                          EnergyTorrentModel::Instance().GetLeftTime()};
    };
    for (int sign : {1, -1}) {
        SCOPED_TRACE(sign);
        const auto before = left();
        auto jump = [this](int hours) {
            Clock::Shift(hours * hour);
            Play(Format("server clock {0}", -3600 * hours));  // the server's own clock is right
        };
        jump(2 * sign);
        Run(70);
        Clock::Shift(-2 * sign * hour);
        Play("server clock 0", "run 70");
        for (size_t i = 0; i < before.size(); ++i) EXPECT_NEAR(before[i] - left()[i], 140'000, 5000) << i;
    }
}

// The next answer corrects it a few seconds later.
TEST_F(GameTest, AServerThatIsDaysAheadAtAStartBringsNoNewDayToTheShop) {
    const auto countLists = [] { return StoreModel::Instance().GetFlashSaleItems().totalRefreshCount.Get(); };
    StartGame(Network::LocalServers);
    Play("option board", "option level 20");
    StoreModel::Instance().AddDailyFreeBuyCount();
    StoreModel::Instance().RefreshFlashShop(StoreModel::RefreshKind::Diamonds);
    const int lists = countLists();
    const int64_t now = APIManager::Now();
    QuitGame();

    Launch(Network::LocalServers);
    Play("server clock 432000", "run 4", "option home", "run 1");
    EXPECT_GT(APIManager::Now(), now + 4 * DayMs);
    for (const char* clock : {"server clock 432000", "server clock 0"}) {
        Play(clock, "run 1");
        EXPECT_EQ(countLists(), lists) << clock;
        EXPECT_FALSE(StoreModel::Instance().IsDailyFreeWaiting()) << clock;
    }
    Play("run 20");
    EXPECT_LT(APIManager::Now(), now + DayMs);
    EXPECT_EQ(countLists(), lists);
    EXPECT_FALSE(StoreModel::Instance().IsDailyFreeWaiting());
}
