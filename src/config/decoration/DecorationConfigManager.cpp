#include "config/decoration/DecorationConfigManager.h"

#include <algorithm>

#include "platform/core/Log.h"

namespace Decoration {

RunTable<TableItem> DecorationConfigManager::ItemConfigList;
RunTable<TableNodes> DecorationConfigManager::nodeConfigs;
RunTable<TableNodeBindRoom> DecorationConfigManager::nodeBindRoomConfigs;
RunTable<TableWorlds> DecorationConfigManager::WorldConfigs;
RunTable<TableAreas> DecorationConfigManager::AreaConfigList;
RunTable<TableStages> DecorationConfigManager::StageList;
RunTable<TableDays> DecorationConfigManager::DaysConfigs;
RunTable<TableInteractElement> DecorationConfigManager::InteractElementList;
RunTable<TableInteractLogic> DecorationConfigManager::InteractLogicList;
RunTable<TablePathMoveItem> DecorationConfigManager::TablePathMoveItemList;
RunTable<TableGlobalConfigNumber> DecorationConfigManager::GlobalConfigNumberList;
RunTable<TableNpcConfig> DecorationConfigManager::NpcConfigList;
RunTable<TableNpcInfo> DecorationConfigManager::NpcInfoList;
RunTable<TableAreaRewarad> DecorationConfigManager::AreaRewardConfigList;

namespace {

bool isInit = false;
Platform::OrderedMap<int, DecorationConfigManager::Nodes> nodesByArea;
Platform::OrderedMap<int, int> areaByNode;

bool Contains(const Ints& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// The last node of the last ordinary stage whose area counts for progress; the old one when there is none.
int FindLastNode(int old) {
    using Manager = DecorationConfigManager;
    for (size_t i = Manager::StageList.Count(); i-- > 0;) {
        const TableStages& stage = Manager::StageList[i];
        if (stage.id < 10000 || stage.id > 19999) continue;
        auto area = std::find_if(Manager::AreaConfigList.begin(), Manager::AreaConfigList.end(),
                                 [&](const TableAreas& row) { return Contains(row.stages, stage.id); });
        if (area == Manager::AreaConfigList.end() || area->hideAreaInDeco) continue;
        return stage.nodes.empty() ? old : stage.nodes.back();
    }
    return old;
}

}

void DecorationConfigManager::InitConfigs(bool onlyOnce) {
    if (onlyOnce && isInit) return;
    isInit = true;
    Framework::Singletons::AtEnd([] {
        isInit = false;
        nodesByArea.Clear();
        areaByNode.Clear();
        LastNodeId = 0;
    });

    ItemConfigList.Load("configs/decoration/item");
    nodeConfigs.Load("configs/decoration/nodes");
    nodeBindRoomConfigs.LoadIfAny("configs/decoration/nodebindroom");
    WorldConfigs.Load("configs/decoration/worlds");
    AreaConfigList.Load("configs/decoration/areas");
    StageList.Load("configs/decoration/stages");
    DaysConfigs.Load("configs/decoration/days");
    InteractElementList.LoadIfAny("configs/decoration/interactelement");
    InteractLogicList.LoadIfAny("configs/decoration/interactlogic");
    TablePathMoveItemList.LoadIfAny("configs/decoration/pathmoveitem");
    GlobalConfigNumberList.Load("configs/decoration/globalconfignumber");
    NpcConfigList.Load("configs/decoration/npcconfig");
    NpcInfoList.Load("configs/decoration/npcinfo");
    AreaRewardConfigList.Load("configs/decoration/arearewarad");

    nodesByArea.Clear();
    areaByNode.Clear();
    for (const TableAreas& area : AreaConfigList)
        for (int stageId : area.stages) {
            const TableStages* stage = GetStageConfig(stageId);
            if (!stage) continue;
            for (int nodeId : stage->nodes) {
                const TableNodes* node = GetNodeConfig(nodeId);
                if (!node) {
                    Platform::Log::Error("nodeCfg is null {0}", nodeId);
                    continue;
                }
                nodesByArea[area.id].push_back(node);
                areaByNode[nodeId] = area.id;
            }
        }
    LastNodeId = FindLastNode(LastNodeId);
}

const TableNodeBindRoom* DecorationConfigManager::GetNodeBindRoomConfigByRoomId(int roomIndex) {
    auto found =
        nodeBindRoomConfigs.Where([&](const TableNodeBindRoom& row) { return Contains(row.roomIndex, roomIndex); });
    return found.empty() ? nullptr : found.front();
}

const DecorationConfigManager::Nodes& DecorationConfigManager::GetNodesByAreaID(int areaId) {
    static const Nodes none;
    const Nodes* nodes = nodesByArea.Find(areaId);
    return nodes ? *nodes : none;
}

int DecorationConfigManager::GetNodeBelongAreaID(int nodeId) {
    return areaByNode.Get(nodeId, -1);
}

float DecorationConfigManager::GetGlobalConfigNumber(std::string_view key, float fallback) {
    for (const TableGlobalConfigNumber& row : GlobalConfigNumberList)
        if (row.key == key) return row.value;
    return fallback;
}

const TableWorlds* DecorationConfigManager::GetWorldConfig(int id) {
    return WorldConfigs.Find(id);
}

const TableAreas* DecorationConfigManager::GetAreaConfig(int id) {
    return AreaConfigList.Find(id);
}

const TableStages* DecorationConfigManager::GetStageConfig(int id) {
    return StageList.Find(id);
}

const TableNodes* DecorationConfigManager::GetNodeConfig(int id) {
    return nodeConfigs.Find(id);
}

const TableItem* DecorationConfigManager::GetItemConfig(int id) {
    return ItemConfigList.Find(id);
}

const TableNodeBindRoom* DecorationConfigManager::GetNodeBindRoomConfig(int nodeId) {
    return nodeBindRoomConfigs.Find(nodeId);
}

const TableAreaRewarad* DecorationConfigManager::GetAreaRewardConfig(int id) {
    return AreaRewardConfigList.Find(id);
}

}
