#include "events/sketchbook/UIMomentsLightMainController.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "events/sketchbook/MomentsLightModel.h"
#include "events/sketchbook/UIMomentsLightDrawingController.h"
#include "events/sketchbook/UIMomentsLightPicItem.h"
#include "game/merge/board/MergePromptManager.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

using Status = MomentsLightModel::MomentsLightPicStatus;

// The distance of a page's middle from the top of the list.
float FromTop(const Node& page) {
    return page.Parent()->LocalRect().Top() - page.LocalPosition().y;
}

constexpr const char *List = "Root/Scroll View", *Cover = "Pic/DrawingButton/UnknownGroup",
                     *Lock = "Pic/DrawingButton/LockGroup", *BrushSign = "Pic/DrawingButton/FXGroup";

}

// --- A page

void UIMomentsLightMainItem::Show(const MomentsLightPic& shown) {
    pic = &shown;
    Child<Text>("TextGroup/NumText").SetText(Utils::FormatNumber(pic->Id));
    Child<Button>("").clicked.Add({this, &UIMomentsLightMainItem::OnGoDraw});
    UpdateItemStatus();
}

void UIMomentsLightMainItem::UpdateItemStatus() {
    const bool isLocked = Sketchbook().GetPicStatus(pic->Id) == Status::Locked;
    const bool isOpening = Sketchbook().IsOpeningUnseen(pic->Id);
    const MomentsLightPic* inPlay = Sketchbook().PicInPlay();
    Child(Cover).SetActive(isLocked);
    Child(BrushSign).SetActive(!isLocked && !isOpening && inPlay && inPlay->Id == pic->Id);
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
        const char* tip = Sketchbook().IsAllPicsCompleted() ? "sketchbook_shop_rest" : "sketchbook_find";
        MergePromptManager::Instance().ShowCommonTip(button.Position(), Localized(tip), 1);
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
    // Whoever has found out alone, while another lesson had its turn, has turned over to a later page.
    const MomentsLightPic* inPlay = Sketchbook().PicInPlay();
    if (pages.empty() || inPlay != Sketchbook().GetMomentsLightPics().front()) return;
    Node* first = &pages.front()->GetNode();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(MomentsLightEnter, first, {.topLayers = {first}});
    guide.Trigger(MomentsLightEnter);
}

void UIMomentsLightMainController::RefreshItems() {
    if (pages.empty()) return;
    for (const auto& page : pages) page->UpdateItemStatus();
    RebuildNow(*Child<ScrollView>(List).Content());
    const MomentsLightPic* inPlay = Sketchbook().PicInPlay();
    if (inPlay && inPlay->Id != shownPic) ScrollToTarget(inPlay->Id);
    LoadNearPictures();
}

// The window may still be opening, at a scale of zero, so these two measure inside the list.

void UIMomentsLightMainController::ScrollToTarget(int picId) {
    constexpr float seconds = 0.5f;
    auto& list = Child<ScrollView>(List);
    const Node& content = *list.Content();
    const Node* page = content.Find("Page" + std::to_string(picId));
    if (!page) return;  // it is of another run
    const float view = list.Viewport()->Size().y, room = content.Size().y - view;
    const float top = FromTop(*page) - view / 2;
    const float share = room > 0 ? 1 - std::clamp(top / room, 0.f, 1.f) : 1;
    if (std::exchange(shownPic, picId) == 0)
        list.SetVerticalPosition(share);
    else
        Tween::Scroll(list, {list.Position().x, share}, seconds).SetEase(Ease::OutCubic);
}

void UIMomentsLightMainController::LoadNearPictures() {
    const auto& list = Child<ScrollView>(List);
    if (pages.empty()) return;
    const float view = list.Viewport()->Size().y, room = list.Content()->Size().y - view;
    const float middle = (1 - list.Position().y) * room + view / 2;
    for (const auto& page : pages) {
        const Node& node = page->GetNode();
        if (std::abs(FromTop(node) - middle) < (view + node.Size().y) / 2) page->LoadPicture();
    }
}

}
