#include "decoration/world/figures/PathMap.h"

#include <algorithm>

namespace Game {

float PathSegment::Distance() {
    if (distance != 0 || !p1 || !p2) return distance;
    Vec2 last = p1->Position();
    for (const Node* corner : {cp1.Get(), cp2.Get(), &p2->GetNode()}) {
        if (!corner) continue;
        distance += (corner->Position().XY() - last).Length();
        last = corner->Position().XY();
    }
    return distance;
}

Vec2 PathMap::GetBezierPoint2(Vec2 begin, Vec2 end, Vec2 control, float percent) {
    return LerpUnclamped(LerpUnclamped(begin, control, percent), LerpUnclamped(control, end, percent), percent);
}

Vec2 PathMap::GetBezierPoint3(Vec2 begin, Vec2 end, Vec2 cp1, Vec2 cp2, float percent) {
    Vec2 c = (cp1 - begin) * 3, b = (cp2 - cp1) * 3 - c, a = end - begin - c - b;
    return ((a * percent + b) * percent + c) * percent + begin;
}

Vec2 PathMap::GetBezierPoint(PathSegment* segment, float percent, bool reverseDirection) {
    if (!segment || !segment->p1 || !segment->p2) return {};
    const auto& cache = segment->Cache(reverseDirection);
    if (auto known = cache.find(percent); known != cache.end()) return known->second;

    Vec2 begin = segment->GetBegin(reverseDirection)->Position(), end = segment->GetEnd(reverseDirection)->Position();
    const Node *first = segment->cp1.Get(), *second = segment->cp2.Get();
    if (reverseDirection) std::swap(first, second);
    Vec2 point;
    if (first && second)
        point = GetBezierPoint3(begin, end, first->Position().XY(), second->Position().XY(), percent);
    else if (const Node* control = first ? first : second)
        point = GetBezierPoint2(begin, end, control->Position().XY(), percent);
    else
        point = GetLerpPoint(begin, end, percent);
    segment->CacheResult(percent, point, reverseDirection);
    return point;
}

Vec2 PathMap::GetBezierPointWithDistance(PathSegment* segment, Vec2 currentPos, float& percent, float distance,
                                         bool reverseDirection) {
    constexpr float StepLength = 0.01f, SmallestStep = 0.0005f;
    if (!segment || !segment->p1 || !segment->p2) return {};
    float length = segment->Distance(), covered = 0;
    float step = length > 0 ? std::max(StepLength / length, SmallestStep) : 1;
    do {
        percent += step;
        Vec2 point = GetBezierPoint(segment, percent, reverseDirection);
        covered += (point - currentPos).Length();
        currentPos = point;
    } while (covered < distance && percent < 1);
    return currentPos;
}

}
