#include "events/errands/tombola/CoinSpinModel.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

#include "common/random/Choice.h"
#include "events/errands/ErrandEvents.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/views/EventIcon.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Random.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr std::string_view coolTimeKey;  // saves know this event by the empty key

const Config::CoinSpinConfigManager& Sheets() {
    return Config::CoinSpinConfigManager::Instance();
}

std::string_view WindowIn(EventPhase phase) {
    return phase == EventPhase::Preview ? UINameConst::UIPopupCoinSpinStart : UINameConst::UICoinSpinMain;
}

const ItemChangeReasonArgs wonAtWheel{Protocol::ITME_CHANGE_REASON_COINSPIN_ITEM_GET};

}

CoinSpinModel::CoinSpinModel()
    : EventModel({.key = "tombola",
                  .type = "OPS_EVENT_TYPE_COIN_SPIN",
                  .unlock = FuncUnlockType::CoinSpin,
                  .loadSheets = LoadSheets<Config::CoinSpinConfigManager>,
                  .endReason = wonAtWheel,
                  .group = &Ad::Common::CandyGroupId},
                 &StorageHome::coinSpin) {}

int64_t CoinSpinModel::PreviewLength() const {
    return HoursIn(Sheets().CoinSpinConfigList.First(), &Config::CoinSpinConfig::PreheatTime);
}

// The first spin of all is free.
void CoinSpinModel::OnRunBegins(StorageCoinSpin& record) {
    if (!GuideSubSystem::Instance().HasLearned(CoinSpinPlay)) record.coinSpinNum = 1;
    record.groupId = PlayerGroup(/*withoutSegment=*/0);
    record.isInitGroup = true;
}

// New sheets may shorten a wheel to the fields that are won.
void CoinSpinModel::OnScheduled() {
    if (!IsRunning()) return;
    if (!IsEnd()) Storage().isActivityEnd = false;  // the run may have been prolonged
    if (const ResList boxes = TakeFullWheels(Storage()); !boxes.empty()) PaidPrize(boxes, wonAtWheel).ShowLater();
}

// A spin that is left brings what it most likely would have won, or everything if there is one for each field. The free
// spin of a run that was never open to the player is not worth a window.
ResList CoinSpinModel::Settle(StorageCoinSpin& record) {
    ResList won = TakeFullWheels(record);
    const bool hasMetRun = record.isStart || record.coinTotalNum > 0 || record.totalSpinNum > 0;
    while (const Stage* stage = hasMetRun && GetCoinSpinNum() > 0 ? GetCoinSpinStage(CurrentWheel()) : nullptr) {
        std::vector<int> fields = FieldsLeft(CurrentWheel());
        if (!CanGetAllRewards())
            fields = {std::ranges::max(fields, {}, [stage](int field) { return stage->RewardWeight[size_t(field)]; })};
        PayFor(fields);
        for (int field : fields) std::ranges::copy(PrizeOf(*stage, field), std::back_inserter(won));
        std::ranges::copy(TakeFullWheels(record), std::back_inserter(won));
    }
    return won;
}

// --- Spins

int CoinSpinModel::GetConsumePrice() const {
    using Price = Config::CoinSpinConsume;
    const auto& prices = Sheets().CoinSpinConsumeList;
    const int group = GroupWithRows(prices, &Price::GroupId, {Storage().groupId}), next = Storage().coinSpinGetNum + 1;
    int last = 0;
    for (const Price& price : prices) {
        if (price.GroupId != group) continue;
        last = price.ConsumeNum;
        if (price.Index == next) break;
    }
    return last;
}

void CoinSpinModel::AddCoin(int count) {
    if (!IsPlaying()) return;
    StorageCoinSpin& record = Storage();
    record.currentCoinNum += count;
    record.coinTotalNum += count;
    constexpr int mostSpins = 1000;  // at once; the rest of the coins counts next time
    int spins = 0;
    for (int price = GetConsumePrice(); price > 0 && record.currentCoinNum >= price; price = GetConsumePrice()) {
        if (++spins > mostSpins) break;
        record.currentCoinNum -= price;
        record.coinSpinNum += 1;
        record.coinSpinGetNum += 1;
    }
    EventEnum::COIN_SPIN_GET_COIN.Post();
}

// --- Wheels

const CoinSpinModel::Stage* CoinSpinModel::GetCoinSpinStage(int wheel) const {
    return Sheets().FindWheel(wheel, Storage().groupId);
}

ResList CoinSpinModel::PrizeOf(const Stage& stage, int field) {
    for (const Config::CoinSpinReward& prize : Sheets().CoinSpinRewardList)
        if (prize.Id == stage.RewardId[static_cast<size_t>(field)])
            return ResData::FromLists(prize.RewardId, prize.RewardNum);
    return {};
}

ResList CoinSpinModel::BoxOf(const Stage& stage) {
    return ResData::FromLists(stage.EndRewardId, stage.EndRewardNum);
}

bool CoinSpinModel::IsWon(int wheel, int field) const {
    auto won = Storage().getRewards.Get(wheel - 1);
    return won && won->getRewards.Contains(field);
}

std::vector<int> CoinSpinModel::FieldsLeft(int wheel) const {
    std::vector<int> left;
    if (const Stage* stage = GetCoinSpinStage(wheel))
        for (int field = 0; field < std::ssize(stage->RewardId); ++field)
            if (!IsWon(wheel, field)) left.push_back(field);
    return left;
}

bool CoinSpinModel::CanGetAllRewards() const {
    return GetCoinSpinNum() >= std::ssize(FieldsLeft(CurrentWheel()));
}

// Fields without a weight come last, and then evenly.
int CoinSpinModel::DrawField(const Stage& stage) const {
    const std::vector<int> left = FieldsLeft(CurrentWheel());
    std::vector<int> weights;
    for (int field : left) weights.push_back(stage.RewardWeight[static_cast<size_t>(field)]);
    int drawn = CommonUtils::RandomIndexByWeightZero(weights);
    if (drawn < 0) drawn = Random::Shared().Int(0, static_cast<int>(left.size()));
    return left[static_cast<size_t>(drawn)];
}

// Takes a spin for each.
void CoinSpinModel::PayFor(const std::vector<int>& fields) {
    StorageCoinSpin& record = Storage();
    record.coinSpinNum -= static_cast<int>(fields.size());
    for (int field : fields) record.getRewards.GetOrAdd(record.currentIndex)->getRewards.Add(field);
}

std::optional<CoinSpinModel::Spin> CoinSpinModel::UseCoinSpin() {
    StorageCoinSpin& record = Storage();
    const Stage* stage = GetCoinSpinStage(CurrentWheel());
    if (!IsPlaying() || !stage || record.coinSpinNum < 1) return {};
    Spin spin{.wheel = CurrentWheel(), .isForAll = CanGetAllRewards()};
    std::vector<int> won = spin.isForAll ? FieldsLeft(spin.wheel) : std::vector{DrawField(*stage)};

    PayFor(won);
    record.totalSpinNum += static_cast<int>(won.size());
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COINSPIN_SPINNUM, std::to_string(record.totalSpinNum));
    spin.box = TakeFullWheels(record);
    // Coins among the prizes count for the next spins.
    for (int field : won) spin.fields.push_back({field, PaidPrize(PrizeOf(*stage, field), wonAtWheel)});
    UserData::Instance().AddRes(spin.box, wonAtWheel);
    StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    return spin;
}

// Moves on from each wheel whose fields are all won, and returns what their boxes hold.
ResList CoinSpinModel::TakeFullWheels(StorageCoinSpin& record) {
    ResList boxes;
    while (const Stage* stage = Sheets().FindWheel(record.currentIndex + 1, record.groupId)) {
        const auto won = record.getRewards.Get(record.currentIndex);
        for (int field = 0; field < std::ssize(stage->RewardId); ++field)
            if (!won || !won->getRewards.Contains(field)) return boxes;
        std::ranges::copy(BoxOf(*stage), std::back_inserter(boxes));
        record.currentIndex += 1;
        record.isGetAllReward = record.currentIndex >= Wheels;
    }
    return boxes;
}

// --- Windows

bool CoinSpinModel::TryOpenMain() const {
    const bool mayOpen = !IsEnd() && (IsRunning() || Phase() == EventPhase::Preview);
    return mayOpen && UIManager::Instance().OpenHomeWindow(WindowIn(Phase())) != nullptr;
}

bool CoinSpinModel::CanShowGuide() const {
    return IsAvailable() && !IsEnd() && UIManager::Instance().CanShowOtherWindows() &&
           IntroduceEntry(EventIcon::KeyInSight("Dc_GameCoinSpin", "Dc_HomeCoinSpin"), CoinSpinEntrance);
}

bool CoinSpinModel::CanShowPopupEachDay() {
    if (!PopUpDaily(coolTimeKey, WindowIn(Phase()), [this] { return TryOpenMain(); })) return false;
    Storage().isStart = true;
    return true;
}

bool CoinSpinModel::SayGoodbye() {
    const bool isOver = HasEnded() || (IsEnd() && IsInitFromServer());  // not weeks ago
    return Storage().totalSpinNum > 0 && isOver && PopUpOnce(Storage().isActivityEnd, GoodbyeWindow);
}

}
