#pragma once
// Paths that are laid out in the scene: markers, the lines and curves between them, and the arithmetic of walking along
// them. Only x and y count.
#include <map>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// A way point. The values beside its position are hints for whoever walks there; the path map ignores them.
class PathPoint : public Component {
public:
    Vec2 Position() const { return GetNode().Position().XY(); }
    void Order() {}  // a walker announces that it is on its way; points take any number of visitors

    std::vector<float> cdRange;
    std::vector<int> countRange;
    uint64_t nextOpenTime = 0;
    bool CloseForWander = false, autoRotation = false;
    float waitTime = 0, moveSpeed = 0;
    std::string playAnimName, defaultAnimName;
    Vec3 rotateAngle;
};

// A straight line, or a curve through one or two control markers. It remembers its length and every point it was
// asked for, so its markers should stay where they are.
struct PathSegment {
    Ref<PathPoint> p1, p2;
    Ref<Node> cp1, cp2;

    PathPoint* GetBegin(bool reverse) const { return (reverse ? p2 : p1).Get(); }
    PathPoint* GetEnd(bool reverse) const { return GetBegin(!reverse); }
    bool ConnectFlow(const PathSegment& before) const { return p1 && before.p2.Get() == p1.Get(); }
    float Distance();  // along the control polygon
    void CacheResult(float percent, Vec2 result, bool reverse) { Cache(reverse)[percent] = result; }
    std::map<float, Vec2>& Cache(bool reverse) { return reverse ? CacheReverseDic : CacheDic; }

    float distance = 0;
    std::map<float, Vec2> CacheDic, CacheReverseDic;
};

struct PathInfo {
    std::string pathId;
    bool isPlay = false;
    std::vector<PathSegment> segmentLists;
};

class PathMap : public Component {
public:
    float interpolation = 20;
    std::vector<PathInfo> pathInfos;

    // A line stops at its ends; a curve goes on beyond them.
    static Vec2 GetLerpPoint(Vec2 begin, Vec2 end, float percent) { return Lerp(begin, end, percent); }
    static Vec2 GetBezierPoint2(Vec2 begin, Vec2 end, Vec2 control, float percent);
    static Vec2 GetBezierPoint3(Vec2 begin, Vec2 end, Vec2 cp1, Vec2 cp2, float percent);

    // These two return (0, 0) for a segment that lacks an end.
    static Vec2 GetBezierPoint(PathSegment* segment, float percent, bool reverseDirection);
    // Advances `percent` in small steps until the distance is covered or the segment ends.
    static Vec2 GetBezierPointWithDistance(PathSegment* segment, Vec2 currentPos, float& percent, float distance,
                                           bool reverseDirection);
};

}
