#include "game/orders/strip/OrderStripWidgets.h"

#include <algorithm>

#include "common/time/TimeTexts.h"
#include "common/view/ShieldButtonOnClick.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/EnergyTorrentWindows.h"
#include "game/economy/FunctionUnlock.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderController.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "platform/assets/Assets.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Order.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr std::string_view energyButton = "EnergyTorrentBtn", energyPlace = "Viewport/Content/EnergyPlace",
                           videoButton = "Viewport/Content/RVBtn", entryPile = "Viewport/Content/More";

// These tiles come first and are never covered.
constexpr std::string_view firstTiles[] = {energyPlace, videoButton, "Viewport/Content/RewardBtn",
                                           "Viewport/Content/LuckyBalloonBtn"};

}

void OrderStripWidgets::OnCreate() {
    entryKeys = EntriesInOrder(EntryPlace::OrderStrip);
    entries.resize(entryKeys.size());
    Child<Button>(energyButton).clicked.Add({this, &OrderStripWidgets::OnBtnEnergyTorrent});
    CommonUtils::SetShieldButUnEnable(&Child(energyButton));  // two taps lead from x1 to x4
    Child<Button>(videoButton).clicked.Add({this, &OrderStripWidgets::OnBtnRv});
    Child<EntryPile>(entryPile).spreadChanged.Add({this, [] { BaseOrderController::Instance()->UpdateSibling(); }});
    // They point at the face and not at the button, because they want several presses.
    for (auto lesson : {GuideTargetType::EnergyTorrent1, GuideTargetType::EnergyTorrent4,
                        GuideTargetType::EnergyTorrent5, GuideTargetType::EnergyTorrent7})
        GuideSubSystem::Instance().RegisterTarget(lesson, &Child(energyButton).Child("Face"));
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Listen({this, &OrderStripWidgets::EnergyTorrentRefresh});
}

void OrderStripWidgets::OnShow() {
    Every(this, "Refresh", 0, 1, [this] { Refresh(); });
}

void OrderStripWidgets::OnHide() {
    CancelAllEvery(this);
    Child<EntryPile>(entryPile).Close();
}

void OrderStripWidgets::Refresh() {
    UpdateRvButtonState();
    UpdateNoCdProduct();
    RefreshDynamicEntry();
    RefreshEnergyTorrent();
    EnergyTorrentRefresh();  // a new level may have unlocked it
}

int OrderStripWidgets::PlaceFirst() {
    int position = 0;
    for (std::string_view tile : firstTiles) Child(tile).SetSibling(position++);
    for (const Ref<Node>& entry : entries)
        if (entry) entry->SetSibling(position++);
    GatherEntries();
    if (Child(entryPile).IsActiveSelf())
        Child(entryPile).SetSibling(position++);
    else
        Child(entryPile).SetLastSibling();
    return position;
}

EntryPile::Icons OrderStripWidgets::ShownTiles() const {
    EntryPile::Icons tiles;
    for (std::string_view tile : firstTiles) tiles.push_back(&Child(tile));
    for (const Ref<Node>& entry : entries)
        if (entry) tiles.push_back(entry.Get());
    std::erase_if(tiles, [](const Node* tile) { return !tile->IsActiveSelf(); });
    return tiles;
}

// The tiles take two columns, on tablets three, so that the customers come first.
void OrderStripWidgets::GatherEntries() {
    constexpr float stripForColumn = 340;
    constexpr int tilesInColumn = 3, fewestColumns = 2;
    placed = ShownTiles();
    const auto isEntry = [this](const Node* tile) { return std::ranges::count(entries, tile, &Ref<Node>::Get) > 0; };
    const int columns = std::max(fewestColumns, static_cast<int>(GetNode().Size().x / stripForColumn));
    Child<EntryPile>(entryPile).Gather(
        placed, {.places = static_cast<size_t>(columns * tilesInColumn),
                 .fixed = static_cast<size_t>(std::ranges::find_if(placed, isEntry) - placed.begin())});
}

void OrderStripWidgets::FollowLayout() {
    Child<EntryPile>(entryPile).FollowLayout();
    Node& button = Child(energyButton);
    button.SetPosition({button.Position().x, Child(energyPlace).Position().y, button.Position().z});
}

void OrderStripWidgets::RefreshDynamicEntry() {
    bool hasNewEntry = false;
    for (size_t i = 0; i < entries.size(); ++i) {
        Node* entry = ActivityDynamicEntryManager::Instance().GetDynamicEntry(entryKeys[i]);
        hasNewEntry |= entry && entries[i] != entry;
        entries[i] = entry;
    }
    if (hasNewEntry || ShownTiles() != placed) BaseOrderController::Instance()->UpdateSibling();
    Child<EntryPile>(entryPile).ShowDot();
}

void OrderStripWidgets::RefreshComingSoonState() {
    Node& sign = Child("Viewport/Content/MergeComingSoonABtest");
    sign.SetActive(std::ranges::none_of(BaseOrderManager::CurrentOrders(), [](const OrderPtr& order) {
        return BaseOrderManager::CanCreateOrderUI(TypeOfOrder(*order));
    }));
    if (!sign.IsActiveSelf()) return;
    sign.SetLastSibling();
    MergeGuideLogic::Instance().CheckBackHomeDecoNodeGuide();
}

// ---- The energy multiplier

void OrderStripWidgets::EnergyTorrentRefresh() {
    const EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    Node& button = Child(energyButton);
    button.SetActive(energy.IsUnlock());
    Child(energyPlace).SetActive(energy.IsUnlock());
    for (int multiply : {1, 2, 4, 8})
        button.Child(std::to_string(multiply)).SetActive(multiply == energy.GetMultiply());
}

void OrderStripWidgets::RefreshEnergyTorrent() {
    EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    int64_t left = energy.GetLeftTime();
    Child("EnergyTorrentBtn/TimeGroup").SetActive(left > 0);
    if (left > 0) return Child<Text>("EnergyTorrentBtn/TimeGroup/TimeText").SetText(CommonUtils::IconTimeStr(left));

    if (energy.HasX8EndTime()) {
        energy.SetX8EndTime(0);
        energy.ReSeStateX8();
    } else if ((energy.GetMultiply() == 8 && !EightFoldEnergyEvent::Get().CanShowX8()) ||
               (energy.GetMultiply() == 4 && !energy.IsUnlock4Multiply())) {
        energy.SetCloseStateX8();
    }
}

void OrderStripWidgets::OnBtnEnergyTorrent() {
    EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!energy.IsUnlock4Multiply()) {
        guide.FinishCurrent(
            GuideTargetType::EnergyTorrent1);  // first, or the window's own step would replace it unfinished
        UIManager::Instance().OpenHomeWindow(energy.IsShowStart() ? UINameConst::UIPopupEnergyTorrentMain
                                                                  : UINameConst::UIPopupEnergyTorrentStart);
        return;
    }
    if (EightFoldEnergyEvent::Get().CanShowX8() && energy.GetMultiply() == 4)
        energy.SetMultiplyX8();
    else
        energy.SetMultiply();
    UIEnergyTorrentTipsController::ShowTips();
    if (energy.IsOpen()) return;  // the lessons go once round, back to x1
    for (auto lesson : EnergyTorrentModel::lessons) guide.FinishCurrent(lesson);
}

// ---- The daily video and unlimited production

void OrderStripWidgets::UpdateRvButtonState() {
    const DailyVideoShop& shop = DailyVideoShop::Get();
    Node& button = Child(videoButton);
    if (int model = AdConfigHandle::Instance().GetDailyRvShowModel(); model != showModel) {
        showModel = model;
        button.Child<Image>("Root/Icon")
            .SetSprite(Assets::FindSprite("MergeAtlas", showModel == 1 ? "RV_Button_Icon_Free" : "RV_Button_Icon"));
    }
    button.SetActive(shop.IsRVShopOpen() && FunctionUnlock::IsOpen(FuncUnlockType::DailyRv));
}

void OrderStripWidgets::OnBtnRv() {
    if (DailyVideoShop::Get().IsRVShopOpen()) return DailyVideoShop::Get().Open();
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_tv_reward_over"), .HasCloseButton = false});
}

void OrderStripWidgets::UpdateNoCdProduct() {
    MergeManager& merge = MergeManager::Instance();
    bool isUnlimited = merge.IsInUnlimitedProduct(MergeBoardEnum::Main);
    Node& timer = GetNode().Parent()->Child("BottomGroup/Bttns/NoCD");  // it moves with the board
    timer.SetActive(isUnlimited);
    if (isUnlimited)
        timer.Child<Text>("TimeText")
            .SetText(CommonUtils::IconTimeStr(merge.UnlimitedProductLeftTime(MergeBoardEnum::Main)));
}

}
