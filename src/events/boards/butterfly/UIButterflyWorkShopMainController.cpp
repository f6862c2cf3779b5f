#include "events/boards/butterfly/UIButterflyWorkShopMainController.h"

#include <string>

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "common/view/ShieldButtonOnClick.h"
#include "config/global/GuideTables.h"
#include "events/boards/butterfly/ButterflyWorkShopMergeBoard.h"
#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "events/kit/views/EventNotice.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/EventNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "ui/guide/GuideSubSystem.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/RedDot.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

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
    Node* newItem = BindClick("Root/NewItem", [this] { OnNewItemBtn(); });
    Node* play = BindClick("Root/Button", [this] { OnPlayBtn(); });
    BindClick("Root/ButtonBuy", [this] { OnBtnBuy(); });
    BindHelp(UINameConst::UIButterflyWorkShopHelp, "Root/ButtonHelp");
    CommonUtils::SetShieldButUnEnable(newItem);  // fast fingers are welcome

    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(GuideTargetType::ButterFlyWorkShopNewItem, newItem, {.topLayers = {newItem}});
    guide.RegisterTarget(GuideTargetType::ButterFlyWorkShopEnterGame, play, {.topLayers = {play}});

    EventEnum::BUTTERFLY_WORKSHOP_PURCHASE.Listen({this, [this] { RefreshButtons(); }});
    Workshop::Instance().released.Add({this, &UIButterflyWorkShopMainController::GrowProgressView});
    FlyObjectManager::Instance().AddTarget({this, [this](int id) -> Node* {
                                                const TableMergeItem* item = RowOf(id);
                                                if (!item ||
                                                    item->in_line != Workshop::ButterflyWorkShopConfig().LineId)
                                                    return nullptr;
                                                RefreshButtons();  // the basket may have been empty
                                                return &Child("Root/NewItem");
                                            }});
}

void UIButterflyWorkShopMainController::OnOpen() {
    Workshop::Instance().Storage().isStart = true;
    MergeManager::Instance().Refresh(Workshop::BoardId);
    mergeBoard = Child("Root/Board").Require<ButterflyWorkShopMergeBoard>();
    Child<Countdown>("Root/ButtonBuy/Text").Run({this, [this] { return TimeLeft(); }});
    InitFlowers();
    RefreshButtons();
    RefreshProgress();
    if (!Workshop::Instance().UnSetItems().IsEmpty())
        GuideSubSystem::Instance().Trigger(GuideTriggerPosition::ButterFlyWorkShopNewItem);
    CheckFinish();
}

void UIButterflyWorkShopMainController::OnCloseWindow(bool /*destroy*/) {
    if (mergeBoard) mergeBoard->StopAllTweenAnim();
    MergeManager::Instance().Refresh(MergeBoardEnum::Main);
    IsInUseItem = false;
    // A lesson of this board would wait for ever.
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.CurrentConfig() && guide.CurrentConfig()->guideType == static_cast<int>(Workshop::BoardId))
        guide.CloseCurrent(GuideLimits::Lift);
}

void UIButterflyWorkShopMainController::OnCloseClicked() {
    if (!IsInUseItem) AnimCloseWindow();
}

bool UIButterflyWorkShopMainController::OnBack() {
    return IsInUseItem || EventWindow::OnBack();
}

void UIButterflyWorkShopMainController::OnTimeUp() {
    AnimCloseWindow([] { UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupButterflyWorkShopEnd); });
}

// --- What it shows

Node& UIButterflyWorkShopMainController::Flower(int slot) const {
    return Child(Format("Root/RewardGroup/Reward/Content/1/{0}", slot));
}

void UIButterflyWorkShopMainController::InitFlowers() {
    for (int slot = 1; slot <= Config::ButterflyWorkShopConfigManager::MostSlots; ++slot) {
        Node& flower = Flower(slot);
        flower.SetActive(slot <= Workshop::SlotCount());
        if (!flower.IsActiveSelf()) continue;
        ShowPrize(flower.Child("Item"), Workshop::RewardOfSlot(slot));
        ShowKindOfSlot(flower.Child("Petals"), "flower", slot);
        ShowKindOfSlot(flower.Child("Butterfly/Icon"), "fly", slot);
    }
}

void UIButterflyWorkShopMainController::RefreshButtons() {
    const StorageList<int>& waiting = Workshop::Instance().UnSetItems();
    Child("Root/Button").SetActive(waiting.IsEmpty());
    Child("Root/NewItem").SetActive(!waiting.IsEmpty());
    if (waiting.IsEmpty()) return;
    Child<Image>("Root/NewItem/Icon").SetSprite(UserData::GetResourceIcon(waiting[0]));
    Child<RedDot>("Root/NewItem/RedPoint").SetCount(static_cast<int>(waiting.Count()));
    Child("Root/NewItem/RedPoint/Label").SetActive(waiting.Count() > 1);
}

void UIButterflyWorkShopMainController::RefreshProgress() {
    const Workshop& model = Workshop::Instance();
    for (int slot = 1; slot <= Workshop::SlotCount(); ++slot) {
        Node& flower = Flower(slot);
        bool isReached = model.IsClaimed(slot);
        for (const char* part : {"Finish", "Butterfly"}) flower.Child(part).SetActive(isReached);
        for (const char* part : {"Lock", "Item"}) flower.Child(part).SetActive(!isReached);
        flower.Child<Animator>("").Play("normal");
    }
    const Config::StageRewardConfig& stage = model.GetStageRewardConfig();
    Child<Text>("Root/RewardGroup/Tab/Num").SetText(std::to_string(model.Storage().level + 1));
    Child<Image>("Root/OtherReward/Item/Icon").SetSprite(UserData::GetResourceIcon(stage.RewardId.front()));
    Child<Text>("Root/OtherReward/Text").SetText(Format("{0}/{1}", model.Storage().stageStore.Get(), int{stage.Score}));
}

void UIButterflyWorkShopMainController::CheckFinish() {
    if (!Workshop::Instance().CheckFinish()) return;
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupButterflyWorkTip);
    RefreshProgress();
}

// --- Buttons

void UIButterflyWorkShopMainController::OnNewItemBtn() {
    constexpr int firstCell = 1;
    constexpr float promptScale = 1.5f;
    Workshop& model = Workshop::Instance();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    LastClickNewItemBtnTime = NowMs();
    guide.FinishCurrent(GuideTargetType::ButterFlyWorkShopNewItem);
    if (model.UnSetItems().IsEmpty()) return;

    Vec3 from = Child("Root/NewItem/Icon").Position();
    int id = model.UnSetItems()[0], cell = model.PlaceNextItem(firstCell);
    if (cell < 0) return MergePromptManager::Instance().ShowTextPrompt(from, promptScale);
    RefreshButtons();
    AudioManager::PlaySound(SoundId::Produce);
    auto land = [this, cell, id] {
        ShakeManager::ShakeLight();
        MergeEvent::MERGE_BOARD_REFRESH.Raise({Workshop::BoardId, cell, -1, RefreshItemSource::rewards, id});
        mergeBoard->GuideLogic();
    };
    FlyObjectManager::Instance().FlyObject(id, from, mergeBoard->IndexToPosition(cell), {this, land});
    guide.FinishCurrent(GuideTargetType::GetReward, std::to_string(id));
}

// The button appears under the finger that has just emptied the basket.
void UIButterflyWorkShopMainController::OnPlayBtn() {
    constexpr int64_t guardMilliseconds = 500;
    if (IsInUseItem || NowMs() - LastClickNewItemBtnTime < guardMilliseconds) return;
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ButterFlyWorkShopEnterGame);
    AnimCloseWindow([] { EventNotice::GoToBoard(); });
}

void UIButterflyWorkShopMainController::OnBtnBuy() {
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupButterflyWorkShop);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BUTTERFLY_PACKAGE, "1");
}

// --- A released butterfly

void UIButterflyWorkShopMainController::GrowProgressView(const ButterflyRelease& release) {
    constexpr float soundDelay = 0.25f, tabletSize = 0.7f;
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ButterFlyUse);
    mergeBoard->LockBoard();
    IsInUseItem = true;

    Vec3 from = mergeBoard->IndexToPosition(release.cell), to = Flower(release.slot).Child("Butterfly").Position();
    float seconds = 0.5f + 0.1f * static_cast<float>(Workshop::GetButterFlyType(release.slot));
    Node& flyer = Child("Root/Spare/FlyItem");
    ShowKindOfSlot(flyer.Child("Body/Icon"), "fly", release.slot);
    float size = ScreenShape::IsLE_16_10() ? tabletSize : 1;
    flyer.Child("Body").SetLocalScale(Vec3{from.x > to.x ? -size : size, size, 1});
    After(this, seconds + soundDelay, [] { AudioManager::PlaySound(SoundId::ButterflyLands); });
    FlyObjectManager::Instance().FlyObject(&flyer, from, to,
                                           {.time = seconds, .randomStartPos = false, .ease = Ease::InOutSine},
                                           {this, [this, release] { OnButterflyLanded(release); }});
}

void UIButterflyWorkShopMainController::OnButterflyLanded(const ButterflyRelease& release) {
    Node& flower = Flower(release.slot);
    FlyObjectManager::Instance().PlayHintStarsEffect(flower.Child("Butterfly").Position());
    ShakeManager::ShakeLight();
    AudioManager::PlaySound(SoundId::ButterflyPlaced);
    Child<Animator>("Root/OtherReward/Text").Play("appear");
    if (release.rewards.empty()) return ShowPrizes(release);

    flower.Child("Butterfly").SetActive(true);
    flower.Child("Item").SetActive(false);
    auto& animator = flower.Child<Animator>("");
    animator.Play("disappear");
    After(this, animator.CurrentLength(), [this, release] { ShowPrizes(release); });
}

void UIButterflyWorkShopMainController::ShowPrizes(const ButterflyRelease& release) {
    if (release.stageItem > 0) FlyOtherReward(release.stageItem);
    RefreshProgress();
    if (release.rewards.empty()) return EndRelease();
    CommonRewardManager::Instance().PopCommonReward(release.rewards, Grant::AlreadyDone,
                                                    {Protocol::ITEM_CHANGE_REASON_BUTTER_FLY_GET},
                                                    {this, &UIButterflyWorkShopMainController::EndRelease});
}

void UIButterflyWorkShopMainController::FlyOtherReward(int itemId) {
    FlyObjectManager::Instance().FlyObject(
        itemId, Child("Root/OtherReward/Item/Icon").Position(), Child("Root/NewItem/Icon").Position(),
        {.time = 1.2f, .srcScale = 2, .destScale = 1}, {this, &UIButterflyWorkShopMainController::RefreshButtons});
}

void UIButterflyWorkShopMainController::EndRelease() {
    mergeBoard->UnLockBoard();
    IsInUseItem = false;
    CheckFinish();
}

}
