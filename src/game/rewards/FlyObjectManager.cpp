#include "game/rewards/FlyObjectManager.h"

#include <algorithm>
#include <numbers>

#include "common/events/EventDispatcher.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MainBoardView.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/MergeManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/animation/Animator.h"
#include "platform/core/Clock.h"
#include "platform/core/Random.h"
#include "platform/effects/Particles.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "ui/windows/UIRoot.h"

namespace Game {
namespace {

constexpr int mostCopies = 6;
constexpr int aboveWindows = 4000;  // and below the tutorial
constexpr float burstTime = 0.15f, curveTime = 0.45f, betweenKinds = 0.2f, arcTime = 0.28f;
constexpr float pictureSize = 64;

constexpr SoundId usualSound = SoundId::RewardArrives;
constexpr struct {
    int resource;
    SoundId sound;
} sounds[] = {
    {UserData::Coin, SoundId::CoinsArrive},      {UserData::Exp, SoundId::ExperienceArrives},
    {UserData::Energy, SoundId::EnergyArrives},  {UserData::GreenMine, SoundId::TokensArrive},
    {UserData::BlueMine, SoundId::TokensArrive}, {UserData::RedMine, SoundId::TokensArrive},
};

SoundId SoundOf(int resource) {
    for (const auto& row : sounds)
        if (row.resource == resource) return row.sound;
    return usualSound;
}

// Those that every player waits for fly first.
int Turn(const ResData& res) {
    constexpr int first[] = {UserData::Exp, UserData::Energy, UserData::Coin, UserData::Diamond};
    return static_cast<int>(std::ranges::find(first, res.id) - std::begin(first));
}

Vec3 Middle(const Node& node) {
    return node.ToWorld(node.LocalRect().Center());
}

Node* CopyTo(const Node& what, Node& parent, Vec3 place) {
    Node* copy = Node::Copy(what, &parent);
    copy->SetActive(true);
    copy->SetPosition(place);
    return copy;
}

void AddEffect(Node& parent, std::string_view name) {
    Node::Create("Effect", &parent)->Attach<Particles>()->SetEffect(FindEffect(name));
}

}

Node& FlyObjectManager::EffectRoot() {
    if (!effectRoot) {
        effectRoot = Node::Create("Flights", UIRoot::Instance().mRootCanvas);
        effectRoot->Attach<Canvas>()->SetOrder(aboveWindows);
    }
    return *effectRoot;
}

// --- Gains ---------------------------------------------------------------------------------------------------------

void FlyObjectManager::FlyObject(const std::vector<Gain>& gains, Done done) {
    struct Flights {
        int left = 1;
        Done done;
        void End() {
            if (--left == 0) done();
        }
    };
    auto flights = std::make_shared<Flights>(1, std::move(done));
    for (const Gain& gain : gains) {
        Node* target = FindTarget(gain.res.id);
        if (!target || gain.res.count < 1) continue;
        ++flights->left;
        Node* picture = MakePicture(gain.res.id);
        auto expected =
            std::make_shared<CurrencyGroupManager::Expected>(CurrencyGroupManager::Instance().Expect(gain.res));
        int last = std::min(gain.res.count, mostCopies) - 1;
        Fly(*picture, gain, Middle(*target),
            {this, [this, res = gain.res, target = Ref<Node>(target), expected, flights, last](int index) {
                 if (index == 0) expected->reset();  // the counter counts from now on
                 Land(res.id, target.Get());
                 if (index == last) flights->End();
             }});
        picture->Destroy();
    }
    flights->End();
}

void FlyObjectManager::FlyObject(const ResList& gains, Done done) {
    OrderedMap<int, int> sums;
    for (const ResData& res : gains) sums[res.id] += res.count;
    ResList kinds;
    for (const auto& [id, count] : sums) kinds.push_back({id, count});
    std::ranges::stable_sort(kinds, {}, Turn);

    std::vector<Gain> list;
    for (const ResData& res : kinds) {
        auto turn = static_cast<float>(list.size());
        list.push_back({res, Middle(*UIRoot::Instance().mRootCanvas), turn * betweenKinds});
    }
    FlyObject(list, std::move(done));
}

void FlyObjectManager::Land(int id, Node* target) {
    if (!target) return;
    PlayHintStarsEffect(Middle(*target), {.resourceId = id});
    ShakeManager::ShakeLight();
    if (auto* animator = target->GetInParents<Animator>(); animator && animator->HasState("shake"))
        animator->Play("shake");
    if (!UserData::IsResource(id)) MergeEvent::MERGE_REWARD_REFRESH.Raise();
}

void FlyObjectManager::AddTarget(Query<Node*, int> find) {
    std::erase_if(places, [](const auto& place) { return !place; });
    places.push_back(std::move(find));
}

Node* FlyObjectManager::FindTarget(int id) const {
    for (size_t i = places.size(); i-- > 0;) {
        Node* found = places[i](id);
        if (found && found->IsActive()) return found;
    }
    auto* bar = CurrencyGroupManager::Instance().GetCurrencyUseController();
    return bar ? bar->GetIconTransform(id) : nullptr;
}

// --- Flights -------------------------------------------------------------------------------------------------------

Node* FlyObjectManager::MakePicture(int id) {
    Node* picture = Node::Create("Picture", &EffectRoot());
    picture->SetSize({pictureSize, pictureSize});
    auto* image = picture->Attach<Image>();
    image->SetSprite(UserData::GetResourceIcon(id));
    image->keepsAspect = image->castsShadow = true;
    image->catchesTouches = false;
    return picture;
}

void FlyObjectManager::FlyObject(const Node& what, int count, Vec3 from, const Node& to, Callback<int> landed) {
    Fly(what, {.res = {.count = count}, .from = from}, Middle(to),
        {this, [this, landed = std::move(landed), to = Middle(to)](int index) {
             PlayHintStarsEffect(to);
             landed(index);
         }});
}

void FlyObjectManager::FlyObject(const Node& what, Vec3 from, Vec3 to, float time, float delay, Done done) {
    Fly(what, {.res = {.count = 1}, .from = from, .delay = delay, .time = time}, to, {this, [done](int) { done(); }});
}

void FlyObjectManager::FlyObject(int index, int mergeId, Vec3 from, const Node& target, float flyTime, Done done) {
    constexpr float halfCell = 0.5f;
    int width = MergeManager::Instance().GetBoardWidth(MergeBoardEnum::Main);
    Vec3 to = Middle(target), out = from + Vec3{index % width == width - 1 ? halfCell / 4 : halfCell, halfCell};
    Vec3 toward = out + (to - out) / std::max(1.f, (to - out).Length());
    Node* picture = MakePicture(mergeId);
    picture->SetPosition(from);
    picture->SetLocalScale(0.8f);
    Sequence()
        .Append(Tween::Scale(*picture, 1.5f, flyTime / 2).SetEase(Ease::Linear))
        .Append(Tween::Scale(*picture, 0.9f, flyTime / 2).SetEase(Ease::Linear))
        .Insert(0, Tween::Path(*picture, {from, out, toward, to}, flyTime, /*smooth=*/true).SetEase(Ease::InCubic))
        .SetTarget(picture)
        .OnEnd({picture, [picture, done = std::move(done)] {
                    picture->Destroy();
                    done();
                }});
}

void FlyObjectManager::Fly(const Node& what, const Gain& flight, Vec3 to, Callback<int> landed) {
    Vec3 from = flight.from;
    Random& dice = Random::Shared();
    int copies = std::min(flight.res.count, mostCopies);
    for (int i = 0; i < copies; ++i) {
        Node* copy = CopyTo(what, EffectRoot(), from);
        AddEffect(*copy, "trail");

        // Out in all directions, and on in a bow to the side on which the copy is.
        float angle =
            (static_cast<float>(i) + dice.Float(0, 0.6f)) * 2 * std::numbers::pi_v<float> / static_cast<float>(copies);
        Vec3 out = from + Vec3{std::cos(angle), std::sin(angle)} * dice.Float(0.4f, 0.9f);
        Vec3 way = to - out, bow = Vec3{-way.y, way.x} * ((std::cos(angle) > 0) == (way.y > 0) ? -0.2f : 0.2f);

        copy->SetLocalScale(0);
        Sequence()
            .Append(Tween::Scale(*copy, 1, burstTime).SetEase(Ease::OutBack))
            .Join(Tween::Move(*copy, out, burstTime))
            .Append(Tween::Path(*copy, {out, out + way * 0.4f + bow, to}, flight.time, true).SetEase(Ease::InQuad))
            .Join(Tween::Scale(*copy, flight.endScale, flight.time))
            .SetDelay(flight.delay + static_cast<float>(i) * flight.gap)
            .SetTarget(copy)
            .OnEnd({copy, [copy, landed, i] {
                        copy->Destroy();
                        landed(i);
                    }});
    }
}

void FlyObjectManager::FlyObjectUpStraight(const Node& what, Vec3 from, Vec3 to, Done done) {
    Node* copy = CopyTo(what, EffectRoot(), from);
    Sequence()
        .Append(Tween::Move(*copy, from + Vec3{0, 0.6f}, burstTime * 2))
        .Interval(burstTime)
        .Append(Tween::Move(*copy, to, curveTime).SetEase(Ease::InQuad))
        .SetTarget(copy)
        .OnEnd({copy, [copy, done = std::move(done)] {
                    copy->Destroy();
                    done();
                }});
}

void FlyObjectManager::FlyItem(int id, Vec3 from, Vec3 to, Done done) {
    Node* picture = MakePicture(id);
    picture->SetPosition(from);
    Tween::Path(*picture, {from, (from + to) / 2 + Vec3{0, 0.6f}, to}, arcTime, true)
        .SetEase(Ease::Linear)
        .OnEnd({picture, [picture, done = std::move(done)] {
                    picture->Destroy();
                    done();
                }});
}

bool FlyObjectManager::FlyObjectToBoard(int mergeId, Vec3 from, Done done) {
    MergeManager& merge = MergeManager::Instance();
    int cell = merge.FindEmptyGrid(1, MergeBoardEnum::Main);
    if (cell < 0) return false;
    merge.SetNewBoardItem(cell, mergeId, MergeItemStatus::open, RefreshItemSource::rewards, MergeBoardEnum::Main);
    if (auto* board = MainBoardView::Find()) {
        Vec3 to = board->CellPosition(cell);
        FlyItem(mergeId, from, to, {this, [this, to, done = std::move(done)] {
                                        PlayHintStarsEffect(to);
                                        done();
                                    }});
    } else
        done();
    return true;
}

// --- Effects -------------------------------------------------------------------------------------------------------

void FlyObjectManager::PlayHintStarsEffect(Vec3 position, const StarsOptions& options) {
    Node* stars = Node::Create("Stars", &EffectRoot());
    stars->SetPosition(position);
    AddEffect(*stars, "arrive");
    stars->DestroyAfter(0.6);

    SoundId sound = options.specialSoundId.value_or(SoundOf(options.resourceId));
    double pause = sound == usualSound ? 0.5 : 0.1;  // a burst of landings is one sound
    if (!options.playAudio || Clock::RealTime() - lastHintSound < pause) return;
    lastHintSound = Clock::RealTime();
    AudioManager::PlaySound(sound);
}

void FlyObjectManager::PlayNumEffect(Vec3 position, int num) {
    Node* number = Views::Create("Home/UIEffectGroup", &EffectRoot());
    if (!number) return;
    number->SetPosition(position);
    number->Child<Text>("Root/UIAdd").SetText(Format("+{0:N0}", num));
    number->DestroyAfter(1.2);
}

}
