/*
 * Converts between angles in degrees and quaternions, blends two rotations and turns points. Euler
 * multiplies y by x by z, so a point is turned about z first, then x, then y. Angles takes the
 * product apart in that same order, so the two must change together.
 */
#include "common/motion/Quaternion.h"

#include <numbers>

namespace Game {

namespace {

constexpr float degreesPerRadian = 180 / std::numbers::pi_v<float>;

}

Quaternion Quaternion::Euler(Vec3 degrees) {
    // A quaternion holds the sine and cosine of half the turn: 90 degrees become 90 / 114.59,
    // about 0.785 radians, which is 45 degrees.
    Vec3 half = degrees / (2 * degreesPerRadian);
    return Quaternion{0, std::sin(half.y), 0, std::cos(half.y)} * Quaternion{std::sin(half.x), 0, 0, std::cos(half.x)} *
           Quaternion{0, 0, std::sin(half.z), std::cos(half.z)};
}

Quaternion Quaternion::Lerp(Quaternion from, Quaternion to, float t) {
    float b = std::clamp(t, 0.f, 1.f), a = 1 - b;
    // A quaternion and its negative are the same rotation, so a negative dot product is met by
    // flipping one side, which takes the shorter way. It also keeps the length below from reaching
    // zero for unit inputs.
    if (from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w < 0) b = -b;
    Quaternion q{a * from.x + b * to.x, a * from.y + b * to.y, a * from.z + b * to.z, a * from.w + b * to.w};
    float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Vec3 Quaternion::Angles() const {
    // Rounding can push the sine just past 1, where asin would return NaN.
    float sineX = std::clamp(2 * (w * x - y * z), -1.f, 1.f);
    Vec3 radians{std::asin(sineX), std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)),
                 std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))};
    // At a quarter turn about x the other two axes coincide, so y takes their whole angle.
    if (std::abs(sineX) > 0.99999f) radians = {radians.x, std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z)), 0};
    return radians * degreesPerRadian;
}

Quaternion Quaternion::operator*(Quaternion q) const {
    return {w * q.x + x * q.w + y * q.z - z * q.y, w * q.y + y * q.w + z * q.x - x * q.z,
            w * q.z + z * q.w + x * q.y - y * q.x, w * q.w - x * q.x - y * q.y - z * q.z};
}

Vec3 Quaternion::operator*(Vec3 point) const {
    // The last factor is the conjugate, which equals the inverse only at length 1; a quaternion of
    // length 2 would also scale the point by 4.
    Quaternion turned = *this * Quaternion{point.x, point.y, point.z, 0} * Quaternion{-x, -y, -z, w};
    return {turned.x, turned.y, turned.z};
}

}
