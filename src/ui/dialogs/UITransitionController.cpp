#include "ui/dialogs/UITransitionController.h"

#include <utility>

#include "platform/scene/Canvas.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

UITransitionController* UITransitionController::CurInstance() {
    return UIManager::Instance().GetOpenedWindowByPath<UITransitionController>(UINameConst::UITransition);
}

void UITransitionController::Show(std::function<void()> cb) {
    UIManager::Instance().OpenWindow(UINameConst::UITransition);
    UITransitionController* curtain = CurInstance();
    if (!curtain) return;
    curtain->m_AniEnd = curtain->m_Closed = false;
    curtain->m_StartCB = std::move(cb);
    curtain->Play("appear");
}

void UITransitionController::PrivateAwake() {
    isPlayDefaultAudio = false;
    GetCanvas()->SetOrder(10000);
}

void UITransitionController::TryClose(std::function<void()> cb) {
    m_EndCB = std::move(cb);
    m_Closed = true;
    if (m_AniEnd) Play("disappaer");
}

void UITransitionController::OnAnimationCall(const std::string& name) {
    if (name == "OnAppearEnd") {
        if (auto call = std::exchange(m_StartCB, {})) call();
        m_AniEnd = true;
        Play(m_Closed ? "disappaer" : "loop");
    } else if (name == "EndTransition") {
        CloseWindowWithinUIMgr(true);
        if (auto call = std::exchange(m_EndCB, {})) call();
    }
}

}
