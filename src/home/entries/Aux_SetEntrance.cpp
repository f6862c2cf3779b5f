#include "home/entries/Aux_SetEntrance.h"

#include <algorithm>
#include <array>

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {
namespace {

constexpr auto BarsIn = "home_appear", BarsOut = "home_disappear";
constexpr double SlideSeconds = 0.3;

}

void Aux_SetEntrance::OnCreate() {
    Aux_ItemBase::OnCreate();
    mainGroup = GetNode().Parent()->Parent()->Parent();
    animator = mainGroup->Get<Animator>();
    Child("IconPutaway").SetActive(false);
    comeBackSeconds = Config::GlobalConfigManager::GetNumValue("home_show_time");
    EventEnum::GAME_LEVEL_UP.Listen({this, &Aux_SetEntrance::UpdateUI});
    Every(this, "ShowWhileUseful", 0, 1, [this] { GetNode().SetActive(HasIcons()); });
}

bool Aux_SetEntrance::HasIcons() const {
    return std::ranges::any_of(
        std::array{"LeftGroup/Viewport/Content", "RightGroup/Viewport/Content"},
        [this](const char* bar) { return std::ranges::any_of(mainGroup->Child(bar).Children(), &Node::IsActiveSelf); });
}

void Aux_SetEntrance::UpdateUI() {
    pendingShow.Cancel();
    isShowState = true;
    ApplyState();
    ActivateGroups(true);
}

void Aux_SetEntrance::OnButtonClick() {
    if (GuideSubSystem::Instance().IsShowingGuide()) return;
    isShowState = !isShowState;
    pendingShow.Cancel();
    ApplyState();
    if (!isShowState && comeBackSeconds != -1) pendingShow = After(this, comeBackSeconds, [this] { UpdateUI(); });
}

void Aux_SetEntrance::ApplyState() {
    Child("IconOpen").SetActive(isShowState);
    Child("IconPutaway").SetActive(!isShowState);
    if (!animator) return;

    const std::string clip = animator->CurrentState();
    if (clip.empty()) {
        if (std::exchange(isInit, true)) SlideOut();
    } else if (clip == UIAnimationConst::DisAppear) {
        // The whole interface is hidden, and the bars stay away with it.
    } else if (!isShowState) {
        if (clip != BarsOut) SlideOut();
    } else if (clip == UIAnimationConst::Appear ? !mainGroup->Child("LeftGroup").IsActiveSelf() : clip != BarsIn) {
        SlideIn();
    }
}

void Aux_SetEntrance::SlideIn() {
    ActivateGroups(true);
    animator->Play(BarsIn);
    pendingHide.Cancel();
}

void Aux_SetEntrance::SlideOut() {
    animator->Play(BarsOut);
    pendingHide.Cancel();
    pendingHide = After(this, SlideSeconds, [this] { ActivateGroups(false); });
}

void Aux_SetEntrance::ActivateGroups(bool on) {
    mainGroup->Child("LeftGroup").SetActive(on);
    mainGroup->Child("RightGroup").SetActive(on);
}

}
