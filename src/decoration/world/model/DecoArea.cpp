#include "decoration/world/model/DecoArea.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "tutorial/story/StorySubSystem.h"

namespace Game {

using DecoTables::DecorationConfigManager;

DecoArea::DecoArea(const DecoTables::TableAreas& config, std::shared_ptr<DecoSave::StorageArea> record,
                   DecoWorld& world)
    : DecoGraphicHost(config, std::move(record)), world(world) {
    graphic = DecoViews::Get().Create(*this);
    if (config.isDefaultUnlock > 0) Unlock();
    RemoveMask();
    DecoWorld::AreaLib[Id()] = this;
    for (int stageId : config.stages) {
        auto stageRecord = DecoManager::GetStorageStage(*storage, stageId);
        if (const DecoTables::TableStages* row = DecorationConfigManager::GetStageConfig(stageId))
            stages.Add(std::make_unique<DecoStage>(*row, std::move(stageRecord), *this));
    }
}

std::vector<DecoNode*> DecoArea::Nodes() const {
    std::vector<DecoNode*> all;
    for (DecoStage& stage : stages)
        for (DecoNode& node : stage.NodeDic()) all.push_back(&node);
    return all;
}

// --- Status

void DecoArea::Unlock() {
    if (IsUnlock()) return;
    storage->state = Status::Unlock;
    StorySubSystem::Instance().Owe(StoryTrigger::AreaUnlock, std::to_string(Id()));
    RefreshMask(Animate::No);
    UnlockFirstStage();
}

void DecoArea::UnlockFirstStage() {
    if (config.stages.empty()) return;
    int firstId = config.stages.front();
    if (stages.Count() > 0) {
        if (DecoStage* first = stages.Find(firstId)) first->Unlock();
    } else if (auto record = DecoManager::GetStorageStage(*storage, firstId)) {
        // The stages are not built yet, so the first one will be built unlocked.
        if (record->state == int(DecoStage::Status::Lock)) record->state = DecoStage::Status::Unlock;
    }
    for (DecoStage& stage : stages) stage.NodeNoDependenceTest();
}

void DecoArea::RemoveMask() {
    if (GetStatus() == Status::Unlock) storage->state = Status::MaskRemove;
}

bool DecoArea::TryFinish() {
    if (IsFinish()) return true;
    if (!stages.All(&DecoStage::IsFinish)) return false;
    storage->state = Status::Complete;
    if (DecoArea* next = world.AreaDict().Find(config.nextAreaId)) next->Unlock();
    RefreshMask(Animate::No);
    return true;
}

void DecoArea::UpdateSuggestNode() {
    for (DecoStage& stage : stages) stage.UpdateSuggestNode();
}

// --- Looks and touch

void DecoArea::ApplyItemList(const std::vector<int>& itemIds) {
    for (int itemId : itemIds) {
        const DecoItem* item = DecoWorld::ItemLib.Get(itemId);
        if (!item || !item->IsOwned() || !item->GetNode().IsOwned()) continue;
        DecoManager::Instance().Run(
            item->GetNode().ChangeItem(itemId, {.playShowAnim = true, .playHideAnim = true}, nullptr));
    }
}

void DecoArea::PreviewStage() {
    for (DecoNode* node : Nodes()) node->PreviewItem(DecoNode::NoItem, DecoNode::Highlight::Yes);
}

// At equal depth the earlier stage wins.
DecoNode* DecoArea::NodeTouchTest(Vec2 screenPos) const {
    DecoItemTouchResult best;
    DecoNode* bestNode = nullptr;
    for (DecoStage& stage : stages) {
        DecoNode* node = nullptr;
        DecoItemTouchResult hit = stage.TouchTest(screenPos, node);
        if (!hit.IsInFrontOf(best)) continue;
        best = hit;
        bestNode = node;
    }
    return bestNode;
}

}
