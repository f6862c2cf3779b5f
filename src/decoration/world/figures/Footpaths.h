#pragma once
#include <optional>
#include <vector>

#include "config/Table.h"
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Game {

// A row of configs/decoration/walks. Points are x,y,x,y... in world units.
struct TableWalk {
    Field<int> id{"id"};
    Field<bool> isBarrier{"isBarrier"};  // water, a hedge or the foot of a place: only a path leads across
    Field<int> node{"node"};             // a path is open once this node is mended
    Field<float> sortY{"sortY"};         // walkers on this path are drawn as if they stood at this height
    Field<std::vector<float>> points{"points"};
};

struct WayPoint {
    Vec2 position;
    float sortY = 0;  // for the stretch that ends here; 0 sorts by the foot
};
using Route = std::vector<WayPoint>;

// Finds the way between two places of the world, over the paths that are open when it is made. Walkers keep to the
// paths where those are not much longer than the grass, and go around barriers.
class Footpaths {
public:
    explicit Footpaths(const Config::Table<TableWalk>& walks);

    std::optional<Route> FindRoute(Vec2 from, Vec2 to) const;  // with both ends
    // Bends the route around the trees and bushes of the shown world that it would graze.
    void AvoidTrees(Route& route) const;
    static float Length(const Route& route);

private:
    struct Link {
        size_t to;
        float sortY;
    };
    struct Spot {
        Vec2 position;
        std::vector<Link> links;  // along paths
    };

    size_t SpotAt(Vec2 position);
    void AddStretch(Vec2 from, Vec2 to, float sortY);
    std::optional<Vec2> FindDetour(Vec2 from, Vec2 to) const;
    bool IsBarred(Vec2 from, Vec2 to) const;

    std::vector<Spot> spots;
    std::vector<Vec2> trunks;
    std::vector<std::pair<Vec2, Vec2>> barriers;
};

}
