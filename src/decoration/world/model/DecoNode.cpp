#include "decoration/world/model/DecoNode.h"

#include "common/events/EventEnum.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoExtendAreaManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoRooms.h"
#include "game/economy/UserData.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIRoot.h"

namespace Game {

using DecoTables::DecorationConfigManager;

namespace {

constexpr int NodeWithOneLook = 101002;  // old saves may hold another look for it

DecoNode* NodeById(int id) {
    return DecoWorld::NodeLib.Get(id);
}

// A look may name an area of the table in place of being owned.
bool BelongsToAnArea(const DecoItem& item) {
    return std::ranges::any_of(DecorationConfigManager::AreaConfigList, [&](const DecoTables::TableAreas& area) {
        return item.Config().BuildingInArea == std::to_string(area.id);
    });
}

}

DecoNode::DecoNode(const DecoTables::TableNodes& config, std::shared_ptr<DecoSave::StorageNode> storage,
                   DecoStage& stage, const DecoTables::TableNodeBindRoom* bindRoomConfig)
    : DecoGraphicHost(config, std::move(storage)), stage(stage), bindRoomConfig(bindRoomConfig) {
    NoDependenceTest();
    graphic = DecoViews::Get().Create(*this);
    DecoWorld::NodeLib[Id()] = this;
    CreateItems();
    MendSavedLook();
}

DecoArea& DecoNode::Area() const {
    return stage.Area();
}

DecoWorld& DecoNode::World() const {
    return Area().World();
}

void DecoNode::CreateItems() {
    auto add = [this](int itemId, bool isDefault) {
        const DecoTables::TableItem* row = DecorationConfigManager::GetItemConfig(itemId);
        if (row)
            items.Add(
                std::make_unique<DecoItem>(*row, DecoManager::GetStorageItem(*storage, itemId), *this, isDefault));
        return row != nullptr;
    };
    if (config.defaultItem > 0 && !add(config.defaultItem, true))
        Log::Error("## ItemConfig [{0}] not exist in Node [{1}] ##", config.defaultItem, Id());
    for (int itemId : config.itemList)
        if (!add(itemId, false) && itemId > 0)
            Log::Error("## BuildingConfig [{0}] not exist in BuildingPoint [{1}] ##", itemId, Id());
}

void DecoNode::MendSavedLook() {
    shownItemId = storage->currentItemId;
    bool isLookChosen = shownItemId > 0 && shownItemId != config.defaultItem;
    // The game ended between the purchase and the placing of its look.
    if (GetStatus() == Status::Owned && isLookChosen) MarkNodeFinish();
    if (CurrentItem()) return;
    const int saved = storage->currentItemId;
    FixCurrentItem();
    if (!isLookChosen) return;
    // The tables may have lost it only for a while, so it stays the player's choice.
    Log::Warning("the saved look {0} of node {1} does not exist; the default stands in for it", saved, Id());
    storage->currentItemId = saved;
}

// --- Status

void DecoNode::Unlock() {
    if (!Locked()) return;
    storage->status = Status::Unlock;
    if (IsFree()) Receive();
}

DaysManager::Step DecoNode::Buy() {
    if (IsOwned()) return {};
    storage->status = Status::Owned;
    EventEnum::OwnDecoNode.Post(this);
    return DaysManager::Instance().CountNode(*this);
}

void DecoNode::Receive() {
    std::ranges::copy(Buy().rewards, std::back_inserter(*DaysManager::Instance().unshownRetrieveReward));
}

void DecoNode::MarkNodeFinish() {
    Receive();
    storage->status = Status::Finish;
}

bool DecoNode::CanAfford() const {
    return UserData::Instance().CanAfford(config.costId, config.price);
}

void DecoNode::NoDependenceTest() {
    if (stage.Locked()) return;
    bool wasOwned = IsOwned();
    if (config.dependNodeIds.empty()) Unlock();
    if (!config.defaultOwned || wasOwned) return;
    Unlock();
    MarkNodeFinish();
    if (!config.itemList.empty()) SwapItem(config.itemList.front());
}

bool DecoNode::DependenceTest() {
    if (!Locked() || config.dependNodeIds.empty()) return false;
    for (int id : config.dependNodeIds) {
        const DecoNode* needed = stage.NodeDic().Find(id);
        if (!needed) needed = NodeById(id);
        if (needed && !needed->DirtyTest()) return false;
    }
    Unlock();
    return true;
}

bool DecoNode::SuggestTest() const {
    return !World().IsLocked() && !Locked() && !DirtyTest() &&
           DecoExtendAreaManager::Instance().CanShowArea(Area().Id());
}

void DecoNode::UpdateSuggestNode() {
    if (SuggestTest()) DecoWorld::SuggestNode.push_back(this);
}

bool DecoNode::UnlockNextAfterFirstBuy() {
    MarkNodeFinish();
    stage.NodeDependenceTest();
    if (!stage.TryFinish() || !Area().TryFinish()) return false;
    World().TryWorldFinish();
    return true;
}

// --- Looks

int DecoNode::SelectItemIndex(int itemId) const {
    auto found = std::ranges::find(config.itemList, itemId);
    return found == config.itemList.end() ? -1 : static_cast<int>(found - config.itemList.begin());
}

void DecoNode::ChangeItemSilence(int itemId) {
    storage->currentItemId = itemId;
    shownItemId = itemId;
}

void DecoNode::SwapItem(int itemId) {
    Node* place = graphic ? ViewNode() : nullptr;  // none while the node is being built
    if (DecoItem* old = place ? CurrentItem() : nullptr) {
        old->ShowSelectStatus(false);
        old->Hide(Animate::No);
    }
    ChangeItemSilence(itemId);
    DecoItem* next = place ? CurrentItem() : nullptr;
    if (!next) return;
    next->LoadGraphic(place);
    next->ShowSelectStatus(false);
    next->Show();
    graphic->Show(/*playNormalAnim=*/true);
}

Routine DecoNode::BuyFirstItem(int itemId, Callback<> onFinished) {
    constexpr SwapAnimations both{.playShowAnim = true, .playHideAnim = true};
    HideNodeNeeded(false);
    Routine change = ChangeItem(itemId, both, nullptr);
    co_await std::move(change);
    ViewDependenceTest();
    ViewDependenceOtherTest();
    Ref<DecoNode> self = this;
    onFinished();
    if (self) DecoManager::Instance().bubblesExpired.Raise(*this);
}

Routine DecoNode::ChangeItem(int itemId, SwapAnimations animations, Callback<> onFinished) {
    if (previewItem) previewItem->ShowSelectStatus(false);
    storage->currentItemId = itemId;
    if (shownItemId != itemId) co_await graphic->ChangeItem(itemId, animations);
    ChangeItemSilence(itemId);
    if (!IsFinish()) UnlockNextAfterFirstBuy();
    onFinished();
}

Routine DecoNode::ReplaceItem(int itemId, SwapAnimations animations, Callback<> onFinished) {
    HideNodeNeeded(false);
    if (previewItem) previewItem->ShowSelectStatus(false);
    storage->currentItemId = itemId;
    if (shownItemId != itemId) co_await graphic->ReplaceItem(itemId, animations);
    ChangeItemSilence(itemId);
    UpdateNodeDepends();
    onFinished();
}

// --- Previews

void DecoNode::PreviewItem(int itemId, Highlight highlight) {
    if (DecoItem* item = items.Find(itemId)) {
        PreviewItem(*item, highlight, Animate::No);
        SetViewActive(true);
    } else {
        if (DecoItem* current = CurrentItem()) current->Hide(Animate::Yes);
        if (previewItem) previewItem->Hide(Animate::Yes);
    }
    SetNodeDependsActive(false);
    HideNodeNeeded(true);
}

void DecoNode::PreviewItem(DecoItem& item, Highlight highlight, Animate hideCurrent) {
    if (DecoItem* current = CurrentItem(); current && current != &item) current->Hide(hideCurrent);
    previewItem = &item;
    item.LoadGraphic(ViewNode());
    item.Graphic().StopAnimators();
    item.Show();
    if (highlight == Highlight::Yes) item.ShowSelectStatus(true);
}

Routine DecoNode::PreviewItem(int itemId, SwapAnimations animations) {
    DecoItem* item = items.Find(itemId);
    if (item) {
        previewItem = item;
        item->Hide(Animate::No);
    }
    if (DecoItem* current = CurrentItem()) {
        current->ShowSelectStatus(false);
        co_await current->Graphic().Hide(Animate(animations.playHideAnim));
    }
    if (!item) co_return;
    item->ShowSelectStatus(false);
    item->Show();
    item->LoadGraphic(ViewNode());
    if (animations.playShowAnim) co_await item->Graphic().PlayShowAnimation();
}

void DecoNode::EndPreview(Animate animate) {
    DecoItem* previewed = std::exchange(previewItem, nullptr);
    DecoItem* current = CurrentItem();
    if (previewed) previewed->ShowSelectStatus(false);
    if (previewed != current) {
        if (previewed) previewed->Hide(animate);
        if (current) current->Show();
    }
    SetNodeDependsActive(true);
    RestoreNodeNeeded();
    ViewDependenceTest();
}

// --- Links to other nodes

void DecoNode::SetViewActive(bool active) {
    if (Node* view = ViewNode()) view->SetActive(active);
}

void DecoNode::HideNodeNeeded(bool isPreview) {
    if (!isPreview && !IsOwned()) return;
    for (int id : config.hideNodes)
        if (DecoNode* covered = NodeById(id)) covered->SetViewActive(false);
}

void DecoNode::RestoreNodeNeeded() {
    for (int id : config.hideNodes)
        if (DecoNode* covered = NodeById(id)) covered->ViewDependenceTest();
}

DecoNode* DecoNode::PairedNode() const {
    for (const DecoTables::TableNodes& row : DecorationConfigManager::nodeConfigs)
        if (row.nodeDepends == Id()) return NodeById(row.id);
    return nullptr;
}

void DecoNode::SetNodeDependsActive(bool active) {
    DecoNode* paired = PairedNode();
    if (!paired) return;
    active ? paired->ViewDependenceTest() : paired->SetViewActive(false);
}

// The paired node takes the look at the same place of its own list.
void DecoNode::UpdateNodeDepends() {
    DecoNode* paired = PairedNode();
    if (!paired || !paired->IsOwned() || !paired->ViewNode() || paired->config.itemList.empty()) return;
    size_t index = static_cast<size_t>(std::max(SelectItemIndex(storage->currentItemId), 0));
    const std::vector<int>& looks = paired->config.itemList;
    int itemId = looks[index < looks.size() ? index : 0];
    const DecoItem* look = DecoWorld::ItemLib.Get(itemId);
    if (paired->storage->currentItemId == itemId || !look || !(BelongsToAnArea(*look) || look->IsOwned())) return;

    paired->SwapItem(itemId);
}

// It shows unless a mended node covers it, or one that it waits for is still to be mended.
void DecoNode::ViewDependenceTest() {
    bool isCovered = std::ranges::any_of(DecorationConfigManager::nodeConfigs, [&](const DecoTables::TableNodes& row) {
        const DecoNode* above = std::ranges::count(row.hideNodes, Id()) ? NodeById(row.id) : nullptr;
        return above && above->IsOwned();
    });
    SetViewActive(!isCovered && std::ranges::all_of(config.viewDependNodes, [](int id) {
        const DecoNode* needed = NodeById(id);
        return needed && needed->IsFinish();
    }));
}

void DecoNode::ViewDependenceOtherTest() {
    for (DecoArea& area : World().AreaDict())
        for (DecoNode* other : area.Nodes())
            if (std::ranges::count(other->config.viewDependNodes, Id())) other->ViewDependenceTest();
}

// --- Rooms

bool DecoNode::IsBindRoomFinish() const {
    const DecoRooms& rooms = DecoRooms::Get();
    return !bindRoomConfig || std::ranges::all_of(bindRoomConfig->roomIndex, [&](int index) {
        return rooms.IsFinish(rooms.GetRoomIdByChapterIndex(index));
    });
}

int DecoNode::GetBuildingRoom() const {
    if (!bindRoomConfig) return 0;
    const DecoRooms& rooms = DecoRooms::Get();
    for (int index : bindRoomConfig->roomIndex)
        if (int roomId = rooms.GetRoomIdByChapterIndex(index); !rooms.IsFinish(roomId)) return roomId;
    return 0;
}

// --- View and touch

DecoItemTouchResult DecoNode::TouchTest(Vec2 screenPos) const {
    const DecoItemTouchResult miss;
    const DecoItem* current = CurrentItem();
    DecoItemTouchResult hit = current ? current->TouchTest(screenPos) : miss;
    return hit.IsInFrontOf(miss) ? hit : miss;
}

void DecoNode::OnTap() {
    if (Area().IsUnlock() && config.touchAnim) graphic->PlayTapAnimation();
}

Routine DecoNode::ContinueToStoryOrCameraFocus(bool stageFinish, Callback<> delayFinished) {
    DecoManager& manager = DecoManager::Instance();
    manager.PauseAll();
    co_await Seconds(1);
    delayFinished();
    manager.ResumeAll();
    UIRoot::Instance().EnableTouch(true);
    if (stageFinish && Area().TryFinish()) {
        int nextAreaId = Area().Config().nextAreaId;
        CommonUtils::OpenCommonConfirmWindow(
            {.DescString = "Area Unlock",
             .OKCallback =
                 Callback<>(&manager, [&manager, nextAreaId] { manager.TriggerAreaUnlock(nextAreaId, nullptr); }),
             .HasCloseButton = false});
    } else if (!Area().IsFinish()) {
        EventEnum::FocusOnSuggestNode.Post(nullptr);
    }
}

// --- Repairs

void DecoNode::FixWrongState() {
    if (config.itemList.size() != 1 || GetStatus() != Status::Owned) return;
    ChangeItemSilence(config.itemList.front());
    MarkNodeFinish();
}

void DecoNode::FixCurrentItem() {
    int firstLook = config.itemList.empty() ? 0 : config.itemList.front();
    if (storage->id == NodeWithOneLook && CurrentItem() && IsOwned() && !config.itemList.empty())
        storage->currentItemId = firstLook;
    if (CurrentItem()) return;

    if (!IsFinish()) {
        if (!IsOwned()) ChangeItemSilence(config.defaultItem);
        return;
    }
    int saved = storage->currentItemId;
    if ((saved == 0 && storage->itemsData.IsEmpty()) || (saved < 0 && firstLook == 0)) return;
    ChangeItemSilence(firstLook == 0 ? NoItem : firstLook > 0 ? firstLook : int(config.defaultItem));
}

}
