// Building, entering and dropping the worlds, and their saved records.
#include "decoration/world/model/DecoManager.h"

#include "common/events/EventEnum.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DaysManager.h"
#include "decoration/world/model/DecoExtendAreaManager.h"
#include "decoration/world/model/InteractLogicManager.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Game {

using DecoTables::DecorationConfigManager;

namespace {

constexpr double SettleSeconds = 0.4;  // between loading the views and reporting the world as ready

void ClearRegistries() {
    DecoWorld::WorldLib.Clear();
    DecoWorld::AreaLib.Clear();
    DecoWorld::StageLib.Clear();
    DecoWorld::NodeLib.Clear();
    DecoWorld::ItemLib.Clear();
    DecoWorld::SuggestNode.clear();
}

void LoadWorldViews(DecoWorld& world) {
    world.LoadGraphic(DecoViews::Get().WorldsRoot());
    if (!world.ViewNode()) return;
    for (DecoArea& area : world.AreaDict()) {
        Node* anchor = world.ViewNode()->Find(Format("MapLayer/Viewport/Content/Areas/{0}", area.Id()));
        if (!anchor) continue;
        area.LoadGraphic(anchor);
    }
}

}

DecoManager::~DecoManager() {
    ClearRegistries();
}

void DecoManager::Init() {
    EventEnum::UNSELECT_NODE.Listen({this, &DecoManager::OnUnSelectNode});
    EventEnum::SELECT_ONE_ITEM.Listen({this, &DecoManager::OnPreviewItem});
}

// --- Entering and leaving

void DecoManager::LoadWorlds() {
    CleanAll();
    DecoExtendAreaManager::Instance().Init();
    for (const DecoTables::TableWorlds& row : DecorationConfigManager::WorldConfigs)
        worlds.push_back(std::make_unique<DecoWorld>(row, GetStorageWorld(row.id)));

    DaysManager& days = DaysManager::Instance();
    if (auto rewards = days.HaveRetrieveReward())
        std::ranges::copy(*rewards, std::back_inserter(*days.unshownRetrieveReward));
}

void DecoManager::EnterWolrd(int worldId, Callback<float> updateProcess, EnterCall enterCall) {
    Log::Debug("EnterWolrd-->worldId={0},_currentWorld={1}", worldId, currentWorld ? currentWorld->Id() : 0);
    isWorldReady = false;
    DecoViews::Get().PrepareWorld(worldId);
    Run(Co_LoadWorldGraphic(worldId, std::move(updateProcess), std::move(enterCall)));
}

Routine DecoManager::Co_LoadWorldGraphic(int worldId, Callback<float> updateProcess, EnterCall enterCall) {
    if (DecoWorld* world = GetDecoWorld(worldId); world && !world->ViewNode()) LoadWorldViews(*world);
    Log::Debug("start init load world IsWorldReady");
    updateProcess(1);
    co_await Seconds(SettleSeconds);
    isWorldReady = true;
    enterCall(true);
}

void DecoManager::ShowWorld(int worldId, Arrival arrival) {
    currentWorld = GetDecoWorld(worldId);
    if (currentWorld) currentWorld->Show(arrival.fromLogin, arrival.focusToSuggestNode);
    InteractLogicManager::Instance().LoadElement(worldId);
    DecoViews::Get().LoadPathMovers(worldId);
}

void DecoManager::Update() {
    if (EnableUpdate && currentWorld) currentWorld->Update();
}

void DecoManager::CleanCurrentWorld() {
    if (currentWorld) currentWorld->UnloadGraphic();
    currentWorld = nullptr;
    EnableUpdate = false;
    isPauseMove = false;
}

void DecoManager::CleanAll() {
    for (RoutineHandle& routine : std::exchange(routines, {})) routine.Stop();
    CleanCurrentWorld();
    for (const auto& world : worlds)
        if (world->ViewNode()) world->UnloadGraphic();  // it was entered, but never shown
    ClearRegistries();
    worlds.clear();
    isWorldReady = false;
    IsInWorld = true;
}

RoutineHandle DecoManager::Run(Routine routine) {
    std::erase_if(routines, [](const RoutineHandle& known) { return !known.IsRunning(); });
    RoutineHandle handle = StartShared(std::move(routine));
    if (handle.IsRunning()) routines.push_back(handle);
    return handle;
}

DecoNode* DecoManager::FindNodeByItem(int id) const {
    const DecoItem* item = FindItem(id);
    return item ? &item->GetNode() : nullptr;
}

// --- Saved records

std::shared_ptr<DecoSave::StorageWorld> DecoManager::GetStorageWorld(int worldId) {
    return SavedDecoration().worldMap.GetOrAdd(worldId);
}

std::shared_ptr<DecoSave::StorageArea> DecoManager::GetStorageArea(DecoSave::StorageWorld& world, int areaId) {
    return world.areasData.GetOrAdd(areaId);
}

std::shared_ptr<DecoSave::StorageStage> DecoManager::GetStorageStage(DecoSave::StorageArea& area, int stageId) {
    if (area.stagesData.ContainsKey(stageId) || DecorationConfigManager::GetStageConfig(stageId))
        return area.stagesData.GetOrAdd(stageId);
    Log::Error("GetStorageItem Config Error: {0}", stageId);
    return nullptr;
}

std::shared_ptr<DecoSave::StorageNode> DecoManager::GetStorageNode(DecoSave::StorageStage& stage, int nodeId) {
    if (auto known = stage.nodesData.Get(nodeId)) return known;
    const DecoTables::TableNodes* row = DecorationConfigManager::GetNodeConfig(nodeId);
    if (!row) {
        Log::Error("GetStorageNode Config Error: {0}", nodeId);
        return nullptr;
    }
    std::shared_ptr<DecoSave::StorageNode> node = stage.nodesData.GetOrAdd(nodeId);
    node->id = nodeId;
    node->currentItemId = row->defaultItem;
    return node;
}

std::shared_ptr<DecoSave::StorageItem> DecoManager::GetStorageItem(DecoSave::StorageNode& node, int itemId) {
    if (node.itemsData.ContainsKey(itemId) || DecorationConfigManager::GetItemConfig(itemId))
        return node.itemsData.GetOrAdd(itemId);
    Log::Error("GetStorageItem Config Error: {0}", itemId);
    return nullptr;
}

std::shared_ptr<DecoSave::StorageArea> DecoManager::GetStorageArea(int worldId, int areaId) {
    return GetStorageArea(*GetStorageWorld(worldId), areaId);
}

std::shared_ptr<DecoSave::StorageStage> DecoManager::GetStorageStage(int worldId, int areaId, int stageId) {
    return GetStorageStage(*GetStorageArea(worldId, areaId), stageId);
}

std::shared_ptr<DecoSave::StorageNode> DecoManager::GetStorageNode(int worldId, int areaId, int stageId, int nodeId) {
    auto stage = GetStorageStage(worldId, areaId, stageId);
    return stage ? GetStorageNode(*stage, nodeId) : nullptr;
}

std::shared_ptr<DecoSave::StorageItem> DecoManager::GetStorageItem(int worldId, int areaId, int stageId, int nodeId,
                                                                   int itemId) {
    auto node = GetStorageNode(worldId, areaId, stageId, nodeId);
    return node ? GetStorageItem(*node, itemId) : nullptr;
}

}

template class Framework::Singleton<Game::DecoManager>;
