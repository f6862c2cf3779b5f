/*
 * Turns drawings into atlas entries: a name, a recipe made of what the picture depends on, and a
 * function that draws the picture later. SVG counts y down from the foot and the world counts it
 * up, so y is negated wherever the two meet. The draw functions hold references or pointers to the
 * parts, not copies, so the parts must stay alive and in place until the atlas is built.
 */
#include "assetbuilder/WorldPictures.h"

#include <cmath>
#include <map>
#include <numbers>
#include <pugixml.hpp>
#include <sstream>

using Platform::Affine;
using Platform::Rect;
using Platform::Vec2;

namespace {

constexpr int UnitsPerSoftPixel = 8;
constexpr const char *WheelGroup = "loop-turn", *GateGroup = "swing";

AtlasPlan::Picture Around(Surface surface, const Rect& bounds) {
    return {std::move(surface), bounds.Size(), {-bounds.x / bounds.width, -bounds.y / bounds.height}};
}

// Returns the painted part of a surface, with one clear pixel around it; y counts from the top.
Rect PaintedPixels(const Surface& surface) {
    int left = surface.Width(), right = 0, top = surface.Height(), bottom = 0;
    for (int y = 0; y < surface.Height(); ++y) {
        const uint32_t* row = surface.Row(y);
        for (int x = 0, width = surface.Width(); x < width; ++x) {
            if (!row[x]) continue;
            left = std::min(left, x), right = std::max(right, x);
            top = std::min(top, y), bottom = y;
        }
    }
    if (left > right) return {0, 0, 1, 1};
    return {float(left - 1), float(top - 1), float(right - left + 3), float(bottom - top + 3)};
}

// Both sizes of the atlas are cut to the same whole units, so that one can replace the other.
AtlasPlan::Picture DrawTrimmed(const Part& part, Vec2 pivot, int pixelsPerUnit) {
    Rect cut = PaintedPixels(part.Draw(1, Part::NoColor)), whole = BoundsAroundFoot(part);
    Surface surface(int(cut.width) * pixelsPerUnit, int(cut.height) * pixelsPerUnit);
    {
        Pen pen(surface);
        cairo_scale(pen, pixelsPerUnit, pixelsPerUnit);
        part.Draw(pen, -cut.x, -cut.y, part.width, part.height);
    }
    // The cut counts down from the top of the drawing. If that top lies 100 above the foot, a cut
    // from 20 to 70 has its lower edge at 100 - 70 = 30.
    return Around(surface, {whole.x + cut.x - pivot.x, whole.Top() - cut.Top() - pivot.y, cut.width, cut.height});
}

pugi::xml_node FindGroup(pugi::xml_node below, std::string_view id) {
    return below.find_node([&](pugi::xml_node node) { return node.attribute("id").value() == id; });
}

pugi::xml_node FindTurningGroup(pugi::xml_node step) {
    pugi::xml_node wheel = FindGroup(step, WheelGroup);
    return wheel ? wheel : FindGroup(step, GateGroup);
}

// Returns the look with only one step visible, and of that either what turns or what does not. The rest moves into
// <defs>, because steps use each other's shapes.
Part KeepOnly(Part look, const std::string& step, bool turning) {
    pugi::xml_document document;
    document.load_buffer(look.svg.data(), look.svg.size());
    // Both groups are looked up before anything moves, and their handles stay valid while nodes
    // move inside one document. The step goes into the defs with the others and comes back last,
    // by then without its turning part.
    pugi::xml_node root = document.child("svg"), kept = FindGroup(root, step), wheel = FindTurningGroup(kept);
    pugi::xml_node unseen = root.append_child("defs");
    while (pugi::xml_node group = root.child("g")) unseen.append_move(group);
    if (wheel) unseen.append_move(wheel);
    root.append_move(turning ? wheel : kept);
    std::ostringstream text;
    document.save(text, "", pugi::format_raw);
    look.svg = text.str();
    return look;
}

AtlasPlan::Entry StepEntry(const Part& look, const std::string& step, bool turning, Vec2 pivot) {
    AtlasPlan::Entry entry{turning ? step + "-turning" : step, look.file};
    // All steps of a look share one SVG, so the name has to tell their recipes apart.
    entry.recipe = entry.name + look.svg;
    entry.draw = [=, &look](int pixels) { return DrawTrimmed(KeepOnly(look, step, turning), pivot, pixels); };
    return entry;
}

AtlasPlan::Picture DrawSoftPatches(const std::vector<Placement>& patches) {
    Vec2 low = patches[0].foot, high = low;
    for (const Placement& patch : patches) {
        Rect bounds = patch.Bounds();
        low = {std::min(low.x, bounds.x), std::min(low.y, bounds.y)};
        high = {std::max(high.x, bounds.Right()), std::max(high.y, bounds.Top())};
    }
    // Rounded up to whole pixels, and the bounds then grow to match: 100 units become 13 pixels,
    // which cover 104 units.
    Surface surface(int(std::ceil((high.x - low.x) / UnitsPerSoftPixel)),
                    int(std::ceil((high.y - low.y) / UnitsPerSoftPixel)));
    Rect bounds{low.x, low.y, float(surface.Width() * UnitsPerSoftPixel), float(surface.Height() * UnitsPerSoftPixel)};
    constexpr float Share = 1.f / UnitsPerSoftPixel;
    const Affine toPixels{Share, 0, 0, -Share, -bounds.x * Share, bounds.Top() * Share};

    std::map<std::pair<const Part*, unsigned>, Surface> tinted;
    Pen pen(surface);
    for (const Placement& patch : patches) {
        Surface& picture = tinted[{patch.part, patch.tint}];
        if (!picture) picture = patch.part->Draw(1, patch.tint);
        Rect own = BoundsAroundFoot(*patch.part);
        // Read from the right: from pixels of the picture, which count down, to units around the
        // foot, then to the world, then to pixels of the small surface.
        Affine m = toPixels * patch.ToWorld() * Affine{1, 0, 0, -1, own.x, own.Top()};
        cairo_matrix_t matrix{m.a, m.b, m.c, m.d, m.tx, m.ty};
        cairo_set_matrix(pen, &matrix);
        cairo_set_source_surface(pen, picture.Get(), 0, 0);
        cairo_paint_with_alpha(pen, patch.opacity);
    }
    return Around(surface, bounds);
}

}

// From the right: mirror and scale around the foot, turn counterclockwise, then move to the foot's
// place. With scale 2, angle 90 and foot 10,0 the point 1,0 goes to 2,0, then 0,2, then 10,2.
Affine Placement::ToWorld() const {
    float radians = angle * std::numbers::pi_v<float> / 180, cos = std::cos(radians), sin = std::sin(radians);
    return Affine{cos, sin, -sin, cos, foot.x, foot.y} * Affine{flip ? -scale : scale, 0, 0, scale, 0, 0};
}

Rect Placement::Bounds() const {
    return ToWorld().Bounds(BoundsAroundFoot(*part));
}

Rect BoundsAroundFoot(const Part& part) {
    return {part.left, -part.top - part.height, part.width, part.height};
}

AtlasPlan::Entry WholeDrawing(const std::string& name, const Part& part) {
    AtlasPlan::Entry entry{name, part.file};
    entry.recipe = part.svg;
    entry.draw = [&part](int pixels) { return Around(part.Draw(pixels, Part::NoColor), BoundsAroundFoot(part)); };
    return entry;
}

// Counts up from step1 and stops at the first number that is missing, so a step4 without a step3
// is not found. Only groups directly below the svg element count.
std::vector<BuildingStep> SplitIntoSteps(const Part& look) {
    pugi::xml_document document;
    document.load_buffer(look.svg.data(), look.svg.size());
    std::vector<BuildingStep> steps;
    while (true) {
        std::string name = "step" + std::to_string(steps.size() + 1);
        pugi::xml_node group = document.child("svg").find_child_by_attribute("g", "id", name.c_str());
        if (!group) return steps;
        BuildingStep& step = steps.emplace_back();
        step.still = StepEntry(look, name, false, {});
        if (pugi::xml_node wheel = FindTurningGroup(group)) {
            step.swings = wheel == FindGroup(group, GateGroup);
            // A pivot of "12 -40" becomes an axle 40 above the foot. The axle is also the pivot of
            // the turning sprite, which can thus turn in place.
            std::istringstream(wheel.attribute("data-pivot").value()) >> step.axle.x >> step.axle.y;
            step.axle.y = -step.axle.y;
            step.turning = StepEntry(look, name, true, step.axle);
        }
    }
}

// Needs at least one patch. The recipe lists what changes the picture, which sprite and layer do
// not. It is written before the patches move into the draw function, and that ignores the size
// asked for: both sizes get the same soft picture.
AtlasPlan::Entry FlattenSoftPatches(const std::string& name, std::vector<Placement> patches) {
    AtlasPlan::Entry entry{name, patches[0].part->file};
    std::ostringstream recipe;
    for (const Placement& patch : patches)
        recipe << patch.part->svg << patch.foot.x << ' ' << patch.foot.y << ' ' << patch.scale << ' ' << patch.angle
               << ' ' << patch.opacity << ' ' << patch.flip << ' ' << patch.tint;
    entry.recipe = recipe.str();
    entry.draw = [patches = std::move(patches)](int) { return DrawSoftPatches(patches); };
    return entry;
}
