#include "game/economy/ExperenceModel.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeEvent.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {
namespace {

using Config::GameConfigManager;

void SendLevelUpBi(const ResData& reward, int level) {
    const auto* row = GameConfigManager::GetItemConfig(reward.id);
    if (!row) return;
    GameBIManager::MergeEventArgs args;
    args.MergeEventType = Protocol::MERGE_ITEM_CHANGE_LEVEL_UP;
    args.itemAId = row->id;
    args.ItemALevel = row->level;
    args.isChange = true;
    args.extras = {{"level", std::to_string(level)}};
    for (int i = 0; i < reward.count; ++i) GameBIManager::Instance().SendMergeEvent(args);
}

}

void ExperenceModel::CorrectLv() {
    if (SavedHome().level < 1) SavedHome().level = 1;
}
int ExperenceModel::GetLevel() const {
    CorrectLv();
    return SavedHome().level;
}
void ExperenceModel::AddExp(int exp) {
    SavedHome().exp += exp;
}
int ExperenceModel::GetExp() const {
    return SavedHome().exp;
}
bool ExperenceModel::IsMaxLevel() const {
    return GetLevel() >= static_cast<int>(GameConfigManager::LevelList.Count());
}

const Config::TableLevel* ExperenceModel::GetCurrentLevelConfigByLevel(int level) {
    for (const auto& row : GameConfigManager::LevelList)
        if (row.lv == level) return &row;
    return nullptr;
}

int ExperenceModel::GetCurrentLevelTotalExp() const {
    const auto* row = GetCurrentLevelConfig();
    return IsMaxLevel() || !row ? -1 : row->xp;
}

float ExperenceModel::GetPercentExp() const {
    int total = GetCurrentLevelTotalExp();
    return total > 0 ? static_cast<float>(GetExp()) / static_cast<float>(total) : 0;
}

bool ExperenceModel::IsCanLevelUp() const {
    int total = GetCurrentLevelTotalExp();
    return total >= 0 && GetExp() >= total;
}

void ExperenceModel::LevelUp() {
    if (!IsCanLevelUp()) return;
    const Config::TableLevel& row = *GetCurrentLevelConfig();
    int left = GetLevel();
    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_LEVEL_UP;
    ResList rewards = ResData::FromLists(row.reward, row.amount);

    SavedHome().level = left + 1;
    UserData::Instance().ConsumeRes(UserData::Exp, row.xp, reason);
    UserData::Instance().AddRes(rewards, reason);

    for (const ResData& reward : rewards) SendLevelUpBi(reward, left);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LEVEL_UP, std::to_string(left + 1));
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_92);
    MergeEvent::DO_REFRESH_EXPERENCE.Post(true);
    levelRaised.Raise(left + 1);
}

}

template class Framework::Manager<Game::ExperenceModel>;
