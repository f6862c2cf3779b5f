#pragma once
// Butterfly House. Producers of the main board now and then add an item of the event's line, which waits in a list
// until the player puts it on the event's small board. The line ends in a butterfly. Released, it flies to one of the
// round's slots, and the first to reach a slot wins its prize. Every few butterflies bring another item, and a new
// round begins when all slots are reached. Nothing is paid or converted at the end.
#include <cstdint>
#include <optional>
#include <string_view>

#include "events/boards/butterfly/ButterflyWorkShopConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/packs/EventPacks.h"
#include "game/merge/model/MergeTypes.h"
#include "sdk/storage/records/Journeys.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct TableMergeLine;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIButterflyWorkShopMain = "Activity/ButterflyWorkShop/UIButterflyWorkShopMain";
inline constexpr std::string_view UIPopupButterflyWorkShopStart =
    "Activity/ButterflyWorkShop/UIPopupButterflyWorkShopStart";
inline constexpr std::string_view UIPopupButterflyWorkShopEnd =
    "Activity/ButterflyWorkShop/UIPopupButterflyWorkShopEnd";
inline constexpr std::string_view UIButterflyWorkShopHelp = "Activity/ButterflyWorkShop/UIButterflyWorkShopHelp";
inline constexpr std::string_view UIPopupButterflyWorkShop = "Activity/ButterflyWorkShop/UIPopupButterflyWorkShop";
inline constexpr std::string_view UIPopupButterflyWorkTip = "Activity/ButterflyWorkShop/UIPopupButterflyWorkTip";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition ButterFlyWorkShopStart{4102};
inline constexpr GuideTriggerPosition ButterFlyWorkShopNewItem{4103};
inline constexpr GuideTriggerPosition ButterFlyWorkShopEnterGame{4105};
inline constexpr GuideTriggerPosition ButterFlyUse{4106};

struct EnergyTap;

// What a released butterfly has brought. All of it is the player's already.
struct ButterflyRelease {
    int cell = -1, slot = 0;
    std::optional<PaidPrize> prize = {};  // nothing if the slot had been reached before
    int stageItem = 0;                    // has joined the waiting items; 0 if no stage was completed
};

class ButterflyWorkShopModel : public EventModel<StorageButterflyWorkShop>,
                               public OneActivity<ButterflyWorkShopModel>,
                               public EventPacks {
public:
    static constexpr MergeBoardEnum BoardId = MergeBoardEnum::ButterflyWorkShop;
    static constexpr int BOARD_WIDTH = 5, BOARD_HEIGHT = 2;
    static constexpr int TopItem = 2205105;
    static constexpr std::string_view coolTimeKey = "ButterflyWorkShop";

    ButterflyWorkShopModel();

    bool IsStart() const { return IsRunning() && Storage().isStart; }
    bool CanShowUI();  // starts the event for the player, then shows its first lesson or, once a day, its window
    static void OpenMainPopup();
    bool SayGoodbye();  // opens the end window, once, for whoever has released a butterfly

    // --- Sheets. They are there from the first row of the schedule on.

    static const Config::ButterflyWorkShopConfig& ButterflyWorkShopConfig();
    static const Config::TableMergeLine* MergeLineConfig();
    static const TableMergeItem* GetMergeItemConfig(int level);  // null if the line has no such level
    static int SlotCount() { return static_cast<int>(ButterflyWorkShopConfig().RewardId.size()); }
    static ResData RewardOfSlot(int slot);
    static int GetButterFlyType(int slot);
    static const Config::ButterflyWorkShopRewardConfig* GetButterflyWorkShopRewardConfig(int level);
    static float GetProductAttenuationConfig(int count);
    const Config::StageRewardConfig& GetStageRewardConfig() const;

    // --- Waiting items

    StorageList<int>& UnSetItems() const { return Storage().unSetItems; }
    int UnSetItemsCount() const;  // leaves out those that are still flying to the icon
    void TryProductActivityItem(const EnergyTap& tap);

    // --- Rounds

    bool IsClaimed(int slot) const { return Storage().claimedItem.Contains(slot); }
    bool IsFinish() const;
    std::optional<ButterflyRelease> OnUseItem(int cell, int itemId);
    bool CheckFinish();  // begins the next round if this one is complete, and returns whether it did
    CallbackList<const ButterflyRelease&> released;

    // --- Packages

    static bool IsOnlyForBoards(int itemId);  // nothing but the event's board can use it
    std::vector<Deal> Packs() const override;
    // Only its sheets know which pieces are for its own board.
    bool CanDeliver(const Config::TableShop& row) override { return EventPacks::CanDeliver(row) && CanBePlayed(); }

    void DebugClear();

private:
    void OnRunBegins(StorageButterflyWorkShop& record) override;
    void OnPhaseBegins(EventPhase phase) override;
    static int DrawOutput(float factor);  // -1 for nothing
    void FlyProductItem(int itemId, Vec3 from);
    int GetRandomIndex();  // returns the slot of the next butterfly
    void GrantPack(const Deal& deal) override;
    bool KeepInBasket(const ResData& reward);

    int flyingItems = 0;
};

}
