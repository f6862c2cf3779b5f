/*
 * Runs one stage: builds its nodes from the config row, opens them, and passes progress on to the
 * next stage. The constructor registers the stage in DecoWorld::StageLib, and TryFinish finds the
 * successor there by id. Unlocking, suggestions, display and touches are handed down to the nodes.
 */
#include "decoration/world/model/DecoStage.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "platform/core/Log.h"

namespace Game {

using DecoTables::DecorationConfigManager;

DecoStage::DecoStage(const DecoTables::TableStages& config, std::shared_ptr<DecoSave::StorageStage> record,
                     DecoArea& area)
    : DecoGraphicHost(config, std::move(record)), area(area) {
    graphic = DecoViews::Get().Create(*this);
    DecoWorld::StageLib[Id()] = this;
    for (int nodeId : config.nodes) {
        // An id listed twice yields one node, at the place of its first mention.
        if (nodes.Find(nodeId)) continue;
        if (const DecoTables::TableNodes* row = DecorationConfigManager::GetNodeConfig(nodeId))
            nodes.Add(std::make_unique<DecoNode>(*row, DecoManager::GetStorageNode(*storage, nodeId), *this,
                                                 DecorationConfigManager::GetNodeBindRoomConfig(nodeId)));
        else
            Log::Error("## BuildingPointConfig [{0}] not exist in Area [{1}] ##", nodeId, Id());
    }
    // Waits for the end of the loop, so that the stage's nodes exist whatever their order in the
    // row.
    NodeDependenceTest();
}

bool DecoStage::IsFirstNode(int nodeId) const {
    return !config.nodes.empty() && config.nodes.front() == nodeId;
}

void DecoStage::Unlock() {
    // Only a locked stage changes state, so a finished one is not set back. The test below runs in
    // any case.
    if (Locked()) storage->state = Status::Unlock;
    NodeNoDependenceTest();
}

bool DecoStage::TryFinish() {
    bool isDone = IsFinish() || nodes.All([](const DecoNode& node) { return node.IsFinish() || node.CanPassTest(); });
    if (!isDone) return false;
    storage->state = Status::Finished;
    // Also for a stage that was finished long ago: an update may have put the next one behind it.
    DecoStage* next = config.nextStageId > 0 ? DecoWorld::StageLib.Get(config.nextStageId) : nullptr;
    // The successor is opened but not tested for completion itself; that takes a TryFinish call of
    // its own.
    if (next && next->Locked()) next->Unlock();
    return true;
}

void DecoStage::NodeDependenceTest() {
    for (DecoNode& node : nodes) node.DependenceTest();
}

void DecoStage::NodeNoDependenceTest() {
    for (DecoNode& node : nodes) node.NoDependenceTest();
}

void DecoStage::UpdateSuggestNode() {
    // Comes first, so that a node unlocked by it is already open when its suggestion is updated.
    NodeDependenceTest();
    for (DecoNode& node : nodes) node.UpdateSuggestNode();
}

void DecoStage::Show(bool fromLogin) {
    for (DecoNode& node : nodes) node.Show(fromLogin);
}

// At equal depth the node that was built later wins.
DecoItemTouchResult DecoStage::TouchTest(Vec2 screenPos, DecoNode*& touchedNode) const {
    DecoItemTouchResult best;
    touchedNode = nullptr;
    // The test runs before the decrement: three nodes are visited as 2, 1, 0, and an empty stage
    // skips the loop.
    for (size_t i = nodes.Count(); i-- > 0;) {
        if (nodes[i].Locked()) continue;
        DecoItemTouchResult hit = nodes[i].TouchTest(screenPos);
        // The comparison is strict. If nodes 0 and 2 are both hit at depth 4, node 2 is met first
        // and stays, as 4 < 4 fails.
        if (!hit.IsInFrontOf(best)) continue;
        best = hit;
        touchedNode = &nodes[i];
    }
    return best;
}

}
