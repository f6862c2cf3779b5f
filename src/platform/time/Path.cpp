#include "platform/time/Path.h"

namespace Platform {

namespace {

std::vector<Vec3> Smooth(const std::vector<Vec3>& points) {
    constexpr int pieces = 10;
    if (points.size() < 3) return points;
    std::vector<Vec3> fine{points.front()};
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        // Beyond the ends the line goes on straight.
        Vec3 b = points[i], c = points[i + 1];
        Vec3 a = i > 0 ? points[i - 1] : b * 2 - c, d = i + 2 < points.size() ? points[i + 2] : c * 2 - b;
        for (int piece = 1; piece < pieces; ++piece) {
            float t = static_cast<float>(piece) / pieces;
            fine.push_back(
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) *
                0.5f);
        }
        fine.push_back(c);
    }
    return fine;
}

}

Path::Path(std::vector<Vec3> through, bool smooth) : points(smooth ? Smooth(through) : std::move(through)) {
    for (size_t i = 0; i < points.size(); ++i)
        distances.push_back(i == 0 ? 0 : distances.back() + (points[i] - points[i - 1]).Length());
}

Vec3 Path::At(float share) const {
    if (points.empty()) return {};
    if (share <= 0) return points.front();
    if (share >= 1) return points.back();
    float distance = share * distances.back();
    size_t next =
        static_cast<size_t>(std::upper_bound(distances.begin(), distances.end(), distance) - distances.begin());
    if (next == points.size()) return points.back();
    float piece = distances[next] - distances[next - 1];
    return points[next - 1] + (points[next] - points[next - 1]) * ((distance - distances[next - 1]) / piece);
}

}
