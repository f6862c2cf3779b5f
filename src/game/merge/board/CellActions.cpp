// What an item does when it is used, split or sold, and how cells move.
#include <utility>

#include "common/time/Delays.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/CellParts.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergeEffectManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/popups/UIPopupOneOutOfThreeController.h"
#include "game/merge/rules/Collecting.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/animation/Animator.h"
#include "protocol/EventNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

// ---- Using it

void MergeBoardItem::DoUseItem(int index) {
    auto& merge = MergeManager::Instance();
    MergeItemPtr item = merge.GetBoardItem(index, BoardId());
    const TableMergeItem* row = RowOf(item);
    if (!row || !MergeManager::IsOpen(item)) return;
    MergeEvent::MERGE_BOARD_USE_ITEM.Raise(_boardId, index, _id);

    auto type = static_cast<MergeItemType>(int(row->type));
    switch (type) {
        case MergeItemType::diamonds: Harvest(UserData::Diamond, index, SoundId::CollectGems); break;
        case MergeItemType::energy: Harvest(UserData::Energy, index, SoundId::CollectEnergy); break;
        case MergeItemType::decoCoin: Harvest(UserData::Coin, index, SoundId::CollectCoins); break;
        case MergeItemType::exp: Harvest(UserData::Exp, index, SoundId::ChestOpen); break;
        case MergeItemType::timeBooster: UseTimeBooster(*row, index); break;
        case MergeItemType::choiceChest:
            AudioManager::PlaySound(SoundId::ChestOpen);
            UIManager::OpenAt<UIPopupOneOutOfThreeController>(UINameConst::UIPopupOneOutOfThree, {row->id, index});
            break;
        case MergeItemType::EnergyUnlimited:
            merge.RemoveBoardItem(index, _boardId);
            EnergyModel::Instance().AddEnergyUnlimitedTime(row->value * int64_t{1000}, {});
            break;
        case MergeItemType::NoCd:
            merge.RemoveBoardItem(index, _boardId);
            merge.AddUnlimitedProductTime(row->value * int64_t{1000}, _boardId);
            break;
        default:
            // Items of events are used up when their event takes them.
            if (auto* use = Registry<ItemUse>::Find(&ItemUse::type, type);
                use && use->use(*row, _boardId, index, GetNode().Position())) {
                merge.RemoveBoardItem(index, _boardId);
                ClearTip();
            }
    }
}

// The bar that shows the selected item has nothing more to show.
void MergeBoardItem::ClearTip() {
    MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({.board = _boardId});
    ShakeManager::ShakeLight();
}

void MergeBoardItem::Harvest(int resource, int index, SoundId sound) {
    Vec3 from = GetNode().Position();  // the view leaves with the item
    ResData harvest = BoardRules::Harvest(_boardId, index, resource);
    FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().Bar(), harvest, from,
                                             {.time = 0.8f, .delayTime = 0.15f}, [] {
                                                 if (auto* bar = CurrencyGroupManager::Instance().Bar())
                                                     bar->CheckLevelUp({});
                                                 MergeGuideLogic::Instance().ChoseCdProduct();
                                             });
    ClearTip();
    AudioManager::PlaySound(sound);
}

void MergeBoardItem::UseTimeBooster(const TableMergeItem& row, int index) {
    auto& merge = MergeManager::Instance();
    int seconds = row.booster_factor * 60;
    merge.SpeedUpAllItem(seconds, _boardId);
    merge.RemoveBoardItem(index, _boardId);
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Raise();  // every board looks at all its cells
    ClearTip();
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_USE_TIMESKIPBOOSTER,
                                              .itemAId = row.id,
                                              .ItemALevel = row.level,
                                              .extras = {{"time", std::to_string(seconds)}}});
}

void MergeBoardItem::SendBubbleBreak(bool hasExpired) const {
    if (!tableMergeItem) return;
    GameBIManager::Instance().SendMergeEvent(
        {.MergeEventType = hasExpired ? Protocol::MERGE_ITEM_CHANGE_BUBBLE_BREAK : Protocol::MERGE_EVENT_MERGE,
         .itemAId = _id,
         .ItemALevel = tableMergeItem->level,
         .isChange = true});
}

// ---- States

void MergeBoardItem::PlayAnimator(std::string_view name, Callback<> then) {
    // The web falls off in peace.
    if (name == "click" && acting.IsRunning() && GetNode().Get<Animator>()->CurrentState() == "Lock_Open") return;
    std::string state(name == "click" && isProductItem && _state == MergeItemStatus::open ? "produce" : name);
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
    icon->SetLocalPosition(_orgIconLocalPosition);
    Vec3 away = _orgIconLocalPosition + dir.Normalized() * 6;
    Sequence lean;  // nudges twice, then waits
    for (int i = 0; i < 2; ++i)
        lean.Append(Tween::MoveLocal(*icon, away, 0.16f))
            .Append(Tween::MoveLocal(*icon, _orgIconLocalPosition, 0.2f).SetEase(Ease::InOutSine));
    lean.Interval(0.9f);
    hint = lean.SetLoops(-1);
}

void MergeBoardItem::StopTweenAnim() {
    if (!hint.IsRunning()) return;
    hint.Kill();
    Node* icon = parts->Get(CellPart::Icon);
    icon->SetLocalScale(1);
    icon->SetLocalPosition(_orgIconLocalPosition);
}

// ---- The way from the producer to its cell

void MergeBoardItem::DoProductTween(Vec3 oldPos, Vec3 newPos, Callback<> done) {
    constexpr float Time = 0.28f, Height = 60;
    Node& view = GetNode();
    Vec3 top = (oldPos + newPos) * 0.5f + Vec3{0, Height, 0};
    EndActing();
    EnableAnimator(false);
    view.SetLocalPosition(oldPos);
    view.SetLocalScale(0.4f);
    view.SetLastSibling();
    Sequence fly;
    fly.Append(Tween::PathLocal(view, {oldPos, top, newPos}, Time, true).SetEase(Ease::InOutSine));
    fly.Join(Tween::Scale(view, 1.15f, Time * 0.6f))
        .Insert(Time * 0.6f, Tween::Scale(view, 1, Time * 0.4f).SetEase(Ease::InQuad));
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
    if (_state == MergeItemStatus::box || !ring) return;
    constexpr float Step = 0.12f;
    Node& view = GetNode();
    Vec3 home = view.LocalPosition(), away = home + (pos + home).Normalized() * 15;
    ring->SetActive(true);
    ring->SetLocalScale(0.5f);
    Sequence nudge;
    nudge.Append(Tween::Scale(*ring, 1.3f, Step))
        .Append(Tween::Scale(*ring, 1, Step))
        .Join(Tween::Fade(*ring, 0, Step));
    nudge.Insert(0, Tween::MoveLocal(view, away, Step)).Insert(Step, Tween::MoveLocal(view, home, Step));
    nudge.OnEnd({ring, [ring] {
                     ring->SetActive(false);
                     Tween::Fade(*ring, 1, 0);
                 }});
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
    bool isMelon = CellParts::IsMelonBoard(_boardId), isLocked = _state == MergeItemStatus::locked;
    parts->Show(CellPart::Icon, _state != MergeItemStatus::box);
    parts->Show(CellPart::Bubble, _state == MergeItemStatus::bubble);
    if (!isMelon) {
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
    MelonPart effect = CellParts::HasMines(_boardId) ? MelonPart::LockEffect : MelonPart::BoxEffect;
    parts->ShowMelon(MelonPart::Lock,
                     isLocked && !(CellParts::HasMines(_boardId) && IsType(tableMergeItem, MergeItemType::Mine)));
    parts->ShowMelon(MelonPart::Box, false);
    ShowMelonFor(effect, 0.5f, {});
    if (CellParts::HasMines(_boardId)) AudioManager::PlaySound(SoundId::CrateBreak);
}

// These go on though the view may show something else by then.
void MergeBoardItem::ShowMelonFor(MelonPart effect, float seconds, Callback<> done) {
    parts->ShowMelon(effect, true);
    XUtility::WaitSeconds(seconds, {this, [this, effect] { parts->ShowMelon(effect, false); }});
    if (done) XUtility::WaitSeconds(seconds, std::move(done));
}

void MergeBoardItem::PlayHoeAnimator(Callback<> done) {
    ShowMelonFor(MelonPart::BoxEffect, _boardId == MergeBoardEnum::SummerWatermelonFour ? 1 : 0.5f, std::move(done));
}

void MergeBoardItem::DelayCall(Callback<> done) {
    XUtility::WaitSeconds(0.1f, std::move(done));
}

void MergeBoardItem::UpdateHoeSlider() {
    int layers = storageMergeItem ? static_cast<int>(storageMergeItem->replaceItems.Count()) : 0;
    int hits = storageMergeItem ? storageMergeItem->mineIndex.Get() : 0;
    parts->ShowMelon(MelonPart::Hits, layers > 0 && hits > 0 && Is(storageMergeItem, MergeItemStatus::open));
    parts->ShowMelon(MelonPart::Hit1, hits > 0);
    parts->ShowMelon(MelonPart::Hit2, hits > 1);
}

void MergeBoardItem::UpdateHoeIconFx(bool show) {
    bool isMine = IsType(tableMergeItem, MergeItemType::Mine) || IsType(tableMergeItem, MergeItemType::Mine2);
    parts->ShowMelon(MelonPart::MineEffect, show && isMine &&
                                                (Is(storageMergeItem, MergeItemStatus::locked) ||
                                                 Is(storageMergeItem, MergeItemStatus::open)));
}

void MergeBoardItem::PlayMergeEffect() {
    MergeEffectManager::Instance().PlayEffect("merge-stars", GetNode().Position());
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
    parts->SetText(CellPart::ComboText, "x" + std::to_string(effectNum));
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
