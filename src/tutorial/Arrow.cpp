#include "tutorial/Arrow.h"

#include "platform/time/Tween.h"
#include "platform/views/Views.h"

namespace Game {

void Arrow::SetTarget(const Node& target, Direction dir, float scale) {
    if (!arrow) arrow = Views::Create("Home/Arrow", &GetNode());
    if (!arrow) return;
    Tween::KillOf(arrow.Get());
    arrow->SetLocalScale(arrow->LocalScale() * scale);
    arrow->SetPosition(target.Position());
    if (dir < LEFT || dir > DOWN) return;

    struct Pose {
        float angle;
        Vec3 away;
    };
    const Pose poses[] = {{-90, {1, 0, 0}}, {90, {-1, 0, 0}}, {180, {0, -1, 0}}, {0, {0, 1, 0}}};
    const Pose& pose = poses[dir - LEFT];
    constexpr float distance = 2, bounce = 0.5f, seconds = 0.5f;  // world units
    arrow->SetLocalAngle(pose.angle);
    arrow->SetPosition(target.Position() + pose.away * (distance * scale));
    Tween::Move(*arrow, arrow->Position() + pose.away * bounce, seconds).SetLoops(-1, LoopKind::BackAndForth);
}

}
