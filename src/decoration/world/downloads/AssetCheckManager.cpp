#include "decoration/world/downloads/AssetCheckManager.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/downloads/UIPopupMapDownloadController.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoPaths.h"
#include "decoration/world/model/DecoRooms.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/PathManager.h"
#include "sdk/asset/VersionManager.h"

namespace Game {

using DecoTables::DecorationConfigManager;

namespace {

constexpr auto DecorationGroup = "Decoration", BuildingGroup = "Building";
constexpr int AreaWithVideo = 106;

const DecoTables::TableWorlds* WorldOfArea(int areaId) {
    for (const DecoTables::TableWorlds& world : DecorationConfigManager::WorldConfigs)
        if (std::ranges::count(world.areaIds, areaId)) return &world;
    return nullptr;
}

// The first checksum that is named for a bundle counts.
void MergeFiles(AssetCheckManager::Files& all, const AssetCheckManager::Files& more) {
    for (const auto& [bundle, md5] : more) all.Add(bundle, md5);
}

// The open areas, and those that follow a complete one. Of a later world, every saved area counts.
std::vector<int> ReachedAreas() {
    std::vector<int> areaIds;
    for (const auto& [worldId, world] : SavedDecoration().worldMap) {
        if (world->state == int(DecoWorld::Status::Unlock))
            for (const auto& [areaId, area] : world->areasData)
                if (area->state != int(DecoArea::Status::Lock) || worldId >= 2) areaIds.push_back(areaId);

        const DecoTables::TableWorlds* worldRow = DecorationConfigManager::GetWorldConfig(worldId);
        if (!worldRow) continue;
        for (int areaId : worldRow->areaIds) {
            auto area = world->areasData.Get(areaId);
            const DecoTables::TableAreas* row = DecorationConfigManager::GetAreaConfig(areaId);
            if (!area || !row || area->state != int(DecoArea::Status::Complete)) continue;
            if (row->nextAreaId > 0 && !std::ranges::count(areaIds, int(row->nextAreaId)))
                areaIds.push_back(row->nextAreaId);
        }
    }
    return areaIds;
}

}

// --- What is needed

std::vector<AssetGroup> AssetCheckManager::GetResRequired(int areaId, AtlasSize size) {
    namespace Paths = DecoTables::Utils;
    const DecoTables::TableWorlds* world = WorldOfArea(areaId);
    if (!world) {
        Log::Error("worldConfig == null , areaId = {0}", areaId);
        return {};
    }
    int worldId = world->id;
    std::string folder = Format("{0}{1}", Paths::ResPathWorld, worldId);

    std::vector<AssetGroup> groups;
    auto add = [&](const char* group, const std::string& path) { groups.push_back({group, ToLower(path) + ".ab"}); };
    auto addAtlas = [&](const std::string& name) {
        const std::string path = Format("{0}/SpriteAtlas/{1}", folder, name);
        add(DecorationGroup, VersionManager::Instance().ChooseAtlas(DecorationGroup, path + "/Hd", path + "/Sd", size,
                                                                    /*checkHash=*/true));
    };
    if (worldId == 1) {
        add(DecorationGroup, "Decoration/Animations");
        add(DecorationGroup, folder + "/Brush");
    }
    add(DecorationGroup, Paths::PathPrefabArea(worldId));
    if (worldId == 1) addAtlas("World");
    add(DecorationGroup, Paths::PathPrefabMap(worldId));
    addAtlas(Format("Area{0}", areaId));
    addAtlas(Format("Build{0}", areaId));
    if (areaId == AreaWithVideo) add(BuildingGroup, Format("{0}/Prefabs/Building/{1}/video", folder, areaId));

    for (const DecoTables::TableNodes* node : DecorationConfigManager::GetNodesByAreaID(areaId)) {
        if (node->defaultItem > 0) add(BuildingGroup, Paths::PathPrefabBuilding(worldId, areaId, node->defaultItem));
        if (!node->itemList.empty() && node->itemList.front() > 0)
            for (int itemId : node->itemList) add(BuildingGroup, Paths::PathPrefabBuilding(worldId, areaId, itemId));

        const DecoRooms& rooms = DecoRooms::Get();
        if (const DecoTables::TableNodeBindRoom* binding = DecorationConfigManager::GetNodeBindRoomConfig(node->id))
            for (int index : binding->roomIndex)
                for (const std::string& bundle : rooms.GetMissingBundles(rooms.GetRoomIdByChapterIndex(index)))
                    groups.push_back({AssetBundleEnum::RoomRes, ToLower(bundle)});
    }
    return groups;
}

std::string AssetCheckManager::GetAreaBuildAtlasName(int areaId) {
    return Format("Build{0}Atlas", areaId);
}

AssetCheckManager::Files AssetCheckManager::ResDownloadFitter(const std::vector<AssetGroup>& groups) const {
    const VersionManager& versions = VersionManager::Instance();
    Files needed;
    for (const auto& [group, bundle] : groups) {
        // This covers every absent file that the server offers.
        MergeFiles(needed, versions.GetUpdateFilesDict(group, bundle));
        constexpr bool checkHash = false;
        if (!needed.Has(bundle) && !versions.OfflineMode() && !versions.IsHeld(group, bundle, checkHash))
            Log::Error("资源检查Md5为null, remoteName: group.resPath:{0}", bundle);
    }
    return needed;
}

AssetCheckManager::Files AssetCheckManager::GetNeedDownloadFiles() const {
    Files needed;
    for (int areaId : ReachedAreas())
        MergeFiles(needed, ResDownloadFitter(GetResRequired(areaId, AtlasSize::ForScreen)));
    return needed;
}

bool AssetCheckManager::IsNeededSoon(int areaId) {
    if (std::ranges::count(ReachedAreas(), areaId) > 0) return true;
    auto isHalfMended = [](const DecoArea& area) {
        const std::vector<DecoNode*> nodes = area.Nodes();
        return 2 * std::ranges::count_if(nodes, &DecoNode::IsOwned) >= std::ssize(nodes);
    };
    for (const auto& [id, area] : DecoWorld::AreaLib)
        if (area->Config().nextAreaId == areaId) return area->IsUnlock() && isHalfMended(*area);
    return false;
}

// --- Downloading

AssetCheckManager::Tasks AssetCheckManager::DownloadFiles(const Files& files, Callback<bool> onFinished) {
    struct Request {
        size_t running;
        bool isComplete = true, isCurrent = true;
        std::vector<std::string> collected;
    };
    auto request = std::make_shared<Request>(files.Count());
    auto onFileEnded = [request, onFinished](const DownloadInfo& file) {
        const bool hasArrived = file.result == DownloadResult::Success;
        request->isCurrent &= hasArrived;
        request->isComplete &= hasArrived || file.isOnlyCollected;
        if (file.isOnlyCollected) request->collected.push_back(file.fileName);
        if (--request->running > 0) return;
        if (request->isCurrent) DownloadManager::PutInPlace(request->collected);
        onFinished(request->isComplete);
    };

    Tasks tasks;
    for (const auto& [bundle, md5] : files) {
        tasks.push_back(DownloadManager::Instance().Renew(bundle, md5));
        tasks.back()->onComplete.Add({this, onFileEnded});
    }
    if (tasks.empty()) onFinished(true);
    return tasks;
}

AssetCheckManager::Tasks AssetCheckManager::DownloadAreaFiles(int areaId, Callback<bool> onFinished) {
    // A new area may need newer versions of what all areas share, and the others have to follow.
    Files files = GetAreaResNeedToDownload(areaId);
    for (const auto& [bundle, md5] : GetNeedDownloadFiles())
        if (VersionManager::Instance().IsHeld(/*group=*/"", bundle, /*checkHash=*/false)) files.Add(bundle, md5);
    return DownloadFiles(files, std::move(onFinished));
}

void AssetCheckManager::UpdateProgressFromDownloadInfoList(const Tasks& tasks,
                                                           Callback<float, const std::string&> onProgressUpdate) {
    const DownloadSum sum(tasks);
    if (sum.total == 0) return;
    constexpr double mebibyte = 1024 * 1024;
    onProgressUpdate(static_cast<float>(sum.done / sum.total),
                     sum.isExact ? Format("{0:N1}M/{1:N1}M", sum.done / mebibyte, sum.total / mebibyte) : "");
}

void AssetCheckManager::CheckAreaResourcesIntegrity(int areaId, Callback<bool> onComplete) {
    if (GetAreaResNeedToDownload(areaId).IsEmpty()) return onComplete(true);
    UIManager::Open<UIPopupMapDownloadController>({.areaId = areaId, .onDownloadComplete = std::move(onComplete)});
}

}
