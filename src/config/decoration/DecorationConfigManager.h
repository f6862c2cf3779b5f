#pragma once
// The tables of the decorated world, and which node lies in which area. What is not there is null.
#include "config/RunTable.h"
#include "config/decoration/DecorationTables.h"

namespace Decoration {

using Config::RunTable;

class DecorationConfigManager {
public:
    static void InitConfigs(bool onlyOnce = false);

    static RunTable<TableItem> ItemConfigList;
    static RunTable<TableNodes> nodeConfigs;
    static RunTable<TableNodeBindRoom> nodeBindRoomConfigs;
    static RunTable<TableWorlds> WorldConfigs;
    static RunTable<TableAreas> AreaConfigList;
    static RunTable<TableStages> StageList;
    static RunTable<TableDays> DaysConfigs;
    static RunTable<TableInteractElement> InteractElementList;
    static RunTable<TableInteractLogic> InteractLogicList;
    static RunTable<TablePathMoveItem> TablePathMoveItemList;
    static RunTable<TableGlobalConfigNumber> GlobalConfigNumberList;
    static RunTable<TableNpcConfig> NpcConfigList;
    static RunTable<TableNpcInfo> NpcInfoList;
    static RunTable<TableAreaRewarad> AreaRewardConfigList;
    static inline int LastNodeId = 0;  // the end of the world's progress

    static const TableWorlds* GetWorldConfig(int id);
    static const TableAreas* GetAreaConfig(int id);
    static const TableStages* GetStageConfig(int id);
    static const TableNodes* GetNodeConfig(int id);
    static const TableItem* GetItemConfig(int id);
    static const TableNodeBindRoom* GetNodeBindRoomConfig(int nodeId);
    static const TableNodeBindRoom* GetNodeBindRoomConfigByRoomId(int roomIndex);
    static const TableAreaRewarad* GetAreaRewardConfig(int id);

    using Nodes = std::vector<const TableNodes*>;
    static const Nodes& GetNodesByAreaID(int areaId);  // stage by stage
    static int GetNodeBelongAreaID(int nodeId);        // -1 when it lies in none
    static float GetGlobalConfigNumber(std::string_view key, float fallback = 0);
};

}
