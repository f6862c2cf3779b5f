// `option open Samples/MovingWidgets` shows the animation helpers, an extra view and a pager with arrows.
#include <algorithm>
#include <cmath>

#include "framework/Feature.h"
#include "platform/animation/AnimationController.h"
#include "platform/core/Number.h"
#include "platform/widgets/Text.h"
#include "spare/motion/AnimCurvePlayer.h"
#include "spare/motion/AnimatorUtils.h"
#include "spare/motion/SkeletonAnimChange.h"
#include "spare/motion/SkeletonAnimController.h"
#include "spare/motion/SkeletonViewEx.h"
#include "spare/views/UIPopupExtraView.h"
#include "ui/components/CKEmptyButton.h"
#include "ui/components/CKScrollView.h"
#include "ui/components/LRViewObjectLogic.h"
#include "ui/lists/UIRenderVisible.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

constexpr auto SampleFigure = "SampleApple";

struct SampleExtraView : UIPopupExtraView {
    void Init() override { isOnOffer = true; }
    bool CanShow() override { return isOnOffer; }
    bool isOnOffer = false;
};

class MovingWidgetsSample : public Window<> {
public:
    void PrivateAwake() override {
        MoveFigures();
        MoveOthers();
        ShowExtraView();
        ShowPager();
    }

private:
    void MoveFigures() {
        Node& chained = Child("Root/Figures/Chain/Figure");
        auto* chain = chained.Attach<SkeletonAnimController>();
        chain->skeletonView = chained.Get<SkeletonView>();
        chain->animationNames = {"hop", "hop", "sway"};

        auto* change = Child("Root/Figures/Change/Figure").Attach<SkeletonAnimChange>();
        change->AnimationLoop_Bool = true;
        change->AnimationIndex_Int = 1;

        auto* late = Child("Root/Figures/Late/Figure").Attach<SkeletonViewEx>();
        late->dataPath = SampleFigure;
        late->startAnimation = "hop";
        late->StartExecute();
    }

    void MoveOthers() {
        AnimationControllerPtr controller = FindController(SampleFigure);
        auto* animation = Child("Root/Others/Clip/Figure").Attach<ClipAnimation>();
        animation->clip = {controller, controller->Find("hop")};
        auto* star = Child("Root/Others/Curve/Star").Attach<AnimCurvePlayer>();
        star->TimeAnimationCurve = {{0, 0}, {1, 1}};
        star->targetTransform = &Child("Root/Others/Curve/Goal");
        // The star sets off when the clip has ended.
        ExtendMethods::Play(animation, {star, [star] { star->isPlay = true; }});
    }

    void ShowExtraView() {
        auto* extra = Child("Root/Others/Extra/Offer").Attach<SampleExtraView>();
        extra->Init();
        extra->OnViewCanNotShow({extra, [extra] { extra->GetNode().SetActive(false); }});
        BindClick("Root/Others/Extra/Offer", [extra] {
            extra->isOnOffer = false;
            UIPopupExtraView::CheckExtraViewOpenState<SampleExtraView>();
        });
    }

    void ShowPager() {
        constexpr int last = LRViewObjectLogic::LastPage;
        auto* scroll = &Child<CKScrollView>("Root/Pager/Pages");
        scroll->settings.vertical = false;
        scroll->SetContent(&Child("Root/Pager/Pages/Viewport/Content"));
        for (CKEmptyButton* page : scroll->GetNode().GetInChildren<CKEmptyButton>()) {
            page->GetNode().Attach<UIRenderVisible>();
            page->OnPointClick.Add({page, [page] { page->Child<Text>("RenderNode/Text").SetText("Tap!"); }});
        }

        auto* arrows = &Child<LRViewObjectLogic>("Root/Pager");
        arrows->leftObj = &Child("Root/Pager/Left");
        arrows->rightObj = &Child("Root/Pager/Right");
        auto nearestPage = [scroll] {
            return ToWhole(std::round(std::clamp(scroll->HorizontalPosition(), 0.f, 1.f) * last));
        };
        arrows->snapScroll = {scroll, nearestPage};
        arrows->UpdateUI();
        scroll->moved.Add({arrows, [arrows](Vec2) { arrows->But_Right(); }});
        auto turn = [=](int pages) { scroll->SetHorizontalPosition(static_cast<float>(arrows->index + pages) / last); };
        BindClick("Root/Pager/Left", [turn] { turn(-1); });
        BindClick("Root/Pager/Right", [turn] { turn(1); });
    }
};

}

void AddMovingWidgetSamples(Feature& feature) {
    feature.Window<MovingWidgetsSample>("Samples/MovingWidgets");
}

}
