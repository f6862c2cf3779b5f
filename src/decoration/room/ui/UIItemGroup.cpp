// Choosing a style.
#include "decoration/room/ui/UIItemGroup.h"

#include <algorithm>

#include "ads/rules/AdSubSystem.h"
#include "common/events/EventEnum.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/UISelectableItem.h"
#include "decoration/world/ui/ChoiceBar.h"
#include "decoration/world/ui/UIPopupMaskController.h"
#include "home/popups/UIPopupNoMoneyController.h"
#include "liveops/groups/ADConstDefine.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr auto CloseBarButton = "SelectFurnituresGroup/CloseSelectButton",
               VideoButton = "SelectFurnituresGroup/ADSButton",
               NoVideoButton = "SelectFurnituresGroup/ADSLoadingButton", NodeRewards = "LayoutGroup/DecorationGroup",
               NormalRow = "LayoutGroup/FurnituresLayout", FourRow = "LayoutGroup/FurnituresFourLayout";
constexpr int SlotsPerRow = 6, CleaningSlot = 1;

UISelectableItem& SlotOf(const Node& row, int index) {
    return *row.Child(Format("FurnitureItem{0}", index)).Require<UISelectableItem>();
}

// Analytics tells the steps that the player took alone from those of the tutorial.
void ReportStep(Protocol::GameEventType alone, Protocol::GameEventType always) {
    if (!GuideSubSystem::Instance().IsShowingGuide()) GameBIManager::Instance().SendGameEvent(alone);
    GameBIManager::Instance().SendGameEvent(always);
}

bool CanPlayRoomVideo() {
    return AdSubSystem::Instance().CanPlayRV(ADConstDefine::RV_DECORATION);
}

}

void UIItemGroup::OnCreate() {
    Child(ConfirmButton).Require<Button>()->clicked.Add({this, &UIItemGroup::onSelectionConfirmClick});
    Child<Button>(CloseBarButton).clicked.Add({this, &UIItemGroup::OnSelectionCancelClick});
    Child<Button>(VideoButton).clicked.Add({this, &UIItemGroup::OnVideoClick});
    // A video may have arrived since the bar opened.
    Child<Button>(NoVideoButton).clicked.Add({this, [this] {
                                                  if (!IsChoosing()) return;
                                                  CanPlayRoomVideo() ? InitDecorationText() : OnVideoClick();
                                              }});
    RewardedVideos::Get().BindMonitor(Child(VideoButton), ADConstDefine::RV_DECORATION);
    EventEnum::UserDataUpdate.Listen({this, [this](int) {
                                          if (IsChoosing()) InitDecorationText();
                                      }});
    Child(VideoButton).SetActive(false);
    Child(NoVideoButton).SetActive(false);
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::BuyNode, &Child(ConfirmButton),
                                              {.topLayers = {&GetNode()}});
}

// --- Filling the bar

bool UIItemGroup::SetData(const Config::TableRoomNode* row) {
    auto fail = [](const std::string& problem) {
        Log::Error("[UIItemGroup] {0}", problem);
        return false;
    };
    RoomManager& rooms = RoomManager::Instance();
    Room* room = rooms.CurrentInRoom();
    if (!row) return fail("nodeCfg is null");
    if (!room) return fail("room is null");
    RoomNode* node = room->GetNode(row->id);
    if (!node) return fail(Format("node is null for id: {0}", int(row->id)));
    if (!room->Data().IsGetNode(row->id)) return fail("itemStorage is null");

    nodeCfg = *row;
    roomNode = node;
    selectItem = nullptr;
    itemList.clear();
    for (RoomItem* item : node->ItemListWithOutOld()) itemList.emplace_back(item);
    Log::Info("[UIItemGroup] Processing items, count: {0}", itemList.size());
    FillSlots();

    std::string saved = room->Data().GetNodeSelectedItemId(row->id);
    isBuySuccess = saved.empty() && !itemList.empty();
    if (isBuySuccess) room->Data().SetSelectId(row->id, saved = itemList.front()->Id());
    bool isGift = rooms.IsActivityRoom() && rooms.CanGetActivityNodes(row->id) && isBuySuccess;
    if (isGift)
        room->SetItem(row->id, (selectItem = itemList.front())->Id());
    else if (!saved.empty())
        SelectItem(saved);

    InitDecorationText();
    InitDecorationReward();
    Child("LayoutGroup/AsmrGroup").SetActive(OffersCleaningGame());
    if (OffersCleaningGame())
        Child<Image>("LayoutGroup/AsmrGroup/RoomItem0/Image")
            .SetSprite(Assets::FindSprite(Format("UIDecorationMain_RoomBG{0}", int(row->asmrLevel))));
    if (isGift) Buy(RoomPurchase::Payment::Delivered, /*barStays=*/0);
    return true;
}

// A piece that has been cleaned offers its styles like any other.
bool UIItemGroup::OffersCleaningGame() const {
    bool isDecorated = roomNode->GetRoom().Data().GetNodeStatus(nodeCfg.id) >= RoomItem::Status::Received;
    return nodeCfg.asmrLevel > 0 && (nodeCfg.isClear || !isDecorated);
}

void UIItemGroup::FillSlots() {
    int count = static_cast<int>(itemList.size());
    bool isFour = count == 4 && !nodeCfg.isClear;
    Child(FourRow).SetActive(isFour && !OffersCleaningGame());
    Child(NormalRow).SetActive(!isFour && !OffersCleaningGame());
    Node& row = Child(isFour ? FourRow : NormalRow);

    uiItems.clear();
    for (int i = 0; i < SlotsPerRow; ++i) {
        UISelectableItem& slot = SlotOf(row, i);
        slot.GetNode().SetActive(nodeCfg.isClear ? i == CleaningSlot : i < count);
        slot.clicked = {};
        if (i >= count) continue;
        slot.ShowBadge({.plain = true});
        slot.SetIcon(itemList[i]->Icon());
        slot.clicked = {this, [this, id = itemList[i]->Id()] {
                            if (IsChoosing()) SelectItem(id);
                        }};
        uiItems.emplace_back(&slot);
    }
    if (nodeCfg.isClear && nodeCfg.asmrLevel < 1)
        SlotOf(row, CleaningSlot).SetIcon(Assets::FindSprite(std::string(nodeCfg.decoraResName)));

    auto* grid = row.Require<GridLayout>();
    LayoutGroup::Rules rules = grid->GetRules();
    rules.columns = nodeCfg.isClear ? 1 : count > 4 ? 3 : std::max(count, 1);
    grid->SetRules(rules);
    row.SetLocalScale(count > 4 ? 0.5f : 1.f);  // Two rows share the height of one.

    if (uiItems.empty()) return;
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::DecoSelect, &uiItems[count == 3 ? 1 : 0]->GetNode(),
                                              {.topLayers = {&GetNode()}});
}

void UIItemGroup::InitDecorationText() {
    Room& room = roomNode->GetRoom();
    bool isDecorated = room.Data().GetNodeStatus(nodeCfg.id) >= RoomItem::Status::Received;
    bool costsVideo = RoomPurchase::CostsVideo(room, nodeCfg), hasVideo = costsVideo && CanPlayRoomVideo();
    Child(VideoButton).SetActive(hasVideo);
    Child(NoVideoButton).SetActive(costsVideo && !hasVideo);
    for (const char* path : {VideoButton, NoVideoButton})
        Child(path).Child<Text>("Text").SetText(Localized("UI_button_watch"));

    Node& button = Child(ConfirmButton);
    button.SetActive(!costsVideo);
    button.Child<Text>("Text").SetText(Localized(isDecorated ? "UI_button_ok" : "UI_room_furnish"));
    ChoiceBar::ShowPrice(button, isDecorated ? ResData() : ResData{nodeCfg.unLockResType, nodeCfg.unLockPrice});
    UpdateCancelStatus();
}

void UIItemGroup::InitDecorationReward() {
    ChoiceBar::ShowRewards(Child(NodeRewards), RoomPurchase::Rewards(roomNode->GetRoom(), nodeCfg));
}

void UIItemGroup::SelectItem(const std::string& itemId) {
    if (!roomNode || itemList.empty()) return Log::Info("item is null");
    auto found = std::ranges::find_if(itemList, [&](const Ref<RoomItem>& item) { return item->Id() == itemId; });
    selectItem = found == itemList.end() ? itemList.front() : *found;
    SetOKBtnEnable(true);
    AudioManager::PlaySound(SoundId::RoomLeave);
    for (size_t i = 0; i < uiItems.size(); ++i) uiItems[i]->SetSelected(itemList[i] == selectItem);
    roomNode->SetItem(selectItem->Id());
    selectItem->OnSelected();
    ReportStep(Protocol::GAME_EVENT_FTUE_59, Protocol::GAME_EVENT_FTUE_11);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::DecoSelect);
    roomNode->GetRoom().FocusOn(roomNode.Get());
}

// --- The buttons

void UIItemGroup::SetOKBtnEnable(bool isEnabled) {
    Child(ConfirmButton).Require<Button>()->SetInteractable(isEnabled);
}

// A later run of the event sells another style of what stands in its room. Whoever closed the bar would have paid for
// nothing.
bool UIItemGroup::MustChoose() const {
    const bool hasPaid = RoomManager::Instance().IsActivityRoom() && roomNode &&
                         roomNode->GetRoom().Data().GetNodeStatus(nodeCfg.id) >= RoomItem::Status::Received;
    return hasPaid || GuideSubSystem::Instance().ShieldDecoClose();
}

void UIItemGroup::UpdateCancelStatus() {
    Child(CloseBarButton).SetActive(!MustChoose());
}

void UIItemGroup::HideBtn() {
    Child(ConfirmButton).SetActive(false);
    Child(CloseBarButton).SetActive(false);
}

// A closed bar can still be hit while it slides out.
bool UIItemGroup::IsChoosing() const {
    const auto& view = Main_DecorationController::mainController;
    return roomNode && !IsBusy() && view && view->IsBarOpen();
}

void UIItemGroup::onSelectionConfirmClick() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!IsChoosing() || guide.IsTargetTypeGuide(GuideTargetType::DecoSelect)) return;
    ReportStep(Protocol::GAME_EVENT_FTUE_60, Protocol::GAME_EVENT_FTUE_12);
    guide.FinishCurrent(GuideTargetType::BuyNode);
    UpdateCancelStatus();

    Room& room = roomNode->GetRoom();
    RoomItem::Status status = room.Data().GetNodeStatus(nodeCfg.id);
    if (status == RoomItem::Status::Lock) return;
    bool isForSale = status == RoomItem::Status::UnLock || room.Data().isRVGetAttachedNode(nodeCfg.id);
    // A style for a video needs no cleaning game: the video has been watched.
    if (isForSale && nodeCfg.asmrLevel > 0 && !RoomPurchase::CostsVideo(room, nodeCfg)) return StartCleaningGame();
    if (isForSale && (selectItem || nodeCfg.isClear)) return OnNodeBuy();
    selectItem ? Restyle() : onEvent(Event::SelectionCancel, HomeUI::Show);
}

void UIItemGroup::StartCleaningGame() {
    if (!RoomPurchase::CanPay(nodeCfg)) return UIPopupNoMoneyController::ShowUI();
    auto start = [this] {
        roomNode->GetRoom().FocusOn(roomNode.Get());  // the camera has come nearer under the mask
        RoomCleaning::Get().InitAsmrGame(nodeCfg.asmrLevel, {this, &UIItemGroup::OnNodeBuy});
    };
    UIManager::Open<UIPopupMaskController>(
        {.targetScene = MaskArgs::Scene::Room, .onComplete = {this, start}, .camera = &Room::GetCamera()});
}

void UIItemGroup::OnVideoClick() {
    if (!IsChoosing()) return;
    if (!CanPlayRoomVideo()) return AdSubSystem::TellNoVideo();
    Callback<bool> done(this, [this](bool isWatched) {
        if (isWatched) onSelectionConfirmClick();
    });
    AdSubSystem::Instance().PlayRV(ADConstDefine::RV_DECORATION, AdSubSystem::Payer::Caller, done);
}

void UIItemGroup::OnSelectionCancelClick() {
    const auto& view = Main_DecorationController::mainController;
    if (IsBusy() || !view || !view->IsBarOpen() || GuideSubSystem::Instance().IsShowingGuide() || MustChoose()) return;
    if (selectItem) {
        RoomData& data = roomNode->GetRoom().Data();
        if (data.GetNodeStatus(nodeCfg.id) <= RoomItem::Status::UnLock) data.SetSelectId(nodeCfg.id, "");
        selectItem->OnDeSelect();
        roomNode->ResetDefault();
    }
    selectItem = nullptr;
    onEvent(Event::SelectionCancel, HomeUI::Show);
}

}
