#include <algorithm>

#include "GameTest.h"
#include "config/global/ShopTables.h"
#include "events/hunts/dig/GardenTreasureModel.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/StorageManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

constexpr int Spade = UserData::GardenShovel, Firecracker = UserData::GardenBomb;

class GardenTreasureTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        EventTrials::StartAndJoin(Dig());
    }
    static GardenTreasureModel& Dig() { return GardenTreasureModel::Instance(); }
    static int Count(int tool) { return UserData::Instance().GetRes(tool); }
    static void Give(int tool, int count) { UserData::Instance().AddRes(tool, count, {}); }
    // The lawn has three rows and columns, and sticks in the cells 0, 1 and 7, 8.
    static void DealTwoSticks() {
        Dig().Storage().boardId = 1;
        Dig().Storage().openGrids.Clear();
        Dig().Storage().getShapes.Clear();
    }
};

TEST_F(GardenTreasureTest, EnergyBringsOneSpadeAtATimeAndKeepsTheSurplus) {
    auto tap = [](int doublings) {
        BoardHooks::Instance().energyTapped.Raise({.board = MergeBoardEnum::Main, .doublings = doublings});
    };
    Dig().Storage().energyCost = 9;
    tap(3);
    EXPECT_EQ(Count(Spade), 6);
    EXPECT_EQ(Dig().ToNextShovel(), (Progress{.have = 7, .need = 10}));
    Dig().Storage().energyCost = 25;
    tap(0);
    tap(0);
    EXPECT_EQ(Count(Spade), 8);
    EXPECT_EQ(Dig().ToNextShovel().have, 7);
    Dig().Storage().isRandomLevel = true;
    tap(3);
    EXPECT_EQ(Dig().ToNextShovel().have, 7);
}

TEST_F(GardenTreasureTest, ABlastNeverReachesTheNextLawn) {
    DealTwoSticks();
    Give(Firecracker, 3);
    EXPECT_THAT(Dig().Dig(Spade, 0)->things, IsEmpty());
    EXPECT_THAT(Dig().Dig(Spade, 1)->things, ElementsAre(0));
    EXPECT_FALSE(Dig().Dig(Firecracker, 1)) << "it is open";
    EXPECT_EQ(Count(Firecracker), 3);

    std::optional<DigResult> blast = Dig().Dig(Firecracker, 8);
    EXPECT_THAT(blast->cells, UnorderedElementsAre(5, 7, 8));
    EXPECT_THAT(blast->things, ElementsAre(1));
    EXPECT_TRUE(blast->prizes);
    EXPECT_EQ(Count(Firecracker), 2);
    EXPECT_EQ(Dig().Storage().normalLevelId, 2);
    EXPECT_EQ(Dig().Storage().openGrids.Count(), 0u);
    EXPECT_EQ(Dig().Storage().getShapes.Count(), 0u);
    EXPECT_EQ(blast->progress, 100);
    EXPECT_EQ(Dig().GetProgress(), 100);
}

TEST_F(GardenTreasureTest, AFindOutlivesTheGameThatIsKilledBeforeItsFlight) {
    DealTwoSticks();
    Dig().Dig(Spade, 0);
    Dig().Dig(Spade, 1);
    Run(0.1);
    KillGame();
    RestartKilledGame();
    EventTrials::Schedule(Dig(), {});
    EXPECT_TRUE(Dig().IsFound(0));
    EXPECT_EQ(Count(Spade), 3);
}

// What is left at the end goes. What arrives later stays for the next run.
TEST_F(GardenTreasureTest, ToolsThatComeTooLateWaitForTheNextRun) {
    const Config::TableShop& pack = *StoreModel::GetShopConfigById(4600);
    Give(Spade, 4);
    Play("clock +200000");
    Dig().Deliver(pack);
    EventTrials::Schedule(Dig(), {.id = "next"});
    EXPECT_EQ(Count(Spade), 5 + 10);
    EXPECT_EQ(Count(Firecracker), 3);

    while (EventTrials::Find("big_dig").trial.earn().size() > 0) continue;
    EXPECT_TRUE(Dig().IsFinished());
    EXPECT_TRUE(Dig().Dig(Spade, 0)) << "what is left can be used";
    Dig().Deliver(pack);
    EventTrials::Schedule(Dig(), {.id = "third"});
    EXPECT_EQ(Count(Spade), 5 + 10);
    EXPECT_EQ(Count(Firecracker), 3);
}

TEST_F(GardenTreasureTest, WhoeverHasFinishedTheDigHearsTheGoodbyeOnce) {
    EXPECT_FALSE(Dig().SayGoodbye());
    while (!Dig().IsFinished()) EventTrials::Find("big_dig").trial.earn();
    EXPECT_TRUE(Dig().SayGoodbye());
    EventTrials::Schedule(Dig(), {.end = 3600});
    EXPECT_FALSE(Dig().SayGoodbye());
}

TEST_F(GardenTreasureTest, ALawnWithNothingLeftToDigAtIsDone) {
    DealTwoSticks();
    for (int cell = 0; cell < 9; ++cell) Dig().Storage().openGrids.Add(cell);
    EventTrials::Schedule(Dig(), {.end = 3600});  // with new sheets, say
    EXPECT_EQ(Dig().Storage().normalLevelId, 2);
    EXPECT_EQ(Dig().Storage().openGrids.Count(), 0u);
}

TEST_F(GardenTreasureTest, ALawnThatATesterChoosesIsDealtOut) {
    auto isDealt = [](int id) {
        const auto& sheets = GardenTreasureConfigManager::Instance();
        const auto boards = sheets.GardenTreasureLevelConfigList.Find(id)->BoardConfigIds;
        return std::ranges::find(boards, Dig().Storage().boardId.Get()) != boards.end();
    };
    Play("option NormalLevelId 3");
    EXPECT_TRUE(isDealt(3));
    EXPECT_THROW(Play("option NormalLevelId 999999"), std::exception);
    EventTrials::Find("big_dig").trial.earn();
    EXPECT_EQ(Dig().Storage().normalLevelId, 4);
    Play("option IsRandomLevel on");
    EXPECT_TRUE(isDealt(Dig().Storage().randomLevelId));
}

TEST_F(GardenTreasureTest, TheRunMayBeProlongedWhileAFindIsInTheAir) {
    constexpr const char* tap = "tap Activity/GardenTreasure/UIGardenTreasureMain Root/Grid/Lawn/Turfs/{0}";
    DealTwoSticks();
    Play("option guide-finish");
    Play("option open Activity/GardenTreasure/UIGardenTreasureMain");
    Play("run 1");
    EventTrials::Schedule(Dig(), {.end = 3600});
    for (int turf : {1, 2}) {
        Play(Format(tap, turf));
        Play("run 0.1");
    }
    EXPECT_TRUE(Dig().IsFound(0));
}

// The turfs of the first blast are still leaving when the second one is aimed.
TEST_F(GardenTreasureTest, OnlyClosedCellsAreMarked) {
    constexpr const char* window = "Activity/GardenTreasure/UIGardenTreasureMain";
    DealTwoSticks();
    Give(Firecracker, 2);
    Play("option guide-finish");
    Play(Format("option open {0}", window));
    Play("run 1");
    Play(Format("tap {0} Root/ButtonGroup/Small", window));
    for (int turf : {1, 1, 3}) {
        Play(Format("tap {0} Root/Grid/Lawn/Turfs/{1}", window, turf));
        Play("run 0.1");
    }
    const Node& marks = UIManager::Instance().GetOpenedWindowByPath(window)->Child("Root/Grid/Lawn/Marks");
    EXPECT_EQ(std::ranges::count_if(marks.Children(), &Node::IsActiveSelf), 2);
}

// The player before them is in the middle of a run, and the game stands at the login window for a while.
TEST_F(GardenTreasureTest, ToolsThatCameTooLateStayWithWhoeverSignsInHere) {
    Give(Spade, 4);
    Play("clock +200000");
    Dig().Deliver(*StoreModel::GetShopConfigById(4600));
    StorageManager& save = StorageManager::Instance();
    const std::string mine = save.ToJson();
    EventTrials::Schedule(Dig(), {.id = "next"});
    Run(1.5);

    save.Clear();
    save.FromJson(mine);
    EventManager::Trigger(ProfileReplacedEvent{.clear = true});
    Run(2.5);
    Play("option home");
    EventTrials::Schedule(Dig(), {.id = "next"});
    EXPECT_EQ(Count(Spade), 5 + 10);
    EXPECT_EQ(Count(Firecracker), 3);
}

// The last lawn leads to them, but the event counts as over.
TEST_F(GardenTreasureTest, RandomLawnsFollowOneAnotherAndPay) {
    while (!EventTrials::Find("big_dig").trial.earn().empty()) continue;
    EXPECT_FALSE(Dig().IsAvailable());
    Give(Spade, 5 * 49);
    EXPECT_EQ(Dig().Track().Steps().size(), 1u);
    for (int round = 0; round < 5; ++round) {
        const int board = Dig().Storage().boardId, energy = UserData::Instance().GetRes(UserData::Energy);
        EXPECT_EQ(Dig().GetProgress(), 0);
        int progress = 0;
        for (int cell = 0, lawn = Dig().Storage().showLevelId; lawn == Dig().Storage().showLevelId; ++cell) {
            std::optional<DigResult> result = Dig().Dig(Spade, cell);
            ASSERT_TRUE(result);
            progress = result->progress;
        }
        EXPECT_EQ(progress, 100);
        EXPECT_NE(Dig().Storage().boardId, board);
        EXPECT_EQ(UserData::Instance().GetRes(UserData::Energy), energy + 10);
    }
    EXPECT_EQ(Dig().Storage().showLevelId, 17);
}

TEST_F(GardenTreasureTest, ARunThatLosesTheLawnInPlayStartsNothingAnew) {
    GardenTreasureConfigManager& sheets = GardenTreasureConfigManager::Instance();
    Dig().Storage().normalLevelId = Dig().Storage().showLevelId = 9;
    SheetTexts::LoseRows(sheets.GardenTreasureLevelConfigList,
                         [](const auto& level) { return level.Id >= 5 && !level.IsRandom; });
    EventTrials::Schedule(Dig(), {.end = 3600});
    EXPECT_TRUE(Dig().IsFinished());
}

TEST_F(GardenTreasureTest, ATextWithALawnThatCannotBePlayedIsRefused) {
    auto sheets = GardenTreasureConfigManager::Instance();
    EXPECT_EQ(SheetTexts::SlipIn(sheets), "");
    for (const char* lawn : {R"("33")", R"("34", "12;0:0;0:1")", R"("22", "11;0:0")", R"("1111", "11;0:0")",
                             R"("33", "12;0:2;0:3")", R"("33", "12")", R"("33", "19;0:0")", R"("33", "x;0:0")"}) {
        sheets.GardenTreasureBoardConfigList.Read(std::string(R"([{"Id": 1, "LevelConfig": [)") + lawn + "]}]");
        EXPECT_FALSE(sheets.GetBoardData(1)) << lawn;
        EXPECT_THAT(SheetTexts::SlipIn(sheets), HasSubstr("gardentreasureboardconfig, row 1: LevelConfig is")) << lawn;
    }
    sheets.GardenTreasureBoardConfigList.Read(R"([{"Id": 1, "LevelConfig": ["1010", "21;8:9;9:9"]}])");
    EXPECT_THAT(sheets.GetBoardData(1)->things.front().cells, ElementsAre(89, 99));
}

TEST_F(GardenTreasureTest, TheShelfHoldsWhateverALargeLawnHides) {
    constexpr const char* window = "Activity/GardenTreasure/UIGardenTreasureMain";
    std::string lawn = R"("1010")";
    for (int row = 0; row < 10; ++row)
        for (int column : {0, 5}) lawn += Format(R"(, "12;{0}:{1};{0}:{2}")", row, column, column + 1);
    GardenTreasureConfigManager::Instance().GardenTreasureBoardConfigList.Read(R"([{"Id": 1, "LevelConfig": [)" + lawn +
                                                                               "]}]");
    DealTwoSticks();
    Play(Format("option open {0}", window), "run 1");
    const Node& shelf = Find(window, "Root/Treasure/Places");
    const float left = shelf.LocalRect().x, right = left + shelf.Size().x;
    for (const Node* place : shelf.Children()) {
        if (!place->IsActiveSelf()) continue;
        EXPECT_GT(place->Size().x, 15);
        EXPECT_GE(place->LocalPosition().x, left);
        EXPECT_LE(place->LocalPosition().x, right);
    }
}

// Only a later version knows the first prize.
TEST_F(GardenTreasureTest, AnUnknownPrizeCostsNoLawn) {
    auto sheets = GardenTreasureConfigManager::Instance();
    sheets.GardenTreasureLevelConfigList.Read(
        R"([{"Id": 1, "BoardConfigIds": [1], "RewardId": [7777777, 101], "RewardNum": [1, 9]},
            {"Id": 2, "BoardConfigIds": [1], "IsRandom": true}])");
    EXPECT_EQ(SheetCheck::FindSlip(sheets), "");
    ASSERT_FALSE(sheets.NormalLevels().empty());
    EXPECT_EQ(sheets.NormalLevels().front()->Rewards(), (ResList{{UserData::Diamond, 9}}));
}

// Two lawns are done. Then the ids of the others change.
TEST_F(GardenTreasureTest, TheDigGoesOnAtTheSamePlaceWhateverTheLawnsAreCalled) {
    for (int lawn = 0; lawn < 2; ++lawn) EventTrials::Find("big_dig").trial.earn();
    JsonValue text = SheetTexts::LoadBuiltIn(Dig()), rows(JsonValue::Kind::List);
    const std::string source = "Configs/GardenTreasure/gardentreasure/gardentreasurelevelconfig";
    for (const auto& row : text[source]) {
        JsonValue level = row.value;
        level.Set("Id", row.value["Id"].As<int>() + 100);
        rows.Add(std::move(level));
    }
    text.Set(source, rows);
    EventTrials::Schedule(Dig(), {.end = 3600, .config = SheetTexts::ToText(text)});
    EXPECT_EQ(Dig().Storage().normalLevelId, 103);
    EXPECT_TRUE(Dig().CurrentLawn());
    EventTrials::Find("big_dig").trial.earn();
    EXPECT_EQ(Dig().Storage().normalLevelId, 104);
}

}
