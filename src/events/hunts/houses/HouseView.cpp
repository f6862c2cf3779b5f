#include "events/hunts/houses/HouseView.h"

#include <algorithm>
#include <string>
#include <vector>

#include "events/hunts/houses/HouseHunt.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Random.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "services/audio/AudioManager.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

// Whatever leaves the house takes the shorter way off the screen.
bool LeavesToTheRight(const Node& node) {
    return node.Position().x > UIRoot::CameraPlanes().Center().x;
}

}

void HouseView::Show(const HouseHunt& hunt, Callback<int> tapped) {
    places = hunt.CurrentHouse()->ItemCount;
    for (int place = places; Node* unused = GetNode().Find(std::to_string(place + 1)); ++place)
        unused->SetActive(false);
    for (int place = 0; place < places; ++place) {
        Cover(place).SetActive(!hunt.IsBreak(place));
        Place(place).Child<Button>("").clicked.Add({this, [place, tapped] { tapped(place); }});
    }
    OnShown();
}

Node& HouseView::Place(int place) const {
    return GetNode().Child(std::to_string(place + 1));
}

void HouseView::ShowEmpty(int place) {
    Node& mark = Place(place).Child("Null");
    mark.SetActive(false);
    mark.SetActive(true);
}

// --- Tiles

void TileHouse::OnShown() {
    constexpr double pause = 3;
    Every(this, "Gleam", 0, pause, [this] { Gleam(); });
}

void TileHouse::Gleam() {
    int chosen = Random::Shared().Int(0, places);
    if (chosen == gleaming || !Cover(chosen).IsActiveSelf()) return;
    Place(gleaming).Child("fx").SetActive(false);
    Place(chosen).Child("fx").SetActive(true);
    gleaming = chosen;
}

void TileHouse::Uncover(int place) {
    constexpr float seconds = 0.5f, width = 8;
    Node& tile = Cover(place);
    Vec3 from = tile.Position(), side{LeavesToTheRight(tile) ? width : -width, 0};
    FlyObjectManager::Instance().FlyObject(&tile, from, from - Vec3{0.2f, 0.2f}, from + side,
                                           {.time = seconds, .scale = 0.9f, .doScale = false}, {});
    tile.SetActive(false);
    Place(place).Child("fx").SetActive(false);
}

Routine TileHouse::PlayContent(const char* state) {
    auto& content = GetNode().Parent()->Child<Animator>("");
    content.Play(state);
    co_await Seconds(content.CurrentLength());
}

// --- Hens

void HenHouse::OnShown() {
    for (int place = 0; place < places; ++place) Start(this, Settle(place));
}

namespace {

// Each kind of hen has motions of her own.
void PlayHen(Node& chicken, const char* motion) {
    Node& hen = *chicken.Child(0);
    hen.Child<SkeletonView>("").Set(0, "hen" + hen.Name() + motion, /*loop=*/true);
}

}

Routine HenHouse::Settle(int place) {
    co_await Seconds(Random::Shared().Float(0, 0.3f));
    if (Cover(place).IsActiveSelf()) PlayHen(Cover(place), "_idle");
}

Routine HenHouse::WalkOff(int place) {
    constexpr float rise = 100, riseSeconds = 1, speed = 800, margin = 100;
    Node& chicken = Cover(place);
    Place(place).SetLastSibling();  // she passes before the other nests
    Place(place).Child("FX_" + chicken.Child(0)->Name()).SetActive(true);
    PlayHen(chicken, "_work");
    Tween::MoveLocalY(chicken, chicken.LocalPosition().y + rise, riseSeconds).SetEase(Ease::Linear);
    co_await Seconds(riseSeconds);

    bool isToTheRight = LeavesToTheRight(chicken);
    Rect screen = UIRoot::CameraPlanes();
    float edge = chicken.Parent()->ToLocal({isToTheRight ? screen.Right() : screen.x, 0}).x;
    Vec3 from = chicken.LocalPosition();
    Vec3 to{edge + (isToTheRight ? margin : -margin), from.y + Random::Shared().Float(-400, 400), from.z};
    float seconds = std::clamp((to - from).Length() / speed, 0.5f, 1.f);
    Tween::MoveLocal(chicken, to, seconds).SetEase(Ease::Linear);
    co_await Seconds(seconds);
    chicken.SetActive(false);
}

Routine HenHouse::Leave() {
    constexpr double disappearing = 0.5;
    std::vector<RoutineHandle> hens;
    for (int place = 0; place < places; ++place)
        if (Cover(place).IsActiveSelf()) hens.push_back(Start(this, WalkOff(place)));
    AudioManager::PlaySound(SoundId::GoldenEggHammer);
    for (const RoutineHandle& hen : hens) co_await Finished(hen);
    for (int place = 0; place < places; ++place) Place(place).Child<Animator>("").Play("Disappear");
    co_await Seconds(disappearing);
}

Routine HenHouse::Appear(int place) {
    co_await Seconds(Random::Shared().Float(0, 0.5f));
    Place(place).SetActive(true);
    Place(place).Child<Animator>("").Play("Appear");
}

Routine HenHouse::Arrive() {
    constexpr double longest = 1;
    AudioManager::PlaySound(SoundId::GoldenEggNextLevel);
    for (int place = 0; place < places; ++place) {
        Place(place).SetActive(false);
        Start(this, Appear(place));
    }
    co_await Seconds(longest);
}

}
