#include <algorithm>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardShops.h"
#include "events/album/windows/CardShows.h"
#include "events/album/windows/UICardBookController.h"
#include "events/kit/EventTrial.h"
#include "events/offers/card_bundle/CardPackModel.h"
#include "events/offers/one_or_all/OneOrAllDeal.h"
#include "framework/MyGame.h"
#include "framework/Presence.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class AlbumInPlayTest : public GameTest {
protected:
    void SetUp() override {
        StartGame();
        EventTrials::RaiseLevelFor(CardCollectionActivityModel::Instance());
    }
    static void Begin() { EventTrials::Schedule(CardCollectionActivityModel::Instance(), {}); }
    static int Energy() { return UserData::Instance().GetRes(UserData::Energy); }
    static int ShownEnergy() { return CurrencyGroupManager::Instance().GetShown(UserData::Energy); }
};

TEST_F(AlbumInPlayTest, WithoutAnAlbumRewardsShowWhatPacksTurnInto) {
    const int before = Energy();
    CommonRewardManager::Instance().PopCommonReward({{911, 1}, {917, 2}}, Grant::Now, Protocol::ItemChangeReason{});
    EXPECT_EQ(Energy(), before + 70);
    EXPECT_EQ(ShownEnergy(), before) << "the counter waits for the flight";
    Run(2);
    Node& sum = Find(UINameConst::UIPopupReward, "Root/rewardGroup/reward3");
    EXPECT_EQ(sum.Child<Image>("Icon").GetSprite(), UserData::GetResourceIcon(UserData::Energy));
    EXPECT_EQ(sum.Child<Text>("Text").GetText(), "70");
    Play("tap Home/UIPopupReward Root/getRward", "until idle");
    EXPECT_EQ(ShownEnergy(), before + 70);
}

TEST_F(AlbumInPlayTest, TheBundleIsOnlySoldWhileAnAlbumTakesItsCards) {
    CardPackModel& bundle = CardPackModel::Instance();
    EventTrials::RaiseLevelFor(bundle);
    EventTrials::Schedule(bundle, {});
    EXPECT_FALSE(bundle.IsOnOffer());
    Begin();
    EXPECT_TRUE(bundle.IsOnOffer());
}

TEST_F(AlbumInPlayTest, ABundleWithoutAFormerPriceStrikesNothingOut) {
    Begin();
    CardPackModel& bundle = CardPackModel::Instance();
    EventTrials::RaiseLevelFor(bundle);
    for (int formerRow : {8101, 0}) {
        const std::string row = std::to_string(formerRow);
        EventTrials::Schedule(bundle, {.id = row,
                                       .config = R"({"cardpackconfig": [{"Id": 1, "RewardId": [101], "Amount": [120],
                                                     "ShopId": 8100, "ShowShopId": )" +
                                                 row + "}]}"});
        UIManager::Instance().OpenWindow(UINameConst::UIPopupCardPack);
        const Node& button = Find(UINameConst::UIPopupCardPack, "Root/RewardItem/BuyButton");
        EXPECT_EQ(button.Child("PriceText").IsActive(), formerRow > 0);
        UIManager::Instance().CloseWindow(UINameConst::UIPopupCardPack, CloseMode::Destroy);
    }
}

TEST_F(AlbumInPlayTest, ALatePaymentForAnEarlierRunClosesTheWindowOfTheBundle) {
    Begin();
    CardPackModel& bundle = CardPackModel::Instance();
    EventTrials::RaiseLevelFor(bundle);
    EventTrials::Schedule(bundle, {.id = "first"});
    const Config::TableShop& row = *Config::GlobalConfigManager::GetTableShopByID(bundle.Pack()->ShopId);
    bundle.NotePurchaseStarted(row);
    EventTrials::Schedule(bundle, {.id = "second"});
    UIManager::Instance().OpenWindow(UINameConst::UIPopupCardPack);
    Run(1);
    ASSERT_TRUE(IsOpen(UINameConst::UIPopupCardPack));
    bundle.Deliver(row);
    EXPECT_FALSE(bundle.IsOnOffer());
    Play("until window Home/UIPopupReward", "run 2");
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupCardPack)) << "it goes after the rewards, not behind them";
    Play("back", "run 4");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupCardPack));
}

TEST_F(AlbumInPlayTest, PacksGoIntoTheAlbumBeforeTheScheduleHasComeAgain) {
    Begin();
    RestartGame();
    UserData::Instance().AddRes(917, 2, Protocol::ItemChangeReason{});
    EXPECT_EQ(UserData::Instance().GetRes(917), 2);
    Play("clock +180000");
    UserData::Instance().AddRes(917, 1, Protocol::ItemChangeReason{});
    EXPECT_EQ(UserData::Instance().GetRes(917), 3) << "the album may have been prolonged";
    ActivityManager::Instance().ParseActivityServerData({});
    UserData::Instance().AddRes(917, 1, Protocol::ItemChangeReason{});
    EXPECT_EQ(UserData::Instance().GetRes(917), 3) << "the album is over";
    EXPECT_EQ(SavedHome().cardCollectionActivity.Count(), 1) << "its record stays";
}

TEST_F(AlbumInPlayTest, NoPackTurnsIntoEnergyBeforeTheEndOfTheAlbumIsCertain) {
    Begin();
    Play("clock +180000");
    for (bool isRestarted : {false, true}) {
        if (isRestarted) RestartGame();
        ActivityManager::Instance().ParseActivityServerData({});
        const int before = UserData::Instance().GetRes(917);
        for (bool isCertain : {false, true}) {
            APIManager::Instance().TrustDeviceClock(isCertain);
            UserData::Instance().AddRes(917, 1, Protocol::ItemChangeReason{});
            EXPECT_EQ(UserData::Instance().GetRes(917), before + 1) << isRestarted << isCertain;
        }
    }
}

TEST_F(AlbumInPlayTest, JarsWithCardsAreOnlySoldWhileAnAlbumIsOpen) {
    MultipleGiftModel& jars = MultipleGiftModel::Instance();
    EventTrials::RaiseLevelFor(jars);
    EventTrials::Schedule(jars, {.end = 360'000, .config = R"({"threegiftconfig": [
        {"id": 1, "shopId": 7401, "contain": [101, 923], "containCount": [50, 1]}],
        "threegiftlevelconfig": [{"id": 1, "packageList": [1], "shopId": 7400, "discount": 30}]})"});
    EXPECT_FALSE(jars.IsOnOffer());
    Begin();
    EXPECT_TRUE(jars.IsOnOffer());
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupMultipleGift);
    Run(2);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupMultipleGift));
    Play("clock +180000", "run 2");
    EXPECT_TRUE(jars.IsRunning());
    EXPECT_FALSE(jars.IsOnOffer());
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupMultipleGift));
}

TEST_F(AlbumInPlayTest, EveryAlbumOfTheTablesHasWindowsAndIconsOfItsOwn) {
    LoadSheets<Config::CardCollectionConfigManager>(R"({"cardcollectiontheme": [{"Id": 1}, {"Id": 2}],
        "cardcollectioncardbook": [{"Id": 201, "ThemeId": 2}], "cardcollectioncarditem": [{"Id": 1}],
        "cardcollectioncardpackage": [{"Id": 7}], "cardcollectioncardpackageitem": [{"Id": 1}],
        "cardcollectionwildcard": [{"Id": 103}], "cardcollectioncardpackageexchange": [{"Id": 917}],
        "cardcollectionexchangepack": [{"Id": 1}]})");
    MyGame::Instance().Load(LoadStep::OtherModels, LoadStep::OtherModels);
    for (const char* window : {"Card2/UICardMain", "Card2/UICardReward", "Card2/UICardHelp"})
        EXPECT_TRUE(UIManager::Instance().FindWindowClass(window)) << window;
    EventTrials::Schedule(CardCollectionActivityModel::Instance(),
                          {.config = R"({"cardcollectionthemeconfig": [{"Id": 1, "ThemeId": 2}]})"});
    const auto* icon = Registry<DynamicEntryLook>::Find(&DynamicEntryLook::key, "Dc_HomeCardCollection");
    EXPECT_EQ(icon->path(), "Prefabs/Card2/DynamicHome_CardCollection");
}

TEST_F(AlbumInPlayTest, TheFirstAndTheLastBookShowTheirOwnCards) {
    Begin();
    GuideSubSystem::Instance().ForceFinished(426);  // the lesson in the book
    for (int id : {10101, 10901}) CardCollectionModel::GetCardItemState(id)->CollectOneCard(GetCardSource::Debug, "");
    for (const auto& [book, page] : {std::pair(101, 0), std::pair(109, 2)}) {
        UICardBookController::Open(1, book);
        Run(1);
        Tap("Card1/UICardBook", Format("Root/Scroll View/Viewport/Content/Page{0}/Card0", page));
        Run(1);
        Tap("Card1/UICardBook", "Root/UICardView/Root/CloseButton");
        Run(1);
        UIManager::Opened<UICardBookController>()->CloseNow();
    }
}

TEST_F(AlbumInPlayTest, APageThatIsUsedAgainHidesThePlacesOfALongerBook) {
    LoadSheets<Config::CardCollectionConfigManager>(R"({"cardcollectiontheme": [{"Id": 1, "CardBooks": [1, 2, 3, 4]}],
        "cardcollectioncardbook": [{"Id": 1, "ThemeId": 1, "Cards": [11, 12]}, {"Id": 2, "ThemeId": 1},
        {"Id": 3, "ThemeId": 1}, {"Id": 4, "ThemeId": 1, "Cards": [41]}],
        "cardcollectioncarditem": [{"Id": 11, "ThemeId": 1}, {"Id": 12, "ThemeId": 1}, {"Id": 41, "ThemeId": 1}],
        "cardcollectioncardpackage": [{"Id": 7}], "cardcollectioncardpackageitem": [{"Id": 1}],
        "cardcollectionwildcard": [{"Id": 103}], "cardcollectioncardpackageexchange": [{"Id": 917}],
        "cardcollectionexchangepack": [{"Id": 1}]})");
    Begin();
    GuideSubSystem::Instance().ForceFinished(426);  // the lesson in the book
    UICardBookController::Open(1, 1);
    Run(1);
    const Node& page = Find("Card1/UICardBook", "Root/Scroll View/Viewport/Content/Page0");
    EXPECT_TRUE(page.Child("Card1").IsActiveSelf());
    for (int turn = 0; turn < 3; ++turn) {
        Tap("Card1/UICardBook", "Root/RightButton");
        Run(0.5);
    }
    EXPECT_TRUE(page.Child("Card0").IsActiveSelf());
    EXPECT_FALSE(page.Child("Card1").IsActiveSelf());
}

TEST_F(AlbumInPlayTest, ABookThatIsFilledAfterTheEndShowsWhatItPays) {
    Begin();
    Play("clock +180000");
    for (int i = 0; i < 2; ++i) ActivityManager::Instance().ParseActivityServerData({});
    for (int id = 10101; id <= 10109; ++id)
        CardCollectionModel::GetCardItemState(id)->CollectOneCard(GetCardSource::Debug, "");
    const int before = Energy();
    const ResList rewards = CardCollectionModel::CollectNextReward()->rewards;
    auto energy = std::ranges::find(rewards, UserData::Energy, &ResData::id);
    ASSERT_NE(energy, rewards.end()) << "the album takes no pack any more";
    EXPECT_EQ(Energy(), before + energy->count);
    EXPECT_EQ(std::ranges::count(rewards, UserData::CardPackageFreeLevel5, &ResData::id), 0);
}

TEST_F(AlbumInPlayTest, TheQuestionAboutAWildCardEndsWithTheAlbum) {
    Begin();
    GuideSubSystem::Instance().ForceFinished(426);  // the lesson in the book
    CardCollectionModel::AddWildCard(105, 1, "");
    UICardBookController::Open(1, 101);
    Run(1);
    Tap("Card1/UICardBook", "Root/Scroll View/Viewport/Content/Page0/Card0");
    Run(1);
    ASSERT_TRUE(IsOpen(UINameConst::UINotice));
    Play("clock +180000", "run 3");
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
    EXPECT_EQ(CardCollectionModel::GetWildCardCount(105), 1);
}

TEST_F(AlbumInPlayTest, ABookThatClosesWithItsPlayerMarksNothingAsSeen) {
    Begin();
    const CardCollectionCardItemState card = *CardCollectionModel::GetCardItemState(10101);
    card.CollectOneCard(GetCardSource::Debug, "");
    for (bool isThere : {false, true}) {
        UICardBookController::Open(1, 101);
        Run(0.5);
        if (!isThere) Framework::Presence::Instance().End();
        UIManager::Opened<UICardBookController>()->CloseNow();
        EXPECT_EQ(card.IsUnViewed(), !isThere);
        Framework::Presence::Instance().Begin();
    }
}

TEST_F(AlbumInPlayTest, AKillDoesNotCloseAPackWhoseCardsHaveBeenSeen) {
    constexpr int pack = 1011;
    Begin();
    CardCollectionModel::AddCardPackage(pack, 1, "");
    Run(6);
    ASSERT_TRUE(CardShows::Instance().TryOpenSingleCardPackage(pack));
    Run(3);
    KillGame();
    RestartKilledGame();
    EXPECT_TRUE(CardAlbum::Album().unOpenPackageList.IsEmpty());
    EXPECT_FALSE(CardAlbum::Album().collectedCards.IsEmpty());
}

TEST_F(AlbumInPlayTest, TheCounterWaitsForWhatASwapBrings) {
    Begin();
    for (int i = 0; i < 30; ++i) CardCollectionModel::GetCardItemState(10101)->CollectOneCard(GetCardSource::Debug, "");
    const int before = Energy();
    UIManager::Open<UIPopupCardShopMainController>({CardAlbum::Sheets().CardCollectionExchangePackList.First()});
    Run(1);
    Tap(UINameConst::UIPopupCardShopMain, "Root/Button");
    Run(2);
    EXPECT_EQ(Energy(), before + 20);
    EXPECT_EQ(ShownEnergy(), before);
    Tap(UINameConst::UIPopupCardShopReward, "Root/ButtonClose");
    Play("run 1", "until idle");
    EXPECT_EQ(ShownEnergy(), before + 20);
}

}
