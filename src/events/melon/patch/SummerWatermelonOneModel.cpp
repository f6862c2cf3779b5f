#include "events/melon/patch/SummerWatermelonOneModel.h"

#include "events/kit/boards/EventBoards.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "platform/core/Log.h"
#include "platform/core/Random.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game::UINameConst {
constexpr std::string_view UIPopupSummerWatermelonMain = "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonMain";
constexpr std::string_view UIPopupSummerWatermelonStart =
    "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonStart";
constexpr std::string_view UISummerWatermelonReward = "Activity/SummerWatermelonNormal/UISummerWatermelonReward";
constexpr std::string_view UIPopupSummerWatermelonGift = "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonGift";
constexpr std::string_view UIPopupSummerWatermelonEnd = "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonEnd";
constexpr std::string_view UIPopupSummerWatermelonGiftHelp =
    "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonGiftHelp";
}

namespace Game {

SummerWatermelonOneModel::SummerWatermelonOneModel()
    : MelonModel(
          {
              .event = {.key = "melon1",
                        .type = "OPS_EVENT_TYPE_SUMMER_WATERMELON",
                        .unlock = FuncUnlockType::SummerWatermelon,
                        .loadSheets = LoadSheets<SummerWatermelonConfigManager>,
                        .endReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_GET}},
              .sheetsPath = SummerWatermelonConfigManager::path,
              .product = eProductType::SummerWatermelon,
              .sellsPair = [] { return false; },
              .plainPackReport = "",
              .packageCoolTimeKey = "SummerWatermelonPackage",
              .reports = {.tokenWon = Protocol::GAME_EVENT_SUMMER_GETMELON,
                          .merged = Protocol::GAME_EVENT_SUMMER_MERGEMELON,
                          .lastGrown = Protocol::GAME_EVENT_SUMMER_PRIZE,
                          .prizeWon = Protocol::GAME_EVENT_SUMMER_GETITEM,
                          .packOffered = Protocol::GAME_EVENT_MERGEACT_PACKAGE_POP,
                          .packChosen = Protocol::GAME_EVENT_MERGEACT_PACKAGE_PURCHASE,
                          .packPaid = Protocol::GAME_EVENT_MERGEACT_PACKAGE_SUCCESS,
                          .itemWon = Protocol::MERGE_CHANGE_REASON_SUMMER_GET},
              .windows = {.main = UINameConst::UIPopupSummerWatermelonMain,
                          .start = UINameConst::UIPopupSummerWatermelonStart,
                          .newLevel = UINameConst::UISummerWatermelonReward,
                          .end = UINameConst::UIPopupSummerWatermelonEnd,
                          .help = UINameConst::UIPopupSummerWatermelonGiftHelp,
                          .gift = UINameConst::UIPopupSummerWatermelonGift},
              .popUps = {.ended = "SummerWatermelonModel.CanShowUnCollectRewardsUI",
                         .start = "SummerWatermelonModel.CanShowStartView",
                         .package = "SummerWatermelonModel.CanShowPackagePopupEachDay"},
              .home = {"Dc_HomeWatermellon",
                       "Prefabs/Activity/SummerWatermelonNormal/DynamicHome_SummerWatermelonNormal"},
              .board = {"Dc_GameWatermellon",
                        "Prefabs/Activity/SummerWatermelonNormal/DynamicGame_SummerWatermelonNormal"},
              .giftHome = {"Dc_HomeWatermellonGift",
                           "Prefabs/Activity/SummerWatermelonNormal/DynamicHome_SummerWatermelonGift"},
              .lessons = {.first = 2300, .last = 2307, .guideType = 12},
              .options = {"", "夏日西瓜", /*resetTeachesAgain=*/true, /*areFew=*/true},
          },
          &StorageHome::summerWatermelon) {}

std::vector<int> SummerWatermelonOneModel::AlbumLines() const {
    const MelonPatchConfig* rules = Sheets().ConfigList.First();
    return rules ? std::vector{int{rules->LineId}} : std::vector<int>();
}

void SummerWatermelonOneModel::OnRunBegins(Record& record) {
    EventBoards::Reset(BoardId);
    const MelonPatchConfig* rules = Sheets().ConfigList.First();
    if (!rules) return;
    for (int level : rules->InitItems)
        if (const TableMergeItem* melon = GetMergeItemConfig(level)) record.unSetItems.Add(melon->id);
}

// --- Finding melons

void SummerWatermelonOneModel::TryProductWaterMellon(const EnergyTap& tap) {
    if (!IsStart() || tap.board != MergeBoardEnum::Main) return;
    const MelonProductConfig* producer = Sheets().ProducerOf(tap.producerId);
    if (!producer) return;
    Record& record = Storage();
    if (int today = static_cast<int>(NowMs() / DayMs); record.dayId != today) {
        record.dayProductCount = 0;
        record.dayId = today;
    }
    float factor = Sheets().GetProductAttenuationConfig(record.dayProductCount);
    Log::Debug("西瓜产出计数:{0} 权重系数:{1}", record.dayProductCount.Get(), factor);
    const TableMergeItem* melon = RowOf(DrawMelon(*producer, factor));
    if (!melon) return;
    for (int i = 0; i < tap.doublings && RowOf(melon->next_level); ++i) melon = RowOf(melon->next_level);
    ++record.dayProductCount;
    TakeTokens({melon->id, 1});
    Report(Edition().reports.tokenWon, melon->level);
    FlyTokens({melon->id, 1}, tap.position);
}

// Returns -1 if nothing was found.
int SummerWatermelonOneModel::DrawMelon(const MelonProductConfig& producer, float factor) const {
    constexpr int steps = 1 << 24;  // Random::Float would include the upper end
    double drawn = double{factor} * producer.MaxWeight * Random::Shared().Int(0, steps) / steps, sum = 0;
    for (size_t i = 0; i < producer.Weight.size(); ++i)
        if (drawn < (sum += producer.Weight[i])) return producer.OutPut[i];
    return -1;
}

// --- Growing them

ResList SummerWatermelonOneModel::PrizesUpTo(int level) const {
    ResList prizes;
    for (const MelonFirstTimeRewardConfig& row : Sheets().FirstTimeRewardList)
        if (row.Level > Storage().maxUnlockLevel && row.Level <= level)
            for (const ResData& reward : ResData::FromLists(row.RewardId, row.RewardNum)) AddTo(prizes, reward);
    return prizes;
}

void SummerWatermelonOneModel::OnNewItem(int itemId) {
    CountOwed();
    if (!IsRunning()) return;
    const TableMergeItem* melon = IsOwnItem(itemId) ? RowOf(itemId) : nullptr;
    if (!melon || melon->level <= Storage().maxUnlockLevel) return;
    ResList prizes = PrizesUpTo(melon->level);
    Storage().maxUnlockLevel = melon->level;
    if (melon->next_level < 1) GameBIManager::Instance().SendGameEvent(Edition().reports.lastGrown);
    MelonNews found{.itemId = itemId, .newLevel = melon->level};
    if (!prizes.empty()) found.prize = PayForNewKind(prizes);
    news.Raise(found);
}

}
