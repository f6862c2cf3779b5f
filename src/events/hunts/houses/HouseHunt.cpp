#include "events/hunts/houses/HouseHunt.h"

#include <algorithm>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/packs/PackRows.h"
#include "game/economy/TaskProgress.h"
#include "platform/core/Log.h"
#include "platform/core/Random.h"
#include "sdk/storage/StorageManager.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

int RollPercent() {
    return Random::Shared().Int(0, 100);
}

// The share of what is still closed, this place included, in whole percent.
int ShareOf(int count, int closedPlaces) {
    return closedPlaces < 1 ? 0 : count * 100 / closedPlaces;
}

}

HouseHunt::HouseHunt(TimedEvent& event, HouseHuntEdition settings)
    : Hunt(settings.face), EventPacks(event, {.product = settings.product}), edition(std::move(settings)) {}

int64_t HouseHunt::LengthOfPreview() const {
    return HoursIn(Sheets().Rules(), &HouseHuntConfig::PreheatTime);
}

// --- The houses

const HouseLevel* HouseHunt::CurrentHouse() const {
    const std::vector<const HouseLevel*> houses = Houses();
    if (houses.empty()) return nullptr;
    return houses[std::min(static_cast<size_t>(HousesDone()), houses.size() - 1)];
}

ResList HouseHunt::LastPrizes() const {
    const HouseHuntConfig* rules = Sheets().Rules();
    return rules ? ResData::FromLists(rules->Reward, rules->Count) : ResList();
}

bool HouseHunt::IsAllSearched(const HouseLevel& house) const {
    for (int place = 0; place < house.ItemCount; ++place)
        if (!IsBreak(place)) return false;
    return true;
}

// A run's sheets may change under it, and then have fewer houses than the player has done, or fewer places than they
// have searched.
void HouseHunt::FollowHouses() {
    if (!CanPlay() || Houses().empty()) return;
    State().isActivityEnd = false;  // the run may have been prolonged
    HouseFind find;
    if (AreAllHousesDone()) {
        State().isFinish = true;
        find.lastPrizes = PayLastPrizes();
    } else if (IsAllSearched(*CurrentHouse())) {
        FinishHouse(*CurrentHouse(), find);
    }
    for (const auto& prizes : {find.prizes, find.lastPrizes})
        if (prizes) prizes->ShowLater();
    if (find.prizes || find.lastPrizes) StorageManager::Instance().SaveToLocal();
}

// The reward window takes its title from the reason, and the last prize of The Hen House is reported without one.
PaidPrize HouseHunt::PayLastPrizes() {
    OnFinished();
    PaidPrize shown({}, {edition.analytics.prize});
    shown.Add({LastPrizes(), {edition.analytics.lastPrize}});
    return shown;
}

// --- Tools

// A pack may be paid for after the end, and another reward may hold tools at any time.
void HouseHunt::AddTools(int count) {
    bool isOpen = AsEvent().HasTimeLeft() && !State().isFinish;
    (isOpen || count < 0 ? State().hammer : State().spareHammer) += count;
}

void HouseHunt::TakeSpareTools() {
    StorageTreasureHunt& record = State();
    if (record.spareHammer == 0 || record.isFinish || !AsEvent().HasTimeLeft()) return;
    record.hammer += record.spareHammer;
    record.spareHammer = 0;
}

void HouseHunt::TryProduct(const EnergyTap& tap) {
    if (!CanPlay() || !Meter().Fill(tap)) return;
    ++State().taskHummer;
    int gained = Sheets().Rules()->HammerCount;
    State().hammer += gained;
    GameBIManager::Instance().SendGameEvent(edition.analytics.gained, std::to_string(gained), "energy");
    FlyTool();
}

EnergyMeter HouseHunt::Meter() const {
    return {State().energyCost, Sheets().PriceOfTools(Group(), State().taskHummer), edition.surplus};
}

// --- Searching

std::optional<HouseFind> HouseHunt::BreakItem(int place) {
    const HouseLevel* house = CurrentHouse();
    StorageTreasureHunt& record = State();
    if (!CanPlay() || !house || place < 0 || place >= house->ItemCount || IsBreak(place) || record.hammer < 1)
        return std::nullopt;
    Log::Debug("Break index-->{0}", place);
    --record.hammer;
    record.breakItems.Add(place);
    ++record.breakCount;

    HouseFind find{.place = place};
    FindsKey(*house) ? FinishHouse(*house, find) : DrawPrize(*house, find);
    GameBIManager::Instance().SendGameEvent(edition.analytics.used, std::to_string(record.hammer),
                                            std::to_string(find.hasKey ? 1 : find.prize.id),
                                            std::to_string(record.level));
    if (find.prizes) StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    return find;
}

// The last place always has it.
bool HouseHunt::FindsKey(const HouseLevel& house) const {
    int searches = State().breakCount;
    if (searches >= house.ItemCount) return true;
    return searches >= house.UnderLimit && RollPercent() <= ShareOf(1, house.ItemCount - searches + 1);
}

void HouseHunt::FinishHouse(const HouseLevel& house, HouseFind& find) {
    StorageTreasureHunt& record = State();
    find.hasKey = true;
    ++record.level;
    record.breakCount = 0;
    record.breakItems.Clear();
    record.randomReward.Clear();
    record.isFinish = AreAllHousesDone();
    find.prizes.emplace(house.Prizes(), ItemChangeReasonArgs{edition.analytics.prize});
    GameBIManager::Instance().SendGameEvent(edition.analytics.finished, std::to_string(record.level));
    if (edition.countsAsTask) taskProgress.Post(TaskType::FinishHunt, 1, 1);
    if (record.isFinish) find.lastPrizes = PayLastPrizes();
}

// The prizes are spread over the places that are still closed. Each is won once.
void HouseHunt::DrawPrize(const HouseLevel& house, HouseFind& find) {
    StorageTreasureHunt& record = State();
    std::vector<int> open;
    for (int i = 0; i < std::ssize(house.RandomReward); ++i)
        if (!record.randomReward.Contains(i)) open.push_back(i);
    int closedPlaces = house.ItemCount - record.breakCount + 1;
    if (open.empty() || RollPercent() > ShareOf(static_cast<int>(open.size()), closedPlaces)) return;

    int drawn = open[static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(open.size())))];
    auto index = static_cast<size_t>(drawn);
    if (house.RandomReward[index] < 1) return;
    find.prize = {house.RandomReward[index], house.RandomRewardCount[index]};
    record.randomReward.Add(drawn);
    find.prizes.emplace(ResList{find.prize}, ItemChangeReasonArgs{edition.analytics.prize});
}

// --- Windows

bool HouseHunt::CanShowUI() {
    if (AsEvent().Phase() == EventPhase::Preview) return PopUpDaily(edition.previewCoolTimeKey, edition.face.start);
    return CanPlay() && PopUpDaily(edition.coolTimeKey, HasStarted() ? edition.face.main : edition.face.start);
}

bool HouseHunt::SayGoodbye() {
    const bool isOver = AsEvent().HasEnded() || (IsFinished() && AsEvent().IsInitFromServer());  // not weeks ago
    return HasSearched() && isOver && PopUpOnce(State().isActivityEnd, edition.goodbye);
}

void HouseHunt::ForgetPopUps() const {
    ForgetDailyPopUp(edition.coolTimeKey);
    ForgetDailyPopUp(edition.previewCoolTimeKey);
}

// --- Packs

std::vector<Deal> HouseHunt::Packs() const {
    return PackRows::All(Sheets().StoreList, &HousePack::ShopId, &HousePack::RewardId, &HousePack::RewardCount);
}

void HouseHunt::GrantPack(const Deal& deal) {
    if (!deal.goods.empty())
        GameBIManager::Instance().SendGameEvent(edition.analytics.gained, std::to_string(deal.goods.front().count),
                                                "purchase");
    EventPacks::GrantPack(deal);
}

}
