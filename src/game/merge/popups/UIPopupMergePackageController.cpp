#include "game/merge/popups/UIPopupMergePackageController.h"

#include <algorithm>
#include <utility>

#include "common/events/EventEnum.h"
#include "common/pool/ObjectPoolManager.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/merge/rules/BagSlots.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/MergePackageUnit.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Layout.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/widgets/FitHeight.h"

namespace Game {

namespace {

constexpr int inRow = 5;
constexpr const char *List = "Root/ContentGroup/UnitList", *Owned = "Root/ContentGroup/Foot/Currency";

using Cell = MergePackageUnitType;

// What the bag and the building bag differ in.
struct Store {
    int (*count)();
    MergeItemPtr (*get)(int slot);
    void (*use)(int slot, int cell);
    Cell filled, free, forSale, last;
};

const Store normal{
    [] { return Model().GetBagCount(Board); },
    [](int slot) { return Model().GetBagItem(slot, Board); },
    [](int slot, int cell) { Model().UseBgItem(slot, cell, Board); },
    Cell::bag,
    Cell::bagUnlock,
    Cell::baglock,
    Cell::bagMax,
};
const Store building{
    [] { return Model().GetBuildingBagCount(Board); },
    [](int slot) { return Model().GetBuildingBagItem(slot, Board); },
    [](int slot, int cell) { Model().UseBuildingBgItem(slot, cell, Board); },
    Cell::buildBag,
    Cell::buildBagUnlock,
    Cell::buildBaglock,
    Cell::buildBagMax,
};
const Store& StoreOf(BagType area) {
    return area == BagType::Building ? building : normal;
}

}

void UIPopupMergePackageController::PrivateAwake() {
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::MergeBoardGuideBagTag, &Child(List));
    EventEnum::AddRes.Listen({this, [this] { ShowPrice(); }});  // the price leads to the shop, and back
}

void UIPopupMergePackageController::OnOpen() {
    RefreshBag();
    for (int slot = 0; slot < StoreOf(args.area).count(); ++slot)
        if (MergeResourceManager::Instance().MergeResourceHandle(slot)) return PointOut(slot);
}

void UIPopupMergePackageController::SetUnitCount(size_t count) {
    auto& pool = ObjectPoolManager::Instance();
    for (; units.size() > count; units.pop_back())
        if (units.back()) pool.DeSpawn(MergePackageUnit::View, &units.back()->GetNode());
    while (units.size() < count) {
        Node* node = pool.Spawn(MergePackageUnit::View);
        node->SetParent(Child<ScrollView>(List).Content());
        node->SetLocalScale(1);
        node->SetName("Slot" + std::to_string(units.size()));
        units.push_back(node->Require<MergePackageUnit>());
    }
}

// The window grows with its rows, as long as they are easily seen at once.
void UIPopupMergePackageController::FitRows() {
    constexpr float mostHeight = 1076;  // five rows
    if (const Node* content = Child<ScrollView>(List).Content())
        FitHeight(Child("Root/ContentGroup"), Child(List), GetLayoutSize(*content, Axis::Y).preferred, mostHeight);
}

void UIPopupMergePackageController::RefreshBag() {
    const Store& store = StoreOf(args.area);
    int count = store.count(), capacity = BoardRules::BagCapacity(args.area), slots = std::max(count, capacity);
    SetUnitCount(static_cast<size_t>(slots) + 1);
    FitRows();
    for (int slot = 0; slot < slots; ++slot) {
        MergePackageUnit& unit = *units[static_cast<size_t>(slot)];
        unit.tapped = {this, [this, slot] { UseItem(slot); }};
        unit.tipsTapped = {this, [this, slot] { AskAbout(slot); }};
        unit.SetItemInfomation(RowOf(store.get(slot)), slot < count ? store.filled : store.free);
    }
    units.back()->tapped = {this, [this] { AddBagUnit(); }};
    Child<Text>("Root/ContentGroup/Foot/Hint").SetText(Localized(count > 0 ? "ui_bag_hint" : "ui_bag_empty"));
    ShowPrice();
}

// Of the next slot, and what the player has to pay with.
void UIPopupMergePackageController::ShowPrice() {
    if (units.empty()) return;
    const Store& store = StoreOf(args.area);
    const Config::TableBag* price = BoardRules::NextBagSlot(args.area);
    units.back()->SetItemInfomation(nullptr, price ? store.forSale : store.last);
    if (price) units.back()->SetBagCost(price->CointType, price->CointCost);
    Node& owned = Child(Owned);
    owned.SetActive(price);
    if (!price) return;
    owned.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(price->CointType));
    owned.Child<Text>("Text").SetText(Format("{0:N0}", UserData::Instance().GetRes(price->CointType)));
}

// The finder's hand, on the first slot that holds what it looks for.
void UIPopupMergePackageController::PointOut(int slot) {
    constexpr int rowsInView = 3;
    auto& scroll = Child<ScrollView>(List);
    RebuildNow(*scroll.Content());
    Node& cell = units[static_cast<size_t>(slot)]->GetNode();
    if (UIWindow* hand = MergePromptManager::Instance().ShowPrompt(cell.Position(), 1, &cell)) {
        hand->GetNode().SetLocalPosition({});
        hand->GetNode().SetLocalScale(1);
        hand->GetCanvas()->SetOrder(GetCanvas()->Order() + 1);
    }
    int rowsAbove = slot / inRow - rowsInView + 1;
    if (rowsAbove < 1) return;
    Node &first = units.front()->GetNode(), &top = units[static_cast<size_t>(rowsAbove * inRow)]->GetNode();
    float hidden = scroll.Content()->Size().y - scroll.GetNode().Size().y;
    scroll.SetContentPosition({scroll.ContentPosition().x, std::clamp(first.LocalPosition().y - top.LocalPosition().y,
                                                                      0.0f, std::max(hidden, 0.0f))});
}

void UIPopupMergePackageController::UseItem(int slot) {
    // The next item moves up into the slot, where the second half of a double tap would take it too.
    if (slot == usedSlot && Clock::RealTime() < usedAt + Input::DoubleTap) return;
    const Store& store = StoreOf(args.area);
    MergeItemPtr item = store.get(slot);
    int cell = Model().FindEmptyGrid(slot % Model().GetBoardCount(Board), Board);
    if (!item) return;
    if (cell < 0)
        return MergePromptManager::Instance().ShowTextPrompt(units[static_cast<size_t>(slot)]->GetNode().Position(), 1);
    AudioManager::PlaySound(SoundId::Produce);
    MergeBoard* board = MergeBoard::Of(Board);
    if (board) board->SelectFocus(-1);
    MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({.board = Board});  // the bar shows nothing
    store.use(slot, cell);
    usedSlot = slot, usedAt = Clock::RealTime();
    takenCells.push_back(cell);
    RefreshBag();
    MergeEvent::MERGE_BOARD_REFRESH.Raise({Board, cell, -1, RefreshItemSource::bag, int(item->id)});
    MergeResourceManager::Instance().CancelMergeResource(MergeSourcesType::Pack);
    if (MergeBoardItem* landed = board ? board->GetItem(cell) : nullptr) ShowLanding(*landed);
}

// The item sparkles in its cell. If the window covers it, the window is seen through for a moment, and still takes
// taps.
void UIPopupMergePackageController::ShowLanding(MergeBoardItem& item) {
    constexpr float seenThrough = 0.28f, fadeOut = 0.12f, stay = 0.45f, fadeIn = 0.25f;
    item.PlayHintEffect();
    Node& window = Child("Root/ContentGroup");
    const Vec2 middle = window.ToLocal(item.GetNode().Position()).XY(), size = item.GetNode().Size();
    if (!window.LocalRect().Overlaps({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y})) return;
    GetNode().Require<CanvasGroup>();  // The backdrop fades too.
    Tween::KillOf(this);
    Sequence()
        .Append(Tween::Fade(GetNode(), seenThrough, fadeOut))
        .Interval(stay)
        .Append(Tween::Fade(GetNode(), 1, fadeIn))
        .SetTarget(this);
}

// The bag makes room and comes back afterwards.
void UIPopupMergePackageController::AskAbout(int slot) {
    const TableMergeItem* row = RowOf(StoreOf(args.area).get(slot));
    BagType back = args.area;
    CloseNow();
    MergeInfoView::Instance().OpenMergeInfo(row, {.closed = Unowned([back] { OpenBag(back); })});
}

void UIPopupMergePackageController::AddBagUnit() {
    if (BoardRules::BuyBagSlot(args.area)) return RefreshBag();
    const Config::TableBag* price = BoardRules::NextBagSlot(args.area);
    const std::string slots = std::to_string(BoardRules::BagCapacity(args.area));
    // Coins are not for sale.
    if (price && !BuyResourceManager::Instance().TryShowBuyResource(price->CointType, "", slots, "diamond_lack_bag"))
        UIPopupHintTipsController::ShowTips(Localized("UI_no_money_text"));
}

void UIPopupMergePackageController::ClickUIMask() {
    if (!canClickMask) return;
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::MergeBoardGuideBagTag);
    AnimCloseWindow();
}

bool UIPopupMergePackageController::OnBack() {
    ClickUIMask();
    return true;
}

// The player sees on the board where the items went.
void UIPopupMergePackageController::OnCloseWindow(bool) {
    MergeResourceManager::Instance().CancelMergeResource(MergeSourcesType::Pack);  // its hand may be on a cell
    SetUnitCount(0);
    MergeBoard* board = MergeMainController::Get() ? MergeMainController::Get()->Board() : nullptr;
    for (int cell : std::exchange(takenCells, {}))
        if (MergeBoardItem* item = board ? board->GetItem(cell) : nullptr) item->PlayHintEffect();
}

}
