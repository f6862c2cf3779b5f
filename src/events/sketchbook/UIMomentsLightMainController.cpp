#include "events/sketchbook/UIMomentsLightMainController.h"

#include <cmath>
#include <string>

#include "common/view/ScrollTo.h"
#include "events/kit/views/EventGuide.h"
#include "events/sketchbook/MomentsLightModel.h"
#include "events/sketchbook/UIMomentsLightDrawingController.h"
#include "events/sketchbook/UIMomentsLightPicItem.h"
#include "game/merge/board/MergePromptManager.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/guide/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

using Status = MomentsLightModel::MomentsLightPicStatus;

constexpr const char *List = "Root/Scroll View", *Cover = "Pic/DrawingButton/UnknownGroup",
                     *Lock = "Pic/DrawingButton/LockGroup", *BrushSign = "Pic/DrawingButton/FXGroup";

}

// --- A page

void UIMomentsLightMainItem::Show(const MomentsLightPic& shown) {
    pic = &shown;
    Child<Text>("TextGroup/NumText").SetText(std::to_string(pic->Id));
    Child<Button>("").clicked.Add({this, &UIMomentsLightMainItem::OnGoDraw});
    UpdateItemStatus();
}

void UIMomentsLightMainItem::UpdateItemStatus() {
    const bool isLocked = Sketchbook().GetPicStatus(pic->Id) == Status::Locked;
    const bool isOpening = Sketchbook().IsOpeningUnseen(pic->Id);
    Child(Cover).SetActive(isLocked);
    Child(BrushSign).SetActive(!isLocked && !isOpening && Sketchbook().PicInPlay() == pic);
    Child<Text>("TextGroup/NameText").SetText(Localized(isLocked ? "sketchbook_locked" : std::string(pic->Name)));
    Child<Text>("TextGroup/DetailsText")
        .SetText(Localized(isLocked ? "sketchbook_locked_text" : std::string(pic->Desc)));
    ShowSteps();
    if (isOpening && !isUnlocking) Start(this, PlayUnlockAnimation());
}

void UIMomentsLightMainItem::LoadPicture() {
    if (isLoading || Sketchbook().GetPicStatus(pic->Id) == Status::Locked) return;
    isLoading = true;
    UIMomentsLightPicItem::Load(*pic, Child("Pic/DrawingButton/DrawingGroup/MaskContent/Main"),
                                {this, [this](UIMomentsLightPicItem& loaded) {
                                     picture = &loaded;
                                     picture->ShowPencil();
                                     ShowSteps();
                                 }});
}

void UIMomentsLightMainItem::ShowSteps() {
    if (picture) picture->UpdateDrawingProgress(Sketchbook().StepsOf(pic->Id));
}

Routine UIMomentsLightMainItem::PlayUnlockAnimation() {
    isUnlocking = true;
    Node& lock = Child(Lock);
    lock.SetActive(true);
    AudioManager::PlaySound(SoundId::PictureUnlock);
    auto& animator = lock.Child<Animator>("");
    animator.Play("Open");
    co_await Seconds(animator.CurrentLength());
    lock.SetActive(false);
    Sketchbook().NoteOpeningSeen(pic->Id);
    isUnlocking = false;
    UpdateItemStatus();
}

void UIMomentsLightMainItem::OnGoDraw() {
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::MomentsLightEnter);
    if (Sketchbook().GetPicStatus(pic->Id) != Status::Locked) {
        UIManager::Open<UIMomentsLightDrawingController>({.picId = pic->Id});
        return;
    }
    const Vec3 above{0, 0.5f};
    MergePromptManager::Instance().ShowCommonTip(GetNode().Position() + above, Localized("sketchbook_locked_text"), 1);
}

// --- All pages

void UIMomentsLightMainController::PrivateAwake() {
    BindClick("Root/NewItem", [](Node& button) {
        MergePromptManager::Instance().ShowCommonTip(button.Position(), Localized("sketchbook_find"), 1);
    });
    Child<RedDot>("Root/NewItem/RedPoint").Watch([] { return Sketchbook().GetBrush(); });
    Child<ScrollView>(List).moved.Add({this, [this](Vec2) { LoadNearPictures(); }});
    if (Child<ScrollView>(List).Content()) InitMainItem();
}

void UIMomentsLightMainController::InitMainItem() {
    Node& content = Child(List).Child("Viewport/Content");
    for (const MomentsLightPic* pic : Sketchbook().GetMomentsLightPics()) {
        Node* page = Node::Copy(content.Child(pic->Id % 2 == 1 ? "LeftItem" : "RightItem"), &content);
        page->SetName("Page" + std::to_string(pic->Id));
        page->SetActive(true);
        auto* item = page->Require<UIMomentsLightMainItem>();
        item->Show(*pic);
        pages.emplace_back(item);
    }
}

void UIMomentsLightMainController::OnFirstFrame() {
    if (pages.empty()) return;
    Node* first = &pages.front()->GetNode();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(GuideTargetType::MomentsLightEnter, first, {.topLayers = {first}});
    guide.Trigger(GuideTriggerPosition::MomentsLightEnter);
}

void UIMomentsLightMainController::OnTimeUp() {
    DropGuideStepAt({GuideTargetType::MomentsLightEnter});
    AnimCloseWindow();
}

void UIMomentsLightMainController::RefreshItems() {
    constexpr float scrollSeconds = 0.5f;
    if (pages.empty()) return;
    for (const auto& page : pages) page->UpdateItemStatus();
    RebuildNow(Child(List).Child("Viewport/Content"));
    const MomentsLightPic* inPlay = Sketchbook().PicInPlay();
    if (inPlay && inPlay->Id != shownPic) ScrollToTarget(shownPic == 0 ? 0 : scrollSeconds);
    LoadNearPictures();
}

void UIMomentsLightMainController::ScrollToTarget(float seconds) {
    shownPic = Sketchbook().PicInPlay()->Id;
    auto& list = Child<ScrollView>(List);
    const Node& page = list.Content()->Child("Page" + std::to_string(shownPic));
    CommonUtils::ScrollViewMoveTarget(list, page, *list.Viewport(), {}, seconds);
}

void UIMomentsLightMainController::LoadNearPictures() {
    if (pages.empty()) return;
    const Node& viewport = *Child<ScrollView>(List).Viewport();
    for (const auto& page : pages) {
        const Node& node = page->GetNode();
        float distance = std::abs(viewport.ToLocal(node.Position()).y - viewport.LocalRect().Center().y);
        if (distance < (viewport.Size().y + node.Size().y) / 2) page->LoadPicture();
    }
}

}
