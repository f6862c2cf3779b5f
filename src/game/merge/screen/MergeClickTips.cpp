#include "game/merge/screen/MergeClickTips.h"

#include <algorithm>

#include "common/view/ShieldButtonOnClick.h"
#include "framework/SceneFsm.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/merge/rules/Selling.h"
#include "game/merge/rules/SpeedUp.h"
#include "game/merge/screen/ItemTexts.h"
#include "game/merge/screen/TakeOffer.h"
#include "game/merge/screen/ToolWindow.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/widgets/PriceButton.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/WindowHooks.h"

namespace Game {

namespace {

constexpr double SaleRest = 0.8;  // seconds in which a nervous finger neither sells nor takes back
constexpr const char* Needs[] = {"Needs/Need1", "Needs/Need2", "Needs/Need3"};

std::string FirstSentence(const std::string& text) {
    for (std::string_view stop : {". ", "。"})
        if (size_t at = text.find(stop); at != text.npos) return text.substr(0, at + stop.size());
    return text;
}

bool IsTool(const TableMergeItem& row) {
    return MergeConfigManager::IsOmnipoten(row.id) || MergeConfigManager::IsSplit(row.id) ||
           MergeConfigManager::IsMagicWand(row.id);
}

}

void MergeClickTips::Bind(MergeBoard& view) {
    board = &view;
    MergeEvent::MERGE_BORAD_SELECTED_GRID.Listen({this, &MergeClickTips::OnSelectGrid});
    MergeEvent::MERGE_BOARD_REFRESH.Listen({this, &MergeClickTips::OnCellChanged});
    auto bind = [this](const char* name, void (MergeClickTips::*call)()) {
        constexpr float rest = 0.4f;  // the next item may be dealt with soon
        CommonUtils::SetShieldButTime(GetNode().Find(name), rest);
        Child<Button>(name).clicked.Add({this, call});
    };
    bind("Action", &MergeClickTips::Act);
    bind("SellBtn", &MergeClickTips::Sell);
    bind("DestroyBtn", &MergeClickTips::Sell);
    bind("UndoBtn", &MergeClickTips::Undo);
    bind("ThumbtackBtn", &MergeClickTips::BurstBubble);
    Child<Button>("Item/TipBtn").clicked.Add({this, [this] { ShowInfo(IdAt(index)); }});
    BindVideoButtons(view, Child("Rv1"), Child("Rv2"), {this, [this] { return index; }});
    GuideSubSystem& guide = GuideSubSystem::Instance();
    for (auto target : {GuideTargetType::BoxOpen, GuideTargetType::BoxSpeedUp, GuideTargetType::CdProductSpeedUp,
                        GuideTargetType::BubbleProductSpeedUp})
        guide.RegisterTarget(target, &Child("Action"), {.topLayers = {&Child("Action")}});
    guide.RegisterTarget(GuideTargetType::ClickInfoButton, &Child("Item/TipBtn"), {.topLayers = {&GetNode()}});
    WindowHooks::Instance().opened.Add({this, [this](std::string_view window) {
                                            if (window == UINameConst::UIStore &&
                                                SceneFsm::Current() == StatusType::Game)
                                                Model().PauseAllCdTime(board->BoardId());
                                        }});
    Every(this, "Refresh", 1, 1, [this] { Tick(); });
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Listen({this, &MergeClickTips::Refresh});
    Select(-1);
}

void MergeClickTips::OnPause(bool paused) {
    if (paused || !board) return;
    ResumeBubbles();
    board->RefreshGridsStatus();
}

// Bubbles stand still while the player is away for what opens them: gems from the shop, or a video.
void MergeClickTips::ResumeBubbles() const {
    const bool isBack = SceneFsm::Current() == StatusType::Game && UIManager::Instance().CanShowOtherWindows();
    if (isBack && !RewardedVideos::Get().IsPlayingAd()) Model().ResumAllCdTime(board->BoardId());
}

void MergeClickTips::Tick() {
    if (!board) return;
    ResumeBubbles();
    if (index >= 0) Refresh();
}

// ---- Selection

void MergeClickTips::OnSelectGrid(const CellSelection& selection) {
    if (!board || selection.board != board->BoardId()) return;
    int next = selection.itemId > 0 ? selection.cell : -1;
    MergeItemPtr item = Model().GetBoardItem(next, board->BoardId());
    bool isAgain = next == index && item == shown && IdAt(next) == shownId;
    Select(next);
    if (isAgain && ExperenceModel::Instance().GetLevel() > 2) StartBox();
}

// The buttons must never act on another item than the one that was selected.
void MergeClickTips::OnCellChanged(const CellChange& change) {
    if (index < 0 || !board || change.board != board->BoardId() || change.cell != index || IdAt(index) == shownId)
        return;
    if (showsBubble)
        AwaitBurst();
    else
        Select(-1);
}

// What a bubble leaves is selected after a pause, so that a late tap on its price does not hit the sell button.
void MergeClickTips::AwaitBurst() {
    constexpr double pause = 0.9;
    After(this, pause, [this, cell = index] {
        if (board && board->SelectIndex() < 0 && !board->IsHolding() && !sold && IdAt(cell) > 0)
            board->SelectFocus(cell, {.motion = SelectOptions::Motion::None});
    });
    Select(-1);
}

void MergeClickTips::Select(int cell) {
    index = cell;
    shown = board ? Model().GetBoardItem(cell, board->BoardId()) : nullptr;
    shownId = shown ? int(shown->id) : -1;
    sold = nullptr;
    Refresh();
}

// ---- What it shows

void MergeClickTips::Show(const char* path, bool on) const {
    Child(path).SetActive(on);
}
void MergeClickTips::SetText(const char* path, std::string_view text) const {
    Child<Text>(path).SetText(text);
}
void MergeClickTips::SetIcon(const char* path, const TableMergeItem& row) const {
    Child<Image>(path).SetSprite(MergeConfigManager::mergeIcon(row.image));
}

void MergeClickTips::Refresh() {
    MergeItemPtr item = board ? Model().GetBoardItem(index, board->BoardId()) : nullptr;
    const TableMergeItem* row = RowOf(item);
    showsBubble = MergeManager::IsBubble(item);
    // The question whether to burst a bubble goes when the bubble does.
    if (UIWindow* question = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupThumbtack);
        question && !showsBubble)
        question->OnBack();
    bool isShown = row && !MergeManager::IsBox(item);
    Show("Item", isShown);
    Show("Hint", !isShown);
    Show("UndoBtn", !isShown && sold);
    SetText("Hint", Localized(sold ? "UI_info_text2" : "UI_info_text1"));
    if (isShown) {
        CellOffer offer = BoardRules::FindOffer(board->BoardId(), index);
        SetIcon("Item/Slot/Icon", *row);
        ShowTexts(*row, item, offer);
        ShowNeeds(*row, item);
        ShowButtons(*row, item, offer);
    } else {
        for (const char* button : {"Action", "SellBtn", "DestroyBtn", "ThumbtackBtn"}) Show(button, false);
    }
    for (const char* button : {"Rv1", "Rv2"}) RewardedVideos::Get().RefreshButton(Child(button));
    FitTexts();
}

// Texts take the room that the buttons leave.
void MergeClickTips::FitTexts() const {
    constexpr float margin = 28, gap = 8;
    float end = -margin;  // from the right edge
    for (const char* name : {"Action", "SellBtn", "DestroyBtn", "UndoBtn", "ThumbtackBtn", "Rv1", "Rv2"})
        if (Node* button = GetNode().Find(name); button->IsActiveSelf())
            end = std::min(end, button->OffsetMin().x - gap);
    for (const char* name : {"Hint", "Item/ContentText"}) {
        Node* text = GetNode().Find(name);
        text->SetOffsets(text->OffsetMin(), {end, text->OffsetMax().y});
    }
    Node* title = GetNode().Find("Item/TitleText");
    title->SetOffsets(title->OffsetMin(), {end, title->OffsetMax().y});
    Text& content = Child<Text>("Item/ContentText");
    Vec2 room = content.GetNode().Size();
    auto fitting = std::ranges::find_if(wordings, [&](const std::string& wording) {
        content.SetText(wording);
        return content.PreferredSize(room.x).y <= room.y && !content.Fit().cutsWord;
    });
    content.SetText(fitting != wordings.end() ? *fitting : wordings.empty() ? "" : wordings.back());
}

void MergeClickTips::ShowTexts(const TableMergeItem& row, const MergeItemPtr& item, const CellOffer& offer) {
    SetText("Item/TitleText", Localized(row.name_key));
    Show("Item/Slot/Uses", IsTool(row) && item->boosterFactor > 1);
    const EnergyTorrentModel& multiplier = EnergyTorrentModel::Instance();
    Show("Item/Slot/EnergyBG", multiplier.GetMultiply() > 1 && MergeConfigManager::IsEnergyTorrentProduct(&row));
    SetText("Item/Slot/EnergyBG/Text", Format("x{0:N0}", multiplier.GetMultiply()));
    SetText("Item/Slot/Uses/Text", Utils::FormatNumber(item->boosterFactor));

    const char* waitsFor = MergeManager::IsBubble(item) ? "item_note_text45" : "item_note_text31";
    std::string text;
    if (offer.seconds > 0)
        text = Localized(waitsFor) + " " + ShortTime(offer.seconds);
    else if (Is(item, MergeItemStatus::locked))
        text = Localized("item_note_text30");
    else if (Is(item, MergeItemStatus::time) && Model().IsHaveOpenBox(board->BoardId()) &&
             MergeManager::GetActiveCostType(&row) == ActiveCostType::time_inactive)
        text = Localized("item_note_text32");
    else if (IsType(&row, MergeItemType::box) && item->productCount > 0)
        text = Localized("item_note_text49");
    else if (row.active_cost.size() >= 2 && !Is(item, MergeItemStatus::time))
        text = Localized(row.next_level < 1 ? "item_note_text12" : "item_note_text11");
    else
        text = DescribeSelectedItem(row);
    std::string level = Localized("UI_item_level_value", int(row.level));
    wordings.clear();
    if (!text.empty())
        wordings = {level + " • " + text, text, level + " • " + FirstSentence(text), FirstSentence(text)};
    if (offer.seconds > 0) wordings.insert(wordings.begin(), level + "\n" + text);
    wordings.push_back(offer.seconds > 0 ? ShortTime(offer.seconds) : level);
}

// What a hungry building wants. What it has eaten is pale: on the board, a tick alone marks what somebody asks for.
void MergeClickTips::ShowNeeds(const TableMergeItem& row, const MergeItemPtr& item) {
    const std::vector<int>* food = Is(item, MergeItemStatus::open) ? nullptr : MergeManager::GetProduceCost(&row);
    bool isHungry = food && !food->empty();
    Show("Item/Needs", isHungry);
    Show("Item/ContentText", !isHungry);
    for (size_t i = 0; isHungry && i < std::size(Needs); ++i) {
        const TableMergeItem* wanted = i < food->size() ? RowOf((*food)[i]) : nullptr;
        Node* cell = Child("Item").Find(Needs[i]);
        cell->SetActive(wanted != nullptr);
        if (!wanted) continue;
        const bool isEaten = MergeManager::IsBuildEat(item, wanted->id);
        auto& icon = cell->Child<Image>("Icon");
        icon.SetSprite(MergeConfigManager::mergeIcon(wanted->image));
        icon.SetColor({1, 1, 1, isEaten ? 0.35f : 1});
        cell->Child("Finish").SetActive(isEaten);
        cell->Child<Button>("").clicked.RemoveAll();
        cell->Child<Button>("").clicked.Add(
            {this,
             [id = int(wanted->id)] { MergeInfoView::Instance().OpenMergeInfo(id, {.isShowProbability = true}); }});
    }
}

// Runs once a second. A button that stays is not switched off in between, since a finger may be on it.
void MergeClickTips::ShowButtons(const TableMergeItem& row, const MergeItemPtr& item, const CellOffer& offer) {
    static constexpr const char* captions[] = {"", "button_speedup", "button_unlock", "button_open", "button_open"};
    if (offer.kind == CellOffer::OpenBubble && offer.fullGems < 1) {
        Show("Action", false);  // only a video opens it
    } else if (offer.kind != CellOffer::None) {
        ShowButton("Action", captions[offer.kind], {UserData::Diamond, offer.gems});
    } else if (BoardRules::CanStartBox(board->BoardId(), index)) {
        ShowButton("Action", "button_start", {UserData::Diamond, 0});
        Child<PriceButton>("Action/Column/Cost")
            .SetText(Format("{0} {1}", row.active_cost[1], Localized("UI_common_time_min")));
    } else {
        Show("Action", false);
    }
    Show("Action/SaleGroup", offer.kind == CellOffer::OpenBubble && item->bubbleDiscount > 0);
    SetText("Action/SaleGroup/Text", Utils::FormatNumber(offer.fullGems));
    Show("Rv1/VideoText", offer.videosNeeded > 1);
    SetText("Rv1/VideoText", Format("{0:N0}/{1:N0}", offer.videosWatched, offer.videosNeeded));
    Show("ThumbtackBtn", showsBubble);
    Show("Item/TipBtn", !showsBubble);
    Show("Item/TipBtn/Award", Model().IsGalleryShowRedPoint(row.in_line));
    bool canSell = BoardRules::CanSell(item) && offer.kind != CellOffer::SpeedUp;
    if (canSell && row.sold_gold > 0)
        ShowButton("SellBtn", "button_sell", {UserData::Coin, row.sold_gold});
    else
        Show("SellBtn", false);
    Show("DestroyBtn", canSell && row.sold_gold < 1);
}

void MergeClickTips::ShowButton(const char* name, std::string_view textKey, const ResData& price) {
    Node& button = Child(name);
    button.SetActive(true);
    button.Child<Text>("Column/Text").SetText(Localized(textKey));
    button.Child<PriceButton>("Column/Cost").SetPrice(price);
}

void MergeClickTips::ShowInfo(int itemId) {
    const TableMergeItem* row = RowOf(itemId);
    if (!row) return;
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ClickInfoButton);
    MergeInfoView::Instance().OpenMergeInfo(row,
                                            {.isShowGetResource = row->produce_cost.size() < 2 && row->subType != 1,
                                             .position = board->GetGridPosition(index) + Vec3{0, 0.5f, 0}});
}

// ---- What it does

void MergeClickTips::Act() {
    // Another button may appear under the finger that has just paid: to sell, or with the next price.
    if (index == soldFrom && Clock::RealTime() < soldAt + SaleRest) return;
    soldFrom = index, soldAt = Clock::RealTime();
    if (BoardRules::FindOffer(board->BoardId(), index).kind == CellOffer::None)
        StartBox();
    else
        TakeOffer(*board, index, /*byVideo=*/false);
}

void MergeClickTips::StartBox() {
    if (!BoardRules::StartBox(board->BoardId(), index)) return;
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::BoxOpen);
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::BoxSpeedUp);
    Refresh();
}

void MergeClickTips::Sell() {
    MergeItemPtr item = Model().GetBoardItem(index, board->BoardId());
    const TableMergeItem* row = RowOf(item);
    if (Clock::RealTime() < soldAt + SaleRest || !BoardRules::CanSell(item)) return;
    if (!row->sold_confirm) return SellNow();
    AskAboutItem(UINameConst::UIPopupMergeWarning, row->id,
                 {this, [this, item](bool yes) {
                      if (yes && Model().GetBoardItem(index, board->BoardId()) == item) SellNow();
                  }});
}

void MergeClickTips::SellNow() {
    int cell = index;
    Vec3 place = board->GetGridPosition(cell);
    Sale sale = BoardRules::Sell(board->BoardId(), cell);
    if (!sale.item) return;
    if (sale.coins > 0)
        FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().Bar(), {UserData::Coin, sale.coins},
                                                 place, payoutFlight);
    AudioManager::PlaySound(sale.coins > 0 ? SoundId::Sell : SoundId::Discard);
    Select(-1);
    sold = sale.item, soldFrom = cell, soldAt = Clock::RealTime();
    Refresh();
}

void MergeClickTips::Undo() {
    MergeItemPtr item = sold;  // a copy, since a listener may clear the selection
    if (!RowOf(item) || Clock::RealTime() < soldAt + SaleRest) return;
    SaleUndo result = BoardRules::UndoSale(board->BoardId(), soldFrom, item);
    if (result == SaleUndo::LacksCoins)
        return CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("ui_sell_withdraw_desc")});
    sold = nullptr;
    if (result == SaleUndo::InCell) return board->SelectFocus(soldFrom);
    Refresh();
    constexpr IconFlight undoFlight{.delay = 1.1f, .time = 0.8f, .showEffect = true, .destScale = 0.7f};
    FlyObjectManager::Instance().FlyToItemTarget({item->id, 1}, {}, undoFlight);
}

void MergeClickTips::BurstBubble() {
    auto answer = [this, cell = index](bool yes) {
        MergeBoardItem* item = yes && board && index == cell ? board->GetItem(cell) : nullptr;
        if (!item) return;
        item->BubbleBreak();
        AwaitBurst();
    };
    AskAboutItem(UINameConst::UIPopupThumbtack, IdAt(index), {this, answer});
}

int MergeClickTips::IdAt(int cell) const {
    MergeItemPtr item = Model().GetBoardItem(cell, board->BoardId());
    return item ? int(item->id) : -1;
}

}
