/*
 * Flattens the node tree into a list of drawables and replays that list into a DrawList. Walk
 * descends from the root, handing view, clip, opacity and squeeze down to the children, and
 * gathers world and interface items separately before sorting and joining them. The screen's walk
 * is kept and repeated only after the tree's change counter has moved, so whatever alters the list
 * must advance that counter. An offscreen picture uses a walk of its own and leaves the kept one
 * alone.
 */
#include "platform/scene/Stage.h"

#include <algorithm>
#include <vector>

#include "platform/core/Guard.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/Drawable.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/Offscreen.h"
#include "platform/scene/RectMask.h"
#include "platform/scene/Screen.h"
#include "platform/scene/Squeeze.h"
#include "platform/scene/Tree.h"

namespace Platform {

namespace {

// A run of consecutive drawables with the same canvas order.
struct Run {
    int order;
    uint32_t first, last;
};

// Sort key of a world item. `index` points into the world items, so sorting doesn't move the
// larger DrawItems.
struct Placed {
    int layer, order;
    float z;
    uint32_t index;
};

// The state that a node inherits from its ancestors.
struct Around {
    const Affine* view = nullptr;  // null if no camera sees it
    int order = 0;
    Rect clip;
    Affine squeeze;  // on the screen
    float opacity = 1, light = 1;
    bool masked = false, squeezed = false, inWorld = true, catchesTouches = true;
};

// A node's WorldZ and the scale of z below it, counted on the way down: asking each node would climb the tree again.
struct Depth {
    float z = 0, scale = 1;
    // A parent at z 2 with scale 2 puts a child of local z 3 at 2 + 2 * 3 = 8.
    Depth Below(const Node& child) const { return {z + scale * child.LocalPosition().z, scale * child.LocalScale().z}; }
};

class Walk {
public:
    std::vector<DrawItem> shown;
    float WorldZoom() const { return worldView.a / Screen::unitsPerWorldUnit; }

    void Go() {
        const Camera* camera = Camera::World();
        if (!camera || !camera->IsActiveAndEnabled()) camera = Camera::Main();
        hasWorld = camera && camera->IsActiveAndEnabled();
        if (hasWorld) worldView = Camera::ViewOf(camera);
        camera = Camera::Interface();
        // A missing interface camera still counts as an interface, because ViewOf takes null to
        // mean that camera.
        hasInterface = !camera || camera->IsActiveAndEnabled();
        interfaceView = Camera::ViewOf(camera);
        Collect({static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())});
    }

    // Walks for one camera and a picture of that size in place of the screen.
    void Go(const Camera& camera, Vec2 size) {
        hasInterface = camera.GetRole() == Camera::Role::Interface;
        hasWorld = !hasInterface;
        // The orthographic size is half the visible height. A picture 400 high with size 5 gets
        // 400 / 2 / 5 = 40 pixels per world unit, and the origin is shifted so that the camera's
        // position lands in the middle.
        float scale = size.y / 2 / camera.OrthographicSize();
        Vec2 origin = size / 2 - camera.GetNode().Position().XY() * scale;
        worldView = interfaceView = {scale, 0, 0, scale, origin.x, origin.y};
        Collect(size);
    }

private:
    void Collect(Vec2 size) {
        world.clear(), interface.clear(), places.clear(), runs.clear(), shown.clear();
        Around around;
        around.view = hasWorld ? &worldView : nullptr;
        around.clip = {0, 0, size.x, size.y};
        Show(Node::Root(), around, Depth().Below(Node::Root()));

        auto before = [](const Placed& a, const Placed& b) {
            return a.layer != b.layer ? a.layer < b.layer : a.order != b.order ? a.order < b.order : a.z > b.z;
        };
        // Stable sorts keep tree order among equals, so of two equal drawables the later one in
        // the tree is drawn on top.
        std::stable_sort(places.begin(), places.end(), before);
        std::stable_sort(runs.begin(), runs.end(), [](const auto& a, const auto& b) { return a.order < b.order; });
        shown.reserve(world.size() + interface.size());
        for (const Placed& place : places) shown.push_back(world[place.index]);
        for (const auto& run : runs)
            shown.insert(shown.end(), interface.begin() + run.first, interface.begin() + run.last);
    }

    void Visit(const Node& node, const Around& above, Depth depth) {
        constexpr uint8_t frames =
            ComponentType::Canvas | ComponentType::Group | ComponentType::Mask | ComponentType::Squeeze;
        if (node.HadKind(frames)) {
            Around around = above;
            Enter(node, around);
            // A fully transparent subtree stays listed while it catches touches, since hit tests
            // use the same list. DrawWalk skips it.
            const bool isThere = around.opacity > 0 || around.catchesTouches;
            if (isThere && around.clip.width > 0 && around.clip.height > 0) Show(node, around, depth);
        } else {
            Show(node, above, depth);
        }
    }

    // Applies the node's canvas, group, squeeze and mask to the inherited state.
    void Enter(const Node& node, Around& around) {
        if (auto* canvas = node.GetEnabled<Canvas>()) {
            around.order = canvas->Order();
            around.inWorld = false;
            around.view = hasInterface ? &interfaceView : nullptr;
        }
        if (auto* group = node.GetEnabled<CanvasGroup>()) {
            around.opacity *= group->Alpha();
            around.catchesTouches &= group->CatchesTouches();
        }
        // Without a view there are no screen coordinates to work out. The children are still
        // walked, as a canvas further down may bring a view back.
        if (!around.view) return;
        if (auto* squeeze = node.GetEnabled<Squeeze>()) {
            Vec2 middle = (*around.view * node.WorldAffine()).Apply(node.LocalRect().Center());
            float size = squeeze->Scale();
            // Scales about the middle: with size 0.9 and middle.x 100 the shift is 10, so x 100
            // stays at 100 and x 200 moves to 190. An inner squeeze applies before the outer ones,
            // which is why it is multiplied on the right.
            around.squeeze = around.squeeze * Affine{size, 0, 0, size, middle.x * (1 - size), middle.y * (1 - size)};
            around.light *= squeeze->Light();
            around.squeezed = true;
        }
        if (node.GetEnabled<RectMask>()) {
            around.clip = around.clip.Intersect((*around.view * node.WorldAffine()).Bounds(node.LocalRect()));
            around.masked = true;
        }
    }

    void Show(const Node& node, const Around& around, Depth depth) {
        if (around.view && node.HadKind(ComponentType::Drawable))
            for (Component* c : node.Components())
                if (c->GetType().kind == ComponentType::Drawable && c->IsShown())
                    Add(static_cast<Drawable&>(*c), node, around, depth.z);
        // Only world items are sorted by z, so it isn't tracked below a canvas.
        for (const Node* child : node.Children())
            if (child->IsActive()) Visit(*child, around, around.inWorld ? depth.Below(*child) : depth);
    }

    void Add(Drawable& drawable, const Node& node, const Around& around, float z) {
        auto& list = around.inWorld ? world : interface;
        auto at = static_cast<uint32_t>(list.size());
        Affine place = *around.view * node.WorldAffine();
        list.push_back({&drawable, place, around.squeezed ? around.squeeze * place : place, around.clip, around.opacity,
                        around.light, around.masked, around.inWorld, around.catchesTouches});
        if (around.inWorld) {
            places.push_back({drawable.WorldLayer(), drawable.WorldOrder(), z, at});
            return;
        }
        int order = around.order + drawable.WorldOrder();
        // Orders 0, 0, 5, 0 make three runs, and sorting them draws items 0, 1, 3, 2.
        if (runs.empty() || runs.back().order != order) runs.push_back({order, at, at});
        runs.back().last = at + 1;
    }

    std::vector<DrawItem> world, interface;
    std::vector<Placed> places;
    std::vector<Run> runs;
    Affine worldView, interfaceView;
    bool hasWorld = false, hasInterface = false;
};

Walk& Current() {
    static Walk walk;
    return walk;
}
// Starts below the tree's first count, which forces a walk on first use.
uint64_t walkedAt = 0;

void DrawWalk(const Walk& walk, Vec2 size, DrawList& list) {
    list.Clear();
    list.SetView({0, 0, size.x, size.y});
    const Rect* clip = nullptr;
    for (const DrawItem& entry : walk.shown) {
        if (entry.opacity <= 0) continue;
        const Rect* wanted = entry.masked ? &entry.clip : nullptr;
        // At most one clip is open at a time, because an item's rectangle already combines its
        // masks. Neighbours with equal rectangles share it.
        if (clip && (!wanted || !(*clip == *wanted))) {
            list.PopClip();
            clip = nullptr;
        }
        if (wanted && !clip) {
            list.PushClip(*wanted);
            clip = wanted;
        }
        list.SetPlacement(entry.drawnAt);
        list.SetWorldZoom(entry.inWorld ? walk.WorldZoom() : 0);
        list.SetTint({entry.light, entry.light, entry.light, entry.opacity});
        try {
            entry.drawable->Draw(list);
        } catch (...) {
            LogFailure(("drawing " + entry.drawable->GetNode().Path()).c_str());
        }
    }
    list.Batch();
}

}

bool DrawItem::Covers(Vec2 point) const {
    // A node scaled to zero has no inverse. Using toScreen rather than drawnAt keeps the hit area
    // of a squeezed button at full size.
    if (!clip.Contains(point) || std::abs(toScreen.Determinant()) < 1e-12f) return false;
    return drawable->Covers(toScreen.Inverse().Apply(point));
}

std::span<const DrawItem> Stage::All() {
    if (walkedAt != Tree::Changes()) {
        // Noted before the walk, so a change made during it leads to another walk.
        walkedAt = Tree::Changes();
        Current().Go();
    }
    return Current().shown;
}

void Stage::Draw(DrawList& list) {
    All();  // brings the walk up to date
    DrawWalk(Current(), {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, list);
}

void DrawOffscreen(const Camera& camera, Vec2 size, DrawList& list) {
    Walk walk;
    walk.Go(camera, size);
    DrawWalk(walk, size, list);
}

}
