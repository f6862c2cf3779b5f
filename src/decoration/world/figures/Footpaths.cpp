#include "decoration/world/figures/Footpaths.h"

#include <algorithm>
#include <limits>
#include <queue>

#include "decoration/world/model/DecoManager.h"
#include "decoration/world/streaming/DynamicMapConfigManager.h"

namespace Game {

namespace {

constexpr float SpotSpacing = 0.8f;  // walkers join and leave a path at these spots
constexpr float GrassCost = 1.7f, LongestGrassLeg = 5.5f;
constexpr float Berth = 0.25f;                           // around the ends of a barrier
constexpr float TrunkReach = 0.35f, TrunkBerth = 0.55f;  // who comes nearer than the first passes at the second

Vec2 NearestOnStretch(Vec2 from, Vec2 to, Vec2 point) {
    Vec2 way = to - from, offset = point - from;
    float square = way.x * way.x + way.y * way.y;
    return square > 0 ? Lerp(from, to, (offset.x * way.x + offset.y * way.y) / square) : from;
}

float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

bool IsOnOppositeSides(Vec2 lineFrom, Vec2 lineTo, Vec2 a, Vec2 b) {
    return (Cross(lineTo - lineFrom, a - lineFrom) > 0) != (Cross(lineTo - lineFrom, b - lineFrom) > 0);
}

bool IsPathOpen(const TableWalk& path) {
    const DecoNode* node = DecoManager::Instance().FindNode(path.node);
    return !node || node->IsFinish();
}

// Drops the points in the middle of straight stretches.
Route Straightened(const Route& route) {
    constexpr float SlightestBend = 0.01f;
    Route corners{route.front()};
    for (size_t i = 1; i + 1 < route.size(); ++i) {
        Vec2 in = route[i].position - corners.back().position, out = route[i + 1].position - route[i].position;
        if ((in.Normalized() - out.Normalized()).Length() > SlightestBend || route[i].sortY != route[i + 1].sortY)
            corners.push_back(route[i]);
    }
    corners.push_back(route.back());
    return corners;
}

}

Footpaths::Footpaths(const Config::Table<TableWalk>& walks) {
    if (const DynamicMap* map = DynamicMapConfigManager::Instance().GetDynamicMap())
        for (size_t i = 0; i + 1 < map->trunks.size(); i += 2) trunks.push_back({map->trunks[i], map->trunks[i + 1]});
    for (const TableWalk& walk : walks) {
        if (!walk.isBarrier && !IsPathOpen(walk)) continue;
        for (size_t i = 0; i + 3 < walk.points.size(); i += 2) {
            Vec2 from{walk.points[i], walk.points[i + 1]}, to{walk.points[i + 2], walk.points[i + 3]};
            if (!walk.isBarrier) {
                AddStretch(from, to, walk.sortY);
                continue;
            }
            barriers.emplace_back(from, to);
            Vec2 beyond = (to - from).Normalized() * Berth;
            if (i == 0) spots.push_back({from - beyond});
            if (i + 4 == walk.points.size()) spots.push_back({to + beyond});
        }
    }
}

size_t Footpaths::SpotAt(Vec2 position) {
    size_t index = std::ranges::find(spots, position, &Spot::position) - spots.begin();
    if (index == spots.size()) spots.push_back({position});
    return index;
}

void Footpaths::AddStretch(Vec2 from, Vec2 to, float sortY) {
    int pieces = int(std::ceil((to - from).Length() / SpotSpacing));
    size_t last = SpotAt(from);
    for (int piece = 1; piece <= pieces; ++piece) {
        size_t next = SpotAt(piece == pieces ? to : Lerp(from, to, float(piece) / float(pieces)));
        spots[last].links.push_back({next, sortY});
        spots[next].links.push_back({last, sortY});
        last = next;
    }
}

bool Footpaths::IsBarred(Vec2 from, Vec2 to) const {
    return std::ranges::any_of(barriers, [&](const auto& barrier) {
        return IsOnOppositeSides(from, to, barrier.first, barrier.second) &&
               IsOnOppositeSides(barrier.first, barrier.second, from, to);
    });
}

// An A* search. Any two spots in sight of each other are also joined across the grass.
std::optional<Route> Footpaths::FindRoute(Vec2 from, Vec2 to) const {
    struct Visit {
        WayPoint point;
        float cost = std::numeric_limits<float>::max();
        size_t before = 0;
        bool isDone = false;
    };
    std::vector<Visit> visits;
    for (const Spot& spot : spots) visits.push_back({{spot.position}});
    const size_t start = visits.size(), goal = start + 1;
    visits.push_back({{from}, 0});
    visits.push_back({{to}});

    using Candidate = std::pair<float, size_t>;
    std::priority_queue<Candidate, std::vector<Candidate>, std::greater<>> open;
    open.emplace(0, start);
    while (!open.empty() && open.top().second != goal) {
        size_t at = open.top().second;
        open.pop();
        if (std::exchange(visits[at].isDone, true)) continue;
        Vec2 here = visits[at].point.position;
        auto reach = [&](Link link, bool overGrass) {
            Visit& next = visits[link.to];
            Vec2 there = next.point.position;
            float length = (there - here).Length(), cost = visits[at].cost + length * (overGrass ? GrassCost : 1);
            if (cost >= next.cost || (overGrass && (length > LongestGrassLeg || IsBarred(here, there)))) return;
            next = {{there, link.sortY}, cost, at};
            open.emplace(cost + (to - there).Length(), link.to);
        };
        if (at != start)
            for (Link link : spots[at].links) reach(link, /*overGrass=*/false);
        for (size_t other = 0; other < visits.size(); ++other) reach({other, 0}, /*overGrass=*/true);
    }
    if (open.empty()) return std::nullopt;

    Route route{visits[goal].point};
    for (size_t at = goal; at != start; at = visits[at].before) route.push_back(visits[visits[at].before].point);
    std::ranges::reverse(route);
    return Straightened(route);
}

// Returns a point beside the first trunk that stands in the way, on the side that is free.
std::optional<Vec2> Footpaths::FindDetour(Vec2 from, Vec2 to) const {
    auto isAtTrunk = [this](Vec2 point) {
        return std::ranges::any_of(trunks, [&](Vec2 trunk) { return (point - trunk).Length() < TrunkReach; });
    };
    for (Vec2 trunk : trunks) {
        if ((NearestOnStretch(from, to, trunk) - trunk).Length() >= TrunkReach) continue;
        if ((from - trunk).Length() < TrunkReach || (to - trunk).Length() < TrunkReach) continue;
        Vec2 along = (to - from).Normalized();
        Vec2 aside = Vec2{-along.y, along.x} * (Cross(along, trunk - from) > 0 ? -TrunkBerth : TrunkBerth);
        for (Vec2 detour : {trunk + aside, trunk - aside})
            if (!isAtTrunk(detour) && !IsBarred(from, detour) && !IsBarred(detour, to)) return detour;
    }
    return std::nullopt;
}

void Footpaths::AvoidTrees(Route& route) const {
    for (size_t i = 1; i + 1 < route.size(); ++i)
        for (Vec2 trunk : trunks)
            if (Vec2 away = route[i].position - trunk; away.Length() < TrunkReach)
                route[i].position = trunk + away.Normalized() * TrunkBerth;

    int detoursLeft = 16;  // A thicket could send the walker to and fro.
    for (size_t i = 1; i < route.size() && detoursLeft > 0;) {
        if (std::optional<Vec2> detour = FindDetour(route[i - 1].position, route[i].position)) {
            route.insert(route.begin() + std::ptrdiff_t(i), {*detour, route[i].sortY});
            --detoursLeft;
        } else {
            ++i;
        }
    }
}

float Footpaths::Length(const Route& route) {
    float length = 0;
    for (size_t i = 1; i < route.size(); ++i) length += (route[i].position - route[i - 1].position).Length();
    return length;
}

}
