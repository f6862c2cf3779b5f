// Players come back with saves that older versions of the game have written. What a later one keeps elsewhere must be
// fetched from its old place.
#include <map>

#include "debug/player/Belongings.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "events/kit/EventTrial.h"
#include "events/kit/model/RunSheets.h"
#include "events/sketchbook/MomentsLightModel.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "program/OldSave.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Offers.h"
#include "sdk/storage/records/PackEvents.h"
#include "store/model/ProductKind.h"
#include "store/model/StoreModel.h"

using namespace Game;

namespace {

class OldSavesTest : public OldSave {
protected:
    // Starts the game on a device on which that version was played last.
    void ComeBackFrom(const std::string& version) {
        LeaveSave(version);
        for (const auto& [event, run] : left["runs"])
            Files::Write(Files::Join(Files::DataFolder(), "events/" + event),
                         run["id"].As<std::string>() + '\n' + run["text"].As<std::string>());
        Launch();
        Play("clock +200", "option board");
    }

    // Starts the game as after an update from 48d5f314, which kept no rows of the schedule on the device.
    void Update() {
        const std::string rows = ActivityManager::RowsPath();
        QuitGame();
        Files::Delete(rows);
        StartGame();
    }

    static Amounts Gained(const Amounts& since) { return Sum(CountBelongings(), since, -1); }
};

// saves/7b7bdd3a was grown with that version: a player of level 45 has joined every event, has earned something in each
// and collected none of it, has bought a week of bread and waits for a payment. The texts of the runs lie beside the
// save, so it is paid as promised whatever later versions ship.
TEST_F(OldSavesTest, WhatThePlayerOwnsAndIsOwedIsThereOnce) {
    constexpr int Gem = UserData::Diamond, Coin = UserData::Coin, Energy = UserData::Energy;
    // That version itself paid this for the save. What is not listed had nothing uncollected.
    const std::map<std::string, Amounts> owed = {
        {"aquarium", {{Gem, 3}}},
        {"bell_fund", {{Gem, 3}}},
        {"bottle_post", {{Gem, 30}, {Energy, 110}}},
        {"cat_swim", {{Coin, 60}}},
        {"detective", {{20101, -28}}},  // its biscuits leave the board
        {"growing_gift", {{Energy, 100}}},
        {"melon2", {{Coin, 18}}},
        {"melon3", {{Coin, 18}}},
        {"melon5", {{Coin, 18}}},
        {"one_and_four", {{Gem, 155}, {Energy, 620}, {1003, 1}, {30201, 1}}},
        {"one_and_one", {{Gem, 35}, {Energy, 110}, {1002, 1}}},
        {"one_and_three", {{Gem, 100}, {Energy, 400}, {30101, 1}, {1100101, 1}}},
        {"one_and_two", {{Gem, 60}, {Energy, 240}, {30101, 1}, {1100101, 1}}},
        {"order_race", {{Gem, 4}}},
        {"parcel_path", {{Gem, 25}, {Energy, 100}, {1002, 1}}},
        {"pass1", {{Energy, 15}}},
        {"pass2", {{Energy, 15}}},
        {"pass3", {{Energy, 15}}},
        {"pass4", {{Energy, 15}}},
        {"pass5", {{Energy, 15}}},
        {"post_round", {{11104, 1}}},
        {"prescription", {{Energy, 15}}},
        {"regatta", {{Energy, 20}}},
        {"tombola", {{Coin, 12}, {Energy, 2}}},  // for a spin
        {"wishing_walk", {{11005, 1}}},
    };
    // The same for races that are over, which pay as soon as their runs are there.
    const Amounts won = {{Gem, 5 + 5}, {Coin, 30}, {Energy, 15}, {11205, 1}, {11303, 2}};
    ComeBackFrom("7b7bdd3a");
    const Amounts owned = CountBelongings();
    Amounts saved = {{Gem, 2589}, {Coin, 2442}, {Energy, 9996}};
    saved[UserData::Exp] = 2100 - 1350;  // levels ended at 40 then, and the player has saved enough for the next one
    saved[30701] = saved[10304] = 1;     // which brings these
    JsonValue save;
    ASSERT_TRUE(ReadJson(left["save"].As<std::string>(), save));
    for (const char* place : {"items", "bags", "vipBags", "buildingBags", "rewards"})
        for (const auto& item : save["StorageGame"]["mergeBoards"]["0"][place])
            if (const int id = item.value["id"].As<int>(); id > 0) ++saved[id];
    EXPECT_EQ(ToText(owned), ToText(saved));

    Protocol::SGetResActivities schedule;
    for (const auto& [event, run] : left["runs"]) AddRow(schedule, event, run["id"].As<std::string>());
    ActivityManager::Instance().ParseActivityServerData(schedule);
    Run(2);
    EXPECT_EQ(ToText(Gained(owned)), ToText(won)) << "while all runs go on";
    for (const auto& [event, run] : left["runs"]) EXPECT_TRUE(EventTrials::Find(event).model->IsRunning()) << event;

    for (const auto& [event, run] : left["runs"]) {
        const Amounts before = CountBelongings();
        Protocol::SGetResActivities next;
        AddRow(next, event, event + "-next");
        for (int answers = 0; answers < 2; ++answers) ActivityManager::Instance().ParseActivityServerData(next);
        const auto promised = owed.find(event);
        EXPECT_EQ(ToText(Gained(before)), ToText(promised == owed.end() ? Amounts() : promised->second)) << event;
    }

    // The payment was for a bundle of the last sketchbook.
    Amounts before = CountBelongings();
    const Config::TableShop& bundle = *StoreModel::GetShopConfigById(4900);
    ProductKind::Of(bundle)->grant(bundle);
    EXPECT_EQ(ToText(Gained(before)), ToText({{Gem, 130}, {Energy, 615}}));
    EXPECT_EQ(Sketchbook().GetAllBrushes(), 1 + 20);

    before = CountBelongings();
    Play("clock +700000", "run 5");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(ToText(Gained(before)), ToText({{Gem, 305}, {Energy, 1505}, {30101, 1}, {30201, 1}})) << "the loaves";
}

// --- Records as 48d5f314 left them

TEST_F(OldSavesTest, FreeStepsBehindAPaidOneArePaidWithoutTheListOfThem) {
    GoToBoard();
    Play("option level 45", "option energy 1000", "run 1");
    StorageHome& save = SavedHome();
    const Amounts before = CountBelongings();
    Amounts due;
    const char* chains[] = {"one_and_one", "one_and_two", "one_and_three",  "one_and_four",
                            "parcel_path", "bottle_post", "three_mornings", "three_mornings"};
    for (const char* chain : chains) {
        EventTrials::StartAndJoin(*EventTrials::Find(chain).model);
        due = Sum(due, CountRewards(EventTrials::Find(chain).trial.earn()));
    }
    for (auto* record : {&save.oneAndOne, &save.oneAndTwo, &save.oneAndThree, &save.oneAndFour}) {
        (*record)->endTime = 0;
        (*record)->unCollectRewards.Clear();
    }
    for (auto* record : {&save.giftBagLink, &save.giftBagLinkTwo}) {
        (*record)->activityId = "";
        (*record)->endTime = 0;
        (*record)->unCollectRewards.Clear();
    }
    save.continueRecharge->unCollectRewards.Clear();
    EXPECT_NE(Gained(before), due);

    Update();
    for (const char* run : {"next", "the one after"}) {
        for (const char* chain : chains) EventTrials::Schedule(*EventTrials::Find(chain).model, {.id = run});
        EXPECT_EQ(ToText(Gained(before)), ToText(due)) << run;
    }
}

TEST_F(OldSavesTest, BrushesInTheRecordWaitForTheNextSketchbook) {
    StartGame();
    EventTrials::StartAndJoin(Sketchbook());
    Sketchbook().Storage().spareBrush = 20;
    Play("clock +200000");
    for (int start = 0; start < 2; ++start) Update();
    EventTrials::Schedule(Sketchbook(), {.id = "next"});
    Run(1.1);
    EXPECT_EQ(Sketchbook().GetBrush(), 1 + 20);
}

TEST_F(OldSavesTest, AWalkIsSettledByTheTextInItsRecord) {
    const std::string gateOfTwoStars = R"({
        "starjourneyconfig": [{"Id": 1, "StarNum": 1, "DiscountLimit": 9, "Discount": 50, "Coefficient": 1}],
        "starjourneytasklimit": [], "starjourneystage": [{"Id": 1, "StarNum": 2, "ItemNum": [1], "ItemWeight": [1],
            "Random5OrderRange": [0, 0], "Random4OrderRange": [0, 0], "RandomOtherOrderRange": [0, 0],
            "Random5OrderNum": [0], "Random4OrderNum": [0], "RandomOtherOrderNum": [0],
            "Random5OrderWeight": [1], "Random4OrderWeight": [1], "RandomOtherOrderWeight": [1]}]})";
    GoToBoard();
    StarJourneyModel& walk = StarJourneyModel::Instance();
    EventTrials::RaiseLevelFor(walk);
    EventTrials::Schedule(walk, {.config = gateOfTwoStars});
    walk.AddStar(10);
    SavedHome().starJourney->configJson = gateOfTwoStars;
    RunSheets{}.Write(walk.Info().key);
    auto countItems = [] {
        int items = 0;
        for (const auto& [id, count] : CountBelongings()) items += UserData::IsResource(id) ? 0 : count;
        return items;
    };
    const int before = countItems();
    Update();
    Play("clock +200000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(countItems(), before + 5);
}

}
