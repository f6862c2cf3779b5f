#include "decoration/world/model/DaysManager.h"

#include <ranges>

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoRewards.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "protocol/AnalyticsNames.h"

namespace Game {

using DecoTables::DecorationConfigManager;

namespace {

DecoSave::StorageDays& SavedDays() {
    return *SavedDecoration().days;
}

bool CountsForDays(const DecoNode& node) {
    return node.Config().costId == UserData::Coin && !node.Area().Config().hideAreaInDeco;
}

void BeginDay(int dayNum) {
    SavedDays().dayNum = dayNum;
    SavedDays().dayStep = -1;
}

// "102;1001"
std::vector<int> ParseIntList(std::string_view text) {
    std::vector<int> numbers;
    for (auto part : std::views::split(text, ';'))
        numbers.push_back(ParseNumber<int>(std::string_view(part.begin(), part.end())).value_or(0));
    return numbers;
}

}

int DaysManager::DayNum() const {
    return SavedDays().dayNum;
}

int DaysManager::DayStep() const {
    return SavedDays().dayStep;
}

int DaysManager::TotalNodeNum() const {
    return SavedDays().totalNodeNum;
}

bool DaysManager::InitDays() const {
    return SavedDays().initDays;
}

const DaysManager::TableDays* DaysManager::GetDayConfig() const {
    return DayNum() < 0 ? nullptr : DecorationConfigManager::DaysConfigs.At(DayNum());
}

int DaysManager::GetDayTotalNodes() const {
    int total = 0;
    for (const TableDays& day : DecorationConfigManager::DaysConfigs | std::views::take(std::max(DayNum(), 0)))
        total += day.nodeNumber;
    return total;
}

// --- A new node

DaysManager::Step DaysManager::CountNode(const DecoNode& node) {
    // While a world is built for one of the first two times, its nodes are counted together afterwards.
    if (!CompleteFixData && !SavedDays().isFixDays) return {};
    OwnNode(node);
    ResList rewards = GetDayStepReward(node, Grant::Yes);
    return {std::move(rewards), NewDay()};
}

void DaysManager::OwnNode(const DecoNode& node) {
    if (!CountsForDays(node)) return;
    ++SavedDays().totalNodeNum;
    ++SavedDays().dayStep;
    if (const TableDays* day = GetDayConfig(); day && DayStep() >= day->nodeNumber) BeginDay(DayNum() + 1);
}

ResList DaysManager::GetDayStepReward(const DecoNode& node, Grant grant) {
    if (!CountsForDays(node)) return {};
    ResList rewards = GetDayStepRewardByIndex(GetDayConfig(), DayStep());
    if (grant == Grant::Yes)
        GrantDecoRewards(rewards, {Protocol::ITEM_CHANGE_REASON_DEBUG}, Format("{0}_{1}", DayNum(), DayStep()));
    return rewards;
}

ResList DaysManager::GetDayStepRewardByIndex(const TableDays* config, int index) {
    ResList rewards;
    if (!config || index < 0) return rewards;
    size_t count = std::min({config->rewardIndex.size(), config->rewardId.size(), config->rewardNum.size()});
    for (size_t i = 0; i < count; ++i)
        if (config->rewardIndex[i] == index + 1)
            std::ranges::copy(ResData::FromLists(ParseIntList(config->rewardId[i]), ParseIntList(config->rewardNum[i])),
                              std::back_inserter(rewards));
    return rewards;
}

bool DaysManager::NewDay() {
    const TableDays* day = GetDayConfig();
    if (!day || DayStep() < day->nodeNumber - 1) return false;
    BeginDay(DayNum() + 1);
    return true;
}

// --- Saves from before the days were counted

std::optional<ResList> DaysManager::HaveRetrieveReward() {
    if (InitDays()) {
        FixDays();
        NewDay();  // earlier versions could leave a day full
        return std::nullopt;
    }
    SavedDays().initDays = true;
    PlacePlayer();
    std::optional<ResList> rewards = CalculationRetrieveReward();
    if (rewards) GrantDecoRewards(*rewards, {Protocol::ITEM_CHANGE_REASON_DEBUG});
    return rewards;
}

void DaysManager::FixDays() {
    if (SavedDays().isFixDays) return;
    SavedDays().isFixDays = true;
    PlacePlayer();
}

void DaysManager::PlacePlayer() {
    CalculationTotalNode();
    CalculationDays();
    NewDay();
}

void DaysManager::CalculationTotalNode() {
    int total = 0;
    if (const DecoWorld* world = DecoWorld::WorldLib.Get(DecoManager::CurrentWorldId()))
        for (const DecoArea& area : world->AreaDict())
            for (const DecoNode* node : area.Nodes())
                if (node->IsOwned() && CountsForDays(*node)) ++total;
    SavedDays().totalNodeNum = total;
}

// A player with more nodes than all the days ask for stands behind the last day.
void DaysManager::CalculationDays() {
    int dayNum = 0, left = TotalNodeNum();
    for (const TableDays& day : DecorationConfigManager::DaysConfigs) {
        if (left <= day.nodeNumber) break;
        left -= day.nodeNumber;
        ++dayNum;
    }
    SavedDays().dayNum = dayNum;
    SavedDays().dayStep = left - 1;
}

std::optional<ResList> DaysManager::CalculationRetrieveReward() const {
    if (!GetDayConfig() || (DayNum() == 0 && DayStep() < 0)) return std::nullopt;
    ResList rewards;
    for (int dayNum = 0; dayNum <= DayNum(); ++dayNum) {
        const TableDays& day = DecorationConfigManager::DaysConfigs[dayNum];
        if (day.rewardIndex.empty()) continue;
        size_t count = std::min(day.retrieveRewardId.size(), day.retrieveRewardNum.size());
        for (size_t i = 0; i < count; ++i) {
            // A passed day pays all its entries; the current day only those of the step that the player stands on.
            if (dayNum == DayNum()) {
                if (i >= day.rewardIndex.size() || day.rewardIndex[i] - 1 > DayStep()) break;
                if (DayStep() < 0 || day.rewardIndex[i] - 1 != DayStep()) continue;
            }
            rewards.push_back({day.retrieveRewardId[i], day.retrieveRewardNum[i]});
        }
    }
    return rewards;
}

}
