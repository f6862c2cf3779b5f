#include "events/sketchbook/UIMomentsLightDrawingController.h"

#include <utility>

#include "common/view/ShieldButtonOnClick.h"
#include "events/sketchbook/MomentsLightModel.h"
#include "events/sketchbook/SketchbookPopups.h"
#include "events/sketchbook/UIMomentsLightMainController.h"
#include "events/sketchbook/UIMomentsLightPicItem.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

constexpr const char *PaintButton = "Root/NewItem", *ShopButton = "Root/ButtonBuy", *PrizeButton = "Root/Reward";

}

// --- Coming and going

void UIMomentsLightDrawingController::PrivateAwake() {
    CommonUtils::SetShieldButUnEnable(BindClick(PaintButton, [this] { OnNewItem(); }));
    BindClick(ShopButton, [this] { OnBuy(); });
    BindClick(PrizeButton, [this] { ShowRewards(); });
    RewardTipController::RegisterTips(Child(PrizeButton));
    Child<RedDot>("Root/ButtonBuy/RedPoint").Watch([] { return int{Sketchbook().IsDailyShopHaveFreeItem()}; });
    EventEnum::MomentsLightBrushChanged.Listen({this, [this] { ShowBrushes(); }});
}

void UIMomentsLightDrawingController::OnOpen() {
    pic = Sketchbook().FindPic(args.picId);
    if (!pic) return Log::Error("无法找到ID为{0}的图片配置", args.picId);
    Child("Root/DrawingGroup").DestroyChildren();
    picture = nullptr;
    isPainting = false;
    UIMomentsLightPicItem::Load(*pic, Child("Root/DrawingGroup"),
                                {this, &UIMomentsLightDrawingController::OnPictureLoaded});
    ShowBrushes();
    ShowProgress();
    ShowButtons();
}

void UIMomentsLightDrawingController::OnPictureLoaded(UIMomentsLightPicItem& loaded) {
    picture = &loaded;
    picture->UpdateDrawingProgress(Sketchbook().StepsOf(pic->Id));
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* button = &Child(PaintButton);
    guide.RegisterTarget(MomentsLightFunction, &picture->GetNode());
    guide.RegisterTarget(MomentsLightDraw, button, {.topLayers = {button}});
    if (Sketchbook().GetBrush() > 0) guide.Trigger(MomentsLightDraw);
}

void UIMomentsLightDrawingController::OnCloseWindow(bool /*destroy*/) {
    if (auto* pages = UIManager::Opened<UIMomentsLightMainController>()) pages->RefreshItems();
}

// --- What it shows

void UIMomentsLightDrawingController::ShowBrushes() {
    Child<RedDot>("Root/NewItem/RedPoint").SetCount(Sketchbook().GetBrush());
}

void UIMomentsLightDrawingController::ShowProgress() {
    int steps = Sketchbook().StepsOf(pic->Id);
    auto& bar = Child<Slider>("Root/Reward/Slider");
    bar.SetRange(0, static_cast<float>(pic->Step));
    bar.SetValue(static_cast<float>(steps));
    Child<Text>("Root/Reward/Slider/Text").SetText(Format("{0:N0}/{1:N0}", steps, pic->Step));
}

void UIMomentsLightDrawingController::ShowButtons() {
    bool isDone = Sketchbook().GetPicStatus(pic->Id) == MomentsLightModel::MomentsLightPicStatus::Completed;
    for (const char* button : {PaintButton, ShopButton, PrizeButton}) Child(button).SetActive(!isDone);
}

void UIMomentsLightDrawingController::ShowRewards() {
    const Vec3 belowBox{240, -45};
    CommonRewardManager::Instance().ShowNormalBoxReward(Child(PrizeButton).ToWorld(belowBox), pic->Prize(),
                                                        TipDirection::Bottom);
}

void UIMomentsLightDrawingController::OnBuy() {
    if (IsBusy()) return;  // the finished page would celebrate over the shop
    if (!Sketchbook().IsAllPicsCompleted()) {
        UIManager::Instance().OpenHomeWindow(UINameConst::UIMomentsLightShop);
        return;
    }
    MergePromptManager::Instance().ShowCommonTip(Child(ShopButton).Position(), Localized("sketchbook_shop_rest"), 1);
}

// --- Painting

void UIMomentsLightDrawingController::OnNewItem() {
    if (!CanPaint()) return;
    if (Sketchbook().GetBrush() < 1) return OfferBrushes();
    if (std::optional<BrushStroke> stroke = Sketchbook().Paint(pic->Id)) Start(this, ShowStroke(*stroke));
}

Routine UIMomentsLightDrawingController::ShowStroke(BrushStroke stroke) {
    isPainting = true;
    Busy busy = stroke.isLast ? StayOpen() : nullptr;
    ShowProgress();
    co_await picture->PlayDrawingAnimation(stroke.step);
    GuideSubSystem::Instance().Trigger(MomentsLightFunction);
    if (stroke.isLast) {
        AudioManager::PlaySound(SoundId::ColoringDone);
        co_await picture->PlayCompletedAnimation();
        ShowButtons();
        busy.reset();
        if (stroke.prize)
            stroke.prize->Show({this, &UIMomentsLightDrawingController::OfferNextPage});
        else
            OfferNextPage();
    }
    isPainting = false;
}

void UIMomentsLightDrawingController::OfferNextPage() {
    const bool isLast = Sketchbook().IsAllPicsCompleted();
    UIManager::Open<UIPopupMomentsLightNoticeController>(
        {.DescString = Localized(isLast ? "sketchbook_shop_rest" : "sketchbook_done"),
         .OKCallback = {this, [this] { AnimCloseWindow(); }},
         .OKButtonText = isLast ? "" : Localized("sketchbook_turn"),
         .HasCancelButton = true,
         .CancelButtonText = Localized("sketchbook_stay")});
}

void UIMomentsLightDrawingController::OfferBrushes() {
    auto goToBoard = [this] {
        AnimCloseWindow(Unowned([] {
            UIWindow* pages = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIMomentsLightMain);
            pages ? pages->AnimCloseWindow(EventNotice::GoToBoard) : EventNotice::GoToBoard();
        }));
    };
    UIManager::Open<UIPopupMomentsLightNoticeController>(
        {.DescString = Localized("sketchbook_empty"),
         .OKCallback = {this, [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIMomentsLightShop); }},
         .OKButtonText = Localized("sketchbook_to_shop"),
         .HasCancelButton = true,
         .CancelCallback = {this, goToBoard},
         .CancelButtonText = Localized("sketchbook_to_board")});
}

}
