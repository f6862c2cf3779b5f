// How far the player has come, the reward steps of the areas, and the way to and from the rooms.
#include "common/events/EventEnum.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoRooms.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "home/window/HomeHooks.h"
#include "protocol/AnalyticsNames.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

using DecoTables::DecorationConfigManager;

namespace {

bool IsOwnedRecord(const DecoSave::StorageNode& record) {
    return record.status >= int(DecoNode::Status::Owned);
}

// The reward steps of one area as they stand. An unknown area has no steps.
class RewardSteps {
public:
    RewardSteps(const DecoManager& manager, int areaId)
        : finished(manager.GetAreaFinishedNodeCount(areaId)), area(manager.FindArea(areaId)) {}

    int Count() const { return area ? static_cast<int>(area->Config().rewardNeedCount.size()) : 0; }
    int Need(int step) const { return area->Config().rewardNeedCount[step]; }
    bool IsReached(int step) const { return finished >= Need(step); }
    bool IsClaimed(int step) const { return area->Storage().areaReward.Get(step); }
    int ClaimedBase() const {
        for (int step = Count(); step-- > 0;)
            if (IsClaimed(step)) return Need(step);
        return 0;
    }
    const DecoTables::TableAreaRewarad* Reward(int step) const {
        if (step >= Count() || step >= std::ssize(area->Config().areaRewardId)) return nullptr;
        return DecorationConfigManager::GetAreaRewardConfig(area->Config().areaRewardId[step]);
    }

    const int finished;

private:
    const DecoArea* area;
};

const DecoTables::TableNodeBindRoom* BindingOfRoom(int roomId) {
    int index = DecoRooms::Get().GetIndexByRoomId(roomId);
    return index < 0 ? nullptr : DecorationConfigManager::GetNodeBindRoomConfigByRoomId(index);
}

}

// --- Progress

DecoArea* DecoManager::FindCurrentArea(int areaId) const {
    return currentWorld ? currentWorld->AreaDict().Find(areaId) : nullptr;
}

std::vector<DecoNode*> DecoManager::GetAreaNodes(const DecoArea* area) const {
    return area ? area->Nodes() : std::vector<DecoNode*>();
}

float DecoManager::GetAreaDecorationRate(int areaId, int* decNum) const {
    const DecoArea* area = FindCurrentArea(areaId);
    if (!IsAreaUnLock(area)) return 0;
    int owned = 0, total = 0;
    for (const auto& [stageId, stage] : area->Storage().stagesData)
        for (const auto& [nodeId, record] : stage->nodesData) {
            ++total;
            if (DecorationConfigManager::GetNodeConfig(nodeId) && IsOwnedRecord(*record)) ++owned;
        }
    if (decNum) *decNum = owned;
    return total ? static_cast<float>(owned) / static_cast<float>(total) : 0;
}

bool DecoManager::IsAreaUnLock(int areaId) const {
    for (const DecoTables::TableWorlds& world : DecorationConfigManager::WorldConfigs)
        if (auto area = GetStorageWorld(world.id)->areasData.Get(areaId))
            return area->state != int(DecoArea::Status::Lock);
    return false;
}

int DecoManager::GetNodeAreaID(const DecoNode& node) const {
    return DecorationConfigManager::GetNodeBelongAreaID(node.Id());
}

DecoArea* DecoManager::GetNodeArea(const DecoNode& node) const {
    return FindCurrentArea(GetNodeAreaID(node));
}

int DecoManager::GetFirstNodeId(const DecoArea* area) const {
    if (!area || area->Config().stages.empty()) return -1;
    const DecoTables::TableStages* stage = DecorationConfigManager::GetStageConfig(area->Config().stages.front());
    return stage && !stage->nodes.empty() ? stage->nodes.front() : -1;
}

DecoArea* DecoManager::GetLockArea() const {
    for (const DecoTables::TableAreas& row : DecorationConfigManager::AreaConfigList)
        if (DecoArea* area = FindCurrentArea(row.id); area && !area->IsUnlock()) return area;
    return nullptr;
}

int DecoManager::GetOwnedNodeNum() const {
    if (!currentWorld) return 0;
    int count = 0;
    for (const DecoArea& area : currentWorld->AreaDict()) {
        if (!area.IsUnlock()) continue;
        for (const auto& [stageId, stage] : area.Storage().stagesData)
            for (const auto& [nodeId, record] : stage->nodesData) {
                const DecoTables::TableNodes* row = DecorationConfigManager::GetNodeConfig(nodeId);
                if (row && row->costId == UserData::Coin && IsOwnedRecord(*record)) ++count;
            }
    }
    return count;
}

int DecoManager::LastNodeId() const {
    return DecorationConfigManager::LastNodeId;
}

bool DecoManager::IsFinishLastNode() const {
    for (const auto& [worldId, world] : SavedDecoration().worldMap)
        for (const auto& [areaId, area] : world->areasData)
            for (const auto& [stageId, stage] : area->stagesData)
                if (auto record = stage->nodesData.Get(LastNodeId())) return IsOwnedRecord(*record);
    return false;
}

bool DecoManager::IsEverythingDone() const {
    return IsFinishLastNode() && !(currentWorld && currentWorld->GetSuggestNode());
}

DecoManager::StageProgress DecoManager::GetNodeStageProgress(const DecoNode* node) const {
    StageProgress progress;
    if (!node) return progress;
    for (const DecoNode& sibling : node->Stage().NodeDic()) {
        ++progress.total;
        if (sibling.IsOwned()) ++progress.owned;
    }
    return progress;
}

float DecoManager::GetNodeStageProgressPercent(const DecoNode* node) const {
    auto [owned, total] = GetNodeStageProgress(node);
    return total ? static_cast<float>(owned) / static_cast<float>(total) : 0;
}

// --- Reward steps

int DecoManager::GetAreaFinishedNodeCount(int areaId) const {
    const DecoRooms& rooms = DecoRooms::Get();
    int count = 0;
    for (const DecoTables::TableNodes* row : DecorationConfigManager::GetNodesByAreaID(areaId)) {
        const DecoNode* node = FindNode(row->id);
        if (!node) continue;
        if (node->IsOwned()) ++count;
        if (const DecoTables::TableNodeBindRoom* binding = node->BindRoomConfig())
            for (int index : binding->roomIndex)
                count += rooms.CountDecoratedNodes(rooms.GetRoomIdByChapterIndex(index));
    }
    return count;
}

std::optional<int> DecoManager::CheckAreaHasReward(int areaId) const {
    RewardSteps steps(*this, areaId);
    for (int step = 0; step < steps.Count(); ++step)
        if (steps.IsReached(step) && !steps.IsClaimed(step)) return step;
    return std::nullopt;
}

const DecoTables::TableAreaRewarad* DecoManager::GetCurrentAreaRewardConfig(int areaId) const {
    std::optional<int> due = CheckAreaHasReward(areaId);
    return due ? RewardSteps(*this, areaId).Reward(*due) : nullptr;
}

const DecoTables::TableAreaRewarad* DecoManager::GetCurrentAreaRewardConfigNoLimit(int areaId) const {
    RewardSteps steps(*this, areaId);
    int highest = 0;
    for (int step = 0; step < steps.Count(); ++step)
        if (steps.IsReached(step)) highest = step;
    return steps.Reward(highest);
}

const DecoTables::TableAreaRewarad* DecoManager::GetNextAreaRewardConfig(int areaId) const {
    RewardSteps steps(*this, areaId);
    for (int step = 0; step < steps.Count(); ++step)
        if (!steps.IsClaimed(step)) return steps.Reward(step);
    return nullptr;
}

int DecoManager::GetNextRewardRequiredNodeCount(int areaId) const {
    RewardSteps steps(*this, areaId);
    for (int step = 0; step < steps.Count(); ++step)
        if (!steps.IsReached(step) && !steps.IsClaimed(step)) return steps.Need(step) - steps.ClaimedBase();
    return -1;
}

int DecoManager::GetCurrentRewardFinishedNodeCount(int areaId) const {
    RewardSteps steps(*this, areaId);
    if (steps.Count() == 0) return 0;
    int next = GetNextRewardRequiredNodeCount(areaId);
    return next < 1 ? steps.finished : std::min(steps.finished - steps.ClaimedBase(), next);
}

ResList DecoManager::ClaimAreaRewards(int areaId) {
    RewardSteps steps(*this, areaId);
    ResList granted;
    for (int step = 0; step < steps.Count(); ++step) {
        const DecoTables::TableAreaRewarad* row = steps.Reward(step);
        if (!row || !steps.IsReached(step) || steps.IsClaimed(step)) continue;
        FindArea(areaId)->Storage().areaReward.Set(step, true);
        std::ranges::copy(ResData::FromLists(row->rewardId, row->rewardNum), std::back_inserter(granted));
    }
    if (!granted.empty()) UserData::Instance().AddRes(granted, {Protocol::ITEM_CHANGE_REASON_DECORATE_CHEST});
    return AddUp(granted);  // steps that are due together may bring the same
}

bool DecoManager::TriggerAreaUnlock(int nextAreaId, Callback<> onFinish) {
    DecoArea* next = FindCurrentArea(nextAreaId);
    if (!next) return false;
    Callback<> end(next, [this, next, onFinish] {
        next->RemoveMask();
        next->World().RefreshAreaStatus();  // the area behind it now offers its download
        onFinish();
    });
    WorldView& view = currentWorld->Graphic();
    view.PlayAreaFinishCameraAnimation(
        nextAreaId, {next, [&view, nextAreaId, end] { view.PlayAreaUnlockCameraAnimation(nextAreaId, end); }});
    return true;
}

// --- The rooms

void DecoManager::EnterRoomOf(DecoNode& node) {
    auto enter = [&node] {
        HomeRooms::Get().EnterRoom(node.GetBuildingRoom(), [](bool entered) {
            if (!entered) return;
            HomeRooms::Get().ShowBubbles();
            GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnterRoom);
        });
    };
    HomeRooms::Get().HideBubbles();
    HomeRooms::Get().CoverScreen(HomeRooms::MaskTarget::Room, Want({&node, enter}));
}

void DecoManager::TransToRoom() {
    DecoViews::Get().ShowScene(false);
    modeChanged.Raise(false);
    IsInWorld = false;
}

void DecoManager::TransToWorld(int finishRoomId) {
    if (!DecoViews::Get().ShowScene(true)) return;
    modeChanged.Raise(true);
    if (currentWorld) {
        currentWorld->UpdateSuggestNode();
        const DecoTables::TableNodeBindRoom* binding = finishRoomId > 0 ? BindingOfRoom(finishRoomId) : nullptr;
        if (DecoNode* node = binding ? FindNode(binding->id) : nullptr) bubblesExpired.Raise(*node);
        EventEnum::SHOW_BUILD_BUBBLE.Raise(/*shown=*/true, /*forceRefresh=*/false);
        currentWorld->LookAtSuggestNodeCurrentCameraSize(Animate::Yes, DecoWorld::FocusTime, nullptr, 1);
    }
    IsInWorld = true;
}

int DecoManager::GetAreaIdByRoomId(int roomId) const {
    const DecoTables::TableNodeBindRoom* binding = BindingOfRoom(roomId);
    return binding ? DecorationConfigManager::GetNodeBelongAreaID(binding->id) : -1;
}

}
