#include "game/rewards/FlyObjectManager.h"

#include <algorithm>
#include <numbers>

#include "common/events/EventDispatcher.h"
#include "config/global/GlobalConfigManager.h"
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
constexpr float burstTime = 0.15f, curveTime = 0.45f, betweenCopies = 0.04f, betweenKinds = 0.2f, arcTime = 0.28f;
constexpr float pictureSize = 64;

constexpr int usualSound = 47;
constexpr struct {
    int resource, sound;
} sounds[] = {
    {UserData::Coin, 21},        {UserData::Exp, 45},        {UserData::Energy, 44},
    {UserData::GreenMine, 1874}, {UserData::BlueMine, 1874}, {UserData::RedMine, 1874},
};

int SoundOf(int resource) {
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
            if (--left == 0 && done) done();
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
        Fly(*picture, gain.res.count, gain.from, Middle(*target), gain.delay,
            [this, res = gain.res, target = Ref<Node>(target), expected, flights, last](int index) {
                if (index == 0) expected->reset();  // the counter counts from now on
                Land(res.id, target.Get());
                if (index == last) flights->End();
            });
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
    PlayHintStarsEffect(Middle(*target), true, id);
    ShakeManager::ShakeLight();
    if (auto* animator = target->GetInParents<Animator>(); animator && animator->HasState("shake"))
        animator->Play("shake");
    if (!UserData::IsResource(id))
        EventDispatcher::Instance().DispatchEventImmediately(MergeEvent::MERGE_REWARD_REFRESH);
}

void FlyObjectManager::AddTarget(const Object* owner, FindPlace find) {
    std::erase_if(places, [](const Place& place) { return !place.owner; });
    places.push_back({const_cast<Object*>(owner), std::move(find)});
}

Node* FlyObjectManager::FindTarget(int id) const {
    for (size_t i = places.size(); i-- > 0;) {
        Node* found = places[i].owner ? places[i].find(id) : nullptr;
        if (found && found->IsActive()) return found;
    }
    auto* bar = CurrencyGroupManager::Instance().Bar();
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

void FlyObjectManager::FlyObject(const Node& what, int count, Vec3 from, const Node& to,
                                 std::function<void(int)> landed) {
    Fly(what, count, from, Middle(to), 0, [this, landed = std::move(landed), to = Middle(to)](int index) {
        PlayHintStarsEffect(to);
        if (landed) landed(index);
    });
}

void FlyObjectManager::Fly(const Node& what, int count, Vec3 from, Vec3 to, float delay,
                           std::function<void(int)> landed) {
    Random& dice = Random::Shared();
    int copies = std::min(count, mostCopies);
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
            .Append(Tween::Path(*copy, {out, out + way * 0.4f + bow, to}, curveTime, true).SetEase(Ease::InQuad))
            .SetDelay(delay + static_cast<float>(i) * betweenCopies)
            .SetTarget(copy)
            .OnEnd([copy = Ref<Node>(copy), landed, i] {
                copy->Destroy();
                landed(i);
            });
    }
}

void FlyObjectManager::FlyObjectUpStraight(const Node& what, Vec3 from, Vec3 to, Done done) {
    Node* copy = CopyTo(what, EffectRoot(), from);
    Sequence()
        .Append(Tween::Move(*copy, from + Vec3{0, 0.6f}, burstTime * 2))
        .Interval(burstTime)
        .Append(Tween::Move(*copy, to, curveTime).SetEase(Ease::InQuad))
        .SetTarget(copy)
        .OnEnd([copy = Ref<Node>(copy), done = std::move(done)] {
            copy->Destroy();
            if (done) done();
        });
}

void FlyObjectManager::FlyItem(int id, Vec3 from, Vec3 to, Done done) {
    Node* picture = MakePicture(id);
    picture->SetPosition(from);
    Tween::Path(*picture, {from, (from + to) / 2 + Vec3{0, 0.6f}, to}, arcTime, true)
        .SetEase(Ease::Linear)
        .OnEnd([picture = Ref<Node>(picture), done = std::move(done)] {
            picture->Destroy();
            if (done) done();
        });
}

bool FlyObjectManager::FlyObjectToBoard(int mergeId, Vec3 from, Done done) {
    MergeManager& merge = MergeManager::Instance();
    int cell = merge.FindEmptyGrid(1, MergeBoardEnum::Main);
    if (cell < 0) return false;
    merge.SetNewBoardItem(cell, mergeId, MergeItemStatus::open, RefreshItemSource::rewards, MergeBoardEnum::Main);
    if (auto* board = MainBoardView::Get()) {
        Vec3 to = board->CellPosition(cell);
        FlyItem(mergeId, from, to, [this, to, done = std::move(done)] {
            PlayHintStarsEffect(to);
            if (done) done();
        });
    } else if (done)
        done();
    return true;
}

// --- Effects -------------------------------------------------------------------------------------------------------

void FlyObjectManager::PlayHintStarsEffect(Vec3 position, bool playAudio, int resourceId, int specialSoundId) {
    Node* stars = Node::Create("Stars", &EffectRoot());
    stars->SetPosition(position);
    AddEffect(*stars, "arrive");
    stars->DestroyAfter(0.6);

    int sound = specialSoundId == -1 ? SoundOf(resourceId) : specialSoundId;
    double pause = sound == usualSound ? 0.5 : 0.1;  // a burst of landings is one sound
    if (!playAudio || Clock::RealTime() - lastHintSound < pause) return;
    lastHintSound = Clock::RealTime();
    AudioManager::PlaySound(Config::GlobalConfigManager::GetSoundName(sound));
}

void FlyObjectManager::PlayNumEffect(Vec3 position, int num) {
    Node* number = Views::Create("Home/UIEffectGroup", &EffectRoot());
    if (!number) return;
    number->SetPosition(position);
    number->Find("Root/UIAdd")->Get<Text>()->SetText(Format("+{0:N0}", num));
    number->DestroyAfter(1.2);
}

}
