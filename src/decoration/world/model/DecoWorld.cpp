/*
 * Builds one world from its config row and saved record, then answers for its progress, its
 * suggested node and its camera. The constructor creates the areas first and repairs the saved
 * progress afterwards, because the repair follows links between stages. Queries read the areas or
 * the id libraries, and NodeLib also holds nodes of other worlds. Camera moves and display go to
 * the view. Show and Hide switch DecoManager's EnableUpdate, while Update passes touches on only
 * in Normal mode.
 */
#include "decoration/world/model/DecoWorld.h"

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DaysManager.h"
#include "decoration/world/model/DecoExtendAreaManager.h"
#include "decoration/world/model/DecoManager.h"
#include "game/economy/UserData.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Game {

using DecoTables::DecorationConfigManager;

namespace {

constexpr int LastStoryAreaId = 887;  // areas with higher ids belong to events
constexpr int SpecialNodeCostId = 103;
constexpr float FogFadeSeconds = 0.5f;
const Vec3 ShowPosition{0, 0, 0}, HidePosition{10000, 10000, 0};

bool IsUnderWay(const DecoArea& area) {
    return area.IsUnlock() && !area.IsFinish();
}

}

DecoWorld::DecoWorld(const DecoTables::TableWorlds& config, std::shared_ptr<DecoSave::StorageWorld> record)
    : DecoGraphicHost(config, std::move(record)), isPad(ScreenShape::IsLE_16_10()) {
    // Worlds 1 and 2 need no predecessor: their state is set on each construction, whatever the
    // save held.
    if (Id() == 1 || Id() == 2) storage->state = Status::Unlock;
    graphic = DecoViews::Get().Create(*this);
    WorldLib[Id()] = this;
    InitAreas();
    // Needs the complete set of areas, since TryFinish looks up a stage's successor in StageLib
    // and skips one that is not registered yet.
    RepairProgress();
    defaultCameraScaleForNode = DecorationConfigManager::GetGlobalConfigNumber(isPad ? "deco_camera_focus_default_pad"
                                                                                     : "deco_camera_focus_default");
}

void DecoWorld::InitAreas() {
    // False just while the areas are being constructed. A return added before the end of the loop
    // would leave it false.
    DaysManager::Instance().CompleteFixData = false;
    for (int areaId : config.areaIds) {
        // A missing row leaves its id in config.areaIds without an area, so code that walks the
        // ids must expect a null Find.
        if (const DecoTables::TableAreas* row = DecorationConfigManager::GetAreaConfig(areaId))
            areas.Add(std::make_unique<DecoArea>(*row, DecoManager::GetStorageArea(*storage, areaId), *this));
        else
            Log::Error("areaConfig is null:{0}", areaId);
    }
    DaysManager::Instance().CompleteFixData = true;
}

// Finishes what a save has left half done, and unlocks at most one area that it left locked behind a complete one.
void DecoWorld::RepairProgress() {
    // With area 1 complete and areas 2 and 3 locked, the pass opens 2 and returns, leaving 3
    // untouched.
    const DecoArea* previous = nullptr;
    for (int areaId : config.areaIds) {
        DecoArea* area = areas.Find(areaId);
        // Read after the previous area had its own TryFinish, so an area completed in this very
        // pass counts. An id without an area breaks the chain.
        bool followsCompleteArea = previous && previous->IsFinish();
        previous = area;
        if (!area) continue;
        // One call can open the next stage, which is then tested in its turn if it comes later in
        // the same area.
        for (DecoStage& stage : area->Stages()) stage.TryFinish();
        area->TryFinish();
        bool isLeftLocked = followsCompleteArea && !area->IsUnlock();
        if (isLeftLocked) area->Unlock();
        area->RemoveMask();  // no camera move will come for an area that this pass has opened
        if (isLeftLocked) {
            DecoViews::Get().HideFog(areaId, FogFadeSeconds);
            DecoViews::Get().ForceLoadCurrentChunk();
            return;
        }
    }
}

// --- Progress

void DecoWorld::TryUnlock() {
    if (IsLocked()) storage->state = Status::Unlock;
    // Runs for a world that is already open too, as IsFinish may come here on each call.
    if (DecoArea* first = config.areaIds.empty() ? nullptr : AreaLib.Get(config.areaIds.front())) first->Unlock();
}

bool DecoWorld::TryWorldFinish() {
    // Event areas count here, unlike in IsFinish: with only area 900 unfinished, this returns
    // false and IsFinish true.
    if (!areas.All(&DecoArea::IsFinish)) return false;
    graphic->ShowComingSoon();
    return true;
}

bool DecoWorld::IsFinish() {
    if (!areas.All([](const DecoArea& area) { return area.Id() > LastStoryAreaId || area.IsFinish(); })) return false;
    // The question has a side effect: a finished world opens the one whose id is one higher, if it
    // is registered.
    if (DecoWorld* next = WorldLib.Get(Id() + 1)) next->TryUnlock();
    return true;
}

int DecoWorld::GetCurrentAreaId() const {
    // Searches the world on show, which need not be this one. The first area under way wins, and 0
    // means there is none.
    if (const DecoWorld* shown = DecoManager::Instance().CurrentWorld())
        for (const DecoArea& area : shown->areas)
            if (IsUnderWay(area)) return area.Id();
    return 0;
}

int DecoWorld::GetCurrentStageId() const {
    if (const DecoWorld* shown = DecoManager::Instance().CurrentWorld())
        for (const DecoArea& area : shown->areas)
            for (const DecoStage& stage : area.Stages())
                if (IsUnderWay(area) && !stage.Locked() && !stage.IsFinish()) return stage.Id();
    // With no open stage under way, the answer is the last stage of this world's last area, or 0
    // if that area is absent or has no stages.
    const DecoArea* last = config.areaIds.empty() ? nullptr : areas.Find(config.areaIds.back());
    return last && !last->Config().stages.empty() ? last->Config().stages.back() : 0;
}

OrderedMap<int, std::vector<DecoNode*>> DecoWorld::GetUnlockAndNotOwnedNodes() const {
    OrderedMap<int, std::vector<DecoNode*>> open;
    for (const DecoArea& area : areas) {
        bool isShown = DecoExtendAreaManager::Instance().CanShowArea(area.Id());
        if (!area.IsUnlock() || area.Config().hideAreaInDeco || !isShown) continue;
        // Creates the entry at once, so an area that passes the filters appears even when its list
        // stays empty.
        std::vector<DecoNode*>& nodes = open[area.Id()];
        for (const auto& [stageId, stage] : area.Storage().stagesData)
            for (const auto& [nodeId, record] : stage->nodesData) {
                // The status comes from the saved record. Owned counts as well, since such a node
                // still waits for its first look, and a record without a live node is skipped.
                auto status = DecoNode::Status(record->status.Get());
                DecoNode* node = NodeLib.Get(nodeId);
                if (node && (status == DecoNode::Status::Unlock || status == DecoNode::Status::Owned))
                    nodes.push_back(node);
            }
    }
    return open;
}

// The first two areas may always offer their download; a later one as soon as the area before it is open. A version of
// an area that does not show offers nothing.
bool DecoWorld::CanShowAreaDownload(int areaId) const {
    const DecoArea* area = areas.Find(areaId);
    if (!area || !DecoExtendAreaManager::Instance().CanShowArea(areaId)) return false;
    auto place = std::ranges::find(config.areaIds, areaId);
    // In the list {11, 12, 13} the first two ids pass by their place. Area 13, while locked,
    // depends on 12.
    if (area->IsUnlock() || place - config.areaIds.begin() < 2) return true;
    // The place is at least 2 here, so an entry before it exists. If that entry has no area, it
    // does not hold this one back.
    const DecoArea* previous = areas.Find(*(place - 1));
    return !previous || previous->IsUnlock();
}

// --- The suggested node

DecoNode* DecoWorld::GetSuggestNode() const {
    DecoNode* best = nullptr;
    for (const auto& [id, node] : NodeLib) {
        // NodeLib spans worlds, hence the owner test. Only nodes priced in coins can be suggested.
        if (&node->World() != this || node->Config().costId != UserData::Coin || !node->SuggestTest()) continue;
        // The lowest level wins and a tie keeps the earlier find: of levels 5, 3, 3 the second
        // node is returned.
        if (!best || node->Config().suggestLevel < best->Config().suggestLevel) best = node;
    }
    return best;
}

void DecoWorld::UpdateSuggestNode() {
    // Emptied before the areas update, so that nothing from an earlier pass remains.
    SuggestNode.clear();
    for (DecoArea& area : areas) area.UpdateSuggestNode();
}

void DecoWorld::LookAtSuggestNode(Animate animate, float focusTime) {
    LookAtSuggestNode(GetSuggestNode(), animate, focusTime);
}

void DecoWorld::LookAtSuggestNode(DecoNode* target, Animate animate, float focusTime) {
    LookAtSuggestNode(target, animate, 1, focusTime, nullptr);
}

void DecoWorld::LookAtSuggestNode(DecoNode* target, Animate animate, float scale, float focusTime,
                                  Callback<> onFinished) {
    if (target) return graphic->LookAtNode(*target, animate, scale, focusTime, std::move(onFinished));
    // Without a target only an unanimated call moves the camera. The callback fires either way, so
    // a waiting caller goes on.
    if (animate == Animate::No) graphic->JumpToFinishPosition();
    onFinished();
}

void DecoWorld::LookAtSuggestNodeBySpeed(Animate animate, int speed, Callback<> onFinished) {
    LookAtSuggestNodeBySpeed(GetSuggestNode(), animate, graphic->CameraScale(), speed, std::move(onFinished));
}

void DecoWorld::LookAtSuggestNodeBySpeed(DecoNode* target, Animate animate, float scale, int speed,
                                         Callback<> onFinished) {
    if (!target) return onFinished();
    graphic->LookAtNodeBySpeed(*target, animate, scale, speed, std::move(onFinished));
}

void DecoWorld::LookAtSuggestNodeCurrentCameraSize(Animate animate, float focusTime, const DecoNode* decorated,
                                                   float scale) {
    DecoNode* target = GetSuggestNode();
    if (!target) return;
    // After a node with this cost the camera stays put, unless the suggestion lies in the same
    // area.
    if (decorated && decorated->Config().costId == SpecialNodeCostId && &decorated->Area() != &target->Area()) return;
    // A scale of 0 or less keeps the present zoom.
    graphic->LookAtNode(*target, animate, scale > 0 ? scale : graphic->CameraScale(), focusTime, nullptr);
}

void DecoWorld::Select(DecoNode* node, int itemId, bool fromFirstBuy) {
    SelectedNode = node;
    // Null clears the selected node but leaves SelectedArea as it was.
    if (!node) return;
    SelectedArea = &node->Area();
    // In a locked area the selection is stored, yet no event is raised.
    if (SelectedArea->IsUnlock()) EventEnum::SELECT_NODE.Raise(itemId, fromFirstBuy);
}

// --- View

void DecoWorld::UnloadGraphic() {
    // Goes from the innermost level outwards, so a child's view is unloaded before that of its
    // parent.
    for (DecoArea& area : areas) {
        for (DecoStage& stage : area.Stages()) {
            for (DecoNode& node : stage.NodeDic()) {
                for (DecoItem& item : node.ItemDic()) item.UnloadGraphic();
                node.UnloadGraphic();
            }
            stage.UnloadGraphic();
        }
        area.UnloadGraphic();
    }
    graphic->Unload();
}

void DecoWorld::Show(bool fromLogin, bool focusToSuggestNode) {
    viewMode = WorldViewMode::Normal;
    graphic->Show(fromLogin);
    if (focusToSuggestNode)
        LookAtSuggestNode(Animate::No, FocusTime);
    else
        graphic->ResetCamera();
    // Switched on last, once the view is shown and the camera has been told where to go. Hide
    // switches it off first.
    DecoManager::Instance().EnableUpdate = true;
}

void DecoWorld::Hide() {
    DecoManager::Instance().EnableUpdate = false;
    graphic->Hide();
}

void DecoWorld::HideByPosition() {
    // Moves the view far away and keeps it loaded and active. EnableUpdate is untouched, unlike in
    // Hide.
    if (Node* view = ViewNode()) view->SetLocalPosition(HidePosition);
    DecoViews::Get().SetPathMoversActive(false);
}

void DecoWorld::ShowByPosition() {
    if (Node* view = ViewNode()) view->SetLocalPosition(ShowPosition);
    DecoViews::Get().SetPathMoversActive(true);
}

void DecoWorld::RefreshAreaStatus() {
    for (DecoArea& area : areas) {
        area.Graphic().RefreshLoadingButton();
        area.RefreshMask(Animate::No);
    }
}

void DecoWorld::Update() {
    const Node* view = ViewNode();
    // Touches need a loaded, active view, and any mode other than Normal blocks them.
    if (view && view->IsActiveSelf() && viewMode == WorldViewMode::Normal) graphic->UpdateTouch();
}

void DecoWorld::ExistFestivalViewMode(const std::vector<int>& itemIds) {
    // An empty list returns early and so leaves the view mode unchanged.
    if (itemIds.empty()) return;
    viewMode = WorldViewMode::Normal;
    // Previews belong to nodes, so each item leads to its node. Ids without a live item are passed
    // over.
    for (int itemId : itemIds)
        if (DecoItem* item = ItemLib.Get(itemId)) item->GetNode().EndPreview(Animate::Yes);
}

}
