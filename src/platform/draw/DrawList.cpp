/*
 * Collects shapes as vertices, indices and draw calls, each call covering one unbroken run of
 * indices. An Add method drops what is fully transparent, lets Begin continue or start a call, and
 * then appends its vertices and indices, with no other shape in between. Batch afterwards chooses
 * texture levels and rearranges the index runs so that compatible calls merge. The clips,
 * placement, colour and world zoom are shared state that shapes added later depend on, until Clear
 * resets them.
 */
#include "platform/draw/DrawList.h"

#include <algorithm>
#include <numbers>

namespace Platform {

namespace {

// Takes the square of the texels that one pixel spans.
int LevelForStep(float step) {
    // Each level halves both sides of a texture and so quarters the squared step. Two texels per
    // pixel give 4, which is above 3.6, and lead to level 1; 1.8 give 3.24 and stay at level 0.
    int level = 0;
    for (; step > 3.6f && level < 12; step /= 4) ++level;
    return level;
}

Rect TexelsOf(const Sprite& sprite) {
    if (!sprite.texture) return {0, 0, 1, 1};
    float w = static_cast<float>(sprite.texture->Width()), h = static_cast<float>(sprite.texture->Height());
    return {sprite.pixels.x / w, sprite.pixels.y / h, sprite.pixels.width / w, sprite.pixels.height / h};
}

// Scales two borders proportionally if they do not fit, or leave only a sliver that would show as a line between them.
void Fit(float& first, float& second, float room) {
    constexpr float Sliver = 0.02f;
    float sum = first + second;
    // Borders of 30 and 30 in a room of 40 become 20 each. In a room of 60.5 they grow to 30.25,
    // as the gap is under two percent. A sum of 0 must leave here, before the division.
    if (sum <= room * (1 - Sliver) || sum <= 0) return;
    first *= room / sum;
    second *= room / sum;
}

// Clamps four positions to a range and adjusts their texture coordinates to match.
void Cut(float (&at)[4], float (&texel)[4], float low, float high) {
    // The old values are needed throughout, as each new coordinate is interpolated between
    // neighbours that may have moved already. With positions 0, 10, 90, 100 and texels 0, 0.1,
    // 0.9, 1, a high of 50 moves the last two to 50 with texel 0.5.
    const float oldAt[] = {at[0], at[1], at[2], at[3]}, oldTexel[] = {texel[0], texel[1], texel[2], texel[3]};
    for (int i = 0; i < 4; ++i) {
        float moved = std::clamp(oldAt[i], low, std::max(low, high));
        if (moved == oldAt[i]) continue;
        at[i] = moved;
        for (int k = 0; k < 3; ++k) {
            float from = oldAt[k], to = oldAt[k + 1];
            // Skips a stretch without length, which would divide by zero, and one that does not
            // contain the point. The product's sign works for rising and falling positions alike.
            if (from == to || (moved - from) * (moved - to) > 0) continue;
            texel[i] = oldTexel[k] + (oldTexel[k + 1] - oldTexel[k]) * (moved - from) / (to - from);
            break;
        }
    }
}

// Returns a rectangle that overlaps whatever one of the two overlaps.
Rect Around(const Rect& a, const Rect& b) {
    constexpr float Rounding = 1;
    const float left = std::min(a.x, b.x), low = std::min(a.y, b.y);
    // The extra unit covers what rounding may lose when the far edge is stored as a width or
    // height.
    return {left, low, std::max(a.Right(), b.Right()) - left + Rounding, std::max(a.Top(), b.Top()) - low + Rounding};
}

}

int LevelFor(const Texture& texture, const DrawVertex& a, const DrawVertex& b, const DrawVertex& c) {
    Vec2 p = b.position - a.position, q = c.position - a.position, s = b.texel - a.texel, t = c.texel - a.texel;
    float area = p.x * q.y - q.x * p.y, w = static_cast<float>(texture.Width()),
          h = static_cast<float>(texture.Height());
    // A triangle without area has no texel step, and the division at the end would fail.
    if (area == 0) return 0;
    // Counts the texels crossed by a step of one pixel to the right and one down.
    Vec2 right{(s.x * q.y - t.x * p.y) * w, (s.y * q.y - t.y * p.y) * h},
        down{(t.x * p.x - s.x * q.x) * w, (t.y * p.x - s.y * q.x) * h};
    // What is squeezed in one direction only, such as the middle of a frame, stays as sharp as what lies beside it.
    constexpr float MostSqueezed = 8;
    // Squared steps of 1 and 16 texels give max(1, 16 / 64) = 1, so the sharp level stays. Both
    // steps still carry the factor area, hence the division by its square.
    const auto [less, more] = std::minmax({right.x * right.x + right.y * right.y, down.x * down.x + down.y * down.y});
    return LevelForStep(std::max(less, more / (MostSqueezed * MostSqueezed)) / (area * area));
}

// Must run before Begin, which reads worldLevel. A sprite 256 texels and 2 units wide at a zoom of
// 64 has 256 / 2 / 64 = 2 texels per pixel, hence level 1.
void DrawList::ChooseWorldLevel(const Sprite& sprite) {
    if (worldZoom <= 0 || sprite.size.x <= 0) return;
    float texelsPerPixel = sprite.pixels.width / sprite.size.x / worldZoom;
    worldLevel = LevelForStep(texelsPerPixel * texelsPerPixel);
}

void DrawList::Clear() {
    vertices.clear();
    indices.clear();
    calls.clear();
    clips.clear();
    view = {};
    placement = {};
    color = {};
    worldZoom = 0;
}

void DrawList::PushClip(const Rect& screenPixels) {
    // Each entry is already cut by those below it, so the last one alone is the clip in force and
    // popping restores the one before.
    clips.push_back(clips.empty() ? screenPixels : clips.back().Intersect(screenPixels));
}

void DrawList::PopClip() {
    if (!clips.empty()) clips.pop_back();
}

bool DrawList::IsOutside(const Rect& rect) const {
    // A clip takes the place of the view. With neither a clip nor a view that has a width, nothing
    // counts as outside.
    const Rect& seen = clips.empty() ? view : clips.back();
    return (!clips.empty() || view.width > 0) && !seen.Overlaps(placement.Bounds(rect));
}

// Colours are multiplied by their alpha, with alpha in the top byte: white at half alpha becomes
// 0x80808080. The Add methods take a result of 0 as invisible.
uint32_t DrawList::Pack(Color own) const {
    Color c = color * own;
    auto part = [](float value) { return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
    float a = std::clamp(c.a, 0.f, 1.f);
    return part(c.r * a) | part(c.g * a) << 8 | part(c.b * a) << 16 | part(a) << 24;
}

// Starts a draw call or continues the last one. Returns the index of the next vertex.
uint32_t DrawList::Begin(const TexturePtr& texture, Blend blend) {
    const Rect* clip = Clip();
    const bool inWorld = worldZoom > 0;
    const int level = inWorld ? worldLevel : 0;
    // The new call starts at the present end of the indices, so the caller has to append its own
    // before anyone calls Begin again. Outside the world the level is 0 for now; Batch sets it.
    if (calls.empty() || isNewPart || !calls.back().Takes(texture, level, blend, clip))
        calls.push_back({texture, blend, clip != nullptr, clip ? *clip : Rect{}, static_cast<uint32_t>(indices.size()),
                         0, level, inWorld});
    isNewPart = false;
    return static_cast<uint32_t>(vertices.size());
}

Rect DrawList::BoundsOf(const DrawCall& call) const {
    constexpr float Edge = 1;  // soft edges reach a little further
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (uint32_t i = call.firstIndex; i < call.firstIndex + call.indexCount; ++i) {
        Vec2 at = vertices[indices[i]].position;
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    Rect bounds{low.x - Edge, low.y - Edge, high.x - low.x + 2 * Edge, high.y - low.y + 2 * Edge};
    // Nothing is drawn beyond the clip, so cutting the bounds lets more calls pass one another.
    return call.clipped ? bounds.Intersect(call.clip) : bounds;
}

// Groups stand in drawing order, the backmost first. Of the calls A, B, A the last joins the first
// if it is clear of B; if it overlaps B, all three stay apart.
void DrawList::Batch() {
    // Each call joins the earliest compatible batch that it can move to without passing a call it overlaps.
    struct Group {
        size_t first, last;  // of its calls, which are chained by `next`
        Rect reach;          // around all of them
    };
    std::vector<Group> groups;
    // The value calls.size() marks the end of a chain.
    std::vector<size_t> next(calls.size(), calls.size());
    std::vector<Rect> bounds(calls.size());
    groups.reserve(calls.size());
    auto isHiding = [&](const Group& group, const Rect& rect) {
        // The reach also covers gaps between the calls, so it can only rule an overlap out; the
        // chain decides.
        if (!group.reach.Overlaps(rect)) return false;
        size_t call = group.first;
        while (call < calls.size() && !bounds[call].Overlaps(rect)) call = next[call];
        return call < calls.size();
    };
    for (size_t i = 0; i < calls.size(); ++i) {
        bounds[i] = BoundsOf(calls[i]);
        const uint32_t* corner = &indices[calls[i].firstIndex];
        // World calls had their level chosen as they were added. For the others the first triangle
        // stands for the whole call.
        if (calls[i].texture && calls[i].indexCount > 0 && !calls[i].inWorld)
            calls[i].level = LevelFor(*calls[i].texture, vertices[corner[0]], vertices[corner[1]], vertices[corner[2]]);
        size_t target = groups.size(), g = groups.size();
        while (g-- > 0) {
            // Tested before the overlap, because a call that joins a group is drawn after the
            // group's own calls and may overlap them. The search goes on, so the earliest match
            // wins.
            if (calls[groups[g].first].GoesWith(calls[i])) target = g;
            if (isHiding(groups[g], bounds[i])) break;
        }
        if (target < groups.size()) {
            Group& group = groups[target];
            // The old last call is linked to this one before this one becomes the last.
            group.last = next[group.last] = i;
            group.reach = Around(group.reach, bounds[i]);
            continue;
        }
        // A building with a texture of its own goes as far back as it can, so that the trees in front of many
        // buildings can share a call.
        if (calls[i].inWorld) target = g + 1;
        groups.insert(groups.begin() + static_cast<std::ptrdiff_t>(target), {i, i, bounds[i]});
    }
    // Nothing has merged, so the lists can stay as they are.
    if (groups.size() == calls.size()) return;

    batchedIndices.clear();
    batchedCalls.clear();
    // Only indices are copied. They count from the start of the vertex list, so the vertices need
    // not move.
    for (const Group& group : groups) {
        const auto start = static_cast<uint32_t>(batchedIndices.size());
        for (size_t i = group.first; i < calls.size(); i = next[i]) {
            const auto from = indices.begin() + calls[i].firstIndex;
            batchedIndices.insert(batchedIndices.end(), from, from + calls[i].indexCount);
        }
        DrawCall& whole = batchedCalls.emplace_back(std::move(calls[group.first]));
        whole.firstIndex = start;
        whole.indexCount = static_cast<uint32_t>(batchedIndices.size()) - start;
    }
    // Swapping keeps the memory of both lists for the next Batch.
    calls.swap(batchedCalls);
    batchedCalls.clear();  // lets go of their textures
    indices.swap(batchedIndices);
}

void DrawList::AddIndices(uint32_t first, std::initializer_list<uint32_t> corners) {
    const size_t old = indices.size();
    indices.resize(old + corners.size());
    std::ranges::transform(corners, indices.begin() + static_cast<std::ptrdiff_t>(old),
                           [first](uint32_t corner) { return first + corner; });
    // Counts towards the last call, so Begin must have run for this shape.
    calls.back().indexCount += static_cast<uint32_t>(corners.size());
}

void DrawList::AddQuad(const TexturePtr& texture, const Rect& rect, const Rect& texels, Color own, Blend blend) {
    uint32_t packed = Pack(own);
    if (packed == 0 || IsOutside(rect)) return;
    uint32_t first = Begin(texture, blend);
    // Texture rows run downwards while positions run upwards, so the lower corners take
    // texels.Top(). The two triangles share the diagonal from corner 0 to corner 2.
    vertices.insert(vertices.end(),
                    {{placement.Apply({rect.x, rect.y}), {texels.x, texels.Top()}, packed},
                     {placement.Apply({rect.x, rect.Top()}), {texels.x, texels.y}, packed},
                     {placement.Apply({rect.Right(), rect.Top()}), {texels.Right(), texels.y}, packed},
                     {placement.Apply({rect.Right(), rect.y}), {texels.Right(), texels.Top()}, packed}});
    AddIndices(first, {0, 1, 2, 0, 2, 3});
}

void DrawList::AddRect(const Rect& rect, Color own) {
    AddQuad(nullptr, rect, {}, own);
}

// Draws up to nine cells from a grid of 4 by 4 vertices, so that borders keep their size while the
// middle stretches. The part is a fraction of the rectangle to show: a width of 0.5 cuts the
// picture in half and does not squeeze it.
void DrawList::AddSprite(const Sprite& sprite, const Rect& rect, Color own, Blend blend, float borderScale,
                         const Rect& part) {
    ChooseWorldLevel(sprite);
    const Border& border = sprite.border;
    Rect texels = TexelsOf(sprite);
    bool whole = part == Rect{0, 0, 1, 1};
    bool hasBorder =
        border.left + border.right + border.top + border.bottom > 0 && sprite.size.x > 0 && sprite.size.y > 0;
    if (whole && !hasBorder) return AddQuad(sprite.texture, rect, texels, own, blend);

    uint32_t packed = Pack(own);
    if (packed == 0 || IsOutside(rect)) return;
    float left = border.left * borderScale, right = border.right * borderScale;
    float top = border.top * borderScale, bottom = border.bottom * borderScale;
    Fit(left, right, rect.width);
    Fit(bottom, top, rect.height);
    // Turns border units into shares of the texture. The texels ignore borderScale and Fit, so a
    // squeezed border still shows its whole picture.
    Vec2 share = hasBorder ? Vec2{texels.width / sprite.size.x, texels.height / sprite.size.y} : Vec2{};
    float xs[] = {rect.x, rect.x + left, rect.Right() - right, rect.Right()};
    float ys[] = {rect.Top(), rect.Top() - top, rect.y + bottom, rect.y};
    float us[] = {texels.x, texels.x + border.left * share.x, texels.Right() - border.right * share.x, texels.Right()};
    float vs[] = {texels.y, texels.y + border.top * share.y, texels.Top() - border.bottom * share.y, texels.Top()};
    if (!whole) {
        Cut(xs, us, rect.x + rect.width * part.x, rect.x + rect.width * part.Right());
        Cut(ys, vs, rect.y + rect.height * part.y, rect.y + rect.height * part.Top());
    }

    uint32_t first = Begin(sprite.texture, blend);
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) AddVertex({xs[column], ys[row]}, {us[column], vs[row]}, packed);
    for (uint32_t row = 0; row < 3; ++row)
        for (uint32_t column = 0; column < 3; ++column) {
            // A missing border or a cut leaves cells without extent. The rows run from top to
            // bottom, so their comparison is the other way round.
            if (xs[column] >= xs[column + 1] || ys[row] <= ys[row + 1]) continue;
            uint32_t corner = row * 4 + column;
            AddIndices(first, {corner + 4, corner, corner + 1, corner + 4, corner + 1, corner + 5});
        }
}

void DrawList::AddPie(const Sprite& sprite, const Rect& rect, float share, bool clockwise, Color own) {
    share = std::clamp(share, 0.f, 1.f);
    uint32_t packed = Pack(own);
    if (packed == 0 || share <= 0 || IsOutside(rect)) return;
    Rect texels = TexelsOf(sprite);
    uint32_t first = Begin(sprite.texture, Blend::Normal);
    auto add = [&](Vec2 at) {  // -1 to 1 from the middle, y up
        // Mirrors the position and its texel together, so the fill turns the other way but the
        // picture does not.
        if (!clockwise) at.x = -at.x;
        AddVertex({rect.x + rect.width * (at.x + 1) / 2, rect.y + rect.height * (at.y + 1) / 2},
                  {texels.x + texels.width * (at.x + 1) / 2, texels.y + texels.height * (1 - at.y) / 2}, packed);
    };
    add({0, 0});
    add({0, 1});
    // The fan runs from twelve o'clock through the corners to the point where the fill ends.
    static constexpr Vec2 corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    uint32_t last = 1;
    // The corners lie at shares 0.125, 0.375, 0.625 and 0.875. A share of 0.5 adds two of them and
    // then the end point (0, -1), which makes three triangles.
    for (int i = 0; i < 4 && share > 0.125f + 0.25f * i; ++i, ++last) add(corners[i]);
    float angle = share * 2 * std::numbers::pi_v<float>;
    Vec2 hand{std::sin(angle), std::cos(angle)};
    // Pushes the point from the circle out to the square's edge. The larger part is at least 0.7,
    // so the division holds.
    add(hand / std::max(std::abs(hand.x), std::abs(hand.y)));
    ++last;
    for (uint32_t i = 1; i < last; ++i) AddIndices(first, {0, i, i + 1});
}

// The corners index into points and must stay below its size. Texels are fractions of the sprite's
// part of the texture; a point without one gets (0, 0), and one without a tint gets the plain
// colour.
void DrawList::AddMesh(const Sprite& sprite, std::span<const Vec2> points, std::span<const Vec2> texels,
                       std::span<const uint16_t> corners, Color own, Blend blend, std::span<const Color> tints) {
    uint32_t packed = Pack(own);
    if (packed == 0 || points.empty() || corners.size() < 3) return;
    ChooseWorldLevel(sprite);
    Rect part = TexelsOf(sprite);
    uint32_t first = Begin(sprite.texture, blend);
    for (size_t i = 0; i < points.size(); ++i) {
        Vec2 at = i < texels.size() ? texels[i] : Vec2{};
        AddVertex(points[i], {part.x + part.width * at.x, part.y + part.height * at.y},
                  i < tints.size() ? Pack(own * tints[i]) : packed);
    }
    for (uint16_t corner : corners) indices.push_back(first + corner);
    calls.back().indexCount += static_cast<uint32_t>(corners.size());
}

}
