/*
 * Declares the level between an area and its nodes. The state lives in the saved record, not in a
 * member, so the status queries read the save directly.
 */
#pragma once
#include "decoration/world/model/DecoNode.h"

namespace Game {

// A group of nodes that opens together. Its area owns it. Finishing all its nodes opens the next stage.
class DecoStage : public DecoGraphicHost<DecoTables::TableStages, DecoSave::StorageStage, StageView> {
public:
    // Saved as numbers: reordering these values would change the meaning of existing records.
    enum class Status { Lock, Unlock, Finished };

    DecoStage(const DecoTables::TableStages& config, std::shared_ptr<DecoSave::StorageStage> storage, DecoArea& area);

    DecoArea& Area() const { return area; }
    const DecoChildren<DecoNode>& NodeDic() const { return nodes; }
    bool IsFirstNode(int nodeId) const;
    bool HaveOwnedNode() const { return nodes.Any(&DecoNode::IsOwned); }

    bool Locked() const { return storage->state == int(Status::Lock); }
    bool IsFinish() const { return storage->state == int(Status::Finished); }
    void Unlock();
    bool TryFinish();
    void NodeDependenceTest();
    void NodeNoDependenceTest();
    void UpdateSuggestNode();

    void Show(bool fromLogin);
    DecoItemTouchResult TouchTest(Vec2 screenPos, DecoNode*& touchedNode) const;

private:
    DecoArea& area;
    // Kept in the order of the config row, on which TouchTest relies for ties.
    DecoChildren<DecoNode> nodes;
};

}
