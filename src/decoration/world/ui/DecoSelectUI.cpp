// Choosing a look and paying for it.
#include "decoration/world/ui/DecoSelectUI.h"

#include "common/events/EventEnum.h"
#include "common/view/ShieldButtonOnClick.h"
#include "decoration/world/ui/ChoiceBar.h"
#include "decoration/world/ui/Main_WorldDecorationController.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "home/popups/UIPopupNoMoneyController.h"
#include "platform/core/Format.h"
#include "platform/time/Completing.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr auto FurnitureItem = "LayoutGroup/FurnituresLayout/FurnitureItem0",
               SureButton = "SelectFurnituresGroup/SureSelectButton",
               CancelButton = "SelectFurnituresGroup/CloseSelectButton", RewardGroup = "LayoutGroup/DecorationGroup";

}

void DecoSelectUI::OnCreate() {
    Child(SureButton).Require<Button>()->clicked.Add({this, &DecoSelectUI::OnBuyNode});
    Child<Button>(CancelButton).clicked.Add({this, &DecoSelectUI::OnCancel});
    Child(FurnitureItem).SetActive(false);
    EventEnum::UserDataUpdate.Listen({this, [this](int) {
                                          if (decoNode && !IsBusy()) InitDecorationReward();
                                      }});
    // The whole panel stays above the tutorial's mask, because the step invites the player to try the looks.
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::BuyWorldNode, &Child(SureButton),
                                              {.topLayers = {&GetNode()}});
}

void DecoSelectUI::SetData(DecoNode& node, std::vector<Ref<DecoItem>> items, bool firstBuy) {
    RestLocalData();
    decoItems = std::move(items);
    decoNode = &node;
    fromFirstBuy = firstBuy;
    SelectItem();
    // An owned node whose look is missing goes on by itself when the camera has arrived.
    Callback<> select(this, [this, shown = decoNode] {
        if (shown && shown == decoNode && !IsBusy()) shown->World().Select(shown.Get(), 0, /*fromFirstBuy=*/true);
    });
    DecoWorldGraphic::Of(node.World()).Camera().FocusNode(node, DecoManager::Instance().Want(select));

    Child("Title").Require<LocalizeText>()->SetTerm(node.Config().title);
    UpdateNodeItems();
    InitDecorationReward();
    if (fromFirstBuy)
        for (int param : {node.Id(), int(node.Config().costId)})
            GuideSubSystem::Instance().Trigger(GuideTriggerPosition::BuyWorldNode, std::to_string(param));
    UpdateCancelStatus();
}

void DecoSelectUI::RestLocalData() {
    decoNode = nullptr;
    selectDecItem = nullptr;
    decoItems.clear();
    fromFirstBuy = false;
    if (const auto& view = Main_WorldDecorationController::mainController) view->Status = DecoUIStatus::Normal;
}

// --- The looks

void DecoSelectUI::SelectItem() {
    const DecoTables::TableNodes& row = decoNode->Config();
    int installed = decoNode->Storage().currentItemId;
    if (row.nodeDepends > 0 && !decoNode->IsFinish() && (decoNode->IsOwned() || installed < 1)) {
        // The node takes the look at the same place as the node that it follows, without asking.
        const DecoNode* leader = DecoManager::Instance().FindNode(row.nodeDepends);
        int index = leader ? std::max(leader->SelectItemIndex(leader->Storage().currentItemId), 0) : 0;
        if (!decoItems.empty()) selectDecItem = decoItems[index < std::ssize(decoItems) ? index : 0];
        return StartSequence(Begin::AtOnce);
    }
    bool hasLook = installed > 0 && installed != row.defaultItem;
    int first = decoItems.empty() ? int(row.defaultItem) : decoItems.front()->Id();
    SelectItem(hasLook ? installed : first, /*isSendEvent=*/true);
}

void DecoSelectUI::SelectItem(int itemId, bool isSendEvent) {
    if (!decoNode || (selectDecItem && selectDecItem->Id() == itemId)) return;
    auto found = std::ranges::find_if(decoItems, [&](const Ref<DecoItem>& item) { return item->Id() == itemId; });
    selectDecItem = found == decoItems.end() ? nullptr : found->Get();
    if (!selectDecItem || !isSendEvent) return;
    AudioManager::PlaySound(SoundId::Sparkle);
    decoNode->OnTap();
    EventEnum::SELECT_ONE_ITEM.Post(decoNode->Id(), itemId, fromFirstBuy);
}

void DecoSelectUI::UpdateNodeItems() {
    Node& model = Child(FurnitureItem);
    while (choseNodeItems.size() < decoItems.size()) {
        size_t index = choseNodeItems.size();
        Node* cell = Node::Copy(model, model.Parent());
        cell->SetName(Format("FurnitureItem{0}", index + 1));
        CommonUtils::SetShieldButUnEnable(cell);
        cell->Require<Button>()->clicked.Add({this, [this, index] {
                                                  if (IsBusy() || index >= decoItems.size() || !decoNode) return;
                                                  SelectItem(decoItems[index]->Id(), /*isSendEvent=*/true);
                                                  UpdateChoseAnim();
                                              }});
        choseNodeItems.emplace_back(*cell);
    }
    for (size_t i = 0; i < choseNodeItems.size(); ++i) {
        choseNodeItems[i].GetNode().SetActive(i < decoItems.size());
        if (i < decoItems.size()) choseNodeItems[i].UpdateData(*decoItems[i], /*loadSprite=*/true);
    }
    UpdateChoseAnim();
}

void DecoSelectUI::UpdateChoseAnim() {
    using AnimType = ChoseNodeItem::AnimType;
    for (size_t i = 0; i < decoItems.size(); ++i)
        choseNodeItems[i].PlayAnim(decoItems[i] == selectDecItem ? AnimType::On : AnimType::Off);
}

// --- Rewards and price. Another look for a mended node costs nothing and brings nothing.

void DecoSelectUI::InitDecorationReward() {
    const DecoTables::TableNodes& row = decoNode->Config();
    ResList rewards = fromFirstBuy ? ResData::FromLists(row.rewardId, row.rewardNumber) : ResList();
    ChoiceBar::ShowRewards(Child(RewardGroup), rewards);

    Node& button = Child(SureButton);
    button.Child("Text").Require<LocalizeText>()->SetTerm(fromFirstBuy ? "UI_world_mend" : "UI_button_ok");
    ChoiceBar::ShowPrice(button, fromFirstBuy ? ResData{row.costId, row.price} : ResData());
}

void DecoSelectUI::UpdateCancelStatus() {
    Child(CancelButton).SetActive(!GuideSubSystem::Instance().ShieldDecoClose());
}

// --- The buttons

void DecoSelectUI::OnBuyNode() {
    const auto& view = Main_WorldDecorationController::mainController;
    if (!decoNode || IsBusy() || !view->IsPanelOpen()) return;  // a closed panel can be hit while it slides out
    if (!fromFirstBuy) return AfterBuyNode();
    for (int param : {decoNode->Id(), int(decoNode->Config().costId)})
        GuideSubSystem::Instance().FinishCurrent(GuideTargetType::BuyWorldNode, std::to_string(param));
    if (decoNode->IsOwned() || !decoNode->CanAfford()) {
        UpdateCancelStatus();
        return UIPopupNoMoneyController::ShowUI();
    }

    // The bar starts first, because it counts on from the state before the purchase.
    Task<> barMoved;
    view->UpdateSlider(*decoNode, Completing(barMoved));
    auto purchase = DecoManager::Instance().BuyNode(*decoNode, selectDecItem ? selectDecItem->Id() : DecoNode::NoItem);
    if (!purchase) return OnCancel();
    ChoiceBar::ShowPaid(Child(SureButton));
    AudioManager::PlaySound(SoundId::PayCoins);
    StartSequence(Begin::WithProgressBar, std::move(*purchase), barMoved);
}

void DecoSelectUI::OnCancel() {
    if (IsBusy()) return;
    EventEnum::HIDE_NODE_BUY.Post();
    LookBack();
}

void DecoSelectUI::LookBack() {
    constexpr float seconds = 0.2f;
    DecoWorld* world = DecoManager::Instance().CurrentWorld();
    if (!world) return;
    if (world->GetSuggestNode())
        world->LookAtSuggestNode(Animate::Yes, seconds);
    else  // all is mended, and the camera stays here
        DecoWorldGraphic::Of(*world).Camera().FocusDefaultCameraSize({});
}

}
