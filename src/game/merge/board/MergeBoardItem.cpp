// What lies over and around an item, and when.
#include "game/merge/board/MergeBoardItem.h"

#include <algorithm>
#include <cstdint>

#include "common/time/Delays.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/FunctionUnlock.h"
#include "game/merge/board/CellParts.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/rules/Tools.h"
#include "game/merge/rules/Using.h"
#include "game/merge/screen/ItemTexts.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

constexpr const char* CdTimer = "RefreshCdStatus";
constexpr const char* BubbleTimer = "RefreshBubbleStatus";
constexpr float PlainIcon = 74, ProducerIcon = 86, LockedIcon = 70, BubbleIcon = 62;

// Each cell keeps its crate's lid, though the lids look as if somebody had stacked them at random.
int LidOf(int cell) {
    constexpr uint32_t lids = 4;
    uint32_t scattered = static_cast<uint32_t>(cell + 1) * 0x9E3779B1;
    scattered = (scattered ^ scattered >> 15) * 0x85EBCA77;
    return static_cast<int>((scattered >> 24) % lids) + 1;
}

bool IsFeeding(const TableMergeItem* row) {
    return IsType(row, MergeItemType::eatBuild) || IsType(row, MergeItemType::hamaster);
}

// Worth tapping as they are: they pay out.
bool IsTreasure(const TableMergeItem& row) {
    static constexpr MergeItemType kinds[] = {
        MergeItemType::diamonds,  MergeItemType::energy,     MergeItemType::decoCoin,
        MergeItemType::exp,       MergeItemType::dogCookies, MergeItemType::CatSwimming,
        MergeItemType::GreenMine, MergeItemType::BlueMine,   MergeItemType::RedMine};
    return row.next_level == -1 && std::ranges::any_of(kinds, [&](MergeItemType kind) { return IsType(&row, kind); });
}

}

MergeBoardItem::MergeBoardItem() = default;
MergeBoardItem::~MergeBoardItem() = default;

// ---- Binding

void MergeBoardItem::SetBoardId(MergeBoardEnum board) {
    boardId = board;
    hasBoardId = true;
}

MergeBoardEnum MergeBoardItem::BoardId() const {
    if (!hasBoardId) Log::Error("MergeBoardItem未设置boardId");
    return boardId;
}

void MergeBoardItem::SetId(int id) {
    itemId = id;
    tableMergeItem = id < 0 ? nullptr : RowOf(id);
    isProductItem = MergeConfigManager::IsProductItem(tableMergeItem);
    isTimeProductItem = MergeConfigManager::IsTimeProductItem(tableMergeItem);
    isEnergyProduct = MergeConfigManager::IsEnergyProductItem(tableMergeItem);
}

void MergeBoardItem::SetIndex(int index) {
    cell = index;
    storageMergeItem = MergeManager::Instance().GetBoardItem(index, BoardId());
}

bool MergeBoardItem::IsBound() const {
    return storageMergeItem && storageMergeItem == MergeManager::Instance().GetBoardItem(cell, BoardId());
}

bool MergeBoardItem::HasMines() const {
    const BoardKind* kind = BoardKind::Find(boardId);
    return kind && kind->HasMines();
}

// ---- Life

void MergeBoardItem::OnCreate() {
    parts = std::make_unique<CellParts>(GetNode());
    if (Node* icon = parts->Get(CellPart::Icon)) iconPlace = icon->LocalPosition();
}

void MergeBoardItem::OnShow() {
    GetNode().SetLocalScale(1);
    hasShownWish = false;
    if (tableMergeItem) RefreshAllStatus();  // its clocks go on
}

void MergeBoardItem::OnHide() {
    CancelAllEvery(this);
    flight.Kill();
    lift.Kill();
    acted = {};
    EnableAnimator(true);  // a flight switches it off
    StopTweenAnim();
    hasShownWish = false;
    parts->Show(CellPart::Food, false);
    GetNode().SetLocalScale(1);
}

// ---- Everything at once

void MergeBoardItem::Reset() {
    CancelAllEvery(this);
    parts->HideMarks();
    ShowFigure(false);
    acting.Stop();
    acted = {};
    Rest("Normal");
}

void MergeBoardItem::UpdateData() {
    GetNode().SetLocalScale(1);
    UpdateIconImage(-1);
    ShowFigure(IsType(tableMergeItem, MergeItemType::hamaster));
    if (auto* box = parts->Picture(CellPart::Box); box && !box->GetSprite())
        box->SetSprite(MergeConfigManager::mergeIcon(Format("LockBox{0}", LidOf(cell))));
    auto& merge = MergeManager::Instance();
    if (itemState != MergeItemStatus::box && tableMergeItem) merge.AddShowedItemId(tableMergeItem->id);
    merge.RecordGetItem(storageMergeItem, boardId, cell);

    parts->SetCover(GetNode(), BoardKind::Find(boardId));
    bool isCovered = parts->HasCover();
    bool isBox = itemState == MergeItemStatus::box, isLocked = itemState == MergeItemStatus::locked;
    parts->Show(CellPart::Lock, isLocked && !isCovered);
    parts->Show(CellPart::LockGround, isLocked && !isCovered);
    parts->Show(CellPart::Icon, !isBox);
    parts->Show(CellPart::Box, isBox && !isCovered);
    parts->ShowCover(CoverPart::Box, isBox);
    parts->ShowCover(CoverPart::Lock, isLocked && !(HasMines() && IsType(tableMergeItem, MergeItemType::Mine)));
    if (HasMines()) {
        UpdateHoeSlider();
        UpdateHoeIconFx(false);
    }
    parts->Show(CellPart::OpenTips, itemState == MergeItemStatus::time);
    SetTapImageStatus();
    UpdateImageColor();
    RefreshAllStatus();
}

void MergeBoardItem::RefreshAllStatus() {
    CancelAllEvery(this);
    RefreshOutPutStatus();

    bool isBubble = itemState == MergeItemStatus::bubble;
    parts->Show(CellPart::Bubble, isBubble);
    if (isBubble) {
        auto showSaleTag = [this] {
            int discount = storageMergeItem ? storageMergeItem->bubbleDiscount.Get() : 0;  // the share that is paid
            parts->Show(CellPart::BubbleTag, discount > 0 && discount < 100);
            parts->SetText(CellPart::BubbleTagText, Format("-{0}%", 100 - discount));
        };
        showSaleTag();
        After(this, 0, showSaleTag);  // a new bubble gets its discount after its view
        PlayBubbleAnimation("loop");
        Every(this, BubbleTimer, 2, 2, [this] { RefreshBubbleStatus(); });
        RefreshBubbleStatus();
    }
    RefreshSlider();
    bool isResting = IsInProductCD();
    SetCdStatus(isResting);
    if (isResting) {
        Every(this, CdTimer, 1, 1, [this] { RefreshCdStatus(); });
        RefreshCdStatus();
    }
    // A beginner's hand follows the energy and the room on the board.
    if (isProductItem) SetTapImageActive(false);
    if (isProductItem && !FunctionUnlock::IsOpen(FuncUnlockType::MergeClickTip))
        Every(this, "RefreshTapImage", 0.25, 0.25, [this] { SetTapImageActive(false); });
    parts->Show(CellPart::FullLevel,
                itemState == MergeItemStatus::open && MergeConfigManager::IsCanShowStar(tableMergeItem));
}

// ---- Picture

void MergeBoardItem::UpdateIconImage(int id) {
    const TableMergeItem* row = id >= 1 ? RowOf(id) : nullptr;
    if (!row) row = tableMergeItem;
    Image* icon = parts->Picture(CellPart::Icon);
    if (!row || !icon) return;
    const std::string& name = IsType(row, MergeItemType::eatBuild) && MergeManager::IsEatAllFood(storageMergeItem)
                                  ? row->image_full
                                  : row->image;
    float size = itemState == MergeItemStatus::bubble                                         ? BubbleIcon
                 : itemState == MergeItemStatus::locked                                       ? LockedIcon
                 : MergeConfigManager::IsProductItem(row) && !IsType(row, MergeItemType::box) ? ProducerIcon
                                                                                              : PlainIcon;
    icon->GetNode().SetSize({size, size});
    if (icon->GetSprite() && icon->GetSprite()->name == name) return;
    SpritePtr sprite = MergeConfigManager::mergeIcon(name);
    if (!sprite) sprite = MergeConfigManager::mergeIcon("question_mark");  // The player can still move it.
    icon->SetSprite(sprite);
    if (Image* mask = parts->Picture(CellPart::TimeMask)) mask->SetSprite(sprite);
}

// A hamster is a moving figure instead of a picture.
void MergeBoardItem::ShowFigure(bool on) {
    Image* icon = parts->Picture(CellPart::Icon);
    if (!icon || on == (figure != nullptr)) return;
    if (on)
        figure = Views::TryCreate("Prefabs/Merge/Squirrel", &icon->GetNode());
    else
        figure->DestroyNow();
    icon->SetEnabled(figure == nullptr);
}

void MergeBoardItem::ShowOnly(int id) {
    Reset();
    parts->Show(CellPart::Icon, true);
    UpdateIconImage(id);
}

void MergeBoardItem::UpdateImageColor() {
    if (Image* icon = parts->Picture(CellPart::Icon))
        icon->SetColor(itemState == MergeItemStatus::locked && !parts->HasCover() ? Color::Hex(0xE6DFF6) : Color{});
}

void MergeBoardItem::SetTapImageStatus() {
    parts->Show(CellPart::Tap, false);
    if (tableMergeItem && itemState == MergeItemStatus::open) SetTapImageActive(IsTreasure(*tableMergeItem));
}

void MergeBoardItem::SetTapImageActive(bool active) {
    auto wouldProduce = [this] {
        const EnergyModel& energy = EnergyModel::Instance();
        return !IsInProductCD() && !MergeManager::Instance().MergeBoardIsFull(boardId) &&
               (!isEnergyProduct || energy.EnergyNumber() > 0 || energy.IsEnergyUnlimited());
    };
    parts->Show(CellPart::Tap, active || (isProductItem && itemState == MergeItemStatus::open &&
                                          !FunctionUnlock::IsOpen(FuncUnlockType::MergeClickTip) && wouldProduce()));
}

// ---- Producing

bool MergeBoardItem::CanUpdate() const {
    if (itemId == -1 || !tableMergeItem || itemState == MergeItemStatus::box || itemState == MergeItemStatus::locked)
        return false;
    const std::vector<int>* food = MergeManager::GetProduceCost(tableMergeItem);
    if (food && !food->empty() && Is(storageMergeItem, MergeItemStatus::time)) return false;
    return MergeManager::IsOpen(storageMergeItem);
}

// The first clock of its that runs.
int MergeBoardItem::SecondsToRest(float* progress) const {
    if (!CanUpdate() || !(isProductItem || isTimeProductItem)) return 0;
    auto& merge = MergeManager::Instance();
    if (int left = merge.GetLeftProductTime(cell, tableMergeItem, boardId, progress); left > 0) return left;
    if (int left = MergeManager::GetLeftActiveTime(storageMergeItem, tableMergeItem, progress); left > 0) return left;
    return isTimeProductItem && storageMergeItem->productItems.IsEmpty()
               ? merge.GetTimeProductCd(cell, tableMergeItem, boardId, progress)
               : 0;
}

bool MergeBoardItem::IsInProductCD() const {
    return SecondsToRest() > 0;
}

void MergeBoardItem::SetCdStatus(bool on) {
    parts->Show(CellPart::Time, on);
    parts->Show(CellPart::TimeMask, on);
}

void MergeBoardItem::RefreshCdStatus() {
    if (!IsBound()) return;
    float progress = 0;
    int left = SecondsToRest(&progress);
    if (left <= 0) return RefreshAllStatus();
    parts->SetText(CellPart::TimeText, ShortTime(left));
    // What is still to come is grey.
    if (Image* mask = parts->Picture(CellPart::TimeMask)) {
        mask->GetNode().SetSize(parts->Get(CellPart::Icon)->Size());
        mask->SetFillAmount(1 - progress);
    }
}

void MergeBoardItem::RefreshOutPutStatus() {
    if (!CanUpdate() || MergeManager::IsActiveItem(storageMergeItem) ||
        MergeManager::GetLeftActiveTime(storageMergeItem, tableMergeItem) >= 1)
        return SetOutputActive(false);
    if (MergeManager::Instance().GetLeftProductCount(cell, tableMergeItem, boardId) > 0) return SetOutputActive(true);
    SetOutputActive(isTimeProductItem && !storageMergeItem->productItems.IsEmpty());
    for (CellPart badge : {CellPart::Energy, CellPart::DoubleEnergy}) parts->Show(badge, false);
}

void MergeBoardItem::SetOutputActive(bool active) {
    bool isBox = IsType(tableMergeItem, MergeItemType::box);
    bool isUnlimited = active && isEnergyProduct && MergeManager::Instance().IsInUnlimitedProduct(boardId) &&
                       !MergeConfigManager::IsLimitNoCdProductItem(tableMergeItem);
    parts->Show(CellPart::Output, active && !isUnlimited && !isBox);
    parts->Show(CellPart::OutputSpecial, isUnlimited && !isBox);

    // One badge says what a tap costs: energy, and how many times as much. Another tells that it gives a pair.
    int times =
        MergeConfigManager::IsEnergyTorrentProduct(tableMergeItem) ? EnergyTorrentModel::Instance().GetMultiply() : 1;
    parts->Show(CellPart::Energy, active && isEnergyProduct);
    parts->SetText(CellPart::EnergyText, times > 1 ? Format("x{0:N0}", times) : "");
    parts->Show(CellPart::DoubleEnergy,
                active && isEnergyProduct && boardId == MergeBoardEnum::Main && ComboBonus::Get().IsEnergyDoubled());

    Rest(itemState == MergeItemStatus::bubble ? "float" : !active ? "Normal" : isBox ? "wobble" : "object_output");
}

// ---- Bubble

void MergeBoardItem::RefreshBubbleStatus() {
    if (!IsBound()) return;
    if (!MergeManager::IsBubble(storageMergeItem)) {
        parts->Show(CellPart::Bubble, false);
        CancelEvery(this, BubbleTimer);
    } else if (MergeManager::Instance().GetBubbleLeftCdTime(cell, boardId) < 1) {
        BurstBubble(BoardRules::Burst::Expired);
    }
}

void MergeBoardItem::BubbleBreak() {
    if (IsBound() && MergeManager::IsBubble(storageMergeItem)) return BurstBubble(BoardRules::Burst::Popped);
    parts->Show(CellPart::Bubble, false);
    CancelEvery(this, BubbleTimer);
}

void MergeBoardItem::BurstBubble(BoardRules::Burst cause) {
    CancelEvery(this, BubbleTimer);
    PlayBubbleAnimation("disappear_over");
    PlayAnimator("small", {this, [this, cause] { EndBurst(cause); }});
}

void MergeBoardItem::EndBurst(BoardRules::Burst cause) {
    auto* board = GetNode().GetInParents<MergeBoard>();
    int index = cell;
    // In the last moment the player may have begun to watch the video that opens it, or have freed the item.
    if (cause == BoardRules::Burst::Expired && MergeManager::Instance().GetBubbleLeftCdTime(index, boardId) > 0)
        return UpdateData();
    if (!IsBound() || !BoardRules::BurstBubble(boardId, index, cause)) return;
    if (MergeBoardItem* coins = board ? board->GetItem(index) : nullptr) {  // the cell has another view by now
        coins->PlayAnimator("object_appear");
        coins->PlaySmoke();
    }
    AudioManager::PlaySound(SoundId::Puff);
}

// ---- Feeding

void MergeBoardItem::RefreshSlider() {
    if (!IsFeeding(tableMergeItem)) return;
    MergeItemStatus stored = MergeManager::GetMergeItemStatus(storageMergeItem);
    if (stored != MergeItemStatus::time && stored != MergeItemStatus::open) return;
    parts->Show(CellPart::Eat, stored == MergeItemStatus::time);
    if (auto* slider = parts->Find<Slider>(CellPart::Eat))
        slider->SetValue(MergeManager::GetEatProgress(storageMergeItem, tableMergeItem));
}

void MergeBoardItem::RefreshHamsterBubble() {
    if (!IsFeeding(tableMergeItem)) return;
    MergeItemStatus stored = MergeManager::GetMergeItemStatus(storageMergeItem);
    if (stored == MergeItemStatus::open) parts->Show(CellPart::Food, false);
    const std::vector<int>* food = MergeManager::GetProduceCost(tableMergeItem);
    if (stored != MergeItemStatus::time || hasShownWish || !food || BoardRules::IsRestingDoll(tableMergeItem)) return;
    parts->Replay(CellPart::Food);
    if (const Canvas* sheet = GetNode().GetInParents<Canvas>())  // it lies above the frame of the selection
        parts->Get(CellPart::Food)->Require<Canvas>()->SetOrder(sheet->Order() + 1);
    CellPart pictures[] = {CellPart::Food1, CellPart::Food2, CellPart::Food3};
    for (size_t k = 0; k < std::size(pictures); ++k) {
        const TableMergeItem* row = k < food->size() ? RowOf((*food)[k]) : nullptr;
        bool isWanted = row && !MergeManager::IsBuildEat(storageMergeItem, row->id);
        parts->Show(pictures[k], isWanted);
        if (isWanted) parts->Picture(pictures[k])->SetSprite(MergeConfigManager::mergeIcon(row->image));
    }
    hasShownWish = true;
    Start(this, CommonUtils::DelayWork(2, [this] {
              hasShownWish = false;
              parts->Show(CellPart::Food, false);
          }));
}

// ---- Marks

void MergeBoardItem::SetMergeStatus(bool on) {
    parts->Show(CellPart::Merge, on);
}

void MergeBoardItem::SetTaskStatus(bool status, bool bgStatus) {
    parts->Show(CellPart::Task, status);
    parts->Show(CellPart::TaskBG, bgStatus);
}

void MergeBoardItem::SetDailyTaskStatus(bool on) {
    parts->Show(CellPart::DailyTask, on);
}

void MergeBoardItem::SetOrderTaskStatus(bool on) {
    parts->Show(CellPart::OrderTask, on);
    parts->Show(CellPart::TaskBG, on);
}

void MergeBoardItem::SetGarageCleanupStatus(bool on) {
    parts->Show(CellPart::GarageCleanup, on);
}

}
