#include "events/boards/butterfly/UIButterflyWorkShopMainController.h"

#include <string>

#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "events/kit/views/EventHost.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/time/Completing.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/Countdown.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

using Workshop = ButterflyWorkShopModel;

void ShowKindOfSlot(Node& picture, std::string_view prefix, int slot) {
    picture.Child<Image>("").SetSprite(
        Assets::FindSprite("ButterflyWorkShopAtlas", Format("{0}_{1}", prefix, Workshop::GetButterFlyType(slot))));
}

}

// --- Coming and going

void UIButterflyWorkShopMainController::PrivateAwake() {
    BoardWindow::PrivateAwake();
    for (auto [button, target] :
         {std::pair{"Root/NewItem", ButterFlyWorkShopNewItem}, {"Root/Button", ButterFlyWorkShopEnterGame}})
        GuideSubSystem::Instance().RegisterTarget(target, &Child(button), {.topLayers = {&Child(button)}});
    BindClick("Root/ButtonBuy", [] {
        UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupButterflyWorkShop);
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BUTTERFLY_PACKAGE, "1");
    });
    BindHelp(UINameConst::UIButterflyWorkShopHelp, "Root/ButtonHelp");
    Workshop::Instance().released.Add(
        {this, [this](const ButterflyRelease& release) { Start(this, ShowRelease(release)); }});
}

void UIButterflyWorkShopMainController::OnOpen() {
    BoardWindow::OnOpen();
    Workshop::Instance().Storage().isStart = true;
    Child<Countdown>("Root/ButtonBuy/Text").Run({this, [this] { return TimeLeft(); }});
    RefreshProgress();
    if (!Waiting().IsEmpty()) GuideSubSystem::Instance().Trigger(ButterFlyWorkShopNewItem);
    CheckFinish();
}

// --- The board

BoardPlace UIButterflyWorkShopMainController::BoardInUse() const {
    return {Workshop::BoardId};
}

Basket UIButterflyWorkShopMainController::Waiting() const {
    return {&Workshop::Instance().UnSetItems()};
}

bool UIButterflyWorkShopMainController::IsOwnItem(int itemId) const {
    const TableMergeItem* item = RowOf(itemId);
    return item && item->in_line == Workshop::ButterflyWorkShopConfig().LineId;
}

void UIButterflyWorkShopMainController::OnNewItem(const CellChange& change) {
    constexpr double mergeSeconds = 0.3;
    if (change.itemId == Workshop::TopItem) After(this, mergeSeconds, [this] { PointAtButterfly(); });
}

void UIButterflyWorkShopMainController::CheckLessons() {
    BoardWindow::CheckLessons();
    PointAtButterfly();
}

void UIButterflyWorkShopMainController::PointAtButterfly() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* butterfly = Board()->GetGridTransform(Board()->GetGridById(Workshop::TopItem));
    if (!butterfly || guide.isFinished(ButterFlyUse)) return;
    guide.RegisterTarget(ButterFlyUse, butterfly, {.topLayers = {butterfly}});
    guide.Trigger(ButterFlyUse);
}

// --- What it shows

Node& UIButterflyWorkShopMainController::Flower(int slot) const {
    return Child(Format("Root/RewardGroup/Reward/Content/1/{0}", slot));
}

void UIButterflyWorkShopMainController::RefreshProgress() {
    const Workshop& model = Workshop::Instance();
    for (int slot = 1; slot <= Config::ButterflyWorkShopConfigManager::MostSlots; ++slot) {
        Node& flower = Flower(slot);
        flower.SetActive(slot <= Workshop::SlotCount());
        if (!flower.IsActiveSelf()) continue;
        ShowPrize(flower.Child("Item"), Workshop::RewardOfSlot(slot));
        ShowKindOfSlot(flower.Child("Petals"), "flower", slot);
        ShowKindOfSlot(flower.Child("Butterfly/Icon"), "fly", slot);
        bool isReached = model.IsClaimed(slot);
        for (const char* part : {"Finish", "Butterfly"}) flower.Child(part).SetActive(isReached);
        for (const char* part : {"Lock", "Item"}) flower.Child(part).SetActive(!isReached);
        flower.Child<Animator>("").Play("normal");
    }
    const Config::StageRewardConfig& stage = model.GetStageRewardConfig();
    Child<Text>("Root/RewardGroup/Tab/Num").SetText(Utils::FormatNumber(model.Storage().level + 1));
    Child<Image>("Root/OtherReward/Item/Icon").SetSprite(UserData::GetResourceIcon(stage.RewardId.front()));
    Child<Text>("Root/OtherReward/Text")
        .SetText(Format("{0:N0}/{1:N0}", model.Storage().stageStore.Get(), int{stage.Score}));
}

void UIButterflyWorkShopMainController::CheckFinish() {
    if (!Workshop::Instance().CheckFinish()) return;
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupButterflyWorkTip);
    RefreshProgress();
}

// --- A released butterfly

Routine UIButterflyWorkShopMainController::ShowRelease(ButterflyRelease release) {
    constexpr float soundDelay = 0.25f;
    GuideSubSystem::Instance().FinishCurrent(ButterFlyUse);
    Busy busy = StayOpen();

    Vec3 from = Board()->IndexToPosition(release.cell), to = Flower(release.slot).Child("Butterfly").Position();
    float seconds = 0.5f + 0.1f * static_cast<float>(Workshop::GetButterFlyType(release.slot));
    Node& flyer = Child("Root/Spare/FlyItem");
    ShowKindOfSlot(flyer.Child("Body/Icon"), "fly", release.slot);
    flyer.Child("Body").SetLocalScale(Vec3{from.x > to.x ? -1.f : 1.f, 1, 1});
    After(this, seconds + soundDelay, [] { AudioManager::PlaySound(SoundId::ButterflyLands); });
    Task<> landed;
    FlyObjectManager::Instance().FlyObject(
        &flyer, from, to, {.time = seconds, .randomStartPos = false, .ease = Ease::InOutSine}, Completing(landed));
    co_await landed;

    Node& flower = Flower(release.slot);
    FlyObjectManager::Instance().PlayHintStarsEffect(flower.Child("Butterfly").Position());
    ShakeManager::ShakeLight();
    AudioManager::PlaySound(SoundId::ButterflyPlaced);
    EventHost::Say(*this, HostLine::Found);
    Child<Animator>("Root/OtherReward/Text").Play("appear");
    if (release.prize) {
        flower.Child("Butterfly").SetActive(true);
        flower.Child("Item").SetActive(false);
        auto& animator = flower.Child<Animator>("");
        animator.Play("disappear");
        co_await Seconds(animator.CurrentLength());
    }
    if (release.stageItem > 0) FlyOtherReward(release.stageItem);
    RefreshProgress();
    if (release.prize) {
        Task<> collected;
        release.prize->Show(Completing(collected));
        co_await collected;
    }
    busy.reset();
    CheckFinish();
}

void UIButterflyWorkShopMainController::FlyOtherReward(int itemId) {
    FlyObjectManager::Instance().FlyObject(
        itemId, Child("Root/OtherReward/Item/Icon").Position(), Child("Root/NewItem/Icon").Position(),
        {.time = 1.2f, .srcScale = 2, .destScale = 1}, {this, &UIButterflyWorkShopMainController::RefreshBasket});
}

}
