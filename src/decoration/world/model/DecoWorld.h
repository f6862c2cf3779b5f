#pragma once
#include "decoration/world/model/DecoArea.h"

namespace Game {

// The root of the tree: world > area > stage > node > item. DecoManager builds one for each row of the world table
// and drops them all whenever the world is loaded again, so hold any object of the tree by Ref.
class DecoWorld : public DecoGraphicHost<DecoTables::TableWorlds, DecoSave::StorageWorld, WorldView> {
public:
    enum class Status { Lock, Unlock };
    enum class WorldViewMode { Normal, Preview };
    static constexpr float FocusTime = 1.5f;

    // Every built object of all worlds, by id and in the order of building.
    static inline OrderedMap<int, DecoWorld*> WorldLib;
    static inline OrderedMap<int, DecoArea*> AreaLib;
    static inline OrderedMap<int, DecoStage*> StageLib;
    static inline OrderedMap<int, DecoNode*> NodeLib;
    static inline OrderedMap<int, DecoItem*> ItemLib;
    static inline std::vector<DecoNode*> SuggestNode;  // as of the last UpdateSuggestNode

    DecoWorld(const DecoTables::TableWorlds& config, std::shared_ptr<DecoSave::StorageWorld> storage);

    const DecoChildren<DecoArea>& AreaDict() const { return areas; }

    // Progress.
    bool IsLocked() const { return storage->state == int(Status::Lock); }
    void TryUnlock();
    bool TryWorldFinish();  // shows the coming-soon marker when every area is complete
    bool IsFinish();        // unlocks the next world when every area of the story is complete
    int GetCurrentAreaId() const;
    int GetCurrentStageId() const;
    OrderedMap<int, std::vector<DecoNode*>> GetUnlockAndNotOwnedNodes() const;  // by area; unfinished ones, that is
    bool CanShowAreaDownload(int areaId) const;
    bool CheckUnlock109AreaStory() const { return false; }  // no area has a story of its own before it opens

    // The node that the player should buy next.
    DecoNode* GetSuggestNode() const;
    void UpdateSuggestNode();
    void LookAtSuggestNode(Animate animate, float focusTime);
    void LookAtSuggestNode(DecoNode* target, Animate animate, float focusTime);
    void LookAtSuggestNode(DecoNode* target, Animate animate, float scale, float focusTime, Callback<> onFinished);
    void LookAtSuggestNodeBySpeed(Animate animate, int speed, Callback<> onFinished);
    void LookAtSuggestNodeBySpeed(DecoNode* target, Animate animate, float scale, int speed, Callback<> onFinished);
    // A scale of 0 keeps the zoom. `decorated` is the node that the player has just finished, if any.
    void LookAtSuggestNodeCurrentCameraSize(Animate animate, float focusTime, const DecoNode* decorated, float scale);

    // Selection. Select announces SELECT_NODE when the node lies in an open area.
    DecoNode* SelectedNode = nullptr;
    DecoArea* SelectedArea = nullptr;
    void Select(DecoNode* node, int itemId, bool fromFirstBuy);

    // View.
    void UnloadGraphic();  // with all views below it
    void Show(bool fromLogin, bool focusToSuggestNode);
    void Hide();
    void HideByPosition();
    void ShowByPosition();
    void RefreshAreaStatus();
    void Update();
    Vec3 FindAreaBaseAnchor(int areaId) const { return graphic->FindAreaBaseAnchor(areaId); }
    bool IsPad() const { return isPad; }
    float DefaultCameraScaleForNode() const { return defaultCameraScaleForNode; }

    // A festival shows the looks of an event in their places.
    bool IsPreviewMode() const { return viewMode == WorldViewMode::Preview; }
    void FocusOnFestivalView(int areaId, Node* point) { graphic->FocusOnFestivalView(areaId, point); }
    void ExistFestivalViewMode(const std::vector<int>& itemIds);

private:
    void InitAreas();
    void RepairProgress();

    DecoChildren<DecoArea> areas;
    WorldViewMode viewMode = WorldViewMode::Normal;
    bool isPad = false;
    float defaultCameraScaleForNode = 0;
};

}
