#pragma once
#include "decoration/world/model/DaysManager.h"
#include "decoration/world/model/DecoItem.h"

namespace Game {

// A place that the player buys and then gives one of several looks. Its stage owns it. The routines of a node belong
// on DecoManager::Run, which stops them when the tree is rebuilt.
class DecoNode : public DecoGraphicHost<DecoTables::TableNodes, DecoSave::StorageNode, NodeView> {
public:
    enum class Status { Lock, Unlock, Owned, Finish };  // Owned: paid for, but the first look is not in place yet
    enum class Highlight : bool { No, Yes };
    static constexpr int NoItem = -1;

    DecoNode(const DecoTables::TableNodes& config, std::shared_ptr<DecoSave::StorageNode> storage, DecoStage& stage,
             const DecoTables::TableNodeBindRoom* bindRoomConfig);

    DecoStage& Stage() const { return stage; }
    DecoArea& Area() const;
    DecoWorld& World() const;

    // Status. It never moves backwards.
    Status GetStatus() const { return Status(storage->status.Get()); }
    bool Locked() const { return GetStatus() == Status::Lock; }
    bool UnLocked() const { return GetStatus() == Status::Unlock; }
    bool IsOwned() const { return GetStatus() >= Status::Owned; }
    bool IsFinish() const { return GetStatus() == Status::Finish; }
    bool DirtyTest() const { return IsFinish() && IsBindRoomFinish(); }  // nothing is left to do here
    bool CanPassTest() const { return false; }  // whether the stage may finish without this node
    bool SuggestTest() const;
    void UpdateSuggestNode();
    void NoDependenceTest();
    bool DependenceTest();  // returns true when it unlocked the node

    // Buying. DecoManager::BuyNode is the whole purchase; Buy only makes the node the player's, with its step of the
    // day.
    bool IsFree() const { return config.price < 0; }
    bool CanAfford() const;
    DaysManager::Step Buy();
    void Receive();  // the same for a node that comes by itself: a pop-up tells what the day has paid
    void MarkNodeFinish();
    bool UnlockNextAfterFirstBuy();  // returns true when the area is complete

    // Looks.
    const DecoChildren<DecoItem>& ItemDic() const { return items; }
    DecoItem* DefaultItem() const { return items.Find(config.defaultItem); }
    DecoItem* CurrentItem() const { return items.Find(shownItemId); }  // follows the save once its animation has ended
    int SelectItemIndex(int itemId) const;                             // the place in the row's list, or -1
    void ChangeItemSilence(int itemId);                                // changes no view
    void SwapItem(int itemId);                                         // without an animation
    Routine BuyFirstItem(int itemId, Callback<> onFinished);
    Routine ChangeItem(int itemId, SwapAnimations animations, Callback<> onFinished);
    Routine ReplaceItem(int itemId, SwapAnimations animations, Callback<> onFinished);

    // Previews change no saved state. An id that the node does not have shows the place empty.
    bool IsPreview() const { return previewItem != nullptr; }
    DecoItem* GetPreviewItem() const { return previewItem; }
    void PreviewItem(int itemId, Highlight highlight);
    void PreviewItem(DecoItem& item, Highlight highlight, Animate hideCurrent);
    Routine PreviewItem(int itemId, SwapAnimations animations);
    void EndPreview(Animate animate);
    void ForgetPreview() { previewItem = nullptr; }

    // Links to other nodes: those that this one covers, the one that mirrors its look, those that it waits for.
    void HideNodeNeeded(bool isPreview);
    void RestoreNodeNeeded();
    DecoNode* PairedNode() const;
    void SetNodeDependsActive(bool active);
    void ViewDependenceTest();
    void ViewDependenceOtherTest();

    // Rooms that belong to the node.
    const DecoTables::TableNodeBindRoom* BindRoomConfig() const { return bindRoomConfig; }
    bool IsBindRoomFinish() const;
    int GetBuildingRoom() const;  // the first unfinished one, or 0

    // View and touch.
    void Show(bool fromLogin) { graphic->Show(fromLogin); }
    void PlayAction(DecoNodeAction action) { graphic->PlayAction(action); }
    Node* IconTipTransform() const { return graphic->TipTransform(); }
    Node* CameraTipTransform() const { return graphic->CameraTipTransform(); }
    DecoItemTouchResult TouchTest(Vec2 screenPos) const;
    void OnTap();
    Routine ContinueToStoryOrCameraFocus(bool stageFinish, Callback<> delayFinished);

    // Repairs of the saved record.
    void FixWrongState();
    void FixCurrentItem();

private:
    void Unlock();
    void CreateItems();
    void MendSavedLook();
    void UpdateNodeDepends();
    void SetViewActive(bool active);

    DecoStage& stage;
    const DecoTables::TableNodeBindRoom* bindRoomConfig;
    DecoChildren<DecoItem> items;
    int shownItemId = 0;
    DecoItem* previewItem = nullptr;
};

}
