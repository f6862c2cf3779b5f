#pragma once
// The recorded paths of the file configs/Decoration/PathMap, which PathMoveLogic replays. The file is optional.
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/data/Field.h"

namespace Game {

struct RT_Point {
    Field<float> x{"_x"};
    Field<float> y{"_y"};
    Field<float> z{"_z"};
    Field<float> angle{"_angle"};
};

struct RT_PathSegment {
    Field<float> waitTime{"_waitTime"};  // at its first point
    Field<float> moveSpeed{"_moveSpeed"};
    Field<std::string> playAnimName{"_playAnimName"};
    Field<std::string> defaultAnimName{"_defaultAnimName"};
    Field<bool> autoRotation{"_autoRotation"};
    Field<RT_Point> rotateAngle{"_rotateAngle"};     // of the walker's children
    Field<std::vector<RT_Point>> points{"_points"};  // one for each frame
};

struct RT_PathInfo {
    Field<std::string> pathId{"_pathId"};
    Field<std::vector<RT_PathSegment>> segmentLists{"_segmentLists"};
};

struct RT_PathMap {
    Field<std::vector<RT_PathInfo>> pathInfos{"_pathInfos"};
};

class PathMapConfigManager : public Singleton<PathMapConfigManager> {
public:
    void InitConfig();
    void Read(std::string_view json);                               // does nothing once there are paths
    const RT_PathInfo* GetPathInfo(std::string_view pathId) const;  // null if there is none

private:
    RT_PathMap pathMap;
};

}
