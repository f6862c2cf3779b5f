#include "events/boards/butterfly/ButterflyWorkShopModel.h"

#include <algorithm>
#include <string>

#include "common/events/EventEnum.h"
#include "common/random/Choice.h"
#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/boards/EventBoards.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "events/kit/views/EventIcon.h"
#include "framework/SceneFsm.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/core/Random.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

Config::ButterflyWorkShopConfigManager& Sheets() {
    return Config::ButterflyWorkShopConfigManager::Instance();
}

int CurDay() {
    return static_cast<int>(NowMs() / DayMs);
}

EventIcon* FindBoardIcon() {
    return ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<EventIcon>("Dc_GameButterflyWorkShop");
}

void ReportRelease(const ButterflyRelease& release, const StorageButterflyWorkShop& record, int stagePrize) {
    bool hasWon = release.prize.has_value();
    GameBIManager::Instance().SendGameEvent(
        Protocol::GAME_EVENT_BUTTERFLY_USE, hasWon ? "1" : "0", hasWon ? std::to_string(record.stage.Get()) : "",
        hasWon ? std::to_string(stagePrize) : "", {{"round", std::to_string(record.level + 1)}});
}

}

ButterflyWorkShopModel::ButterflyWorkShopModel()
    : EventModel({.key = "butterfly",
                  .type = "OPS_EVENT_TYPE_BUTTERFLY_WORKSHOP",
                  .unlock = FuncUnlockType::ButterflyWorkShop,
                  .loadSheets = LoadSheets<Config::ButterflyWorkShopConfigManager>},
                 &StorageHome::butterflyWorkShop),
      EventPacks(*this, {.product = eProductType::ButterflyWorkShop}) {}

// The board of an earlier run goes with its items. The main window makes a new one.
void ButterflyWorkShopModel::OnRunBegins(StorageButterflyWorkShop& record) {
    EventBoards::Reset(BoardId);
    for (int level : ButterflyWorkShopConfig().InitItems)
        if (const TableMergeItem* item = GetMergeItemConfig(level)) record.unSetItems.Add(item->id);
}

void ButterflyWorkShopModel::OnPhaseBegins(EventPhase phase) {
    if (phase == EventPhase::Running)
        EventBoards::TakeOutBought(Config::GameConfigManager::GetMergeInLineItems(ButterflyWorkShopConfig().LineId),
                                   UnSetItems());
}

bool ButterflyWorkShopModel::CanShowUI() {
    if (!IsRunning()) return false;
    Storage().isStart = true;
    if (SceneFsm::IsAtHome() && !GuideSubSystem::Instance().IsShowingGuide() &&
        IntroduceEntry("Dc_HomeButterflyWorkShop", ButterFlyWorkShopStart))
        return false;
    return PopUpDaily(coolTimeKey, UINameConst::UIButterflyWorkShopMain);
}

void ButterflyWorkShopModel::OpenMainPopup() {
    UIManager::Instance().OpenHomeWindow(UINameConst::UIButterflyWorkShopMain);
}

bool ButterflyWorkShopModel::SayGoodbye() {
    const StorageButterflyWorkShop& record = Storage();
    return HasEnded() && record.stage + record.stageStore > 0 &&
           PopUpOnce(Storage().isShowEnd, UINameConst::UIPopupButterflyWorkShopEnd);
}

void ButterflyWorkShopModel::DebugClear() {
    SavedHome().butterflyWorkShop.Clear();
    EventBoards::Reset(BoardId);
    ForgetDailyPopUp(coolTimeKey);
    InitServerDataFinish();
}

// --- Sheets

const Config::ButterflyWorkShopConfig& ButterflyWorkShopModel::ButterflyWorkShopConfig() {
    static const Config::ButterflyWorkShopConfig none;
    const Config::ButterflyWorkShopConfig* row = Sheets().ButterflyWorkShopConfigList.First();
    return row ? *row : none;
}

const Config::TableMergeLine* ButterflyWorkShopModel::MergeLineConfig() {
    return Config::GameConfigManager::GetMergeLine(ButterflyWorkShopConfig().LineId);
}

const TableMergeItem* ButterflyWorkShopModel::GetMergeItemConfig(int level) {
    for (const TableMergeItem* item : Config::GameConfigManager::GetMergeInLineItems(ButterflyWorkShopConfig().LineId))
        if (item->level == level) return item;
    return nullptr;
}

ResData ButterflyWorkShopModel::RewardOfSlot(int slot) {
    auto index = static_cast<size_t>(slot - 1);
    return {ButterflyWorkShopConfig().RewardId.at(index), ButterflyWorkShopConfig().RewardNum.at(index)};
}

int ButterflyWorkShopModel::GetButterFlyType(int slot) {
    for (const Config::ButterflyWorkShopRewardConfig& kind : Sheets().ButterflyWorkShopRewardConfigList)
        if (std::ranges::count(kind.Reward, slot) > 0) return kind.Id;
    return 1;
}

const Config::ButterflyWorkShopRewardConfig* ButterflyWorkShopModel::GetButterflyWorkShopRewardConfig(int level) {
    return Sheets().ButterflyWorkShopRewardConfigList.Find(level + 1);
}

float ButterflyWorkShopModel::GetProductAttenuationConfig(int count) {
    float factor = 1;
    for (const auto& row : Sheets().ButterflyWorkShopProductAttenuationConfigList)
        if (row.ProductCount <= count) factor = row.TotalWeightMulti;
    return factor;
}

// After the last stage the looping rows repeat. Without any, the last row does.
const Config::StageRewardConfig& ButterflyWorkShopModel::GetStageRewardConfig() const {
    const auto& stages = Sheets().StageRewardConfigList;
    auto stage = static_cast<size_t>(std::max(Storage().stage.Get(), 0));
    if (stage < stages.Count()) return stages[stage];
    auto looping = stages.Where([](const Config::StageRewardConfig& row) { return bool{row.Loop}; });
    return looping.empty() ? stages[stages.Count() - 1] : *looping[(stage - stages.Count()) % looping.size()];
}

// --- Waiting items

int ButterflyWorkShopModel::UnSetItemsCount() const {
    return std::max(static_cast<int>(UnSetItems().Count()) - flyingItems, 0);
}

void ButterflyWorkShopModel::TryProductActivityItem(const EnergyTap& tap) {
    if (!IsStart() || tap.board != MergeBoardEnum::Main) return;
    StorageButterflyWorkShop& record = Storage();
    if (record.dayId != CurDay()) {
        record.dayProductCount = 0;
        record.dayId = CurDay();
    }
    float factor = GetProductAttenuationConfig(record.dayProductCount);
    Log::Debug("蝴蝶产出计数:{0} 权重系数:{1}", record.dayProductCount.Get(), factor);
    const TableMergeItem* item = RowOf(DrawOutput(factor));
    if (!item) return;
    for (int i = 0; i < tap.doublings && RowOf(item->next_level); ++i) item = RowOf(item->next_level);

    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BUTTERFLY_GET);
    record.unSetItems.Add(item->id);
    ++record.dayProductCount;
    FlyProductItem(item->id, tap.position);
}

int ButterflyWorkShopModel::DrawOutput(float factor) {
    const Config::ButterflyWorkShopConfig& rules = ButterflyWorkShopConfig();
    constexpr int steps = 1 << 24;  // Random::Float would include the upper end
    double drawn = double{factor} * rules.MaxWeight * Random::Shared().Int(0, steps) / steps;
    double sum = 0;
    for (size_t i = 0; i < rules.Weight.size(); ++i)
        if (drawn < (sum += rules.Weight[i])) return rules.OutPut[i];
    return -1;
}

void ButterflyWorkShopModel::FlyProductItem(int itemId, Vec3 from) {
    constexpr float seconds = 0.8f;
    Ref<EventIcon> icon = FindBoardIcon();
    if (!icon) return;
    FlyObjectManager::Instance().FlyObject(itemId, from, icon->Child("Root/ItemIcon"),
                                           {.time = seconds, .showEffect = true, .destScale = 0.8f});
    ++flyingItems;
    After(this, seconds, [this, icon] {
        --flyingItems;
        if (!icon) return;
        icon->UpdateUI();
        if (!icon->GetNode().IsActive()) return;
        FlyObjectManager::Instance().PlayArrival(&icon->GetNode());
        ShakeManager::ShakeLight();
    });
}

// --- Rounds

// A round that outlasts its row of kinds begins that row again.
int ButterflyWorkShopModel::GetRandomIndex() {
    StorageButterflyWorkShop& record = Storage();
    const auto& orders = Sheets().ButterflyRandomConfigList;
    if (!orders.Find(record.randomLine))
        record.randomLine = orders[static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(orders.Count())))].Id;
    const Config::Ints& kinds = orders.Find(record.randomLine)->Order;
    int kind = kinds[static_cast<size_t>(record.maxUnlockLevel.Get()) % kinds.size()];

    const Config::Ints& slots = GetButterflyWorkShopRewardConfig(kind - 1)->Reward;
    Config::Ints open = slots;
    std::erase_if(open, [this](int slot) { return IsClaimed(slot); });
    return IListExtensions::RandomPickOne(open.empty() ? slots : open);
}

std::optional<ButterflyRelease> ButterflyWorkShopModel::OnUseItem(int cell, int itemId) {
    Log::Debug("OnUseItem----?{0}", itemId);
    if (itemId != TopItem || !IsRunning()) return std::nullopt;
    CheckFinish();
    StorageButterflyWorkShop& record = Storage();
    ButterflyRelease release{.cell = cell, .slot = GetRandomIndex()};
    ++record.maxUnlockLevel;
    if (!IsClaimed(release.slot)) {
        record.claimedItem.Add(release.slot);
        release.prize.emplace(ResList{RewardOfSlot(release.slot)},
                              ItemChangeReasonArgs{Protocol::ITEM_CHANGE_REASON_BUTTER_FLY_GET});
    }

    const Config::StageRewardConfig& stage = GetStageRewardConfig();
    ++record.stageStore;
    if (record.stageStore.Get() >= stage.Score) {
        release.stageItem = stage.RewardId.front();
        record.unSetItems.Add(release.stageItem);
        record.stageStore = 0;
        ++record.stage;
    }
    ReportRelease(release, record, stage.RewardId.front());
    StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    released.Raise(release);
    return release;
}

// Does not count them: new sheets may have fewer slots, and others than those that were reached before it came.
bool ButterflyWorkShopModel::IsFinish() const {
    for (int slot = 1; slot <= SlotCount(); ++slot)
        if (!IsClaimed(slot)) return false;
    return true;
}

bool ButterflyWorkShopModel::CheckFinish() {
    if (!IsFinish()) return false;
    StorageButterflyWorkShop& record = Storage();
    ++record.level;
    record.claimedItem.Clear();
    record.randomLine = 0;
    record.maxUnlockLevel = 0;
    return true;
}

// --- Packages

std::vector<Deal> ButterflyWorkShopModel::Packs() const {
    using Package = Config::ButterflyWorkShopPackageConfig;
    return PackRows::All(Sheets().ButterflyWorkShopPackageConfigList, &Package::ShopId, &Package::RewardId,
                         &Package::RewardCount);
}

void ButterflyWorkShopModel::GrantPack(const Deal& deal) {
    if (deal.goods.empty()) return EventPacks::GrantPack(deal);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_TREASUREHUNT_HAMMER_GET,
                                            std::to_string(deal.goods.front().count), "purchase");
    GiveOrKeep(deal.goods, {this, &ButterflyWorkShopModel::KeepInBasket},
               {.landed = {this, [] { EventEnum::BUTTERFLY_WORKSHOP_PURCHASE.Post(); }}});
}

bool ButterflyWorkShopModel::IsOnlyForBoards(int itemId) {
    return MergeLineConfig() && std::ranges::count(MergeLineConfig()->output, itemId) > 0;
}

bool ButterflyWorkShopModel::KeepInBasket(const ResData& reward) {
    if (!IsOnlyForBoards(reward.id)) return false;
    EventBoards::KeepBought(reward, HasTimeLeft() ? &UnSetItems() : nullptr);
    return true;
}

}
