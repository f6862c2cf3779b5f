// The order strip in the running game.
#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/BagSlots.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/orders/strip/OrderBadge.h"
#include "game/orders/strip/OrderDelivery.h"
#include "game/orders/strip/OrderStripWidgets.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/ScrollView.h"
#include "sdk/storage/records/Order.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class StripTest : public GameTest {
protected:
    static constexpr int Apple = 11002, Pear = 11003, Peach = 11004;  // the first customer wants an apple for 5 coins
    static constexpr auto Screen = UINameConst::MergeMain, Question = UINameConst::UIPopupCompleteOrder;

    void Begin() {
        GoToBoard();
        Play("option coins 0", "run 0.1");
    }
    static BaseOrderController& Strip() { return *BaseOrderController::Instance(); }
    static BaseOrderArea& Card(int position) { return *Strip().GetOrderAreaByIndex(position); }
    static std::string Path(int position, const char* part) {
        return Format("Root/TaskList/Viewport/Content/Order{0}/Root/{1}", position, part);
    }
    static std::vector<int> Wishes() {
        std::vector<int> items;
        for (const BaseOrderArea* card : Strip().OrderAreas()) items.push_back(card->GetFirstNeedItemId());
        return items;
    }
    static int Coins() { return UserData::Instance().GetRes(UserData::Coin); }
    static int Place(int id) {
        int cell = MergeManager::Instance().FindEmptyGrid(0, MergeBoardEnum::Main);
        MergeManager::Instance().SetNewBoardItem(cell, id, MergeItemStatus::open, RefreshItemSource::rewards,
                                                 MergeBoardEnum::Main);
        return cell;
    }
    static void PutAside(int cell) {
        MergeItemPtr item;
        MergeManager::Instance().RemoveBoardItem(cell, item, MergeBoardEnum::Main);
        MergeManager::Instance().AddBagItem(item, MergeBoardEnum::Main);
    }
    void Order(std::vector<int> items, OrderType type = OrderType::MergeLineFix) {
        BaseOrderManager::AnnounceOrders({BaseOrderManager::Instance().GenerateOrder(
            {.requirements = items, .type = type, .slot = static_cast<SlotType>(type)})});
        Run(0.1);
    }
};

}

TEST_F(StripTest, ServingPaysAtOnceAndTheCounterWaitsForTheCoins) {
    Begin();
    int cell = Place(Apple);
    Run(0.5);
    Tap(Screen, Path(0, "Button"));
    EXPECT_EQ(Coins(), 5);
    EXPECT_EQ(Show("cell", std::to_string(cell)).As<int>(), -1);
    Run(1);
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Coin), 0);
    Run(3);
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Coin), 5);
    EXPECT_EQ(Wishes(), (std::vector{Pear, Apple}));
}

TEST_F(StripTest, EachReadyCardIsServedAtOnceWhateverFliesToTheOthers) {
    Begin();
    Order({Pear}), Order({Peach});
    Place(Apple), Place(Pear), Place(Peach);
    Run(1);
    for (int card : {0, 1, 2}) {
        Tap(Screen, Path(card, "Button"));
        Play("run 0.2", "expect served = " + std::to_string(card + 1));
    }
    Play("run 6", "expect served = 3", "until idle 2");
    for (const BaseOrderArea* card : Strip().OrderAreas()) EXPECT_TRUE(card->CanTouchComplete);
}

TEST_F(StripTest, ItemsFromTheBagAreServedOnlyAfterAsking) {
    Begin();
    PutAside(Place(Apple));
    for (auto [answer, coins] : {std::pair("ButtonBreak", 0), {"ButtonCancel", 5}}) {
        Run(0.5);
        Tap(Screen, Path(0, "Button"));
        Run(0.6);
        Tap(Question, std::string("Root/ButtonGroup/") + answer);
        Run(0.6);
        EXPECT_EQ(Coins(), coins);
    }
    EXPECT_EQ(MergeManager::Instance().GetBagCount(MergeBoardEnum::Main), 0);
}

// Otherwise its card would move behind the other ready ones, and ring again.
TEST_F(StripTest, AReadyOrderStaysReadyWhileItsItemGoesIntoTheBagAndOut) {
    Begin();
    const int cell = Place(Apple);
    Run(0.5);
    bool isMissed = false;
    auto look = [&isMissed] { isMissed = isMissed || !Card(0).IsComplteTask(); };
    MergeEvent::MERGE_BAG_REFRESH.Listen({&Card(0), look});
    MergeEvent::MERGE_BOARD_REFRESH.Listen({&Card(0), [look](const CellChange&) { look(); }});
    EXPECT_EQ(BoardRules::PutIntoBag(cell), BoardRules::Stowed::Stored);
    EXPECT_FALSE(isMissed);
    MergeManager::Instance().UseBgItem(0, cell, MergeBoardEnum::Main);
    EXPECT_FALSE(isMissed);
}

TEST_F(StripTest, LeavingInMidFlightLosesNothingAndFreesTheStrip) {
    Begin();
    Place(Apple), Place(Pear);
    Run(0.5);
    Tap(Screen, Path(0, "Button"));
    Run(0.3);
    UIManager::Instance().CloseWindow(Screen);
    EXPECT_FALSE(Strip().IsDelivering());
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Coin), 5);
    UIManager::Instance().OpenWindow(Screen);
    Play("run 0.2", "expect input = free");
    Tap(Screen, Path(0, "Button"));
    Run(4);
    EXPECT_EQ(Coins(), 16);
    EXPECT_EQ(Strip().OrderAreas().size(), 1u);
}

TEST_F(StripTest, CardsSortAndAReadyOneScrollsIntoView) {
    Begin();
    Order({11007}), Order({11008}), Order({11006, 11009}), Order({Peach}), Order({11203}), Order({11204});
    Order({11205}, OrderType::LimitTime), Order({11206}, OrderType::CrazeOrder);
    auto& scroll = Strip().Child<ScrollView>("");
    scroll.SetHorizontalPosition(1);
    Place(11006);
    int peach = Place(Peach);
    Run(1);
    EXPECT_EQ(Wishes(), (std::vector{11206, 11205, Peach, 11006, Apple, 11007, 11008, 11203, 11204}));
    EXPECT_LT(scroll.HorizontalPosition(), 0.1f);
    EXPECT_TRUE(BaseOrderManager::Instance().IsFinishAndOrderRequirement(Peach));

    MergeManager::Instance().RemoveBoardItem(peach, MergeBoardEnum::Main);
    BaseOrderManager::Instance().TryRemoveOrder(OrderType::CrazeOrder);
    Run(1);
    EXPECT_EQ(Wishes(), (std::vector{11205, 11006, Peach, Apple, 11007, 11008, 11203, 11204}));
}

// A producer may bring what an order asks for at any time.
TEST_F(StripTest, AFingerThatDragsTheStripKeepsIt) {
    Begin();
    for (int item : {11005, 11006, 11007, 11008, 11203, 11204}) Order({item});
    auto& scroll = Strip().Child<ScrollView>("");
    scroll.SetHorizontalPosition(1);
    PointerEvent finger;
    scroll.OnBeginDrag(finger);
    Place(11006);
    Run(1);
    EXPECT_GT(scroll.HorizontalPosition(), 0.9f);
    scroll.OnEndDrag(finger);
    Place(11008);
    Run(1);
    EXPECT_LT(scroll.HorizontalPosition(), 0.1f);
}

TEST_F(StripTest, ACardThatIsHalfHiddenScrollsAndIsServedItself) {
    Begin();
    Order({11205}, OrderType::LimitTime);
    for (int item : {11005, 11006, 11007, 11008, 11203, 11204}) Order({item});
    Play("option allow-orders", "run 1");
    OrderPtr last = Card(7).Order();
    Card(7).OnSpecialComplete(false);
    EXPECT_TRUE(Strip().IsMoving());
    Strip().ScrollToOrder();
    Run(0.5);
    EXPECT_FALSE(BaseOrderManager::CurrentOrders().Contains(last));
    EXPECT_GT(Strip().Child<ScrollView>("").HorizontalPosition(), 0.9f);
}

TEST_F(StripTest, ACardStandsStillWhileItsItemsFly) {
    Begin();
    Order({Apple});
    Place(Apple);  // either customer can have it
    Run(1);
    const BaseOrderArea& second = Card(1);
    Tap(Screen, Path(1, "Button"));
    Run(0.5);
    EXPECT_FALSE(Card(0).IsComplteTask());
    EXPECT_EQ(&Card(1), &second);
}

TEST_F(StripTest, TheTokensOfEventsFlyAndReportTheirLanding) {
    Begin();
    std::vector<std::string> landed;
    EventEnum::Day_LOOP_SCORE_UPDATE.Listen({&Strip(), [&] { landed.push_back("day"); }});
    EventEnum::FISH_CULTURE_SCORE_UPDATE.Listen({&Strip(), [&] { landed.push_back("fish"); }});
    const Node& badge = *Card(0).GetCellTransform(0);
    OrderDelivery::FlyDayLoop(3, badge.Position());
    OrderDelivery::FlyFishCulture(9, badge.Position());
    OrderDelivery::FlyStarJourney(11, {}, badge, 0.5f, Unowned([&] { landed.push_back("stars"); }));
    OrderDelivery::FlyStarJourney(0, {}, badge, 0.5f, Unowned([&] { landed.push_back("no stars"); }));
    Run(3);
    EXPECT_THAT(landed, testing::UnorderedElementsAre("day", "fish", "stars"));
}

TEST_F(StripTest, BadgesFollowTheirEventAndWidenTheCard) {
    static constexpr auto kind = OrderBadgeKind(99);  // belongs to no event
    static bool isOpen;
    static int times;
    struct Badge : OrderValueBadge {
        bool IsOpen() const override { return isOpen; }
        ResData ValueOf(const StorageOrderItem& order) const override {
            return {UserData::Energy, order.rewardNums[0] * times};
        }
    };
    isOpen = false;
    times = 1;
    OrderHooks::Instance().badge.Add(kind,
                                     [](BaseOrderArea& card) { card.AddBadge<Badge>(kind, OrderValueBadge::View); });
    Begin();
    float narrow = Card(0).GetNode().Size().x;
    EXPECT_TRUE(Strip().GetCardsWithBadge(kind).empty());
    isOpen = true;
    Run(1.1);
    EXPECT_EQ(static_cast<Badge*>(Card(0).Badge(kind))->Value(), 5);
    EXPECT_GT(Card(0).GetNode().Size().x, narrow);
    times = 2;  // the server has changed the event
    Run(1.1);
    EXPECT_EQ(static_cast<Badge*>(Card(0).Badge(kind))->Value(), 10);
}

TEST_F(StripTest, AnEventsEntryTakesItsPlaceBeforeTheCards) {
    Begin();
    for (const char* key : {"Dc_GameSoloRacing", "Dc_GamePigBank"})
        ActivityDynamicEntryManager::Instance().RegisterDynamicEntry(
            key, DynamicEntry::Of<Component>(key, EntryPlace::OrderStrip, "Prefabs/Home/DynamicHome_BindEmail",
                                             [] { return true; }));
    Run(1.1);
    Node* race = &Strip().DynamicParent().Child("Dc_GameSoloRacing");
    Node* pig = &Strip().DynamicParent().Child("Dc_GamePigBank");
    EXPECT_EQ(pig->SiblingIndex() + 1, race->SiblingIndex());
    EXPECT_EQ(race->SiblingIndex() + 1, Card(0).GetNode().SiblingIndex());
}

TEST_F(StripTest, TooManyEntriesLieUnderTheLastOneUntilItIsTapped) {
    constexpr auto tiles = "Root/TaskList/Viewport/Content/";
    Begin();
    std::vector<Node*> icons;
    for (const char* key : {"Dc_GamePigBank", "Dc_GameMomentsLight", "Dc_GameCatSwimming", "Dc_GameDetective",
                            "Dc_GameStarJourney", "Dc_GameSoloRacing", "Dc_GameCandy"}) {
        ActivityDynamicEntryManager::Instance().RegisterDynamicEntry(
            key, DynamicEntry::Of<Component>(key, EntryPlace::OrderStrip, "Prefabs/Samples/EventBoardEntry",
                                             [] { return true; }));
        icons.push_back(ActivityDynamicEntryManager::Instance().GetDynamicEntry(key));
    }
    for (size_t i = 0; i < 6; ++i) icons[i]->SetActive(true);
    Run(1.1);
    const float firstCard = Card(0).GetNode().LocalPosition().x;
    const Node& pile = Strip().DynamicParent().Child("More");
    EXPECT_FALSE(pile.IsActive());

    // One more does not push the customers away. What costs money makes room first, then the last in the strip.
    Node::Create("Price", &icons[0]->Child("Root"));
    icons[6]->SetActive(true);
    Run(1.1);
    EXPECT_EQ(Card(0).GetNode().LocalPosition().x, firstCard);
    for (size_t i = 0; i < icons.size(); ++i)
        EXPECT_EQ(icons[i]->Position() == pile.Position(), i == 0 || i == 6) << icons[i]->Name();

    // A prize that is due under the pile is told, but the button with an offer's price is no news.
    Node::Create("Button", &icons[0]->Child("Root"));
    Run(1.1);
    EXPECT_FALSE(pile.Child("Root/RedPoint").IsActive());
    Node::Create("Button", &icons[6]->Child("Root"));
    Run(1.1);
    EXPECT_TRUE(pile.Child("Root/RedPoint").IsActive());

    Tap(Screen, std::string(tiles) + "More");
    Run(0.4);
    EXPECT_GT(Card(0).GetNode().LocalPosition().x, firstCard);
    for (const Node* icon : icons) EXPECT_NE(icon->Position(), pile.Position());

    // A drag of the strip may begin between two icons.
    const Vec2 beside = WorldToScreen(pile.ToWorld({pile.Size().x / 2 + 3, 0}));
    for (auto phase : {TouchPhase::Began, TouchPhase::Ended}) Input::Feed(0, phase, beside), Run(0.1);
    EXPECT_GT(Card(0).GetNode().LocalPosition().x, firstCard);

    // Whoever goes on at the board has done with the pile.
    Play("tap cell 62", "run 0.1");
    EXPECT_EQ(Card(0).GetNode().LocalPosition().x, firstCard);
    Tap(Screen, std::string(tiles) + "More");
    Run(0.1);

    // A place that becomes free brings the pile to its end.
    icons[1]->SetActive(false);
    Run(1.1);
    EXPECT_FALSE(pile.IsActive());
    EXPECT_EQ(Card(0).GetNode().LocalPosition().x, firstCard);
}

TEST_F(StripTest, TheEnergyButtonCyclesAndATimedEightfoldRunsOut) {
    struct : EightFoldEnergyEvent {
        bool CanShowX8() const override { return true; }
    } event;
    Begin();
    event.Use();
    Play("option level 45", "run 1.1");
    EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    for (int multiply : {2, 4, 8}) {
        Tap(Screen, "Root/TaskList/EnergyTorrentBtn");
        Run(1.05);
        EXPECT_EQ(energy.GetMultiply(), multiply);
        EXPECT_TRUE(IsOpen(UINameConst::UIEnergyTorrentTips));  // the time of the tip before does not end this one
    }
    energy.SetX8EndTime(NowMs() + 1000);
    Run(2.1);
    EXPECT_EQ(energy.GetMultiply(), 4);
    EXPECT_FALSE(IsOpen(UINameConst::UIEnergyTorrentTips));
}

TEST_F(StripTest, TheFinderLeadsFromAWishToItsProducer) {
    constexpr int Tree = 100004, BigTree = 100005;
    Begin();
    MergeResourceManager& finder = MergeResourceManager::Instance();
    Place(Tree);
    int best = Place(BigTree);
    Run(0.6);
    Tap(Screen, Path(0, "RewardList/MergeTaskRewardItem0"));
    Run(0.6);
    Tap(UINameConst::UIPopupMergeInformation, "Root/Panel/GetButton");
    Run(0.6);
    Vec3 hand = Find(UINameConst::MergeResource, "").Position();
    EXPECT_LT((hand - MergeMainController::Get()->Board()->IndexToPosition(best)).Length(), 0.01f);
    Play(Format("tap cell {0}", best));
    EXPECT_FALSE(IsOpen(UINameConst::MergeResource));

    MergeManager::Instance().RemoveBoardItems(MergeBoardEnum::Main, {Tree});
    PutAside(best);
    finder.GetMergeResource(RowOf(Apple));
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupMergePackage));
    EXPECT_TRUE(finder.MergeResourceHandle(0));

    UIManager::Instance().CloseWindow(UINameConst::UIPopupMergePackage);
    MergeManager::Instance().RemoveBagItem(0, MergeBoardEnum::Main);
    UserData::Instance().AddRes(Tree, 1, {});
    finder.GetMergeResource(RowOf(Apple));
    finder.CancelMergeResource(MergeSourcesType::Reward);  // the tree still waits
    EXPECT_EQ(finder.MergeSources(), MergeSourcesType::Reward);
}

TEST_F(StripTest, OpenOrdersTakeOnAndLoseTheColourOfAnEvent) {
    Begin();
    struct : ThemeDecorationEvent {
        bool IsOpened() const override { return isOpen; }
        bool isOpen = false;
    } event;
    event.Use();
    const Node& pink = Card(0).Child("Root/RewardList/MergeTaskRewardItem0/PinkBG");
    for (bool isOpen : {true, false}) {
        event.isOpen = isOpen;
        Run(1.1);
        EXPECT_EQ(pink.IsActive(), isOpen);
    }
}
