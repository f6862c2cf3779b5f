#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/packs/PackRows.h"
#include "framework/Singleton.h"
#include "game/merge/model/MergeManager.h"

namespace Config {

// --- The parcel that the event gives out. Only the first row of the setting counts.

struct ActivitySurpriseBoxSetting {
    Field<int> Id{"Id"};
    Field<int> ActivityTime{"ActivityTime"};              // minutes that an open parcel lasts
    Field<int> MergeId{"MergeId"};                        // the item
    Field<int> InTemporaryBagTime{"InTemporaryBagTime"};  // minutes that it waits to be opened
    Field<int> RewardLevel{"RewardLevel"};                // from this level on, the second box counts
};

struct ActivitySurpriseBoxSlot {
    Field<int> Id{"Id"};  // the slot of the order
    Field<int> ItemBoxId{"ItemBoxId"};
    Field<int> ItemBoxId2{"ItemBoxId2"};
};

// What a box may hold: the columns of TableItemBox, and its picture.
struct ActivitySurpriseBoxReward {
    Field<int> Id{"Id"};
    Field<std::string> Note{"Note"};  // unused
    Field<std::string> Name{"Name"};  // unused
    Field<std::string> Image{"Image"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> UnderLimit{"UnderLimit"};
    Field<Ints> MaxLimit{"MaxLimit"};
    Field<int> Weighttype{"Weighttype"};
    Field<Ints> Weight{"Weight"};
};

class SurpriseBoxConfigManager : public FeatureConfig<SurpriseBoxConfigManager> {
public:
    static constexpr const char* path = "Configs/SurpriseBox/surprisebox";
    Table<ActivitySurpriseBoxSetting> ActivitySurpriseBoxSettingList{"activitysurpriseboxsetting"};
    Table<ActivitySurpriseBoxSlot> ActivitySurpriseBoxSlotList{"activitysurpriseboxslot"};
    Table<ActivitySurpriseBoxReward> ActivitySurpriseBoxRewardList{"activitysurpriseboxreward"};

    void Check(Game::SheetCheck& check) {
        using Setting = ActivitySurpriseBoxSetting;
        using Slot = ActivitySurpriseBoxSlot;
        using Box = ActivitySurpriseBoxReward;
        check.HasRows(ActivitySurpriseBoxSettingList);
        check.AboveZero(ActivitySurpriseBoxSettingList, &Setting::ActivityTime, &Setting::InTemporaryBagTime);
        check.Minutes(ActivitySurpriseBoxSettingList, &Setting::ActivityTime);
        check.Minutes(ActivitySurpriseBoxSettingList, &Setting::InTemporaryBagTime);
        check.Each(ActivitySurpriseBoxSettingList, &Setting::MergeId, "a parcel",
                   [](int id) { return Game::MergeManager::IsSurpriseBox(GameConfigManager::GetItemConfig(id)); });
        for (auto box : {&Slot::ItemBoxId, &Slot::ItemBoxId2})
            check.Each(ActivitySurpriseBoxSlotList, box, "a box, or 0",
                       [this](int id) { return id < 1 || ActivitySurpriseBoxRewardList.Find(id); });
        check.Goods(ActivitySurpriseBoxRewardList, &Box::RewardId, &Box::MaxLimit);
        check.Pairs(ActivitySurpriseBoxRewardList, &Box::MaxLimit, &Box::RewardId);
        check.Pairs(ActivitySurpriseBoxRewardList, &Box::UnderLimit, &Box::RewardId);
        check.Each(ActivitySurpriseBoxRewardList, &Box::Weight, "a weight for each thing", [](const Box& box) {
            constexpr int drawsOne = 1;
            return box.Weighttype != drawsOne || Game::SheetCheck::AreWeights(box.Weight, box.RewardId.size());
        });
    }
};

// --- The parcel that works at any time. Its boxes lie in the table of item boxes.

struct TableLocalSurpriseBoxSetting {
    Field<int> id{"id"};
    Field<int> activityTime{"activityTime"};              // minutes that an open parcel lasts
    Field<int> inTemporaryBagTime{"inTemporaryBagTime"};  // unused
};

struct TableLocalSurpriseBoxSlot {
    Field<int> id{"id"};  // the slot of the order
    Field<int> itemBoxId{"itemBoxId"};
};

class LocalSurpriseBoxManager : public Framework::Singleton<LocalSurpriseBoxManager> {
public:
    Table<TableLocalSurpriseBoxSetting> settings;
    Table<TableLocalSurpriseBoxSlot> slots;

    void InitTableConfigs() {
        settings.Load("configs/localsurprisebox/localsurpriseboxsetting");
        slots.Load("configs/localsurprisebox/localsurpriseboxslot");
    }
};

}
