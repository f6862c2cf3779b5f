// How the view of an item moves, and its effects.
#include <algorithm>
#include <utility>

#include "common/time/Delays.h"
#include "game/merge/board/CellParts.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergeEffectManager.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "platform/animation/Animator.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/view/PlayAnimation.h"

namespace Game {

// ---- States

void MergeBoardItem::PlayAnimator(std::string_view name, Callback<> then) {
    // The web falls off in peace.
    if (name == "click" && acting.IsRunning() && Child<Animator>("").CurrentState() == "Lock_Open") return;
    std::string state(name == "click" && isProductItem && itemState == MergeItemStatus::open ? "produce" : name);
    EndActing();
    if (!tableMergeItem) return;  // that took the item away
    acted = std::move(then);
    acting = Start(this, CommonUtils::PlayAnimation(GetNode().Get<Animator>(), state, "", [this] { EndActing(); }));
}

// Over or cut short by the next one: whoever waits for the end goes on.
void MergeBoardItem::EndActing() {
    std::exchange(acting, {}).Stop();
    Rest(resting);
    if (auto call = std::exchange(acted, {})) call();
}

void MergeBoardItem::Rest(const char* state) {
    resting = state;
    Animator* animator = GetNode().Get<Animator>();
    if (animator && !acting.IsRunning() && animator->CurrentState() != state) animator->Play(state);
}

void MergeBoardItem::PlayBubbleAnimation(std::string_view name) {
    parts->Show(CellPart::Bubble, true);  // also one that bursts: the item is free already
    if (auto* bubble = parts->Find<Animator>(CellPart::Bubble); bubble && bubble->CurrentState() != name)
        bubble->Play(name);
}

void MergeBoardItem::EnableAnimator(bool on) {
    if (Animator* animator = GetNode().Get<Animator>()) animator->SetEnabled(on);
}

// ---- The hint

void MergeBoardItem::PlayTweenAnim(Vec3 dir) {
    Node* icon = parts->Get(CellPart::Icon);
    if (!icon || hint.IsRunning()) return;
    icon->SetLocalPosition(iconPlace);
    constexpr float Out = 0.3f, Back = 0.6f;
    Vec3 away = iconPlace + dir.Normalized() * 15;
    Sequence lean;
    lean.Append(Tween::MoveLocal(*icon, away, Out).SetEase(Ease::OutCubic))
        .Join(Tween::Scale(*icon, 1.3f, Out).SetEase(Ease::OutCubic))
        .Append(Tween::MoveLocal(*icon, iconPlace, Back).SetEase(Ease::Linear))
        .Join(Tween::Scale(*icon, 1, Back).SetEase(Ease::Linear));
    hint = lean.SetLoops(-1);
}

// Who leaves the board stops all tweens, wherever they are. The icon must still go back to its place.
void MergeBoardItem::StopTweenAnim() {
    if (!hint.State()) return;
    std::exchange(hint, {}).Kill();
    Node* icon = parts->Get(CellPart::Icon);
    icon->SetLocalScale(1);
    icon->SetLocalPosition(iconPlace);
}

// ---- The way from the producer to its cell

void MergeBoardItem::DoProductTween(Vec3 oldPos, Vec3 newPos, Callback<> done) {
    constexpr float Time = 0.5f, Height = 80;
    Node& view = GetNode();
    // The item comes down short of its cell and slides the rest; the longer the flight, the longer the slide.
    float reach = std::clamp((newPos - oldPos).Length() / view.Size().x + 3, 5.0f, 10.0f);
    Vec3 down = newPos - (newPos - oldPos).Normalized() * (60 / (11 - reach));
    Vec3 top = (oldPos + down) * 0.5f + Vec3{0, Height, 0};
    EndActing();
    EnableAnimator(false);
    view.SetLocalPosition(oldPos);
    view.SetLocalScale(0);
    view.SetLastSibling();
    Sequence fly;
    fly.Append(Tween::PathLocal(view, {oldPos, top, down}, Time, /*smooth=*/true))
        .Join(Tween::Scale(view, 1.6f, Time / 2))
        .Insert(Time / 2, Tween::Scale(view, 1, Time / 2))
        .Insert(Time, Tween::MoveLocal(view, newPos, 0.03f * reach));
    fly.SetEase(Ease::InQuad);
    flight.Kill();
    flight = fly.OnEnd({this, [this, done = std::move(done)] {
                            EnableAnimator(true);
                            PlayAnimator("land");
                            PlaySmoke();
                            RefreshAllStatus();
                            parts->Show(CellPart::Trail, false);
                            done();
                        }});
}

void MergeBoardItem::SetHold(Hold hold) {
    constexpr float scales[] = {1, 0.94f, 1.12f}, seconds[] = {0.1f, 0.05f, 0.1f};
    auto index = static_cast<size_t>(hold);
    lift.Kill();
    if (GetNode().LocalScale().x != scales[index]) lift = Tween::Scale(GetNode(), scales[index], seconds[index]);
}

void MergeBoardItem::Knock() {
    if (auto* box = parts->Find<Animator>(CellPart::Box)) box->Play("knock");
}

void MergeBoardItem::SlideTo(Vec3 place, float seconds, Callback<> done) {
    flight.Kill();
    flight = Tween::MoveLocal(GetNode(), place, seconds).OnEnd(std::move(done));
}

void MergeBoardItem::FinishFlight() {
    flight.Kill(true);
}

void MergeBoardItem::PlayTrail() {
    parts->Replay(CellPart::Trail);
}

// ---- Others

void MergeBoardItem::DoTimeSpeedUpTween(Vec3 pos) {
    Node* ring = parts->Get(CellPart::Ring);
    // The nudge would put a moving item back to where it is now, between two cells.
    if (itemState == MergeItemStatus::box || !ring || flight.IsRunning()) return;
    constexpr float Step = 0.12f;
    Node& view = GetNode();
    Vec3 home = view.LocalPosition(), away = home + (pos + home).Normalized() * 15;
    ring->SetActive(true);
    ring->SetLocalScale(0.5f);
    Sequence flash, nudge;
    flash.Append(Tween::Scale(*ring, 1.3f, Step))
        .Append(Tween::Scale(*ring, 1, Step))
        .Join(Tween::Fade(*ring, 0, Step));
    flash.OnEnd({ring, [ring] {
                     ring->SetActive(false);
                     Tween::Fade(*ring, 1, 0);
                 }});
    flight = nudge.Append(Tween::MoveLocal(view, away, Step)).Append(Tween::MoveLocal(view, home, Step));
}

void MergeBoardItem::PlaySpeedUpAnimator(bool, Callback<> done) {
    parts->Show(CellPart::Time, true);
    parts->Show(CellPart::TimeMask, false);
    PlayHintEffect();
    Start(this, CommonUtils::PlayAnimation(parts->Find<Animator>(CellPart::Time), "appear", "",
                                           [this, done = std::move(done)] {
                                               if (done) done();
                                               RefreshAllStatus();
                                           }));
}

void MergeBoardItem::PlayBoxBreakAnimator() {
    bool isLocked = itemState == MergeItemStatus::locked;
    parts->Show(CellPart::Icon, itemState != MergeItemStatus::box);
    parts->Show(CellPart::Bubble, itemState == MergeItemStatus::bubble);
    if (!parts->HasCover()) {
        parts->Show(CellPart::Lock, isLocked);
        parts->Show(CellPart::LockGround, isLocked);
        parts->Replay(CellPart::Box);
        parts->Replay(CellPart::Gone);
        UpdateIconImage(-1);
        UpdateImageColor();
        Start(this,
              CommonUtils::PlayAnimation(parts->Find<Animator>(CellPart::Box), "appear", "", [this] { UpdateData(); }));
        return;
    }
    CoverPart effect = HasMines() ? CoverPart::LockEffect : CoverPart::BoxEffect;
    UpdateData();
    ShowCoverFor(effect, 0.5f, {});
    if (HasMines()) AudioManager::PlaySound(SoundId::CrateBreak);
}

// These go on though the view may show something else by then.
void MergeBoardItem::ShowCoverFor(CoverPart effect, float seconds, Callback<> done) {
    parts->ShowCover(effect, true);
    XUtility::WaitSeconds(seconds, {this, [this, effect] { parts->ShowCover(effect, false); }});
    if (done) XUtility::WaitSeconds(seconds, std::move(done));
}

void MergeBoardItem::PlayHoeAnimator(Callback<> done) {
    const BoardKind* kind = BoardKind::Find(boardId);
    ShowCoverFor(CoverPart::BoxEffect, kind ? kind->hoeSeconds : 0, std::move(done));
}

void MergeBoardItem::DelayCall(Callback<> done) {
    XUtility::WaitSeconds(0.1f, std::move(done));
}

void MergeBoardItem::UpdateHoeSlider() {
    bool isMine = IsType(tableMergeItem, MergeItemType::Mine);
    int layers = isMine && storageMergeItem ? static_cast<int>(storageMergeItem->replaceItems.Count()) : 0;
    int hits = isMine && storageMergeItem ? storageMergeItem->mineIndex.Get() : 0;
    parts->ShowCover(CoverPart::Hits, layers > 0 && hits > 0 && Is(storageMergeItem, MergeItemStatus::open));
    parts->ShowCover(CoverPart::Hit1, hits > 0);
    parts->ShowCover(CoverPart::Hit2, hits > 1);
    parts->ShowCover(CoverPart::ThirdPip, layers > 1);
}

void MergeBoardItem::UpdateHoeIconFx(bool show) {
    parts->ShowCover(CoverPart::MineEffect, show && MergeConfigManager::IsMine(tableMergeItem) &&
                                                (Is(storageMergeItem, MergeItemStatus::locked) ||
                                                 Is(storageMergeItem, MergeItemStatus::open)));
}

void MergeBoardItem::PlayMergeEffect() {
    static constexpr const char* effects[] = {"merge-stars", "merge-stars-2", "merge-stars-3", "merge-stars-4"};
    constexpr int count = static_cast<int>(std::size(effects)), levelsEach = 3;
    if (!tableMergeItem) return;
    // A row that names no effect gets a richer one every few levels.
    int index = tableMergeItem->merge_effect_index;
    if (index == 0) index = std::clamp((tableMergeItem->level - 1) / levelsEach + 1, 1, count);
    if (index >= 1 && index <= count)
        MergeEffectManager::Instance().PlayEffect(effects[index - 1], GetNode().Position());
}

void MergeBoardItem::PlayPowerAnimator() {
    static constexpr float scales[] = {0.68f, 0.76f, 0.84f, 0.92f, 1};
    parts->Show(CellPart::Power, false);
    Node* ring = parts->Get(CellPart::Power);
    if (!ring || !IsType(tableMergeItem, MergeItemType::energy)) return;
    ring->SetLocalScale(scales[std::clamp<int>(tableMergeItem->level, 1, std::size(scales)) - 1]);
    ring->SetActive(true);
}

void MergeBoardItem::Debug_ShowIcon() {
    parts->Show(CellPart::Box, false);
    parts->ShowCover(CoverPart::Box, false);
    parts->Show(CellPart::Icon, true);
}

void MergeBoardItem::PlayRemoveEffect() {
    parts->Replay(CellPart::Gone);
}
void MergeBoardItem::PlayHintEffect() {
    parts->Replay(CellPart::Hint);
}
void MergeBoardItem::PlaySmoke() {
    parts->Replay(CellPart::Smoke);
}

void MergeBoardItem::PlayEatMergeAni() {
    AudioManager::PlaySound("munch");
    parts->Replay(CellPart::Eating);
    parts->Show(CellPart::Food, false);
    RefreshSlider();
    PlayAnimator("produce");
}

void MergeBoardItem::PlayComboEf(int effectNum) {
    parts->SetText(CellPart::ComboText, "x" + Utils::FormatNumber(effectNum));
    parts->Replay(CellPart::ComboItem);
    combo.Cancel();
    combo = After(this, 0.8, [this] { parts->Show(CellPart::ComboItem, false); });
}

Node* MergeBoardItem::CloneIconNode() const {
    Node* icon = parts->Get(CellPart::Icon);
    return icon ? Node::Copy(*icon) : nullptr;
}

Vec3 MergeBoardItem::GetIconPosition() const {
    Node* icon = parts->Get(CellPart::Icon);
    return icon ? icon->Position() : GetNode().Position();
}

}
