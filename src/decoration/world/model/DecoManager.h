#pragma once
// The entry point of the decorated world. It builds the tree from the tables and the save, shows one world, and takes
// the player from a chosen node to a placed look.
//
//   auto& deco = DecoManager::Instance();
//   deco.LoadWorlds();
//   deco.EnterWolrd(deco.CurrentWorldId());        // then wait for IsWorldReady()
//   deco.ShowWorld(deco.CurrentWorldId());         // then call Update() every frame
//   if (auto purchase = deco.BuyNode(node, lookId)) deco.ChangeItemAsync(node, look, Placement::First, onPlaced);
#include <optional>

#include "decoration/world/model/DecoWorld.h"
#include "framework/SubSystem.h"
#include "game/economy/ResData.h"

namespace Game {

// What a purchase has paid out. All of it is the player's already; the views only present it.
struct NodePurchase {
    ResList nodeRewards;
    ResList dayRewards;
    ResList areaRewards;
    bool isNewDay = false;
    bool wasNextAreaUnlocked = false;  // also true when there is no next area
};

class DecoManager : public GlobalSystem<DecoManager>, public IInitable {
public:
    using EnterCall = Callback<bool>;
    using ItemIds = std::vector<int>;
    enum class Placement { First, Replace };
    struct Arrival {
        bool fromLogin = true;
        bool focusToSuggestNode = true;
    };
    struct StageProgress {
        int owned = 0, total = 0;
    };

    ~DecoManager() override;
    void Init() override;
    void Release() override { CleanAll(); }

    // Entering and leaving.
    static constexpr int CurrentWorldId() { return 1; }
    void LoadWorlds();
    void EnterWolrd(int worldId, Callback<float> updateProcess = {}, EnterCall enterCall = {});
    Routine Co_LoadWorldGraphic(int worldId, Callback<float> updateProcess, EnterCall enterCall);
    bool IsWorldReady() const { return isWorldReady; }
    void ShowWorld(int worldId) { ShowWorld(worldId, Arrival()); }
    void ShowWorld(int worldId, Arrival arrival);
    DecoWorld* CurrentWorld() const { return currentWorld; }
    void Update();
    void CleanCurrentWorld();
    void CleanAll();
    bool EnableUpdate = false;  // a world is shown

    // Runs a routine that works on the tree. It ends when the tree is dropped.
    RoutineHandle Run(Routine routine);

    // While paused, the world ignores touches.
    void PauseAll() { isPauseMove = true; }
    void ResumeAll() { isPauseMove = false; }
    bool IsPauseMove() const { return isPauseMove; }
    Camera* GetCamera() const { return DecoViews::Get().SceneCamera(); }

    // Look-ups return null for an unknown id.
    DecoWorld* GetDecoWorld(int id) const { return DecoWorld::WorldLib.Get(id); }
    DecoArea* FindArea(int id) const { return DecoWorld::AreaLib.Get(id); }
    DecoNode* FindNode(int id) const { return DecoWorld::NodeLib.Get(id); }
    DecoItem* FindItem(int id) const { return DecoWorld::ItemLib.Get(id); }
    DecoNode* FindNodeByItem(int id) const;

    // Saved records are created on demand. A stage, node or item without a table row gives null.
    static std::shared_ptr<DecoSave::StorageWorld> GetStorageWorld(int worldId);
    static std::shared_ptr<DecoSave::StorageArea> GetStorageArea(DecoSave::StorageWorld& world, int areaId);
    static std::shared_ptr<DecoSave::StorageStage> GetStorageStage(DecoSave::StorageArea& area, int stageId);
    static std::shared_ptr<DecoSave::StorageNode> GetStorageNode(DecoSave::StorageStage& stage, int nodeId);
    static std::shared_ptr<DecoSave::StorageItem> GetStorageItem(DecoSave::StorageNode& node, int itemId);
    static std::shared_ptr<DecoSave::StorageArea> GetStorageArea(int worldId, int areaId);
    static std::shared_ptr<DecoSave::StorageStage> GetStorageStage(int worldId, int areaId, int stageId);
    static std::shared_ptr<DecoSave::StorageNode> GetStorageNode(int worldId, int areaId, int stageId, int nodeId);
    static std::shared_ptr<DecoSave::StorageItem> GetStorageItem(int worldId, int areaId, int stageId, int nodeId,
                                                                 int itemId);

    // For what a press on the lane does only when the camera has arrived or the screen is covered: the answer calls
    // `act`, unless the player has pressed something else since or has left.
    Callback<> Want(Callback<> act);

    // Selecting and previewing.
    void SelectNode(DecoNode& node);
    void EndPreviewNode(Animate animate = Animate::Yes);
    void OnNodePreView(const ItemIds& itemIds);
    void OnNodeEndPreView();

    // The whole purchase in one step: it takes the price, owns the node, saves the look and grants the rewards of the
    // node, the story day and the area. It returns nothing, and changes nothing, when the node is not for sale, has no
    // such look or costs too much. If the game ends before the look is placed, the next load finishes the node.
    std::optional<NodePurchase> BuyNode(DecoNode& node, int itemId);
    bool CanBuyOrGet() const;

    // Placing looks. None of these checks a price.
    void ChangeItemAsync(DecoNode& node, const DecoItem* item, Placement placement, Callback<> onFinished = {});
    void InstallItem(ItemIds itemIds, Callback<> action = {});
    Routine InstallItemAsync(ItemIds itemIds, Callback<> action);
    Routine InstallAsync();  // waits for the chunks around the camera
    void ApplyItem(const ItemIds& itemIds);

    // Single looks, for events that give them away.
    void UnlockDecoBuilding(int buildingId, bool unlockNode = true);
    void LockDecoBuilding(int buildingId);
    bool IsOwnedDecoBuilding(int itemId) const;
    bool IsOwnedNode(int nodeId) const;
    void BuildingPlayAnimation(int buildingId, std::string_view animationName);

    // Progress.
    std::vector<DecoNode*> GetAreaNodes(const DecoArea* area) const;
    float GetAreaDecorationRate(int areaId, int* decNum = nullptr) const;
    bool IsAreaUnLock(int areaId) const;  // reads the save, so it works before the worlds are built
    bool IsAreaUnLock(const DecoArea* area) const { return area && area->IsUnlock(); }
    bool IsAreaUnLock(const DecoNode* node) const { return !node || node->Area().IsUnlock(); }
    int GetNodeAreaID(const DecoNode& node) const;
    DecoArea* GetNodeArea(const DecoNode& node) const;
    bool IsFirstNode(const DecoNode* node) const { return node && node->Stage().IsFirstNode(node->Id()); }
    int GetFirstNodeId(const DecoArea* area) const;
    DecoNode* GetFirstNode(const DecoArea* area) const { return FindNode(GetFirstNodeId(area)); }
    DecoNode* GetFirstNode(int areaId) const { return GetFirstNode(FindArea(areaId)); }
    DecoArea* GetLockArea() const;
    int GetOwnedNodeNum() const;
    int LastNodeId() const;
    bool IsFinishLastNode() const;
    bool IsEverythingDone() const;  // the rooms behind the doors too
    StageProgress GetNodeStageProgress(const DecoNode* node) const;
    float GetNodeStageProgressPercent(const DecoNode* node) const;

    // The reward steps of an area.
    int GetAreaFinishedNodeCount(int areaId) const;
    std::optional<int> CheckAreaHasReward(int areaId) const;  // the first step that is reached and not claimed
    const DecoTables::TableAreaRewarad* GetCurrentAreaRewardConfig(int areaId) const;
    const DecoTables::TableAreaRewarad* GetCurrentAreaRewardConfigNoLimit(int areaId) const;
    const DecoTables::TableAreaRewarad* GetNextAreaRewardConfig(int areaId) const;  // null after the last step
    int GetNextRewardRequiredNodeCount(int areaId) const;  // counted from the last claimed step; -1 after the last
    int GetCurrentRewardFinishedNodeCount(int areaId) const;
    ResList ClaimAreaRewards(int areaId);  // grants and marks every step that is due

    // Moves the camera out over the next area and into it, which removes its mask. Returns false, without calling
    // back, when the current world has no such area.
    bool TriggerAreaUnlock(int nextAreaId, Callback<> onFinish);

    // The way between the world and the rooms.
    void EnterRoomOf(DecoNode& node);  // covers the screen and opens the first room that is unfinished
    void TransToRoom();
    void TransToWorld(int finishRoomId = 0);
    int GetAreaIdByRoomId(int roomId) const;
    bool IsInWorld = true;

    // The home screen, the bubbles and the rooms join here.
    CallbackList<> installBegins;            // the home screen and the buy panel slide out
    CallbackList<DecoNode&> bubblesExpired;  // the node's bubbles are removed
    CallbackList<bool> modeChanged;          // true: the world's sub-view shows; false: the room and its sub-view

    // This game has no levels to fail, so these keep nothing.
    void SetFailedLevelCount(int /*levelId*/, int /*count*/) {}
    void SetFailedLevelNoticed(int /*levelId*/, bool /*noticed*/) {}
    int GetFailedLevelCount(int /*levelId*/) const { return 0; }
    bool IsFailedLevelNoticed(int /*levelId*/) const { return false; }
    bool IsSentGuideBI(int /*biEventType*/) const { return false; }

private:
    void OnPreviewItem(int nodeId, int itemId, bool fromFirstBuy);
    void OnUnSelectNode();
    DecoArea* FindCurrentArea(int areaId) const;

    std::vector<std::unique_ptr<DecoWorld>> worlds;
    DecoWorld* currentWorld = nullptr;
    Ref<DecoNode> previewNode;
    std::vector<Ref<DecoNode>> previewNodes;
    std::vector<RoutineHandle> routines;
    int wishes = 0;
    bool isWorldReady = false;
    bool isPauseMove = false;
};

}

extern template class Framework::Singleton<Game::DecoManager>;
