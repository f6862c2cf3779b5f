#include <set>

#include "GameTest.h"
#include "debug/player/Belongings.h"
#include "events/minigames/tower_climb/ClimbTowerModel.h"
#include "events/minigames/tower_climb/UIClimbTowerMainController.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

constexpr int Levels = 15, Energy = 1000, Gems = 500;

StorageClimbTower& SavedClimb() {
    return ClimbTowerModel::ClimbTower();
}

ResList Basket() {
    ResList basket;
    for (const auto& banked : SavedClimb().rewards) basket.push_back({banked->id, banked->count});
    return basket;
}

class UpTheMillTest : public GameTest {
protected:
    void SetUp() override {
        GoToBoard();
        Play("option level 18", Format("option energy {0}", Energy), Format("option gems {0}", Gems));
        Play("option event-join june_room");  // or its start window comes in between
        Tower().InvokeUpdate();
    }
    // The draw is saved before its window opens, so the next pick can be chosen.
    static void Hide(int window, int id) {
        Tower().GetRewardCache(SavedClimb().isPayLevel, window);
        SavedClimb().rewardIdCache.Set(static_cast<size_t>(window), id);
        SavedClimb().rewardNumCache.Set(static_cast<size_t>(window), 1);
        SavedClimb().rewardIndexCache.Set(static_cast<size_t>(window), 4);
    }
    static void HideAdmiral(int window) { Hide(window, -1); }
};

// Plays on the screen, and loses all that is not on disk on every floor and whenever the Admiral comes.
class ClimbOnScreen : public UpTheMillTest {
protected:
    void SetUp() override {
        StartGame(Network::LocalServers);  // the videos need them
        Play("option frame-rate 15");
        UpTheMillTest::SetUp();
    }
    std::string Screen() const {
        return std::string(SavedClimb().isPayLevel ? UINameConst::UIClimbTowerMainPay : UINameConst::UIClimbTowerMain);
    }
    void TapOn(const std::string& path) { Play(Format("tap {0} {1}", Screen(), path)); }
    void TapButton(const std::string& name) { TapOn("Root/RewardGroup/ButtonGroup/" + name); }
    void TapWindow(int window) { TapOn(Format("Root/GameGroup/Content/Content{0}", window + 1)); }

    void KillInTheMiddle() {
        Run(0.9);
        KillGame();
        RestartKilledGame();
        Play("option frame-rate 15");
        GoToBoard();
        UIClimbTowerMainController::OpenClimb();
        Run(1);
    }
    void Revive() {
        const int price = Tower().RebornPrice();
        EXPECT_FALSE(Tower().PickWindow(1)) << "a failed climb can be played on";
        if (price == 0) Play("server ads watch", "until ad-ready = true", "run 1.2");
        TapButton(price > 0 ? "ButtonRevive" : "ButtonRv");
        Play("until mill-state = 0 40", "run 1.5");
        EXPECT_FALSE(Find(Screen(), "Root").Child("Warning").IsActive()) << "he has been found";
        spentGems += price;
    }
    // Returns what the top pays.
    ResList Climb(const std::set<int>& levelsWithAdmiral) {
        ResList basket;
        for (int level = 1; level <= Levels; ++level) {
            SCOPED_TRACE(Format("level {0}", level));
            EXPECT_EQ(Show("mill-level").As<int>(), level);
            if (levelsWithAdmiral.contains(level)) {
                HideAdmiral(0);
                TapWindow(0);
                KillInTheMiddle();
                EXPECT_EQ(Show("mill-state").As<int>(), int{ClimbTowerModel::Fail});
                Revive();
            }
            Hide(2, UserData::Energy);
            TapWindow(2);
            EXPECT_EQ(Tower().LevelId(SavedClimb().isPayLevel), level + 1);
            basket = Basket();
            if (level % ClimbTowerModel::LevelsOfStage != 0) {
                Play("until mill-ready = true");
                continue;
            }
            KillInTheMiddle();
            EXPECT_EQ(Basket(), basket);
        }
        return basket;
    }
    int spentGems = 0;
};

}

TEST_F(UpTheMillTest, EachWindowOfALevelHidesSomethingElseAndTheAdmiralComesOnce) {
    SavedClimb().levelId = 15;
    std::set<int> entries;
    HideAdmiral(3);
    ASSERT_TRUE(Tower().PickWindow(3));
    EXPECT_EQ(int{SavedClimb().state}, int{ClimbTowerModel::Fail});
    Tower().Reborn();
    for (int window = 0; window < 3; ++window) {
        EXPECT_GT(Tower().FillRewardCache(window, /*isPay=*/false, 15).id, 0);
        entries.insert(SavedClimb().rewardIndexCache[static_cast<size_t>(window)]);
    }
    EXPECT_EQ(entries.size(), 3u);
}

TEST_F(UpTheMillTest, MidnightRefillsTheClimbsAndLeavesTheOneUnderWayAlone) {
    EXPECT_EQ(Tower().GetEnterNum(), 2);
    EXPECT_TRUE(Tower().CountEntry());
    EXPECT_FALSE(Tower().CountEntry()) << "leaving and coming back costs nothing";
    Hide(0, UserData::Energy);
    Tower().PickWindow(0);
    HideAdmiral(0);
    Tower().PickWindow(0);
    EXPECT_EQ(Tower().GetEnterNum(), 1);

    Play("clock +86400", "run 1.5");
    EXPECT_EQ(Tower().GetEnterNum(), 2);
    EXPECT_EQ(int{SavedClimb().state}, int{ClimbTowerModel::Fail});
    EXPECT_EQ(Basket().size(), 1u);
    Tower().Quit();
    EXPECT_TRUE(Basket().empty());
    EXPECT_EQ(int{SavedClimb().state}, int{ClimbTowerModel::Free}) << "today's own climb";

    EXPECT_TRUE(Tower().CountEntry());
    Play("set-clock -86400", "run 1.5");
    EXPECT_EQ(Tower().GetEnterNum(), 1) << "a clock that is put back brings another midnight";
    Play("clock +86400", "run 1.5");
    EXPECT_EQ(Tower().GetEnterNum(), 1);
}

TEST_F(UpTheMillTest, ThePaidClimbLeadsToTheGemsAndGivesWayToANewDay) {
    const std::string payPopUp(UINameConst::UIPopupClimbTowerPay);
    Play("option gems 5");
    StoreModel::Instance().GetDailyFreeStorageItem();
    StoreModel::Instance().AddDailyFreeBuyCount();
    EXPECT_TRUE(StoreModel::Instance().IsCanGetFree());
    Tower().CountEntry();
    Hide(0, UserData::Energy);
    Tower().PickWindow(0);
    Tower().Claim();
    EXPECT_FALSE(StoreModel::Instance().IsCanGetFree()) << "the shop's red dot calls for the paid climb";
    Play("option open Shop/UIStore");
    Run(1);
    UIClimbTowerMainController::OpenClimb(/*isPay=*/true);
    Play("option open " + payPopUp);
    Play("run 1", "tap " + payPopUp + " Root/RenewBuy/BuyButton", "run 1",
         "tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1",
         "tap Shop/UIStore Root/LabelGroup/Viewport/Content/Lable2", "back", "run 1");
    ASSERT_TRUE(IsOpen(payPopUp));
    Play("clock +86400", "run 3");
    EXPECT_FALSE(IsOpen(payPopUp));
}

TEST_F(UpTheMillTest, APaidClimbIsBoughtOnceAndCostsMoreFromTheSecondOn) {
    EXPECT_FALSE(Tower().BuyWithGems()) << "the free climb comes first";
    for (int price : {10, 20}) {
        Tower().CountEntry();
        Hide(0, UserData::Energy);
        Tower().PickWindow(0);
        EXPECT_TRUE(Tower().Claim());
        EXPECT_FALSE(Tower().Claim());
        EXPECT_FALSE(Tower().PickWindow(1)) << "a finished climb can be played on";
        const int before = UserData::Instance().GetRes(UserData::Diamond);
        EXPECT_TRUE(Tower().BuyWithGems());
        EXPECT_FALSE(Tower().BuyWithGems());
        EXPECT_EQ(before - UserData::Instance().GetRes(UserData::Diamond), price);
        Play("clock +86400", "run 1.5");
        Hide(0, UserData::Energy);
        Tower().PickWindow(0);
        EXPECT_TRUE(Tower().Claim());
    }
}

TEST_F(ClimbOnScreen, BothClimbsPayTheirBasketOnceWhateverHappens) {
    const Amounts before = CountBelongings();
    Tower().CountEntry();
    UIClimbTowerMainController::OpenClimb();
    Run(1);
    const ResList free = Climb({4, 10, 15});
    // The last kill came before the basket was handed over, so the button does it, and asks nothing.
    TapButton("ButtonClaim");
    Play("run 3");
    Amounts due = CountRewards(free);
    due[UserData::Diamond] -= spentGems;
    EXPECT_EQ(Sum(CountBelongings(), before, -1), due);

    Play("back", "until window ActivityLocal/ClimbTower/UIPopupClimbTowerPay", "run 1",
         "tap ActivityLocal/ClimbTower/UIPopupClimbTowerPay Root/RenewBuy/BuyButton", "run 1");
    ASSERT_TRUE(SavedClimb().isPayLevel);
    spentGems = 10;
    const ResList paid = Climb({4, 15});
    TapButton("ButtonClaim");
    Play("run 3");
    due = Sum(due, CountRewards(paid));
    due[UserData::Diamond] -= spentGems;
    EXPECT_EQ(Sum(CountBelongings(), before, -1), due);
    Play("back", "run 3");
    EXPECT_FALSE(UIManager::Opened<UIClimbTowerMainController>());
    EXPECT_FALSE(Tower().IsCanEnter());
}

// The mill is entered from the shop, which asks whoever leaves it without a purchase why.
TEST_F(ClimbOnScreen, AnotherTryWithoutGemsBringsTheShopBackAndDoesNotLeaveIt) {
    Play("option gems 0", "option open Shop/UIStore", "run 1",
         "option open ActivityLocal/ClimbTower/UIClimbTowerMainPay", "run 1");
    TapButton("ButtonRevive");
    Play("run 1");
    EXPECT_TRUE(IsOpen(UINameConst::UIStore));
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupShopRv));
    Play("tap Shop/UIStore Root/CloseButton", "run 1");
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupShopRv));
}
