#pragma once
// The tables of the decorated world, and which node lies in which area. What is not there is null.
#include "config/RunTable.h"
#include "config/decoration/DecorationTables.h"

namespace Decoration {

using Config::RunTable;

class DecorationConfigManager {
public:
    static void InitConfigs(bool onlyOnce = false);

    static inline RunTable<TableItem> ItemConfigList;
    static inline RunTable<TableNodes> nodeConfigs;
    static inline RunTable<TableNodeBindRoom> nodeBindRoomConfigs;
    static inline RunTable<TableWorlds> WorldConfigs;
    static inline RunTable<TableAreas> AreaConfigList;
    static inline RunTable<TableStages> StageList;
    static inline RunTable<TableDays> DaysConfigs;
    static inline RunTable<TableInteractElement> InteractElementList;
    static inline RunTable<TableInteractLogic> InteractLogicList;
    static inline RunTable<TablePathMoveItem> TablePathMoveItemList;
    static inline RunTable<TableGlobalConfigNumber> GlobalConfigNumberList;
    static inline RunTable<TableNpcConfig> NpcConfigList;
    static inline RunTable<TableNpcInfo> NpcInfoList;
    static inline RunTable<TableAreaRewarad> AreaRewardConfigList;
    static inline int LastNodeId = 0;  // the end of the world's progress

    static const TableWorlds* GetWorldConfig(int id) { return WorldConfigs.Find(id); }
    static const TableAreas* GetAreaConfig(int id) { return AreaConfigList.Find(id); }
    static const TableStages* GetStageConfig(int id) { return StageList.Find(id); }
    static const TableNodes* GetNodeConfig(int id) { return nodeConfigs.Find(id); }
    static const TableItem* GetItemConfig(int id) { return ItemConfigList.Find(id); }
    static const TableNodeBindRoom* GetNodeBindRoomConfig(int nodeId) { return nodeBindRoomConfigs.Find(nodeId); }
    static const TableNodeBindRoom* GetNodeBindRoomConfigByRoomId(int roomIndex);
    static const TableAreaRewarad* GetAreaRewardConfig(int id) { return AreaRewardConfigList.Find(id); }

    using Nodes = std::vector<const TableNodes*>;
    static const Nodes& GetNodesByAreaID(int areaId);  // stage by stage
    static int GetNodeBelongAreaID(int nodeId);        // -1 when it lies in none
    static float GetGlobalConfigNumber(std::string_view key, float fallback = 0);
};

}
