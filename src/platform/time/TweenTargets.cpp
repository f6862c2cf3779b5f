// What tweens can change.
#include <cmath>
#include <memory>

#include "platform/core/Log.h"
#include "platform/draw/Drawable.h"
#include "platform/scene/Camera.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Path.h"
#include "platform/time/Tween.h"
#include "platform/time/TweenState.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Slider.h"

namespace Platform {

namespace {

using Platform::LerpUnclamped;
int64_t LerpUnclamped(int64_t a, int64_t b, float t) {
    return static_cast<int64_t>(
        std::nearbyint(static_cast<double>(a) + static_cast<double>(b - a) * static_cast<double>(t)));
}

// A value that runs from what it was at the beginning.
template <class T, class Get, class Set>
class ValueChange final : public Detail::Change {
public:
    ValueChange(T to, Get get, Set set) : to(to), get(std::move(get)), set(std::move(set)) {}
    void Begin() override { from = get(); }
    void Write(float share) override { set(share == 1 ? to : share == 0 ? from : LerpUnclamped(from, to, share)); }

private:
    T from{}, to;
    Get get;
    Set set;
};

template <class T, class Get, class Set>
std::unique_ptr<Detail::Change> Change(T to, Get get, Set set) {
    return std::make_unique<ValueChange<T, Get, Set>>(to, std::move(get), std::move(set));
}

// A property of something that may die meanwhile.
template <class Owner, class T, class Get, class Set>
std::unique_ptr<Detail::Change> Of(Owner& owner, T to, Get get, Set set) {
    Ref<Owner> ref(&owner);
    return Change(
        to, [=] { return ref ? static_cast<T>(std::invoke(get, *ref)) : T{}; },
        [=](T value) {
            if (ref) std::invoke(set, *ref, value);
        });
}

std::unique_ptr<Detail::Change> Axis(Node& node, float to, float Vec3::*axis) {
    return Of(
        node, to, [=](Node& n) { return n.LocalPosition().*axis; },
        [=](Node& n, float value) {
            Vec3 place = n.LocalPosition();
            place.*axis = value;
            n.SetLocalPosition(place);
        });
}

std::unique_ptr<Detail::Change> AnchoredAxis(Node& node, float to, float Vec2::*axis) {
    return Of(
        node, to, [=](Node& n) { return n.AnchoredPosition().*axis; },
        [=](Node& n, float value) {
            Vec2 place = n.AnchoredPosition();
            place.*axis = value;
            n.SetAnchoredPosition(place);
        });
}

std::unique_ptr<Detail::Change> Along(Node& node, Path path, void (Node::*place)(Vec3)) {
    return Of(
        node, 1.f, [](Node&) { return 0.f; }, [=](Node& n, float share) { (n.*place)(path.At(share)); });
}

// If the node lacks the component, the tween still runs to its end callback but changes nothing.
std::unique_ptr<Detail::Change> Nothing(const Node& node, const char* what) {
    Log::Warning("{0} has nothing to {1}", node.Path(), what);
    return nullptr;
}

}

Tween Tween::Move(Node& node, Vec3 to, float seconds) {
    return Tween(&node, seconds, Of(node, to, &Node::Position, &Node::SetPosition));
}
Tween Tween::MoveLocal(Node& node, Vec3 to, float seconds) {
    return Tween(&node, seconds, Of(node, to, &Node::LocalPosition, &Node::SetLocalPosition));
}
Tween Tween::MoveLocalX(Node& node, float to, float seconds) {
    return Tween(&node, seconds, Axis(node, to, &Vec3::x));
}
Tween Tween::MoveLocalY(Node& node, float to, float seconds) {
    return Tween(&node, seconds, Axis(node, to, &Vec3::y));
}
Tween Tween::MoveAnchored(Node& node, Vec2 to, float seconds) {
    return Tween(&node, seconds, Of(node, to, &Node::AnchoredPosition, &Node::SetAnchoredPosition));
}
Tween Tween::MoveAnchoredX(Node& node, float to, float seconds) {
    return Tween(&node, seconds, AnchoredAxis(node, to, &Vec2::x));
}
Tween Tween::MoveAnchoredY(Node& node, float to, float seconds) {
    return Tween(&node, seconds, AnchoredAxis(node, to, &Vec2::y));
}

Tween Tween::Rotate(Node& node, Vec3 to, float seconds) {
    auto nearest = [to](Node& n) {
        Vec3 way = to - n.LocalAngles();
        return to - Vec3{std::remainder(way.x, 360.f), std::remainder(way.y, 360.f), std::remainder(way.z, 360.f)};
    };
    return Tween(&node, seconds, Of(node, to, nearest, &Node::SetLocalAngles));
}
Tween Tween::Scale(Node& node, Vec3 to, float seconds) {
    return Tween(&node, seconds, Of(node, to, &Node::LocalScale, [](Node& n, Vec3 value) { n.SetLocalScale(value); }));
}
Tween Tween::Size(Node& node, Vec2 to, float seconds) {
    return Tween(&node, seconds, Of(node, to, &Node::Size, &Node::SetSize));
}

Tween Tween::Fade(Node& node, float to, float seconds) {
    if (auto* group = node.Get<CanvasGroup>())
        return Tween(&node, seconds, Of(*group, to, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha));
    auto* graphic = node.Get<Drawable>();
    return Tween(&node, seconds,
                 graphic ? Of(*graphic, to, &Drawable::Alpha, &Drawable::SetAlpha) : Nothing(node, "fade"));
}
Tween Tween::Colour(Node& node, Color to, float seconds) {
    auto* graphic = node.Get<Drawable>();
    return Tween(&node, seconds,
                 graphic ? Of(*graphic, to, &Drawable::GetColor, &Drawable::SetColor) : Nothing(node, "colour"));
}
Tween Tween::Fill(Node& node, float to, float seconds) {
    auto* image = node.Get<Image>();
    return Tween(&node, seconds,
                 image ? Of(*image, to, &Image::FillAmount, &Image::SetFillAmount) : Nothing(node, "fill"));
}

Tween Tween::Path(Node& node, std::vector<Vec3> points, float seconds, bool smooth) {
    return Tween(&node, seconds, Along(node, Platform::Path(std::move(points), smooth), &Node::SetPosition));
}
Tween Tween::PathLocal(Node& node, std::vector<Vec3> points, float seconds, bool smooth) {
    return Tween(&node, seconds, Along(node, Platform::Path(std::move(points), smooth), &Node::SetLocalPosition));
}

Tween Tween::Value(Slider& slider, float to, float seconds) {
    return Tween(&slider, seconds, Of(slider, to, &Slider::Value, &Slider::SetValue));
}
// A finger that drags the list keeps it. Only a jump moves it all the same.
Tween Tween::Scroll(ScrollView& view, Vec2 to, float seconds) {
    auto isTaken = std::make_shared<bool>(false);
    auto move = [isTaken, isJump = seconds <= 0](ScrollView& list, Vec2 position) {
        *isTaken = *isTaken || list.IsDragged();
        if (isJump || !*isTaken) list.SetPosition(position);
    };
    return Tween(&view, seconds, Of(view, to, &ScrollView::Position, move));
}
Tween Tween::CameraSize(Camera& camera, float to, float seconds) {
    return Tween(&camera, seconds, Of(camera, to, &Camera::OrthographicSize, &Camera::SetOrthographicSize));
}

Tween Tween::Float(float from, float to, float seconds, Callback<float> step) {
    auto read = [from] { return from; };
    return Tween(step.Owner(), seconds, Change(to, read, step));
}
Tween Tween::Int(int64_t from, int64_t to, float seconds, Callback<int64_t> step) {
    auto read = [from] { return from; };
    return Tween(step.Owner(), seconds, Change(to, read, step));
}
Tween Tween::Property(const Object* target, std::function<float()> read, std::function<void(float)> write, float to,
                      float seconds) {
    return Tween(target, seconds, Change(to, std::move(read), std::move(write)));
}

}
