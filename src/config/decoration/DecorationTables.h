#pragma once
// The rows of the decorated world: worlds hold areas, areas stages, stages nodes, and a node wears one of its looks.
// Rewards and their amounts are parallel lists.
#include "config/Table.h"

namespace Decoration {

using Config::Field;
using Config::Ints;
using Config::Table;
using Texts = std::vector<std::string>;
using Floats = std::vector<float>;

struct TableWorlds {
    Field<int> id{"id"};
    Field<Ints> areaIds{"areaIds"};  // the first one is where the player arrives
};

struct TableAreas {
    Field<int> id{"id"};
    Field<int> showArea{"showArea"};               // above 0: another version of that area
    Field<bool> hideAreaInDeco{"hideAreaInDeco"};  // does not count for progress
    Field<bool> isDefaultShow{"isDefaultShow"};    // of the versions, the one to begin with
    Field<float> darkColor{"darkColor"};           // how bright it is while locked, 0 to 1
    Field<Ints> stages{"stages"};
    Field<int> nextAreaId{"nextAreaId"};  // unlocked when this one is finished
    Field<int> storyId{"storyId"};
    Field<int> isDefaultUnlock{"isDefaultUnlock"};
    Field<std::string> areaName{"areaName"};
    Field<std::string> areaUnlockDesc{"areaUnlockDesc"};
    Field<std::string> areaDesc{"areaDesc"};
    Field<std::string> icon{"icon"};
    Field<std::string> bigIcon{"bigIcon"};
    Field<float> previewScale{"previewScale"};       // of the camera, to see all of it
    Field<Ints> rewardNeedCount{"rewardNeedCount"};  // finished nodes; then comes the row of areaRewardId
    Field<Ints> areaRewardId{"areaRewardId"};
};

struct TableStages {
    Field<int> id{"id"};
    Field<Ints> nodes{"nodes"};
    Field<int> nextStageId{"nextStageId"};
    Field<int> npcCheckCD{"npcCheckCD"};
    Field<Ints> npcCountMax{"npcCountMax"};
    Field<Ints> npcPoints{"npcPoints"};
    Field<std::string> beizhu{"beizhu"};
};

// A spot that the player buys and furnishes.
struct TableNodes {
    Field<int> id{"id"};
    Field<bool> defaultOwned{"defaultOwned"};
    Field<Ints> dependNodeIds{"dependNodeIds"};  // must be finished first
    Field<std::string> title{"title"};
    Field<std::string> icon{"icon"};
    Field<int> costId{"costId"};
    Field<int> price{"price"};  // negative: free
    Field<Ints> rewardId{"rewardId"};
    Field<Ints> rewardNumber{"rewardNumber"};
    Field<int> nodeDepends{"nodeDepends"};  // wears the look at the same place as that node
    Field<Ints> viewDependNodes{"viewDependNodes"};
    Field<Ints> hideNodes{"hideNodes"};  // hidden while this one shows its look
    Field<int> defaultItem{"defaultItem"};
    Field<Ints> itemList{"itemList"};               // the looks
    Field<float> cameraFocus{"cameraFocus"};        // camera scale; 0: as everywhere
    Field<float> cameraFocusPad{"cameraFocusPad"};  // the same on a tablet
    Field<int> suggestLevel{"suggestLevel"};        // the lowest is suggested first
    Field<bool> hideAfterShow{"hideAfterShow"};
    Field<bool> isLockShow{"isLockShow"};  // seen even while its area is locked
    Field<int> npcConfigId{"npcConfigId"};
    Field<bool> touchAnim{"touchAnim"};
    Field<int> interactLogic{"interactLogic"};
    Field<std::string> comment{"comment"};
    Field<std::string> cameraFocusbeizhu{"cameraFocusbeizhu"};
};

// A look of a node.
struct TableItem {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<std::string> buildingIcon{"buildingIcon"};
    Field<int> qualityLevel{"qualityLevel"};
    Field<int> openResource{"openResource"};
    Field<std::string> sourceParam{"sourceParam"};
    Field<std::string> comment{"comment"};
    Field<int> price{"price"};  // below 1: comes with the node
    Field<std::string> BuildingInArea{"BuildingInArea"};
    Field<float> animShowStepTime{"animShowStepTime"};
    Field<int> animShowType{"animShowType"};
    Field<float> animCleanStepTime{"animCleanStepTime"};
    Field<std::string> activeObjName{"activeObjName"};  // shown and hidden with it
    Field<int> source{"source"};                        // 1: from an event, unseen until owned
};

// A node that waits for rooms to be decorated.
struct TableNodeBindRoom {
    Field<int> id{"id"};
    Field<Ints> roomIndex{"roomIndex"};
    Field<int> followTarget{"followTarget"};  // the node to look at meanwhile
    Field<std::string> icon{"icon"};
};

// A day of the story; an entry of a list may itself be a list, "102;1001".
struct TableDays {
    Field<int> id{"id"};
    Field<int> nodeNumber{"nodeNumber"};
    Field<Ints> rewardIndex{"rewardIndex"};  // paid after so many nodes
    Field<Texts> planb_rewardId{"planb_rewardId"};
    Field<Texts> rewardId{"rewardId"};
    Field<Texts> rewardNum{"rewardNum"};
    Field<Ints> retrieveRewardId{"retrieveRewardId"};  // for those missed
    Field<Ints> retrieveRewardNum{"retrieveRewardNum"};
};

// Things in the world that react to a tap, and what nodes do to them.
struct TableInteractElement {
    Field<int> id{"id"};
    Field<int> worldId{"worldId"};
    Field<std::string> path{"path"};
    Field<std::string> defaultAnim{"defaultAnim"};
};
struct TableInteractLogic {
    Field<int> id{"id"};
    Field<int> elementId{"elementId"};
    Field<std::string> startAnim{"startAnim"};
    Field<std::string> endAnim{"endAnim"};
};

// What moves along paths in the world of that id.
struct TablePathMoveItem {
    Field<int> id{"id"};
    Field<Texts> movePath{"movePath"};
};

// Who stands around a node.
struct TableNpcConfig {
    Field<int> id{"id"};
    Field<int> chiefInfoId{"chiefInfoId"};
    Field<int> dogInfoId{"dogInfoId"};
    Field<int> heroInfoId{"heroInfoId"};
};
struct TableNpcInfo {
    Field<int> id{"id"};
    Field<bool> isShow{"isShow"};
    Field<Floats> position{"position"};
    Field<Floats> rotation{"rotation"};
    Field<std::string> animName{"animName"};
    Field<Floats> decoPosition{"decoPosition"};  // while the node is being decorated
    Field<Floats> decoRotation{"decoRotation"};
    Field<std::string> decoAnimName{"decoAnimName"};
    Field<int> playAnimNum{"playAnimNum"};
    Field<float> waitHeroTime{"waitHeroTime"};
    Field<Floats> finishPosition{"finishPosition"};  // afterwards; empty: as before
    Field<Floats> finishRotation{"finishRotation"};
    Field<std::string> finishAnimName{"finishAnimName"};
    Field<std::string> linkPath{"linkPath"};
};

struct TableAreaRewarad {
    Field<int> id{"id"};
    Field<Ints> rewardId{"rewardId"};
    Field<Ints> rewardNum{"rewardNum"};
};

struct TableGlobalConfigNumber {
    Field<int> id{"id"};
    Field<std::string> key{"key"};
    Field<float> value{"value"};
    Field<std::string> desc{"desc"};
    Field<std::string> log{"log"};
};

}
