#pragma once
// Vectors, rectangles, transforms and colours. y points up and positive angles turn counter-clockwise.
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Platform {

struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    // Equal within a squared distance of 1e-10.
    bool operator==(Vec2 o) const { return (x - o.x) * (x - o.x) + (y - o.y) * (y - o.y) < 1e-10f; }
    float Length() const { return std::sqrt(x * x + y * y); }
    Vec2 Normalized() const {
        float l = Length();
        return l > 1e-5f ? *this / l : Vec2{};
    }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    Vec3() = default;
    Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    Vec2 XY() const { return {x, y}; }
    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    bool operator==(Vec3 o) const {
        Vec3 d = *this - o;
        return d.x * d.x + d.y * d.y + d.z * d.z < 1e-10f;
    }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vec3 Normalized() const {
        float l = Length();
        return l > 1e-5f ? *this / l : Vec3{};
    }
};

// Colour with straight alpha, each part 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
    Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // 0xRRGGBB
    static Color Hex(uint32_t rgb, float a = 1) {
        return {((rgb >> 16) & 255) / 255.f, ((rgb >> 8) & 255) / 255.f, (rgb & 255) / 255.f, a};
    }
};

// A rectangle by its lower left corner. The left and lower edges belong to it, the right and upper ones do not.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    Vec2 Size() const { return {width, height}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    bool Overlaps(const Rect& o) const { return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top(); }
    Rect Intersect(const Rect& o) const {
        float left = std::max(x, o.x), low = std::max(y, o.y);
        return {left, low, std::max(0.f, std::min(Right(), o.Right()) - left),
                std::max(0.f, std::min(Top(), o.Top()) - low)};
    }
    bool operator==(const Rect&) const = default;
};

// A 2D transform for drawing and hit tests: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Applies `inner` first, then this transform.
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // Returns the axis-aligned bounds of the transformed rectangle.
    Rect Bounds(const Rect& r) const {
        Vec2 middle = Apply(r.Center());
        float w = std::abs(a * r.width) + std::abs(c * r.height), h = std::abs(b * r.width) + std::abs(d * r.height);
        return {middle.x - w / 2, middle.y - h / 2, w, h};
    }
    float Determinant() const { return a * d - b * c; }
    // Returns the identity if the transform is degenerate.
    Affine Inverse() const {
        float det = Determinant();
        if (std::abs(det) < 1e-12f) return {};
        float i = 1 / det;
        return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
    }
    bool operator==(const Affine&) const = default;
};

// Moves a value towards its target in about `time` seconds without overshoot. The caller keeps `velocity` between
// calls.
inline float Damp(float value, float target, float& velocity, float time, float step) {
    float pull = 2 / std::max(time, 1e-4f), kept = std::exp(-pull * step), rest = value - target;
    float push = (velocity + pull * rest) * step;
    velocity = (velocity - pull * push) * kept;
    return target + (rest + push) * kept;
}

// Soft-clips an audio sample: linear up to 0.7, then approaching 1.
inline float SoftLimit(float value) {
    float size = std::abs(value);
    return size <= 0.7f ? value : std::copysign(0.7f + 0.3f * std::tanh((size - 0.7f) / 0.3f), value);
}

inline float Lerp(float a, float b, float t) {
    return a + (b - a) * std::clamp(t, 0.f, 1.f);
}
inline float LerpUnclamped(float a, float b, float t) {
    return a + (b - a) * t;
}
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) {
    return a + (b - a) * std::clamp(t, 0.f, 1.f);
}
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) {
    return a + (b - a) * std::clamp(t, 0.f, 1.f);
}
inline Vec2 LerpUnclamped(Vec2 a, Vec2 b, float t) {
    return a + (b - a) * t;
}
inline Vec3 LerpUnclamped(Vec3 a, Vec3 b, float t) {
    return a + (b - a) * t;
}
inline Color LerpUnclamped(Color a, Color b, float t) {
    return {LerpUnclamped(a.r, b.r, t), LerpUnclamped(a.g, b.g, t), LerpUnclamped(a.b, b.b, t),
            LerpUnclamped(a.a, b.a, t)};
}

}
