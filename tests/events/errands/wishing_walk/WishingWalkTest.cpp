#include "GameTest.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "events/kit/EventTrial.h"
#include "game/merge/model/MergeManager.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"

using namespace Game;

namespace {

class WishingWalkTest : public GameTest {
protected:
    static StarJourneyModel& Walk() { return StarJourneyModel::Instance(); }
    void Begin(int level) {
        StartGame();
        GoToBoard();
        Play("option cell 33=100004", Format("option level {0}", level), "run 1");
        EventTrials::Schedule(Walk(), {});
        Run(1.1);
    }
    static bool Serve(bool withStar) {
        for (const OrderPtr& order : BaseOrderManager::CurrentOrders().Copy())
            if ((Walk().StarsOf(*order) > 0) == withStar)
                return BaseOrderManager::Instance().Serve(order, {.checkHave = false}).has_value();
        return false;
    }
};

// Plays every stage and the last one twice. Now and then another order is served first, or the game starts anew.
TEST_F(WishingWalkTest, TheStripIsNeverWithoutAStar) {
    constexpr int stages = 14, mostStars = 8;
    for (int level : {8, 25}) {
        Begin(level);
        for (int stage = 1; stage <= stages; ++stage) {
            for (int served = 0; !Walk().CanShowGetReward(); ++served) {
                ASSERT_LE(served, mostStars) << "stage " << stage;
                if ((stage + served) % 3 == 0) Serve(/*withStar=*/false);
                Run(0.1);
                ASSERT_TRUE(Serve(/*withStar=*/true)) << "no star in stage " << stage << " after " << served;
                Run(0.1);
            }
            EXPECT_TRUE(Walk().UseStar({}));
            EXPECT_FALSE(Walk().UseStar({}));
            MergeManager::Instance().RemoveBoardItems(MergeBoardEnum::Main, Walk().StarJourney().rewardId.Copy());
            Run(0.1);
        }
        EXPECT_EQ(Walk().GetCurrentState(), 13);
        QuitGame();
    }
}

TEST_F(WishingWalkTest, StarsThatAreOverCountForTheNextGateAndAllOpenGatesArePaidAtTheEnd) {
    Begin(12);
    auto items = [] {
        const auto& counts = MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main);
        int all = MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main);
        for (const auto& [id, count] : counts) all += count;
        return all;
    };
    const int before = items();
    Walk().AddStar(4);
    EXPECT_TRUE(Walk().UseStar({}));
    EXPECT_EQ(Walk().GetCurrentProgress(), (Progress{3, 2}));
    EXPECT_EQ(items(), before + 1);
    Play("clock +400000");
    for (int looks = 0; looks < 2; ++looks) EventTrials::Schedule(Walk(), {.id = "next"});
    EXPECT_EQ(items(), before + 3);
    EXPECT_EQ(Walk().GetCurrentProgress(), (Progress{0, 1}));
}

}
