#pragma once
// The tables of the decorated world, and which node lies in which area. What is not there is null.
#include "config/decoration/DecorationTables.h"

namespace Decoration {

class DecorationConfigManager {
public:
    static void InitConfigs(bool onlyOnce = false);

    static inline Table<TableItem> ItemConfigList;
    static inline Table<TableNodes> nodeConfigs;
    static inline Table<TableNodeBindRoom> nodeBindRoomConfigs;
    static inline Table<TableWorlds> WorldConfigs;
    static inline Table<TableAreas> AreaConfigList;
    static inline Table<TableStages> StageList;
    static inline Table<TableDays> DaysConfigs;
    static inline Table<TableInteractElement> InteractElementList;
    static inline Table<TableInteractLogic> InteractLogicList;
    static inline Table<TablePathMoveItem> TablePathMoveItemList;
    static inline Table<TableGlobalConfigNumber> GlobalConfigNumberList;
    static inline Table<TableNpcConfig> NpcConfigList;
    static inline Table<TableNpcInfo> NpcInfoList;
    static inline Table<TableAreaRewarad> AreaRewardConfigList;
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
