// The effects, and the flights of single objects.
#include "game/rewards/FlyObjectManager.h"

#include <algorithm>

#include "common/pool/ObjectPoolManager.h"
#include "framework/Presence.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MainBoardView.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/MergeManager.h"
#include "game/rewards/FlightTools.h"
#include "platform/animation/Animator.h"
#include "platform/core/Clock.h"
#include "platform/core/Random.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/views/FitScreen.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "ui/windows/UIRoot.h"

namespace Game {
namespace {

using namespace FlightTools;

constexpr int aboveWindows = 4000;  // and below the tutorial
// Names for the last argument of Tween::Path and PathLocal.
constexpr bool curved = true, straight = false;

// Also picks the pause in PlayHintStarsEffect: this sound keeps half a second of distance, any
// other a tenth.
constexpr SoundId usualSound = SoundId::RewardArrives;
constexpr struct {
    int resource;
    SoundId sound;
} sounds[] = {
    {UserData::Coin, SoundId::CoinsArrive},      {UserData::Exp, SoundId::ExperienceArrives},
    {UserData::Energy, SoundId::EnergyArrives},  {UserData::GreenMine, SoundId::TokensArrive},
    {UserData::BlueMine, SoundId::TokensArrive}, {UserData::RedMine, SoundId::TokensArrive},
};

// Ids without a row in the table get the usual sound.
SoundId SoundOf(int resource) {
    for (const auto& row : sounds)
        if (row.resource == resource) return row.sound;
    return usualSound;
}

// Returns the point one unit from `from` toward `to`, or `to` if that is nearer.
Vec3 Toward(Vec3 from, Vec3 to) {
    // With 5 units to go the difference is divided by 5, which leaves a step of one unit. With 0.5
    // to go it is divided by 1 and the result is `to` itself. The lower bound also keeps equal
    // points from dividing by zero.
    return from + (to - from) / std::max(1.f, (to - from).Length());
}

Vec3 Flat(Vec3 point) {
    return {point.x, point.y, 0};
}

// Returns the size of a cell of the main board in world units. An item's icon is drawn for a cell of size 1.
float BoardCellSize() {
    const MainBoardView* board = MainBoardView::Find();
    return board ? (board->CellPosition(1) - board->CellPosition(0)).Length() : 1;
}

// A pooled object still has the pose of its last use, so position, angles and scale are reset
// under the new parent. It comes back hidden, so that the caller can place it before it shows.
// Returns null if the pool gives nothing.
Node* TakeFromPool(std::string_view poolName, Node& parent) {
    ObjectPoolManager::Instance().CreatePool(poolName, 0);  // loading has usually made and filled it
    Node* object = ObjectPoolManager::Instance().Spawn(poolName);
    if (!object) return nullptr;
    object->SetActive(false);
    object->SetParent(&parent);
    object->SetLocalPosition({});
    object->SetLocalAngles({});
    object->SetLocalScale(1);
    return object;
}

void ReturnToPool(std::string_view poolName, Node* object) {
    ObjectPoolManager::Instance().DeSpawn(poolName, object);
}

void ReturnToPoolAfter(double seconds, std::string_view poolName, Node* object) {
    // The lambda keeps its own string, because the characters behind the view may be gone when the
    // timer fires.
    After(object, seconds, [pool = std::string(poolName), object] { ReturnToPool(pool, object); });
}

// Adds the trail, and ends the flight: the trail goes back, the copy is destroyed and the caller is told.
void LaunchCopy(Sequence& flight, Node& copy, bool hasTrail, float delay, Callback<> action) {
    Node* trail = hasTrail ? TakeFromPool(CommonTrail, copy) : nullptr;
    if (trail) trail->SetActive(true);
    // The trail hangs on the copy, so it has to go back to its pool before the copy is destroyed.
    // `action` comes last and finds the flight cleared away. During the delay the copy already
    // stands at its start, visible.
    flight.SetDelay(delay).SetTarget(&copy).OnEnd({&copy, [&copy, trail = Ref<Node>(trail), action] {
                                                       ReturnToPool(CommonTrail, trail.Get());
                                                       copy.Destroy();
                                                       action();
                                                   }});
}

}

Vec3 FlightTools::MiddleOf(const Node* node) {
    // Goes through the local rectangle, so the result is the middle wherever the node's own origin
    // lies.
    return node ? node->ToWorld(node->LocalRect().Center()) : Vec3{};
}

Node& FlightTools::CopyForFlight(const Node& original, Node& parent) {
    Node& copy = *Node::Copy(original, &parent);
    // Takes over the size alone, not the original's way of being placed in its parent, since the
    // new parent may be quite different. Activating the copy matters when the original is hidden.
    copy.SetPlacement({.sizeDelta = original.Size()});
    copy.SetActive(true);
    return copy;
}

// --- Effects -------------------------------------------------------------------------------------------------------

Node& FlyObjectManager::EffectRoot() {
    // Made on the first call. The handler added here hides the flights when the presence ends; a
    // later call shows them again once there is one.
    if (!effectRoot) {
        effectRoot = Node::Create("Flights", UIRoot::Instance().mRootCanvas);
        effectRoot->Attach<Canvas>()->SetOrder(aboveWindows);
        effectRoot->Attach<FitScreen>();  // what flies keeps the size that it has in the windows
        Presence::Instance().ended.Add({effectRoot.Get(), [this] { effectRoot->SetActive(false); }});
    }
    if (Presence::IsThere()) effectRoot->SetActive(true);  // what still flies does not fly over the login window
    return *effectRoot;
}

Image* FlyObjectManager::UpdateMergeItemImage(const Node* mergeObj, int mergeId) {
    // A null object, a missing "Icon" child or a child without an Image leaves everything
    // unchanged and returns null.
    Node* icon = mergeObj ? mergeObj->Find("Icon") : nullptr;
    Image* image = icon ? icon->Get<Image>() : nullptr;
    if (image) image->SetSprite(UserData::GetResourceIcon(mergeId));
    return image;
}

Node* FlyObjectManager::SpawnPooledObject(Node& parent, std::string_view poolName) {
    constexpr double trailDelay = 0.02;  // by then its carrier stands at the start, so the trail draws no streak
    Node* object = TakeFromPool(poolName, parent);
    if (!object) return nullptr;
    if (poolName != CommonTrail)
        object->SetActive(true);
    else
        After(object, trailDelay, [object, &parent] {
            // The carrier's flight may have ended within the delay. A trail that has left this
            // parent must not be switched on from here.
            if (object->Parent() == &parent) object->SetActive(true);
        });
    return object;
}

void FlyObjectManager::PlayEffect(std::string_view poolName, Vec3 position, float delayTime) {
    Node* effect = TakeFromPool(poolName, EffectRoot());
    if (!effect) return;
    // Placed while still hidden, so that nothing shows at the root's origin first.
    effect->SetPosition(position);
    effect->SetActive(true);
    ReturnToPoolAfter(delayTime, poolName, effect);
}

void FlyObjectManager::PlayHintStarsEffect(Vec3 position, const StarsOptions& options) {
    // A sound named by the caller goes before the one that belongs to the resource.
    SoundId sound = options.specialSoundId.value_or(SoundOf(options.resourceId));
    double pause = sound == usualSound ? 0.5 : 0.1;  // a burst of landings is one sound
    // One time stamp serves every sound, so a coin landing can also silence a different sound
    // right after it. With the usual sound, landings at 0, 0.3 and 0.6 seconds are heard at 0 and
    // 0.6. The stars play in any case.
    if (options.playAudio && Clock::RealTime() - playHintAudioTime >= pause) {
        playHintAudioTime = Clock::RealTime();
        AudioManager::PlaySound(sound);
    }
    PlayEffect(CommonHintStars, position);
}

void FlyObjectManager::PlayArrival(Node* target) {
    PlayHintStarsEffect(MiddleOf(target));
    if (!target) return;
    // The target's own animator shakes and that of its child "Root" appears. Either is skipped if
    // the node, the animator or the state is missing, so plain buttons work too.
    for (auto [node, state] : {std::pair(target, "shake"), {target->Find("Root"), "appear"}})
        if (auto* animator = node ? node->Get<Animator>() : nullptr; animator && animator->HasState(state))
            animator->Play(state);
}

Node* FlyObjectManager::PlayNumEffect(Vec3 localPosition, int num, Node* parent) {
    constexpr double showTime = 2;
    // The position is local to `parent` if one is given, otherwise to EffectRoot. The returned
    // node is on loan: after `showTime` it goes back to the pool, so don't keep it longer.
    Node* number = SpawnPooledObject(parent ? *parent : EffectRoot(), CommonNum);
    if (!number) return nullptr;
    if (Node* label = number->Find("Root/UIAdd"); label && label->Get<Text>()) {
        label->Child<Text>("").SetText(Utils::FormatNumber(num));
        number->SetLocalPosition(localPosition);
    }
    ReturnToPoolAfter(showTime, CommonNum, number);
    return number;
}

// --- Copies of a view ----------------------------------------------------------------------------------------------

void FlyObjectManager::FlyObject(const Node* target, Vec3 srcPos, Vec3 destPos, const CopyFlight& how, Done action) {
    if (!target) return;
    Random& dice = Random::Shared();
    Vec3 start = Flat(srcPos), end = Flat(destPos);
    if (how.randomStartPos) start = start + Vec3{dice.Float(-0.5f, 0.5f), dice.Float(-0.2f, 0.2f)};
    // Unless told to change parents, the copy stays beside its original and is drawn among its
    // neighbours. An original without a parent flies under EffectRoot.
    Node& copy = CopyForFlight(*target, how.changeParent || !target->Parent() ? EffectRoot() : *target->Parent());
    copy.SetPosition(start);
    copy.SetLocalScale(how.doScale ? how.startScale : how.scale);

    Vec3 control = start + Vec3{how.controlX, how.controlY};
    std::vector<Vec3> path{start, control, end};
    // The extra point sits just before the end, one unit from the control point toward it, and
    // turns the curve to the target early. From a control point (2, 2) to an end (2, -3) it is (2,
    // 1).
    if (how.addToward) path.insert(path.end() - 1, Toward(control, end));
    Sequence flight;
    if (how.doScale) flight.Append(Tween::Scale(copy, how.scale, how.scaleTime));
    // With `append` the path waits until the copy has grown: a scaleTime of 0.2 and a time of 0.6
    // make 0.8 seconds. Otherwise both start together.
    flight.Insert(how.doScale && how.append ? how.scaleTime : 0,
                  Tween::Path(copy, path, how.time, curved).SetEase(how.ease));
    LaunchCopy(flight, copy, how.showEffect, how.delayTime, std::move(action));
}

void FlyObjectManager::FlyObject(const Node* target, Vec3 srcPos, Vec3 controlPos, Vec3 destPos, CopyFlight how,
                                 Done action) {
    // The other overload takes the control point as an offset from the start. The random start has
    // to be off, as it would shift the control point along with it.
    how.controlX = controlPos.x - srcPos.x;
    how.controlY = controlPos.y - srcPos.y;
    how.randomStartPos = false;
    FlyObject(target, srcPos, destPos, how, std::move(action));
}

void FlyObjectManager::FlyObjectUpStraight(const Node* target, Vec3 srcPos, Vec3 destPos, const UpStraightFlight& how,
                                           Done action) {
    if (!target) return;
    // The control offset is the top of the rise here: the copy climbs there in a straight line at
    // even speed, then speeds up along a curve to the end.
    Vec3 start = Flat(srcPos), top = start + Vec3{how.controlX, how.controlY}, end = Flat(destPos);
    Node& copy = CopyForFlight(*target, EffectRoot());
    copy.SetPosition(start);
    copy.SetLocalScale(how.scale);
    Sequence flight;
    flight.Append(Tween::Path(copy, {start, top}, how.uptime, straight).SetEase(Ease::Linear))
        .Append(Tween::Path(copy, {top, Toward(top, end), end}, how.flyTime, curved).SetEase(Ease::InQuart));
    if (how.scale != 1) flight.Append(Tween::Scale(copy, 1, std::max(0.f, how.flyTime - 0.2f)));
    LaunchCopy(flight, copy, how.showEffect, how.delayTime, std::move(action));
}

// --- Icons ---------------------------------------------------------------------------------------------------------

Node* FlyObjectManager::SpawnIcon(int mergeId, Vec3 position, float scale) {
    // Null means that the pool gave no icon. The flights below then run their callback at once, so
    // that nobody waits for a landing that never comes.
    Node* icon = SpawnPooledObject(EffectRoot(), MergeItem);
    if (!icon) return nullptr;
    UpdateMergeItemImage(icon, mergeId);
    icon->SetPosition(position);
    icon->SetLocalScale(scale);
    return icon;
}

void FlyObjectManager::FlyObject(int mergeId, Vec3 srcPos, Vec3 destPos, const IconFlight& how, Done flyEndCall) {
    Node* icon = SpawnIcon(mergeId, srcPos, how.srcScale);
    if (!icon) return flyEndCall();
    Ref<Node> trail = how.showEffect ? SpawnPooledObject(*icon, CommonTrail) : nullptr;
    Ref<Node> glow = how.showBgEffect ? SpawnPooledObject(*icon, CommonBgEffect) : nullptr;
    // First among the siblings, so the glow is drawn behind the picture.
    if (glow) glow->SetFirstSibling();
    Sequence()
        .Append(Tween::Move(*icon, destPos, how.time).SetEase(how.ease))
        .Join(Tween::Scale(*icon, how.destScale, how.time))
        .SetDelay(how.delay)
        .SetTarget(icon)
        .OnEnd({icon, [=] {
                    // Trail and glow are children of the icon and go back first. Otherwise the
                    // icon would carry them into its pool and show them on its next flight.
                    ReturnToPool(CommonTrail, trail.Get());
                    ReturnToPool(CommonBgEffect, glow.Get());
                    ReturnToPool(MergeItem, icon);
                    flyEndCall();
                }});
}

void FlyObjectManager::FlyObject(int mergeId, Vec3 srcPos, const Node& target, const IconFlight& how, Done flyEndCall) {
    // The target's place is read once, at the start. The overload with a board index follows a
    // target that moves.
    FlyObject(mergeId, srcPos, MiddleOf(&target), how, std::move(flyEndCall));
}

void FlyObjectManager::FlyObject(int index, int mergeId, Vec3 srcPos, const Node& target, float flyTime,
                                 Done flyEndCall) {
    Node* icon = SpawnIcon(mergeId, srcPos, 0.8f);
    if (!icon) return flyEndCall();
    int width = MergeManager::Instance().GetBoardWidth(MergeBoardEnum::Main);
    // On a board 7 wide, index 13 gives 13 % 7 = 6, the last column. The test for a positive width
    // guards the remainder against zero.
    bool isInLastColumn = width > 0 && index % width == width - 1;  // a full bow would leave the screen
    float halfCell = BoardCellSize() / 2;
    // The bow goes half a cell up and half a cell to the right, but in the last column just an
    // eighth to the right.
    Vec3 out = srcPos + Vec3{isInLastColumn ? halfCell / 4 : halfCell, halfCell}, end = MiddleOf(&target);
    // Adds the part of the target's movement that is due by now: if it has moved 2 units, the icon
    // is shifted by 1 at a share of 0.5 and by the full 2 on landing. This builds on a position
    // that the path has just set afresh, so it must stay after the path in the sequence, or the
    // shifts would add up.
    auto follow = [icon, end, target = Ref<const Node>(&target)](float share) {
        if (target) icon->SetPosition(icon->Position() + (MiddleOf(target.Get()) - end) * share);
    };
    Sequence()
        .Append(Tween::Scale(*icon, 1.5f, flyTime / 2).SetEase(Ease::Linear))
        .Append(Tween::Scale(*icon, 0.9f, flyTime / 2).SetEase(Ease::Linear))
        .Insert(0, Tween::Path(*icon, {srcPos, out, Toward(out, end), end}, flyTime, curved).SetEase(Ease::InCubic))
        .Insert(0, Tween::Float(0, 1, flyTime, {icon, follow}).SetEase(Ease::InCubic))
        .SetTarget(icon)
        .OnEnd({icon, [icon, flyEndCall] {
                    ReturnToPool(MergeItem, icon);
                    flyEndCall();
                }});
}

void FlyObjectManager::FlyObject(int mergeId, Vec3 oldPos, Vec3 newPos, Done flyEndCall, const Node* board) {
    constexpr float hopTime = 0.5f, hopHeight = 80;
    constexpr double smokeTime = 0.5;
    Node* icon = SpawnIcon(mergeId, oldPos, 0);
    if (!icon) return flyEndCall();
    // Both children are required of the pooled item.
    Node *picture = &icon->Child("Icon"), *smoke = &icon->Child("vfx_Smoke");

    // The item hops to a point short of the cell, and slides the rest. A longer hop slides farther.
    Vec3 from = EffectRoot().ToLocal(oldPos), to = EffectRoot().ToLocal(newPos);
    // In local units. A distance of 320 gives a momentum of 7: touchdown is 60 / 4 = 15 short of
    // the cell, and the slide takes 0.21 seconds. The upper limit of 10 keeps the divisor below at
    // 1 or more.
    float distance = (to - from).Length(), momentum = std::clamp(distance / 80 + 3, 5.f, 10.f);
    // Start and end may coincide; a zero direction then replaces a division by zero, and the item
    // hops on the spot.
    Vec3 direction = distance > 0.00001f ? (to - from) / distance : Vec3{};
    Vec3 touchdown = to - direction * (60 / (11 - momentum)), top = (from + touchdown) / 2 + Vec3{0, hopHeight};
    // Cell size is in world units, while the icon's scale counts within EffectRoot, hence the
    // division.
    float slideTime = momentum / 10 * 0.3f, size = BoardCellSize() / EffectRoot().LocalScale().x;

    auto follow = [icon, board = Ref<const Node>(board), start = board ? board->Position() : Vec3{}](float share) {
        if (board) icon->SetPosition(icon->Position() + (board->Position() - start) * share);
    };
    // The callback runs at touchdown's end, just as the picture vanishes, so the real item can
    // take its place while the smoke still plays. The picture is switched on again before the icon
    // goes back, or its next user would get an invisible one.
    auto land = [=] {
        picture->SetActive(false);
        After(icon, smokeTime, [=] {
            picture->SetActive(true);
            smoke->SetActive(false);
            ReturnToPool(MergeItem, icon);
        });
        flyEndCall();
    };
    // The icon swells until 0.25 seconds, shrinks to a slightly broad shape by 0.5, and slides
    // into its cell with smoke. The shift for a moving board grows during the hop and is held at
    // its full value during the slide, because the path keeps setting positions that know nothing
    // of the board's movement.
    Sequence()
        .Insert(0, Tween::PathLocal(*icon, {from, top, touchdown}, hopTime, curved))
        .Insert(0, Tween::Scale(*icon, size * 1.6f, hopTime / 2))
        .Insert(hopTime / 2, Tween::Scale(*icon, {1.1f * size, size, size}, hopTime / 2))
        .InsertCall(hopTime, {smoke, [smoke] { smoke->SetActive(true); }})
        .Insert(hopTime, Tween::PathLocal(*icon, {touchdown, to}, slideTime, straight).SetEase(Ease::OutQuad))
        .Insert(hopTime, Tween::Scale(*icon, size, slideTime).SetEase(Ease::OutQuad))
        .Insert(0, Tween::Float(0, 1, hopTime, {icon, follow}))
        .Insert(hopTime, Tween::Float(1, 1, slideTime, {icon, follow}))
        .SetEase(Ease::InQuad)
        .SetTarget(icon)
        .OnEnd({icon, land});
}

bool FlyObjectManager::FlyObjectToBoard(int mergeId, Vec3 srcPos, float time, float delayTime, Done flyEndCall) {
    MergeManager& merge = MergeManager::Instance();
    // A negative cell means a full board. Otherwise the item is placed before anything flies, so
    // the cell is taken and the prize is kept even if the flight is cut short.
    int cell = merge.FindEmptyGrid(1, MergeBoardEnum::Main);
    if (cell < 0) return false;
    // The board shows it when it has landed.
    merge.SetNewBoardItem(cell, mergeId, MergeItemStatus::open, RefreshItemSource::rewards, MergeBoardEnum::Main, -1,
                          /*isDispatchEvent=*/false);
    const MainBoardView* board = MainBoardView::Find();
    // Without a view of the board the icon has nowhere to go and stays at its start for the length
    // of the flight.
    Vec3 endPos = board ? board->CellPosition(cell) : srcPos;
    // Placing the item sent no event, so the refresh raised here is what tells the board to show
    // it. It also comes if no icon could be spawned, since FlyObject then calls this at once.
    auto land = [=, this] {
        ShakeManager::ShakeLight();
        flyEndCall();
        PlayHintStarsEffect(endPos);
        MergeEvent::MERGE_BOARD_REFRESH.Raise({MergeBoardEnum::Main, cell, -1, RefreshItemSource::rewards, mergeId});
    };
    FlyObject(mergeId, srcPos, endPos,
              {.delay = delayTime, .time = time, .showEffect = true, .srcScale = 0.5f, .destScale = 1}, {this, land});
    return true;
}

}

// The one instantiation that the header's extern declaration refers to.
template class Framework::Manager<Game::FlyObjectManager>;
