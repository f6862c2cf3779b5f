#include "store/balloon/MergeMainBalloon.h"

#include "game/economy/UserData.h"
#include "game/merge/screen/MergeMainController.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "store/balloon/UIPopupLuckyBalloonController.h"

namespace Game {

namespace {

// Heights above the screen's lower edge.
constexpr float startPosY = -300, endPosY = 1900;
constexpr float flightSeconds = 60;

void ShowCarriedItem(const Node& picture, const ResData& item) {
    picture.Child<Image>("").SetSprite(UserData::GetResourceIcon(item.id));
    picture.Child("Text").SetActive(item.count > 1);
    picture.Child<Text>("Text").SetText(Format("x{0:N0}", item.count));
}

}

MergeMainBalloon* MergeMainBalloon::Instance() {
    MergeMainController* screen = MergeMainController::Get();
    Node* node = screen ? screen->FindObj("BoxWithBalloon") : nullptr;
    return node ? node->Get<MergeMainBalloon>() : nullptr;
}

void MergeMainBalloon::OnCreate() {
    Child<Button>("ButtonTargetGraphic").clicked.Add({this, &MergeMainBalloon::OnTap});
    Reset();
}

void MergeMainBalloon::Check() {
    if (!isMoving && LuckyBalloonModel::CanShowUI()) TryShow(LuckyBalloonModel::Launch());
}

void MergeMainBalloon::TryShow(const std::optional<BalloonOffer>& load) {
    if (!load || load->rewards.empty()) return;
    offer = *load;
    ShowLoad();
    Reset();
    DoMove();
}

void MergeMainBalloon::ShowLoad() {
    const bool isPayShow = offer.pack;
    Child("BalloonBuy").SetActive(isPayShow);
    Child("BoxGroup/IconGroupNew").SetActive(isPayShow);
    Node& icons = Child("BoxGroup/IconGroup");
    icons.SetActive(!isPayShow);
    const bool isSingle = offer.rewards.size() == 1;
    icons.Child("Icon1").SetActive(isSingle);
    icons.Child("Icon2").SetActive(!isSingle);
    if (isSingle) return ShowCarriedItem(icons.Child("Icon1/Image"), offer.rewards[0]);
    ShowCarriedItem(icons.Child("Icon2/Image1"), offer.rewards[0]);
    ShowCarriedItem(icons.Child("Icon2/Image2"), offer.rewards[1]);
}

void MergeMainBalloon::Reset() {
    Log::Debug("------------------MERGEMAINBALL RESET------------------");
    isMoving = false;
    flight.Kill();
    GetNode().SetAnchoredPosition({GetNode().AnchoredPosition().x, startPosY});
    GetNode().SetActive(false);
}

void MergeMainBalloon::DoMove() {
    isMoving = true;
    GetNode().SetActive(true);
    flight.Kill();
    flight = Tween::MoveAnchoredY(GetNode(), endPosY, flightSeconds).OnEnd({this, &MergeMainBalloon::Reset});
}

void MergeMainBalloon::OnTap() {
    flight.Kill();
    auto onClosed = [this](bool wasUsed) {
        if (wasUsed) return Reset();
        if (isMoving) DoMove();
    };
    UIManager::Open<UIPopupLuckyBalloonController>({.offer = offer, .callBack = {this, onClosed}});
}

}
