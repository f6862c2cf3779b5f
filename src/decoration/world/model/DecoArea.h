#pragma once
#include "decoration/world/model/DecoStage.h"

namespace Game {

// A region of the world, made of stages. Its world owns it. Completing it unlocks the next area.
class DecoArea : public DecoGraphicHost<DecoTables::TableAreas, DecoSave::StorageArea, AreaView> {
public:
    enum class Status { Lock, Unlock, MaskRemove, Complete };  // Unlock: open, but the camera has not shown it yet

    DecoArea(const DecoTables::TableAreas& config, std::shared_ptr<DecoSave::StorageArea> storage, DecoWorld& world);

    DecoWorld& World() const { return world; }
    const DecoChildren<DecoStage>& Stages() const { return stages; }
    std::vector<DecoNode*> Nodes() const;  // stage by stage
    bool HaveOwnedNode() const { return stages.Any(&DecoStage::HaveOwnedNode); }

    Status GetStatus() const { return Status(storage->state.Get()); }
    bool IsUnlock() const { return GetStatus() != Status::Lock; }
    bool IsFinish() const { return GetStatus() == Status::Complete; }
    void Unlock();
    void RemoveMask();
    bool TryFinish();
    void UpdateSuggestNode();

    void ApplyItemList(const std::vector<int>& itemIds);  // takes only owned looks of owned nodes
    void PreviewStage();                                  // shows the area without its decorations

    void Show(bool fromLogin) { graphic->Show(fromLogin); }
    void RefreshMask(Animate animate) { graphic->RefreshMask(animate); }
    void SetResReady() { RefreshMask(Animate::No); }  // the view counts the missing bundles again
    bool TouchTest(Vec2 screenPos) const { return graphic->TouchTest(screenPos); }
    DecoNode* NodeTouchTest(Vec2 screenPos) const;

private:
    void UnlockFirstStage();

    DecoWorld& world;
    DecoChildren<DecoStage> stages;
};

}
