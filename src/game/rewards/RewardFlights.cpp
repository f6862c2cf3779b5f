// FlyObjectManager's flights of amounts and of whole lists.
#include <algorithm>
#include <deque>
#include <memory>

#include "common/events/EventEnum.h"
#include "common/pool/ObjectPoolManager.h"
#include "config/decoration/DecorationTables.h"
#include "config/room/RoomTables.h"
#include "framework/Singleton.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlightTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/FreeFlights.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/animation/Animator.h"
#include "platform/core/Number.h"
#include "platform/core/Random.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "platform/time/Routine.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "services/settings/SettingManager.h"
#include "ui/windows/WindowTurn.h"

namespace Game {
namespace {

using namespace FlightTools;
using BarRef = Ref<UICurrencyGroupController>;

constexpr int animShowRes[] = {UserData::Exp, UserData::Energy, UserData::Coin, UserData::Diamond};  // these fly first
constexpr float itemRestTime = 0.4f, itemFlyTime = 0.6f, itemEndScale = 0.6f;

FlyObjectManager& Flier() {
    return FlyObjectManager::Instance();
}

CurrencyGroupManager& Bars() {
    return CurrencyGroupManager::Instance();
}

int CopiesOf(int amount) {
    return std::min(amount, FlyObjectManager::flyCountLimit);
}

// A gain that the counters leave out until its first icon lands, or until its flight is dropped.
class PendingGain {
public:
    explicit PendingGain(const ResData& gain) : res(gain), expected(Bars().Expect(gain)) {}

    void Release() const { expected.Release(); }
    void CountOn(UICurrencyGroupController* bar, float seconds, Callback<> done = {}) const {
        Release();
        // From what the counter says now: it may have told the gain already, or still be telling the one before.
        const UICurrencyGroupController* counting = bar ? bar : Bars().Bar();
        const int owned = Bars().GetShown(res.id), seen = counting ? counting->NumberOf(res.id) : owned;
        Bars().UpdateText(bar, res.id, owned - seen, owned, seconds, std::move(done));
    }

    ResData res;

private:
    CurrencyGroupManager::Expected expected;
};

// Lends a pooled icon for flights to copy.
class IconTemplate {
public:
    IconTemplate(std::string_view pool, int id)
        : node(Flier().SpawnPooledObject(Flier().EffectRoot(), pool)), pool(pool) {
        FlyObjectManager::UpdateMergeItemImage(node, id);
    }
    IconTemplate(const IconTemplate&) = delete;
    ~IconTemplate() { ObjectPoolManager::Instance().DeSpawn(pool, node); }

    Node* const node;

private:
    std::string_view pool;
};

// Flies copies of an icon one after another, and reports each landing.
void FlyCopies(const Node& icon, int copies, Vec3 from, Vec3 to, const CurrencyFlight& how,
               const Callback<int>& landed) {
    for (int i = 0; i < copies; ++i)
        Flier().FlyObject(&icon, from, to,
                          {.showEffect = how.showEffect, .time = how.time, .delayTime = how.delayTime * float(i)},
                          Unowned([landed, i] { landed(i); }));
}

// The counts of these two are no amounts that a player would recognise.
void ShowNumber(const ResData& res, Vec3 localPosition, float scale = 1) {
    if (res.id == UserData::Infinity_Energy || res.id == UserData::NoAds) return;
    if (Node* number = Flier().PlayNumEffect(localPosition, res.count)) number->SetLocalScale(scale);
}

// --- The entries of a list -------------------------------------------------------------------------------------------

// How the icons of one resource in a list fly.
struct Swarm {
    BarRef bar;                      // null means the main bar
    std::optional<Vec3> localStart;  // without one they start around RandomFlyPos
    float gap, time;
};

void LandOnBar(const PendingGain& gain, UICurrencyGroupController* bar, Vec3 place, bool isFirst) {
    constexpr float countTime = 0.7f;
    ShakeManager::ShakeLight();
    if (isFirst) gain.CountOn(bar, countTime);
    if (isFirst && bar && bar != Bars().Bar()) gain.CountOn(nullptr, 0);
    Bars().PlayShakeAnim(bar, gain.res.id);
    Flier().PlayHintStarsEffect(place, {.resourceId = gain.res.id});
}

void ResFlyLogic(const Node& icon, const PendingGain& gain, const Swarm& how, const Callback<>& end) {
    constexpr float growTime = 0.08f, fadeTime = 0.03f, restTime = 0.25f;
    constexpr bool curved = true;
    Random& dice = Random::Shared();
    int copies = CopiesOf(gain.res.count);
    Vec3 to = Flier().GetResourcePosition(gain.res.id, how.bar.Get());
    for (int i = 0; i < copies; ++i) {
        Node& copy = CopyForFlight(icon, Flier().EffectRoot());
        copy.SetLocalAngles({});
        copy.SetLocalScale(0);
        copy.SetLocalPosition(how.localStart
                                  ? *how.localStart + Vec3{float(dice.Int(-50, 50)), float(dice.Int(-10, 10))}
                                  : Flier().RandomFlyPos());
        Vec3 from = copy.Position();
        Vec3 control{from.x + (to.x - from.x) * dice.Float(1 / 3.f, 1 / 2.f), from.y - dice.Float(0.1f, 0.5f)};

        Sequence flight;
        float leaves = growTime * float(i);
        flight.Append(Tween::Scale(copy, 1, growTime).SetEase(Ease::Linear));
        if (auto* image = copy.Get<Image>()) {
            image->SetColor({1, 1, 1, 0.4f});
            flight.Insert(leaves, Tween::Fade(copy, 1, fadeTime));
        }
        flight.Insert(leaves, Tween::Path(copy, {from, control, to}, how.time, curved).SetEase(Ease::InQuart));
        auto land = [&copy, gain, bar = how.bar, to, end, isFirst = i == 0, isLast = i == copies - 1] {
            copy.Destroy();
            LandOnBar(gain, bar.Get(), to, isFirst);
            if (isLast && gain.res.id == UserData::Exp) Bars().TriggerGuide();
            if (isLast) Tween::Delayed(restTime, end);
        };
        flight.SetDelay(how.gap * float(i)).SetTarget(&copy).OnEnd({&copy, land});
    }
}

void LandOnButton(const PendingGain& gain, Node* target, const Callback<>& end) {
    gain.Release();
    Flier().PlayArrival(target);
    end();
}

void FlyItems(const PendingGain& gain, Vec3 from, const IconFlight& how, const Callback<>& end) {
    Ref<Node> target = Flier().GetItemFlyTarget(gain.res.id);
    auto land = [gain, target, end] { LandOnButton(gain, target.Get(), end); };
    Flier().FlyObject(gain.res.id, from, MiddleOf(target.Get()), how, {&Flier(), land});
}

void FlySlotResource(const RewardData& slot, const ResData& gain, UICurrencyGroupController* bar,
                     const Callback<>& end) {
    const Node* icon = bar ? bar->GetIconTransform(gain.id) : nullptr;
    if (!icon && slot.image) icon = &slot.image->GetNode();
    if (!icon || gain.count < 1) return end();
    Vec3 start = Flier().EffectRoot().ToLocal(MiddleOf(slot.node.Get()));
    ResFlyLogic(*icon, PendingGain(gain), {.bar = bar, .localStart = start, .gap = 0.05f, .time = 1.2f}, end);
    ShowNumber(gain, start - Vec3{0, 40});
    slot.SetActive(false);
}

// A copy flies in place of the slot, so the slot's window is free to close.
void FlySlotItem(const RewardData& slot, const PendingGain& gain, float beginTime, const Callback<>& end) {
    Ref<Node> target = Flier().GetItemFlyTarget(slot.type);
    slot.SetActive(true);
    Node& copy = CopyForFlight(*slot.node, Flier().EffectRoot());
    if (auto* animator = copy.Get<Animator>()) {
        animator->Advance(animator->CurrentLength());  // the copy would appear anew
        animator->SetEnabled(false);
    }
    if (Node* info = copy.Find("TipsBtn")) info->SetActive(false);
    copy.SetPosition(MiddleOf(slot.node.Get()));
    copy.SetWorldScale(slot.node->WorldScale());
    slot.SetActive(false);
    auto land = [&copy, gain, target, end] {
        copy.Destroy();
        LandOnButton(gain, target.Get(), end);
    };
    Sequence()
        .Insert(itemRestTime, Tween::Scale(copy, itemEndScale, itemFlyTime))
        .Insert(beginTime + itemRestTime, Tween::Move(copy, MiddleOf(target.Get()), itemFlyTime).SetEase(Ease::InBack))
        .SetDelay(beginTime)
        .SetTarget(&copy)
        .OnEnd({&copy, land});
}

// The numbers of amounts that fly together stand in lines.
void FlyAmount(const PendingGain& gain, const Callback<>& end, size_t line = 0) {
    const Vec3 numberPlace{210, -240 - 70 * static_cast<float>(line), 0};
    int id = gain.res.id;
    if (!UserData::IsResource(id)) {
        IconFlight how{.delay = itemRestTime,
                       .time = itemFlyTime,
                       .showEffect = true,
                       .destScale = itemEndScale,
                       .showBgEffect = true,
                       .ease = Ease::InBack};
        return FlyItems(gain, Flier().EffectRoot().Position(), how, end);
    }
    const Node* icon = Bars().GetIconTransform(id);
    if (!icon || gain.res.count < 1) return end();
    ShowNumber(gain.res, numberPlace);
    ResFlyLogic(*icon, gain, {.gap = 0.08f, .time = 1.5f}, end);
}

// --- Lists -----------------------------------------------------------------------------------------------------------

// Each list that a window has shown holds it until it has landed.
struct WindowsRewards : Singleton<WindowsRewards> {
    std::shared_ptr<const void> all = std::make_shared<char>();
};

Routine RewardFlyLogic(std::vector<RewardData> slots, UICurrencyGroupController* bar, Callback<> flyEndCall) {
    constexpr float betweenItems = 0.2f;
    const auto self = WindowsRewards::Instance().all;
    const WindowTurn turn;  // taps are free, but what nobody has asked for would open under the finger
    const auto barLift = bar ? bar->LiftAboveWindows() : nullptr;
    std::deque<Task<>> flights;
    int items = 0;
    for (const RewardData& slot : slots) {
        if (!slot.node) continue;
        Callback<> end = Completing(flights.emplace_back());
        const ResData gain{slot.type, slot.num};
        if (UserData::IsResource(gain.id))
            FlySlotResource(slot, gain, bar, end);
        else
            FlySlotItem(slot, PendingGain(gain), betweenItems * float(items++), end);
    }
    // An event may have paid before a window lists it. Then the counters step back, and count it as it lands.
    if (bar) After(bar, 0, [bar] { bar->UpdateUI(/*seconds=*/0); });
    for (Task<>& flight : flights) co_await flight;
    flyEndCall();
}

// Starts the flights `timeStep` apart, or without one each when the one before has ended.
Routine InternalLogic(std::vector<PendingGain> list, double timeStep) {
    for (size_t i = 0; i < list.size(); ++i) {
        Task<> flight;
        FlyAmount(list[i], Completing(flight));
        if (timeStep > 0 && i + 1 < list.size())
            co_await Seconds(timeStep);
        else
            co_await flight;
    }
    co_await Seconds(0.1);
}

Routine FlyAmounts(std::vector<PendingGain> first, std::vector<PendingGain> rest, Callback<> flyEndCall) {
    InputLock lock(&Flier(), "a list of rewards flies");
    if (!first.empty()) {
        co_await InternalLogic(std::move(first), 0);
        co_await Seconds(0.1);
    }
    co_await InternalLogic(std::move(rest), 0.2);
    co_await Seconds(0.2);
    lock.Release();
    flyEndCall();
}

Routine FlyAllAtOnce(std::vector<PendingGain> list, Callback<> landed) {
    std::deque<Task<>> flights;
    for (size_t i = 0; i < list.size(); ++i) FlyAmount(list[i], Completing(flights.emplace_back()), i);
    for (Task<>& flight : flights) co_await flight;
    landed();
}

OrderedMap<int, int> SumsOf(const ResList& rewards) {
    OrderedMap<int, int> sums;
    for (const ResData& res : WhatArrives(rewards)) sums[res.id] = ToWhole(double(sums[res.id]) + res.count);
    return sums;
}

}

void FreeFlights::Fly(const ResList& rewards, Callback<> landed) {
    std::vector<PendingGain> gains;
    for (const auto& [id, count] : SumsOf(rewards)) gains.emplace_back(ResData{id, count});
    Start(&Flier(), FlyAllAtOnce(std::move(gains), std::move(landed)));
}

void FreeFlights::Pay(const ResList& rewards, const ItemChangeReasonArgs& reason) {
    UserData::Instance().AddRes(rewards, reason);
    Fly(rewards, {});
}

bool FreeFlights::AreWindowsRewardsFlying() {
    return WindowsRewards::Instance().all.use_count() > 1;
}

void FlyObjectManager::FlyObject(const std::vector<RewardData>& rewardDatas, UICurrencyGroupController* resController,
                                 Done flyEndCall) {
    if (rewardDatas.empty()) return flyEndCall();
    if (!resController) resController = Bars().GetCurrencyUseController();
    Start(this, RewardFlyLogic(rewardDatas, resController, std::move(flyEndCall)));
}

void FlyObjectManager::FlyObject(const ResList& resData, Done flyEndCall) {
    if (resData.empty()) return flyEndCall();
    const OrderedMap<int, int> sums = SumsOf(resData);
    std::vector<PendingGain> first, rest;
    for (int id : animShowRes)
        if (const int* count = sums.Find(id); count && *count != 0) first.emplace_back(ResData{id, *count});
    for (const auto& [id, count] : sums)
        if (count == 0 || std::ranges::count(animShowRes, id) == 0) rest.emplace_back(ResData{id, count});
    Start(this, FlyAmounts(std::move(first), std::move(rest), std::move(flyEndCall)));
}

void FlyObjectManager::FlyObject(const Config::TableRoomNode* tableRoomNode, Done flyEndCall) {
    if (!tableRoomNode) return flyEndCall();
    FlyObject(ResData::FromLists(tableRoomNode->decoReward, tableRoomNode->rewardNum), std::move(flyEndCall));
}

void FlyObjectManager::FlyObject(const ::Decoration::TableNodes* tableNodes, const ResList& dayResData,
                                 Done flyEndCall) {
    ResList rewards = tableNodes ? ResData::FromLists(tableNodes->rewardId, tableNodes->rewardNumber) : ResList();
    if (!rewards.empty()) rewards.insert(rewards.end(), dayResData.begin(), dayResData.end());
    FlyObject(rewards, std::move(flyEndCall));
}

// --- Single amounts --------------------------------------------------------------------------------------------------

void FlyObjectManager::FlyToItemTarget(const ResData& items, Vec3 srcPos, const IconFlight& how, Done flyEndCall) {
    FlyItems(PendingGain(items), srcPos, how, flyEndCall);
}

void FlyObjectManager::FlyCurrency(UICurrencyGroupController* bar, const ResData& gain, Vec3 srcPos,
                                   const CurrencyFlight& how, Done action) {
    if (!bar || gain.count < 1) return action();
    // Tokens that the bar does not show fly as their own icon to whoever collects them.
    IconTemplate own(ResourceItem, gain.id);
    const Node* barIcon = bar->GetIconTransform(gain.id);
    const Node* icon = barIcon ? barIcon : own.node;
    if (!icon || (!barIcon && !IsCard(gain.id) && !FindNamedTarget(gain.id))) return action();
    Vec3 to = barIcon ? bar->GetResourcePosition(gain.id) : GetResourcePosition(gain.id);

    int copies = CopiesOf(gain.count);
    Done counted{this, [this, flight = ++latestCurrencyFlight, id = gain.id] {
                     if (flight == latestCurrencyFlight) EventEnum::UserDataUpdate.Post(id);
                 }};
    auto land = [=, this, bar = BarRef(bar), pending = PendingGain(gain)](int i) {
        Bars().PlayShakeAnim(bar.Get(), gain.id);
        PlayHintStarsEffect(to, {.resourceId = gain.id});
        ShakeManager::ShakeLight();
        if (i == 0) pending.CountOn(bar.Get(), how.time + how.delayTime * float(copies - 4), counted);
        if (i == copies - 1) action();
    };
    FlyCopies(*icon, copies, srcPos, to, how, {this, land});
    // The icons would cover it.
    if (how.showNum) ShowNumber(gain, EffectRoot().ToLocal({srcPos.x, srcPos.y, 0}) - Vec3{0, 20}, 0.65f);
}

void FlyObjectManager::FlyCurrency(const ResData& gain, Vec3 srcPos, const CurrencyFlight& how, Done action) {
    IconTemplate icon(MergeItem, gain.id);
    if (gain.count < 1 || !icon.node) return action();
    bool isResource = UserData::IsResource(gain.id);
    Vec3 to = isResource ? GetResourcePosition(gain.id) : MiddleOf(GetItemFlyTarget(gain.id));
    int copies = CopiesOf(gain.count);
    auto land = [=, this, pending = PendingGain(gain)](int i) {
        pending.Release();
        PlayHintStarsEffect(to, {.resourceId = isResource ? gain.id : -1});
        if (i == copies - 1) action();
    };
    FlyCopies(*icon.node, copies, srcPos, to, how, {this, land});
}

void FlyObjectManager::PerformFly(int resId, int flyCount, Vec3 srcPos, Vec3 dstPos, Done callback) {
    IconTemplate icon(ResourceItem, resId);
    if (flyCount < 1 || !icon.node) return callback();
    auto land = [=, this](int i) {
        PlayHintStarsEffect(dstPos);
        ShakeManager::ShakeLight();
        if (i == 0) callback();
    };
    FlyCopies(*icon.node, CopiesOf(flyCount), srcPos, dstPos, {.showEffect = true, .delayTime = 0.05f}, {this, land});
}

}
