#include "AdGroupsTest.h"
#include "sdk/core/EventManager.h"
#include "sdk/storage/records/Shop.h"

namespace Game {

// In the shipped table level 1 rises at $5 a day and level 2 at $10, both also after three paying days in a row. Levels
// 2 and 3 fall after three days without a payment.
TEST_F(AdGroupsTest, TheSpendTierMovesByTheDay) {
    StartGame();
    PayLevelModel& tier = PayLevelModel::Instance();
    struct Step {
        int daysLater;
        float pay;
        int level, payDays, unPayDays;
    };
    const Step steps[] = {
        {0, 2, 1, 0, 0},  {0, 3, 1, 0, 0},   // two purchases add up
        {1, 1, 2, 0, 0},                     // yesterday's $5
        {1, 1, 2, 1, 0},  {10, 1, 2, 2, 0},  // a gap moves the streak by one
        {1, 50, 3, 0, 0},                    // the third paying day
        {1, 0, 3, 1, 0},                     // there is no higher level
        {10, 0, 3, 0, 1}, {-1, 0, 3, 0, 1},  // a clock that went back judges nothing
        {1, 0, 3, 0, 2},  {1, 0, 2, 0, 0},  {1, 0, 2, 0, 1},
        {1, 0, 2, 0, 2},  {1, 0, 1, 0, 0},  {10, 0, 1, 0, 10},  // at the lowest level days merge
        {1, 0, 1, 0, 11},
    };
    EXPECT_EQ(tier.PlayLevel(), 0);
    for (const Step& step : steps) {
        Clock::Shift(step.daysLater * Day);
        tier.OnPaySuccess(Priced(step.pay));
        const StoragePayLevel& record = PayLevelModel::Storage();
        EXPECT_EQ((std::array<int, 3>{tier.PlayLevel(), record.continuePayDays, record.continueUnPayDays}),
                  (std::array{step.level, step.payDays, step.unPayDays}))
            << "step " << &step - steps;
    }
}

TEST_F(AdGroupsTest, OnlyTheFirstHubAnswerChoosesThePayGroupAgain) {
    StartGame();
    PayLevelModel::Storage().groupId = 9;  // has no row
    PayLevelModel::Instance().OnPaySuccess(Priced(0));
    EXPECT_FALSE(PayLevelModel::Storage().hasPay);
    EventManager::Trigger(ConfigHubUpdatedEvent{});
    EXPECT_EQ(PayLevelModel::Instance().PlayLevel(), 1);  // the new group's start level
    PayLevelModel::Instance().ChangePayLevel(3);
    EventManager::Trigger(ConfigHubUpdatedEvent{});
    EXPECT_EQ(PayLevelModel::Instance().PlayLevel(), 3);
}

// The hub may answer a day later, or when somebody else is there.
TEST_F(AdGroupsTest, ALateHubAnswerLeavesTheSpendTierAlone) {
    StartGame();
    PayLevelModel& tier = PayLevelModel::Instance();
    tier.OnPaySuccess(Priced(6));
    Clock::Shift(Day);
    tier.OnPaySuccess(Priced(1));
    EventManager::Trigger(ConfigHubUpdatedEvent{});
    EXPECT_EQ(tier.PlayLevel(), 2);

    PayLevelModel::Storage().dayId = 0;
    tier.OnPaySuccess(Priced(1));
    Presence::Instance().End();
    PayLevelModel::Storage().payLevel = 2;
    EventManager::Trigger(ConfigHubUpdatedEvent{});
    EXPECT_EQ(tier.PlayLevel(), 2);
}

}
