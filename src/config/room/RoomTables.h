#pragma once
// The rooms of the game's first years and what can be decorated in them.
#include "config/Table.h"

namespace Config {

struct TableRoom {
    Field<int> id{"id"};
    Field<int> roomResId{"roomResId"};  // names its bundles and its view
    Field<bool> isComingSoon{"isComingSoon"};
    Field<std::string> roomName{"roomName"};
    Field<Ints> rewardId{"rewardId"};
    Field<Ints> rewardNum{"rewardNum"};
    Field<int> soundId{"soundId"};
    Field<std::string> mapImgComplete{"mapImgComplete"};
    Field<Ints> storyPos{"storyPos"};
};

struct TableRoomNode {
    Field<int> id{"id"};
    Field<int> roomId{"roomId"};
    Field<Ints> nextNode{"nextNode"};  // unlocked by this one
    Field<bool> isOpen{"isOpen"};
    Field<bool> isClear{"isClear"};
    Field<int> asmrLevel{"asmrLevel"};
    Field<int> nodeBehaviour{"nodeBehaviour"};  // above 0: has detail nodes
    Field<Ints> detailNodes{"detailNodes"};
    Field<int> childNode{"childNode"};
    Field<bool> isHideOld{"isHideOld"};
    Field<bool> notClearGraphic{"notClearGraphic"};
    Field<bool> isRvGet{"isRvGet"};  // to be had for a video
    Field<bool> oneTimeClean{"oneTimeClean"};
    Field<int> oneTimeSound{"oneTimeSound"};
    Field<std::vector<std::string>> showNodes{"showNodes"};
    Field<std::vector<std::string>> hideNodes{"hideNodes"};
    Field<int> orderLayer{"orderLayer"};
    Field<bool> isLoop{"isLoop"};
    Field<int> unLockResType{"unLockResType"};
    Field<int> unLockPrice{"unLockPrice"};
    Field<Ints> decoReward{"decoReward"};
    Field<Ints> rewardNum{"rewardNum"};
    Field<std::string> nameKey{"nameKey"};  // unused
    Field<std::string> iconResName{"iconResName"};
    Field<std::string> decoraResName{"decoraResName"};  // the icon of a cleaning node
    Field<int> sound{"sound"};
    Field<float> focusX{"focusX"};
    Field<float> focusY{"focusY"};
    Field<float> focusScale{"focusScale"};
};

// A show of the finished room: which nodes appear when.
struct TableRoomAnimTimeLine {
    Field<int> id{"id"};
    Field<int> roomId{"roomId"};
    Field<int> showTime{"showTime"};
    Field<std::vector<float>> showTimeLine{"showTimeLine"};
    Field<Ints> showRoomNode{"showRoomNode"};
    Field<int> sound{"sound"};
};

struct TableRoomChapter {
    Field<int> id{"id"};
    Field<Ints> roomIds{"roomIds"};
    Field<Ints> activityRoomIds{"activityRoomIds"};
};

struct TableRoomMap {
    Field<int> id{"id"};
    Field<int> group{"group"};
    Field<Ints> roomIds{"roomIds"};
    Field<std::string> node{"node"};
    Field<int> headIcon{"headIcon"};
    Field<int> newHeadIcon{"newHeadIcon"};
    Field<Ints> bubbleOffset{"bubbleOffset"};
    Field<Ints> nodeXOffset{"nodeXOffset"};
    Field<Ints> nodeYOffset{"nodeYOffset"};
    Field<bool> isActivityRoom{"isActivityRoom"};  // unused
};

}
